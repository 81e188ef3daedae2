#pragma once
#include <set>

#include "base/records/territory.h"
#include "base/records/worldmap.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// Where a building stands on the map, to ask for it again.
struct BuildingPlace {
    int x = 0, y = 0;
    int64_t id = 0, kingdomId = 0;
    /// Read from a record with these names.
    static BuildingPlace of(const engine::Value& record);
    void request() const;
};

/// The garrison of one of the alliance's main buildings.
class allianceBuildMainArmyView : public basePanel {
public:
    allianceBuildMainArmyView();
    void initData(const MapBuilding& record, const BuildingPlace& instanceData);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void initScrollData();
    void writeDurability(const AllianceBuilding& now);
    AllianceBuilding building() const;
    bool isHere(int64_t march) const;
    void toggle(int64_t march);

    MapBuilding tableRallyData_;
    BuildingPlace instanceData_;
    std::set<int64_t> launched_;  // unfolded, whatever else changes
    engine::VirtualList& list_;
};
