#pragma once
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/basePanel.h"

class commonAutoScrollList;
class commonTabBtn;

/// The times of this round, one of which is chosen for each legion.
class allianceGroupSelectTimeView : public basePanel {
public:
    allianceGroupSelectTimeView();
    void onMessageListener() override;
    void endShow() override;

protected:
    void fitToScreen() override;

private:
    using MatchTime = pyramidWarltCtrl::MatchTime;
    void showLegion();
    void markTabs();
    void showTimes();
    void fillTime(engine::Node& cell, const MatchTime& time);
    void choose(int number);
    void tick();

    std::vector<Legion> legions_;
    Legion legion_;
    int tab_ = 1;   // the legion's place
    int most_ = 0;  // legions that one time takes; 0: nobody knows yet
    std::vector<MatchTime> times_;
    commonTabBtn& tabs_ = widget<commonTabBtn>("CCS_commonTabBtn_tab");
    commonAutoScrollList& list_;
    engine::Node& template_ = child("Node_clone");
};
