#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// The leader of a rally says whether its members may speed it up.
class allianceWarRallySettingView : public touchBaseView {
public:
    allianceWarRallySettingView();
    void initData(engine::Node* target, const March& troopData);
    void open(const engine::Value& record) override;

private:
    void choose(bool isAllow);
    void confirm();

    March tableTroop_;
    bool isAllow_ = true;
    engine::CheckBox& yes_ = child<engine::CheckBox>("CheckBox_yes");
    engine::CheckBox& no_ = child<engine::CheckBox>("CheckBox_no");
};
