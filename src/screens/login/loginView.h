#pragma once
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// From the start of the program, or a logout, to the first sight of the city: loads, logs in, and shows how far it is.
class loginView : public ccsView {
public:
    loginView();
    void open(const engine::Value& record) override;  // {kingdomClass}
    /// So many per cent of a stage (gLoginRangeTbl) are done, and all stages before it. The bar never runs back.
    void loadWhenTheRightRange(int stage, int amount);
    /// The player's data is on its way: nearly to the end within half a second.
    void AutoLoadingBar();
    /// Nobody is logged in: a touch tries again.
    void waitForTouch();

    void onMessageListener() override;
    void onEnterOther() override;

private:
    void fitToScreen() override;
    void advance(float percent, float seconds);
    std::string kingdomClass_;
    float percent_ = 0;
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("ProgressBar_loading");
    engine::Text& share_ = child<engine::Text>("Text_share");
    engine::Text& state_ = child<engine::Text>("Text_state");
};
