#pragma once
#include "base/records/troops.h"
#include "screens/worldMap/worldMapButton.h"

struct MarchRecord;
namespace engine {
class VirtualList;
}

/// Stands around a march: above it whose it is and what it does, below it what the player can do. Troops and heroes are shown
/// of his own side only.
class worldMapMarchTip : public baseView {
public:
    worldMapMarchTip(const MarchRecord& march, bool hidesButtons);
    void showTime(const MarchRecord& march);

private:
    void showForces(const MarchRecord& march);
    void fill(engine::Node& cell, TroopCount troop);
    void offer(std::vector<MapAction> actions);

    bool hidesButtons_;
    std::vector<MapAction> actions_;
    std::vector<TroopCount> troops_;
    engine::Node& plate_ = child("Image_plate");
    engine::VirtualList& list_;
};
