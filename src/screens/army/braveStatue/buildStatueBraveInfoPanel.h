#pragma once
#include "engine/widget/widgets.h"
#include "screens/city/construction/buildInfoPanel.h"

/// What the brave statue is and gives, beside its picture, which fills the screen.
class buildStatueBraveInfoPanel : public buildInfoPanel {
public:
    buildStatueBraveInfoPanel();
    void open(const engine::Value& record) override;
    void onExitPanel() override {}  // the city was hidden, so its camera has not moved

protected:
    void showLevel(int level, int starLv) override;

private:
    void fitToScreen() override;
    engine::Sprite& statue_ = child<engine::Sprite>("sprite_Statue");
};
