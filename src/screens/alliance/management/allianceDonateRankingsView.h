/*
 * Holds what the ranking panel's methods share: the chosen kind, its members in order, the
 * player's own place and the running countdown. choose sets the kind, and updateData works out the
 * rest from it.
 */
#pragma once
#include "base/constants/allianceDef.h"
#include "base/records/alliance.h"
#include "engine/list/virtualList.h"
#include "engine/time/clock.h"
#include "ui/basePanel.h"

/// Who gave how much to the alliance's science: today, this week, and ever.
class allianceDonateRankingsView : public basePanel {
public:
    allianceDonateRankingsView();
    void onMessageListener() override;
    void onEnterPanel() override;

private:
    void choose(int kind);
    void updateData();
    void updateRank();
    void showQueue();
    void openTimeUp();
    void stopCountdown();
    void listenToJump();

    int curType_ = gARankType::DAY;
    // The ranking of curType_ alone. The rows index into it, so a replacement needs a refresh of
    // the list.
    std::vector<AllianceMember> ranking_;
    int ownRank_ = 0;  // 0: he isn't in it
    // Set while a countdown runs, which tells showQueue not to start a second one.
    std::optional<engine::TimerId> timer_;

    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_rank");
    engine::Node& countdown_ = child("Node_time");
    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Button& info_ = child<engine::Button>("Top_Button_info");
    engine::Button& jump_ = child<engine::Button>("Button_jump");
    engine::Text& ownPlace_ = child<engine::Text>("Text_rank");
};
