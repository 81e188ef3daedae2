#pragma once
#include "base/records/league.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;

/// When each of the alliance's legions fights, and against whom.
class allianceGroupMatchView : public touchBaseView {
public:
    allianceGroupMatchView();
    void onMessageListener() override;
    void endShow() override;

private:
    struct Match {
        Legion own;
        std::optional<LegionOpponent> foe;
    };
    void show(const std::map<int64_t, LegionOpponent>& foes);
    void fill(engine::Node& row, const Match& match) const;

    engine::Node& template_ = child("Node_clone");
    commonAutoScrollList& list_;
};
