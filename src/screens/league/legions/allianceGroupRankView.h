#pragma once
#include "base/records/league.h"
#include "ui/basePanel.h"

class commonAutoScrollList;

/// The legions of the player's kingdom by their power, and those of all kingdoms by what they earned.
class allianceGroupRankView : public basePanel {
public:
    allianceGroupRankView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    enum Tab { Power = 1, World };
    void choose(Tab tab);
    void askForPower();
    void askForPage();
    void takePage(const LegionRanking& page);
    void redraw();
    void showOwn(const LegionRanking& ranking);
    void fill(engine::Node& row, const LegionRank& legion, int place, bool isOwn) const;
    void jumpToOwn();
    LegionRanking& shown() { return tab_ == Power ? power_ : world_; }

    Tab tab_ = Power;
    LegionRanking power_, world_;
    bool hasPower_ = false, hasWorld_ = false;  // these are known
    bool hasMore_ = true;                       // pages, and none of them is awaited
    bool seeksOwn_ = false;                     // on the page that comes
    engine::Node &template_ = child("Node_clone"), &own_ = child("Node_own");
    commonAutoScrollList& list_;
};
