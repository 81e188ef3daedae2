#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/records/territory.h"
#include "state/ctrl.h"

struct MapObject;

/// The main buildings, flags and taxes of the player's alliance. A kind is a gAllianceBuilding.
class allianceTerritoryAPI : public Ctrl {
public:
    /// One record for each main building, also for those that don't stand.
    std::vector<AllianceBuilding> getAllianceMainBuildingInfo() const;
    AllianceBuilding getMainBuilding(int64_t kind) const;
    /// Brings a record that the screen holds up to the present.
    void update(AllianceBuilding& record) const;
    std::vector<BurningBuilding> getBurningBuildingList() const;
    int64_t getWellDestroyBuildingNum() const;           // of those
    std::vector<FlagOwner> getAllianceFlagInfo() const;  // the most first

    bool checkHasMainBuilding(int64_t kind) const;
    /// Where it stands, as the map selects it.
    std::optional<Tile> getMainBuildingPos(int64_t kind) const;
    std::vector<BurningBuilding> getAllBuildingPos() const;
    /// Taken down for want of land: they wait for a new place.
    bool checkHasRecycleBuilding() const { return !getRecycleBuildings().empty(); }
    std::vector<RecycledBuilding> getRecycleBuildings() const;
    bool checkIsRecycleBuilding(int64_t kind) const;

    int64_t getAllianceFlagCount() const;
    int64_t getFlagLimit() const, getCurrentFlagLimit() const;  // ever; now
    /// Alliance points for the n-th of a kind.
    int64_t getCreateBuildingBonusCount(int64_t kind, int64_t n) const;

    ErrCode whyNotBuild(int64_t kind) const;
    /// Where the map begins to place one that is to stand near its tile. Nothing when there is no room.
    std::optional<Tile> getNearestPlaceFor(const MapObject& building) const;
    /// MESSAGE_ALLIANCE_BUILDING_CHANGE for each.
    void buildAllianceBuilding(int64_t kind, Tile point, int costType);
    void restoreAllianceBuilding(int64_t id, int64_t kind, int costType);
    void demolishAllianceBuilding(int64_t id, int64_t kind);  // and ..._DESTROY
    int64_t getRestoreGold() const, getRestoreBonus() const;

    // --- Taxes

    int64_t getTaxPer() const;  // per mille
    int64_t getScore() const;   // of the territory
    int64_t getTaxResourceLimit(ItemId resource) const;
    struct Stock {
        double count = 0;
        struct {
            int64_t min = 0;
        } allocateMin;
    };
    std::map<ItemId, Stock> getTaxWarehouseData() const;
    /// MESSAGE_ALLIANCE_GIVETAX_SUCCESS.
    void allocateTaxes(ItemId resource);
    /// MESSAGE_ALLIANCE_GET_TAXRECORD_SUCCESS: a page; the first without a cursor.
    void loadTaxRecordList(std::optional<int64_t> cursor, int64_t count);
};
