#pragma once
#include "engine/widget/widgets.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/basePanel.h"

class timerLabel;

/// The earlier league's regular season: how far the alliance is, the way into its battle, and the ways to all other screens.
class pyramidBattleMainView : public basePanel {
public:
    pyramidBattleMainView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void refresh();
    void showState();
    void showSeasonEnd();
    void enter();

    pyramidClientModule::ShowState shown_;
    engine::Text &title_ = child<engine::Text>("Text_centerTitle"), &tip_ = child<engine::Text>("Text_tip");
    engine::Node &countdown_ = child("Node_time"), &enterTip_ = child("Node_enterTip");
    engine::Button &enter_ = child<engine::Button>("Button_enter"), &opponent_ = child<engine::Button>("Button_oppoInfo"),
                   &matches_ = child<engine::Button>("Button_otherOppo"), &fighters_ = child<engine::Button>("Button_manager"),
                   &signUp_ = child<engine::Button>("Button_signUp");
    timerLabel& time_;
};
