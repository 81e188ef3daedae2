#pragma once
#include "engine/widget/widgets.h"
#include "screens/seasonalBattle/atlantisKingdomScroe.h"
#include "screens/worldMap/atlantisOverlays.h"
#include "ui/basePanel.h"

class timerLabel;

/// Over the battlefield: when the battle and its stage end, where the stage is decided, and the camps' points. The map refreshes it.
class worldMapAtlantisWarInfo : public basePanel, public AtlantisWarInfoPanel {
public:
    explicit worldMapAtlantisWarInfo(engine::Body body = "worldMapAtlantisWarInfo");
    void open(const engine::Value&) override { initData(); }
    void initData() override;
    void refreshWarStage() override;
    void refreshCampMap() override;
    void makeRoom(bool forMenu) override;
    void refreshShowWarInfo();
    /// Called when a stage's time is up and the next one was read.
    void setStageChangeHandle(engine::Fn<> handle) { stageChanged_ = std::move(handle); }

protected:
    void fitToScreen() override;

private:
    void placeBattleEnd();
    void btnGoClick();
    void btnArrowClick();

    bool isShow, isDirty = false;  // dirty: points came while it was folded
    engine::Fn<> stageChanged_;
    engine::Node &content_ = child("Node_show"), &touchArea_ = child("Panel_touch"), &arrow_ = child("Sprite_arrow");
    engine::Image& background_ = child<engine::Image>("Image_bg");
    engine::Button &go_ = child<engine::Button>("Button_go"), &fold_ = child<engine::Button>("Button_arrow");
    engine::Text& stageTime_ = child<engine::Text>("Text_stageTime");
    timerLabel &battleEnd_, &stageEnd_;
    atlantisKingdomScroe& scores_ = widget<atlantisKingdomScroe>("CCS_atlantisKingdomScroe_1");
};
