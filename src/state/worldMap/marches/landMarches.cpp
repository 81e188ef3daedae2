// What lords do at the alliances' buildings: the player's allies build, gather and guard, and others attack.
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/territory/buildings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
int purposeAt(const LandBuilding& building) {
    if (building.isUnderConstruction()) return worldMapTipButtonType_jianzao;
    return building.isResource() ? worldMapTipButtonType_caiji : worldMapTipButtonType_xiefang;
}

/// What is being built comes first, and few are bored enough to stand guard.
void workOnLand(Realm& realm, Uid lord) {
    constexpr double share = 0.4;
    constexpr int seldom = 4;
    LandBuildings buildings = landBuildingsOf(realm, allianceIdOf(realm, lord));
    realm.dice().shuffle(buildings);
    std::ranges::stable_partition(buildings, &LandBuilding::isUnderConstruction);
    for (const LandBuilding* building : buildings) {
        const int purpose = purposeAt(*building);
        if (purpose == worldMapTipButtonType_xiefang && realm.roll(1, seldom) > 1) continue;
        if (!sendBestTroops(realm, lord, {.purpose = purpose, .goal = building->id}, share)) return;
    }
}

/// Lords of the alliances with which the player's is at odds, or else of any other.
std::vector<Uid> besiegers(const Realm& realm) {
    const AllianceRecord* own = findAlliance(realm, allianceIdOf(realm, realm.uid()));
    if (!own) return {};
    std::vector<int64_t> hostile = own->enemies();
    if (hostile.empty()) hostile = alliancesOf(realm, own->kid);
    std::vector<Uid> lords;
    for (const int64_t aid : hostile)
        if (aid != own->aid && !keepPeace(realm, aid, own->aid))
            std::ranges::copy_if(membersOf(realm, aid), std::back_inserter(lords), isSimulated);
    return lords;
}

/// The building that is nearest to him, never a palace: a member would lose his land overnight.
void besiege(Realm& realm, Uid lord) {
    LandBuildings goals = landBuildingsOf(realm, allianceIdOf(realm, realm.uid()));
    std::erase_if(goals, [](const LandBuilding* building) {
        return building->isUnderConstruction() || building->isResource() || building->bid == gAllianceBuilding::PALACE;
    });
    if (goals.empty()) return;
    const Tile home = tileOf(realm, lord);
    const auto away = [&](const LandBuilding* building) { return distanceBetween(home, building->tile); };
    sendBestTroops(realm, lord, {.purpose = worldMapTipButtonType_gongji, .goal = (*std::ranges::min_element(goals, {}, away))->id});
}

const Habit alliesWork("workOnLand", {.who = Circle::Allies, .every = 5min}, workOnLand);
const Habit othersBesiege("besiege", {.who = besiegers, .every = 8h, .harmsHim = true}, besiege);
}  // namespace
