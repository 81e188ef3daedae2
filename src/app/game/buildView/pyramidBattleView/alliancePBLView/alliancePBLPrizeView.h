#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "state/league/allianceWarltCtrl.h"

namespace engine {
class VirtualList;
}

/// What pinnacle points bring at the season's end, and what a battle brings in either season.
class alliancePBLPrizeView : public touchBaseView {
public:
    alliancePBLPrizeView();

private:
    /// A heading, or what so many points bring.
    struct Row {
        std::string heading;
        allianceWarltCtrl::RewardTier tier;
        bool hasMedal = false;
    };
    void initTab();
    void OnBtnChangeClick(int tag);
    void initData(int tag);
    void addBattles(const char* heading, int kind, int seasonType);
    engine::Ref<engine::Node> createSingle(bool isHeading);
    void fill(engine::Node& node, const Row& row) const;

    std::vector<Row> rows_;
    engine::Node &template_ = child("Node_clone"), &heading_ = child("Node_heading");
    engine::VirtualList& list_;
};
