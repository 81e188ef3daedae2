#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/territory.h"
#include "state/ctrl.h"

/// One of the five resource buildings that the player's alliance can build, as it is whenever it is asked.
class ResourceBuilding {
public:
    explicit ResourceBuilding(int64_t bid = 0) : bid_(bid) {}
    int64_t getBID() const { return bid_; }
    int64_t getIID() const { return bid_; }
    /// For the greatest castles alone.
    bool isCrystalMine() const { return bid_ == 3725; }
    /// MapObject::id, and what a client's jump selects; only of one that stands on the map.
    int64_t getMapObjectId() const;
    Tile getPos() const;
    int getBuildingStatus() const;  // gAllianceBuildingStatus: UNSET, LOCK, FREE, BUILD, COMPLETE

    // --- While it is built

    struct Points {
        int64_t reached = 0, needed = 0;
    };
    Points getBuildValueInfo() const;
    double getBuildSpeed() const;        // points each second; 0: nobody is building
    int64_t getFinishTime() const;       // 0 then
    int64_t getBuildRemainTime() const;  // s
    int getMaxNumOfQueue() const;        // places for marches
    int64_t getCurNumOfSoldier() const;
    int64_t getMaxNumOfSoldier() const;  // 0: no limit

    int64_t getRemainLifeTime() const;  // s, of one that is complete

    // --- Before

    int64_t getNeedBonus() const;  // alliance points
    std::vector<BuildCondition> getCondOfSetBuilding() const;

private:
    int64_t bid_;
};

/// The resource buildings of the player's alliance, and what its mines yield.
class allianceBuild : public Ctrl {
public:
    /// MESSAGE_ALLIANCE_RES_MINE_PROFIT_BACK; takes it: MESSAGE_ALLIANCE_GET_RES_MINE_PROFIT_BACK.
    void reqAllianceResMineProfit();
    void reqGetAllianceResMineProfit();
    /// What the player may take, by resource.
    std::map<ItemId, int64_t> getRes() const;
    int64_t getResTotal() const;
    /// How many the alliance holds, by a mine's id.
    const std::map<int64_t, int64_t>& getResMineList() const;

    std::vector<ResourceBuilding> getBuildingList() const;
    /// Nothing when it doesn't stand on the map.
    std::optional<ResourceBuilding> getBuilding(int64_t bid, int64_t iid) const;
    /// MESSAGE_ALLIANCE_BUILDING_DESTROY.
    void demolishBuilding(int64_t bid, int64_t iid);

    /// MESSAGE_ALLIANCE_COST_RECORD_BACK.
    void reqAllianceResCostRecord();
    std::vector<CostRecord> getCostRecord() const;  // the newest first
};
