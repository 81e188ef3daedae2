#include "state/alliance/territory/allianceBuildingltCtrl.h"

#include "state/alliance/ranks.h"
#include "state/alliance/rules/permissions.h"
#include "state/kingdom/alliances.h"

namespace allianceBuildingltCtrl {
namespace {
struct FlagPrice {
    int64_t costBonus = 0;
    COLUMNS(costBonus)
};
const engine::Table<Kind> kindRows("allianceBuildings");
const engine::Table<Resource> resourceRows("allianceResources");
const engine::Table<Mine> mineRows("allianceWarehouse");
const engine::Table<FlagPrice> flagPrices("allianceFlagPrices");

}  // namespace

const std::vector<Kind>& kinds() { return kindRows.rows(); }
const Kind* findKind(int64_t kind) { return kindRows.find(kind); }
bool isMainBuilding(int64_t kind) { return findKind(kind) && kind != gAllianceBuilding::FLAG; }
const std::vector<Resource>& resources() { return resourceRows.rows(); }
const Resource* findResource(int64_t bid) { return resourceRows.find(bid); }
const std::vector<Mine>& stocks() { return mineRows.rows(); }
const Mine* getMineCfg(int64_t mineId) { return mineRows.find(mineId); }

std::optional<Cost> getBuildingCostConfig(int64_t kind, int64_t n) {
    if (kind == gAllianceBuilding::FLAG) {
        const FlagPrice* price = flagPrices.find(n);
        return price ? std::optional(Cost{{}, price->costBonus}) : std::nullopt;
    }
    const Kind* found = findKind(kind);
    return found && n == 1 ? std::optional(Cost{found->costRes, found->costBonus}) : std::nullopt;
}
int getFlagLimit() { return int(flagPrices.rows().size()); }

int permissionToBuild(int64_t bid) {
    switch (bid) {
        case gAllianceBuilding::PALACE:
            return gAPermission::BANDD_PALACE;
        case gAllianceBuilding::FLAG:
            return gAPermission::BANDD_FLAG;
        case gAllianceBuilding::ALTAR:
            return gAPermission::BANDD_ALTAR;
        default:
            return gAPermission::SET_BUILDING;
    }
}
bool canRankMemberCreate(int64_t kind, int rank) {
    const Realm& realm = Realm::seen();
    return rankHasPermission(realm, allianceIdOf(realm, realm.uid()), rank, permissionToBuild(kind));
}
bool canRankMemberDestory(int64_t kind, int rank) { return canRankMemberCreate(kind, rank); }
int getRankMemberCreate(int64_t kind) {
    for (const int rank : {gAllianceRank::R1, gAllianceRank::R2, gAllianceRank::R3, gAllianceRank::R4, gAllianceRank::OFFICIAL})
        if (canRankMemberCreate(kind, rank)) return rank;
    return gAllianceRank::R5;
}
}  // namespace allianceBuildingltCtrl
