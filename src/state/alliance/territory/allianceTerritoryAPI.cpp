#include "state/alliance/territory/allianceTerritoryAPI.h"

#include <cmath>

#include "base/lists.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/describing.h"
#include "state/alliance/territory/placing.h"
#include "state/alliance/territory/warehouse.h"
#include "state/kingdom/lords.h"

using namespace gAllianceBuilding;

namespace {
const Territory& ownTerritory() { return Realm::seen().read<Territory>(allianceIdOf(Realm::seen(), Realm::seen().uid())); }
int64_t aidOfPlayer() { return allianceIdOf(Realm::seen(), Realm::seen().uid()); }
}  // namespace

std::vector<AllianceBuilding> allianceTerritoryAPI::getAllianceMainBuildingInfo() const {
    std::vector<AllianceBuilding> records;
    for (const auto& kind : allianceBuildingltCtrl::kinds())
        if (kind.id != FLAG) records.push_back(describeMainBuilding(realm(), aidOfPlayer(), kind.id));
    return records;
}

AllianceBuilding allianceTerritoryAPI::getMainBuilding(int64_t kind) const { return describeMainBuilding(realm(), aidOfPlayer(), kind); }

/// One that has gone keeps its id: whoever shows it hears of its end by that.
void allianceTerritoryAPI::update(AllianceBuilding& record) const {
    const int64_t id = record.id;
    if (record.bid != FLAG) record = describeMainBuilding(realm(), aidOfPlayer(), record.bid);
    else if (const LandBuilding* flag = findLandBuilding(realm(), record.id)) record = describeBuilding(realm(), *flag);
    else record.status = gAllianceBuildingStatus::NONE;
    if (!record.id) record.id = id;
}

std::vector<BurningBuilding> allianceTerritoryAPI::getBurningBuildingList() const {
    std::vector<BurningBuilding> burning;
    for (const LandBuilding* building : landBuildingsOf(realm(), aidOfPlayer()))
        if (building->status == gAllianceBuildingStatus::BURNING) burning.push_back({building->bid, building->tile});
    return burning;
}
int64_t allianceTerritoryAPI::getWellDestroyBuildingNum() const { return std::ssize(getBurningBuildingList()); }

std::vector<FlagOwner> allianceTerritoryAPI::getAllianceFlagInfo() const {
    std::vector<FlagOwner> owners;
    for (const auto& [lord, count] : ownTerritory().flagsBuilt) {
        const PlayerCard card = cardOf(realm(), lord);
        owners.push_back({card.iconID, card.avatar, card.nickName, count});
    }
    std::ranges::stable_sort(owners, std::greater(), &FlagOwner::count);
    return owners;
}

bool allianceTerritoryAPI::checkHasMainBuilding(int64_t kind) const { return hasLandBuilding(realm(), aidOfPlayer(), kind); }
std::optional<Tile> allianceTerritoryAPI::getMainBuildingPos(int64_t kind) const {
    const LandBuilding* building = landBuildingOf(realm(), aidOfPlayer(), kind);
    return building ? std::optional(building->tile) : std::nullopt;
}
std::vector<BurningBuilding> allianceTerritoryAPI::getAllBuildingPos() const {
    std::vector<BurningBuilding> placed;
    for (const LandBuilding* building : landBuildingsOf(realm(), aidOfPlayer())) placed.push_back({building->bid, building->tile});
    return placed;
}
std::vector<RecycledBuilding> allianceTerritoryAPI::getRecycleBuildings() const {
    std::vector<RecycledBuilding> waiting;
    for (const auto& [bid, count] : ownTerritory().takenDown) waiting.push_back({bid, count});
    return waiting;
}
bool allianceTerritoryAPI::checkIsRecycleBuilding(int64_t kind) const { return ownTerritory().takenDown.contains(kind); }

int64_t allianceTerritoryAPI::getAllianceFlagCount() const { return flagCountOf(realm(), aidOfPlayer()); }
int64_t allianceTerritoryAPI::getFlagLimit() const { return allianceBuildingltCtrl::getFlagLimit(); }
int64_t allianceTerritoryAPI::getCurrentFlagLimit() const { return flagsAllowedTo(realm(), aidOfPlayer()); }
int64_t allianceTerritoryAPI::getCreateBuildingBonusCount(int64_t kind, int64_t n) const {
    const auto cost = allianceBuildingltCtrl::getBuildingCostConfig(kind, n);
    return cost ? cost->costBonus : 0;
}

ErrCode allianceTerritoryAPI::whyNotBuild(int64_t kind) const { return whyNotBuildOnLand(realm(), aidOfPlayer(), kind); }
std::optional<Tile> allianceTerritoryAPI::getNearestPlaceFor(const MapObject& building) const { return nearestPlaceFor(realm(), building); }
void allianceTerritoryAPI::buildAllianceBuilding(int64_t kind, Tile point, int costType) {
    request("buildAllianceBuilding", {kind, point.x, point.y, costType}, [=](Realm& realm) -> ErrCode {
        const bool isKnown = costType == gAllianceCreateBuildingCostType::BONUS;
        return isKnown ? buildOnLand(realm, realm.uid(), kind, point) : ErrCode(gErrDef::Err_ILLEGAL_PARAMS);
    });
}
void allianceTerritoryAPI::restoreAllianceBuilding(int64_t id, int64_t kind, int costType) {
    request("restoreAllianceBuilding", {id, kind, costType}, [=](Realm& realm) { return restoreOnLand(realm, realm.uid(), id, costType); });
}
void allianceTerritoryAPI::demolishAllianceBuilding(int64_t id, int64_t kind) {
    request("demolishAllianceBuilding", {id, kind}, [=](Realm& realm) { return demolishOnLand(realm, realm.uid(), id); });
}
int64_t allianceTerritoryAPI::getRestoreGold() const { return restoreGold; }
int64_t allianceTerritoryAPI::getRestoreBonus() const { return restorePoints; }

// --- Taxes

int64_t allianceTerritoryAPI::getTaxPer() const { return taxRateOf(realm(), aidOfPlayer()); }
int64_t allianceTerritoryAPI::getScore() const { return territoryScoreOf(realm(), aidOfPlayer()); }
int64_t allianceTerritoryAPI::getTaxResourceLimit(ItemId resource) const {
    const auto& rows = allianceBuildingltCtrl::stocks();
    const auto* row = findIn(rows, resource, &allianceBuildingltCtrl::Mine::resource);
    return row ? row->limit : 0;
}
std::map<ItemId, allianceTerritoryAPI::Stock> allianceTerritoryAPI::getTaxWarehouseData() const {
    std::map<ItemId, Stock> data;
    const auto stock = warehouseStockOf(realm(), aidOfPlayer());
    for (const auto& row : allianceBuildingltCtrl::stocks()) data[row.resource] = {stock.at(row.resource), {row.least}};
    return data;
}
void allianceTerritoryAPI::allocateTaxes(ItemId resource) {
    request("allocateTaxes", {resource}, [=](Realm& realm) { return grantTaxes(realm, realm.uid(), resource); });
}
void allianceTerritoryAPI::loadTaxRecordList(std::optional<int64_t> cursor, int64_t count) {
    request("loadTaxRecordList", {cursor.value_or(0), count}, [=](Realm& realm) -> ErrCode {
        const int64_t aid = allianceIdOf(realm, realm.uid());
        if (!aid) return allianceErrors::notMember;
        const std::vector<TaxRecord> taxes = taxesOf(realm, aid);
        // The cursor counts the taxes paid before the next page, so that new ones bring no line twice.
        const int64_t paid = taxesPaidTo(realm, aid), size = std::ssize(taxes);
        const int64_t first = cursor ? std::clamp<int64_t>(paid - *cursor, 0, size) : 0;
        const int64_t end = std::min(first + std::max<int64_t>(count, 0), size);
        realm.post(MESSAGE_ALLIANCE_GET_TAXRECORD_SUCCESS{{taxes.begin() + first, taxes.begin() + end}, paid - end, end < size});
        return gErrDef::Err_None;
    });
}
