#pragma once
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class honourDeclaration;

/// A star player's card: he is praised here, and writes his own words once.
class alliancePBLHonorPersonalInfoView : public touchBaseView {
public:
    alliancePBLHonorPersonalInfoView();
    void initData(const GloryPlayer& data);
    void open(const engine::Value& record) override;  // without a uid the season's first star
    void onMessageListener() override;

private:
    void showStar();
    void rankingCame();

    GloryPlayer star_;
    honourDeclaration& words_ = widget<honourDeclaration>("CCS_honourDeclaration_words");
    engine::Button& praise_ = child<engine::Button>("Button_praise");
};
