// For developers: marches of every kind, so that each look of the war list and the watch tower can be seen.
#include "base/lists.h"
#include "state/developer/cheats.h"
#include "state/heroes/heroes.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gMapObjTypeDef;

namespace {
/// Armies that belong to no lord, by the place that they come from.
const std::map<std::string_view, int> armiesByWord = {{"souls", mapObjTypeRelics},
                                                      {"battlefield", mapObjTypeBattlefieldSite},
                                                      {"remains", mapObjTypeRemainsWar},
                                                      {"trial", mapObjNewTrialCity}};

/// Only who has an alliance can rally it, or be robbed of its buildings.
Uid nearestLord(const Realm& realm, bool allied, bool needsAlliance = false) {
    constexpr int wholeMap = 1800;
    const std::vector<Uid> lords = lordsNear(realm, realm.uid(), wholeMap);
    const auto* found = findIf(lords, [&](Uid lord) {
        const bool isFit = !needsAlliance || (allianceIdOf(realm, lord) && rallyRoomOf(realm, lord));
        return isFit && isSimulated(lord) && areAllies(realm, lord, realm.uid()) == allied && !bestTroopsOf(realm, lord, 1).empty();
    });
    return found ? *found : 0;
}

bool isRallyType(int type) {
    using namespace gMapMoveLineServerType;
    constexpr int rallies[] = {moveLineTypeMass,       moveLineTypeOccupyMass, moveLineTypeMassBoss,       moveLineTypeMassAllianceBuild,
                               moveLineTypeMassABeast, moveLineTypeMassWBeast, moveLineTypeMassATBuilding, moveLineTypeMassAtlantisBoss};
    return std::ranges::count(rallies, type);
}

/// A city, or a new object near the player's: "19.6" is an alliance's flag. It belongs to whom the march isn't from.
std::optional<MapObject> goalCalled(Realm& realm, const std::string& word, bool isOurs, int level) {
    if (word == "me") return cityObjectOf(realm, realm.uid());
    if (word == "ally" || word == "stranger") return cityObjectOf(realm, nearestLord(realm, word == "ally"));
    const size_t dot = word.find('.');
    MapObject goal = newMapObject(std::atoi(word.c_str()), dot == word.npos ? 0 : std::atoi(word.c_str() + dot + 1), level);
    if (!goal.type) return {};
    goal.level = level;
    goal.aid = allianceIdOf(realm, isOurs ? realm.uid() : nearestLord(realm, false, true));
    goal.until = realm.now() + 3600;
    constexpr int range = 60;
    return putObjectNear(realm, goal, realm.uid(), range);
}

const Cheat stage("stageMarch", "TYPE me|ally|stranger|souls|battlefield|remains|trial me|ally|stranger|OBJECT[.KIND] [LEVEL]",
                  "sends out a march of any gMapMoveLineServerType from anywhere against anything (a gMapObjTypeDef with its sub type)",
                  [](Realm& realm, int type, std::string from, std::string to, std::optional<int> level) -> ErrCode {
                      constexpr int soldiers = 5000;
                      const bool hasLord = !armiesByWord.contains(from), isFromUs = from == "me" || from == "ally";
                      const Uid lord = from == "me" ? realm.uid() : hasLord ? nearestLord(realm, from == "ally", isRallyType(type)) : 0;
                      const bool isKnown = !hasLord || isFromUs || from == "stranger";
                      const auto goal = type > 0 && isKnown ? goalCalled(realm, to, !isFromUs, level.value_or(1)) : std::nullopt;
                      if (!goal) return Cheat::misused;
                      MarchRecord march{.lord = lord, .shownAs = type, .goal = *goal};
                      march.troops = bestTroopsOf(realm, lord ? lord : nearestLord(realm, false), soldiers);
                      if (isSimulated(lord)) march.heroes = bestHeroesOf(realm, lord);
                      if (isRallyType(type)) march.purpose = worldMapDefine::worldMapTipButtonType_jijie;
                      else if (lord && !isFromUs) march.purpose = worldMapDefine::worldMapTipButtonType_gongji;
                      TroopCounts leaving;
                      for (const auto& [id, count] : march.troops) leaving[id] = -count;
                      if (lord) changeTroops(realm, lord, leaving);
                      else {
                          constexpr int away = 40;
                          march.origin = newMapObject(armiesByWord.at(from));
                          march.origin.mapId = goal->mapId, march.origin.x = std::max(0, goal->x - away), march.origin.y = goal->y;
                      }
                      launchMarch(realm, march);
                      return Cheat::done;
                  });
}  // namespace
