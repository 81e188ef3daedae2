#pragma once
#include "engine/widget/widgets.h"
#include "screens/city/construction/buildStarUpgradePanel.h"

/// Raises the brave statue, whose stars are shown as qualities. It fills the screen.
class buildUpgradeStatueBrave : public buildStarUpgradePanel {
public:
    buildUpgradeStatueBrave();
    void open(const engine::Value& record) override;
    void onExitPanel() override {}  // the city was hidden, so its camera has not moved

protected:
    Wording wording() const override;
    void beforeWork(bool, engine::Fn<> then) override { then(); }  // the rules alone decide whether it may begin
    void showSubject() override;
    void goOnWith(const Subject& next) override;

private:
    engine::Sprite& statue_ = child<engine::Sprite>("sprite_Statue");
};
