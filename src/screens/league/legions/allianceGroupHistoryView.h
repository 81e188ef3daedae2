#pragma once
#include "base/records/league.h"
#include "ui/basePanel.h"

class commonAutoScrollList;

/// The past battles of each legion, the newest first.
class allianceGroupHistoryView : public basePanel {
public:
    allianceGroupHistoryView();

protected:
    void fitToScreen() override;

private:
    void showLegion(int place);
    void fill(engine::Node& row, const LeagueBattle& battle) const;

    std::vector<Legion> legions_;
    engine::Node& template_ = child("Node_clone");
    commonAutoScrollList& list_;
};
