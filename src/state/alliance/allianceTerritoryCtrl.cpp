#include "state/alliance/allianceTerritoryCtrl.h"

#include "state/alliance/rules/settings.h"

void allianceTerritoryCtrl::modifyTerritoryColor(int index) {
    request("modifyTerritoryColor", {index}, [=](Realm& realm) { return changeTerritoryColor(realm, realm.uid(), index); });
}
