#pragma once
#include "base/records/league.h"
#include "ui/basePanel.h"

class ctGridScroll;

/// What the player's alliance has fought in the earlier league, the newest battle first.
class pyramidBattleHistoryView : public basePanel {
public:
    pyramidBattleHistoryView();
    void onMessageListener() override;

private:
    void req4Info();
    void initView(std::vector<LeagueBattle> battles, double share);
    void fillRow(engine::Node& row, const LeagueBattle& battle) const;

    int mySeasonCount_ = 0;
    engine::Node& model_ = child("Panel_single");
    ctGridScroll& list_;
};
