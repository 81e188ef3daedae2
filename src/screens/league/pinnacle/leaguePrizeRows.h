#pragma once
#include "state/league/allianceWarltCtrl.h"
#include "ui/baseView.h"

namespace engine {
class VirtualList;
}

/// A list of the league's prizes: what so many points bring, under headings. Its rows are copies of the layout's "Node_clone" and
/// "Node_heading".
class LeaguePrizeRows {
public:
    LeaguePrizeRows(baseView& screen, engine::VirtualList& list, engine::Node& row, engine::Node& heading);
    void clear() { rows_.clear(); }
    void addHeading(std::string text) { rows_.push_back({.heading = std::move(text)}); }
    void add(const std::vector<allianceWarltCtrl::RewardTier>& tiers, bool hasMedals = false);  // from 33 points on
    /// What a victory and a defeat bring in that gSeasonType.
    void addBattles(int seasonType);
    void show();  // from the top

private:
    struct Row {
        std::string heading;
        allianceWarltCtrl::RewardTier tier;
        bool hasMedal = false;
    };
    engine::Ref<engine::Node> make(bool isHeading) const;
    void fill(engine::Node& node, const Row& row) const;

    std::vector<Row> rows_;
    baseView& screen_;
    engine::VirtualList& list_;
    engine::Node &template_, &heading_;
};
