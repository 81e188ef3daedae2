#include "state/alliance/allianceTerritoryCtrl.h"

#include "state/alliance/rules/settings.h"
#include "state/alliance/territory/describing.h"
#include "state/kingdom/alliances.h"

std::vector<AllianceBuilding> allianceTerritoryCtrl::getBuildingFlags() const {
    std::vector<AllianceBuilding> flags;
    for (const LandBuilding* building : landBuildingsOf(realm(), allianceIdOf(realm(), realm().uid())))
        if (building->isFlag() && building->isUnderConstruction()) flags.push_back(describeBuilding(realm(), *building));
    return flags;
}

void allianceTerritoryCtrl::modifyTerritoryColor(int index) {
    request("modifyTerritoryColor", {index}, [=](Realm& realm) { return changeTerritoryColor(realm, realm.uid(), index); });
}
