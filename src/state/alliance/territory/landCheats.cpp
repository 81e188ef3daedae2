// Short cuts to what an alliance's land goes through.
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/buildings.h"
#include "state/alliance/territory/warehouse.h"
#include "state/developer/cheats.h"
#include "state/kingdom/alliances.h"

namespace {
int64_t aidOf(const Realm& realm) { return allianceIdOf(realm, realm.uid()); }

const Cheat fillWarehouse("allianceStock", "[PERCENT]", "fills his alliance's warehouse",
                          [](Realm& realm, std::optional<int> percent) -> ErrCode {
                              if (!aidOf(realm) || percent.value_or(100) < 0 || percent > 100) return Cheat::misused;
                              for (const auto& row : allianceBuildingltCtrl::stocks()) {
                                  changeStock(realm, aidOf(realm), row.resource, -double(row.limit));
                                  changeStock(realm, aidOf(realm), row.resource, double(row.limit * percent.value_or(100) / 100));
                              }
                              return Cheat::done;
                          });

const Cheat finishAll("finishBuildings", "", "finishes all that his alliance is building", [](Realm& realm) -> ErrCode {
    std::vector<int64_t> sites;
    for (const LandBuilding* building : landBuildingsOf(realm, aidOf(realm)))
        if (building->isUnderConstruction()) sites.push_back(building->id);
    for (const int64_t id : sites) finishBuilding(realm, id);
    return Cheat::done;
});

const Cheat strike(
    "allianceBuilding", "KIND burn|recover|restore|destroy", "does that to his alliance's building of a gAllianceBuilding kind",
    [](Realm& realm, int kind, std::string what) -> ErrCode {
        using namespace gAllianceBuildingStatus;
        const std::map<std::string, int> states{{"burn", BURNING}, {"recover", RECOVERING}, {"restore", PERFECT}, {"destroy", DESTROY}};
        const LandBuilding* building = landBuildingOf(realm, aidOf(realm), kind);
        if (!building || !states.contains(what)) return Cheat::misused;
        return bringBuildingTo(realm, building->id, states.at(what)) ? Cheat::done : Cheat::misused;
    });
}  // namespace
