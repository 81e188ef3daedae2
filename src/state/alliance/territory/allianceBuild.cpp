#include "state/alliance/territory/allianceBuild.h"

#include <cmath>

#include "state/alliance/rules/answer.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/placing.h"
#include "state/alliance/territory/warehouse.h"
#include "state/worldMap/marches/marches.h"

using namespace gAllianceBuildingStatus;

namespace {
const Realm& seen() { return Realm::seen(); }
int64_t ownAid() { return allianceIdOf(seen(), seen().uid()); }
/// Null while it doesn't stand.
const LandBuilding* placed(int64_t bid) { return landBuildingOf(seen(), ownAid(), bid); }
const allianceBuildingltCtrl::Resource& rowOf(int64_t bid) {
    static const allianceBuildingltCtrl::Resource none;
    const auto* row = allianceBuildingltCtrl::findResource(bid);
    return row ? *row : none;
}
}  // namespace

int64_t ResourceBuilding::getMapObjectId() const { return placed(bid_) ? placed(bid_)->id : 0; }
Tile ResourceBuilding::getPos() const { return placed(bid_) ? placed(bid_)->tile : Tile{}; }

int ResourceBuilding::getBuildingStatus() const {
    if (const LandBuilding* building = placed(bid_)) return building->status;
    if (!meetsConditions(seen(), ownAid(), bid_)) return LOCK;
    return std::ranges::any_of(landBuildingsOf(seen(), ownAid()), &LandBuilding::isResource) ? UNSET : FREE;
}

ResourceBuilding::Points ResourceBuilding::getBuildValueInfo() const {
    const LandBuilding* building = placed(bid_);
    const int64_t needed = constructionPointsOf(bid_);
    return {building ? std::min(needed, int64_t(building->work.at(seen().now()))) : 0, needed};
}
double ResourceBuilding::getBuildSpeed() const { return placed(bid_) ? placed(bid_)->work.perSecond : 0; }
int64_t ResourceBuilding::getFinishTime() const {
    const LandBuilding* building = placed(bid_);
    return building ? constructionEndOf(*building) : 0;
}
int64_t ResourceBuilding::getBuildRemainTime() const { return std::max<int64_t>(0, getFinishTime() - seen().now()); }
int ResourceBuilding::getMaxNumOfQueue() const { return rowOf(bid_).marches; }
int64_t ResourceBuilding::getCurNumOfSoldier() const { return soldiersIn(marchesAt(seen(), getMapObjectId())); }
int64_t ResourceBuilding::getMaxNumOfSoldier() const { return rowOf(bid_).crew; }
int64_t ResourceBuilding::getRemainLifeTime() const {
    const LandBuilding* building = placed(bid_);
    return building ? std::max<int64_t>(0, closingTimeOf(*building) - seen().now()) : 0;
}
int64_t ResourceBuilding::getNeedBonus() const { return rowOf(bid_).costBonus; }
std::vector<BuildCondition> ResourceBuilding::getCondOfSetBuilding() const { return conditionsOf(seen(), ownAid(), bid_); }

void allianceBuild::reqAllianceResMineProfit() {
    request("reqAllianceResMineProfit", {}, answerMember<MESSAGE_ALLIANCE_RES_MINE_PROFIT_BACK>);
}
void allianceBuild::reqGetAllianceResMineProfit() {
    request("reqGetAllianceResMineProfit", {}, [](Realm& realm) {
        const ErrCode err = takeMinesProfit(realm, realm.uid());
        if (!err) realm.post(MESSAGE_ALLIANCE_GET_RES_MINE_PROFIT_BACK{});
        return err;
    });
}
std::map<ItemId, int64_t> allianceBuild::getRes() const { return minesProfitOf(realm(), realm().uid()); }
int64_t allianceBuild::getResTotal() const {
    int64_t total = 0;
    for (const auto& [id, count] : getRes()) total += count;
    return total;
}
const std::map<int64_t, int64_t>& allianceBuild::getResMineList() const { return read<Territory>(ownAid()).mines; }

std::vector<ResourceBuilding> allianceBuild::getBuildingList() const {
    std::vector<ResourceBuilding> buildings;
    for (const auto& row : allianceBuildingltCtrl::resources()) buildings.emplace_back(row.id);
    return buildings;
}
std::optional<ResourceBuilding> allianceBuild::getBuilding(int64_t bid, int64_t) const {
    return placed(bid) ? std::optional(ResourceBuilding(bid)) : std::nullopt;
}
void allianceBuild::demolishBuilding(int64_t bid, int64_t) {
    request("demolishBuilding", {bid}, [=](Realm& realm) {
        const LandBuilding* building = landBuildingOf(realm, allianceIdOf(realm, realm.uid()), bid);
        return building ? demolishOnLand(realm, realm.uid(), building->id) : ErrCode(gErrDef::Err_ILLEGAL_PARAMS);
    });
}

void allianceBuild::reqAllianceResCostRecord() { request("reqAllianceResCostRecord", {}, answerMember<MESSAGE_ALLIANCE_COST_RECORD_BACK>); }
std::vector<CostRecord> allianceBuild::getCostRecord() const { return spendingsOf(realm(), ownAid()); }
