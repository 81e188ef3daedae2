// Sets up on the map what features and wars bring about in play.
#include "base/lists.h"
#include "state/alliance/territory/land.h"
#include "state/developer/cheats.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/seasonalBattle/battlefield.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/cityLook.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/warPlaces.h"

using namespace gMapObjTypeDef;

namespace {
struct Battlefield {
    std::string_view name;
    int ground;
    int64_t mapId;
    bool inTeam = false;
};
constexpr Battlefield battlefields[] = {
    {"conquest", gPlayerBattleGround::CONQUEST_WAR_ENEMY_KINGDOM, homeKingdom + 1},
    {"pyramid", gPlayerBattleGround::PYRAMID, GAME_KINGDOM_ID_ASSIGN::PYRAMID.START},
    {"legendLord", gPlayerBattleGround::LEGEND_LORD, GAME_KINGDOM_ID_ASSIGN::LEGEND.START + 1},
    {"remains", gPlayerBattleGround::RUINS, GAME_KINGDOM_ID_ASSIGN::RUINS.START, true},
    {"trial", gPlayerBattleGround::DEVIL_VALLEY, GAME_KINGDOM_ID_ASSIGN::DEVIL_VALLEY.START},
    {"radiance", gPlayerBattleGround::RADIANCE, GAME_KINGDOM_ID_ASSIGN::RADIANCE.START},
    {"atlantis", gPlayerBattleGround::ATLANTIS, GAME_KINGDOM_ID_ASSIGN::ATLANTIS.START, true},
    {"nebula", gPlayerBattleGround::NEBULA, GAME_KINGDOM_ID_ASSIGN::NEBULA.START},
};

/// A dig site is the player's.
MapObject exampleOf(const Realm& realm, const MapObjectKind& kind, int level) {
    MapObject object = newMapObject(kind.type, kind.subType, level);
    if (kind.type == mapObjTypeTreasure) object.onlyFor = realm.uid();
    return object;
}

int64_t ownMap(const Realm& realm) { return cityPlaceOf(realm, realm.uid()).mapId; }

/// "me", a lord's name or his id; 0: nobody.
Uid lordCalled(const Realm& realm, const std::string& word) {
    if (word == "me") return realm.uid();
    const Uid uid = lordNamed(realm, word).value_or(std::atoll(word.c_str()));
    return isLord(realm, uid) ? uid : 0;
}

template <class Change>
ErrCode changeObjectAt(Realm& realm, Tile tile, Change change) {
    auto object = objectAt(realm, ownMap(realm), tile);
    if (!object || object->isCity()) return Cheat::misused;
    change(*object);
    updateObject(realm, *object);
    return Cheat::done;
}

/// An alliance's building, finished, and the player's alliance's. The one that it has of that kind gives way.
ErrCode putBuilding(Realm& realm, const MapObjectKind& kind, std::optional<Tile> tile) {
    const int64_t aid = allianceIdOf(realm, realm.uid());
    const int64_t bid = kind.type == mapObjTypeSuperResource ? firstAllianceResourceBid + kind.subType - 1 : kind.subType;
    const CityPlace city = cityPlaceOf(realm, realm.uid());
    if (!tile) tile = freeTileNear(realm, city.mapId, city.tile, kind.size);
    if (!aid || !tile) return mapErrors::noRoom;
    const LandBuilding* old = landBuildingOf(realm, aid, bid);
    if (old && !old->isFlag()) removeBuilding(realm, old->id);
    if (!standBuilding(realm, aid, bid, city.mapId, *tile)) return mapErrors::noRoom;
    countMines(realm, aid);
    return Cheat::done;
}

const Cheat changeMode("mapMode", "home|conquest|pyramid|legendLord|remains|trial|radiance|atlantis|nebula",
                       "moves the city to that battlefield, with some buildings on it, or home",
                       [](Realm& realm, std::string name) -> ErrCode {
                           if (name == "home") return leaveWarMap(realm, realm.uid()), Cheat::done;
                           const auto* field = findIn(battlefields, name, &Battlefield::name);
                           if (!field) return Cheat::misused;
                           if (field->ground == gPlayerBattleGround::ATLANTIS) furnishSeasonalMap(realm);
                           else furnishBattlefield(realm, field->name, field->mapId);
                           const Tile last = MapTerrain(field->mapId).tiles().last;
                           return enterWarMap(realm, realm.uid(), {field->ground, gAllianceWarCampType::blue, field->inTeam}, field->mapId,
                                              {last.x / 2 + 4, last.y / 2 + 4});
                       });

const Cheat announce("mapNews", "area|bossComing|bossHere|bossBeaten", "announces that on the battlefield of Atlantis",
                     [](Realm& realm, std::string word) -> ErrCode {
                         using enum MESSAGE_WORLD_MAP_WAR_NEWS::Kind;
                         const std::map<std::string, MESSAGE_WORLD_MAP_WAR_NEWS::Kind> kinds{
                             {"area", AreaOpen}, {"bossComing", BossComing}, {"bossHere", BossHere}, {"bossBeaten", BossBeaten}};
                         if (!kinds.contains(word)) return Cheat::misused;
                         realm.post(MESSAGE_WORLD_MAP_WAR_NEWS{kinds.at(word), gBossType::atlantisWarWlyn});
                         return Cheat::done;
                     });

const Cheat putThere(
    "mapPut", "KIND [X Y [LEVEL]]", "puts an object of mapObjects.csv on a tile, or near the city",
    [](Realm& realm, std::string key, std::optional<int> x, std::optional<int> y, std::optional<int> level) -> ErrCode {
        const MapObjectKind* kind = findMapObjectKind(key);
        if (!kind || kind->type == mapObjTypePlayer || x.has_value() != y.has_value()) return Cheat::misused;
        if (kind->type == mapObjTypeAllianceBuild || kind->type == mapObjTypeSuperResource)
            return putBuilding(realm, *kind, x ? std::optional(Tile{*x, *y}) : std::nullopt);
        const bool hasLevels = kind->type == mapObjTypeResource || kind->type == mapObjTypeNpc || kind->type == mapObjTypeRelics;
        const MapObject object = exampleOf(realm, *kind, level.value_or(hasLevels ? 1 : 0));
        if (kind->type == mapObjTypeNpc ? !monsterOf(object) : kind->type == mapObjTypeResource && !object.amount) return Cheat::misused;
        const auto placed = x ? putObject(realm, object, ownMap(realm), {*x, *y}) : putObjectNear(realm, object, realm.uid());
        return placed ? Cheat::done : mapErrors::noRoom;
    });

const Cheat takeAway("mapRemove", "X Y", "removes the object on a tile", [](Realm& realm, int x, int y) -> ErrCode {
    const auto object = objectAt(realm, ownMap(realm), {x, y});
    if (!object || object->isCity()) return Cheat::misused;
    removeObject(realm, object->id);
    return Cheat::done;
});

const Cheat giveAway("mapOwner", "X Y TAG", "gives the object on a tile to an alliance",
                     [](Realm& realm, int x, int y, std::string tag) -> ErrCode {
                         const AllianceRecord* alliance = allianceNamed(realm, tag);
                         if (!alliance) return Cheat::misused;
                         if (const auto object = objectAt(realm, ownMap(realm), {x, y}); object && findLandBuilding(realm, object->id))
                             return cedeBuilding(realm, object->id, alliance->aid), Cheat::done;
                         return changeObjectAt(realm, {x, y}, [&](MapObject& object) { object.aid = alliance->aid; });
                     });

const Cheat setStatus("mapStatus", "X Y STATUS", "sets the gAllianceBuildingStatus of the building on a tile",
                      [](Realm& realm, int x, int y, int status) -> ErrCode {
                          const auto object = objectAt(realm, ownMap(realm), {x, y});
                          if (!object || !findLandBuilding(realm, object->id)) return Cheat::misused;
                          return bringBuildingTo(realm, object->id, status) ? Cheat::done : Cheat::misused;
                      });

const Cheat moveThere("mapCity", "me|LORD X Y", "moves a city to the free tile nearest to that one, on the player's map",
                      [](Realm& realm, std::string who, int x, int y) -> ErrCode {
                          const Uid lord = lordCalled(realm, who);
                          if (!lord) return Cheat::misused;
                          return moveCityNear(realm, lord, ownMap(realm), {x, y}) ? Cheat::done : mapErrors::noRoom;
                      });

const Cheat sign("mapLook", "me|LORD PRISONERS [SIGNATURE]",
                 "what stands at a city: 1 shows the prison mark, 0 hides it; a signature stands on its plate",
                 [](Realm& realm, std::string who, int prisoners, std::optional<CheatWords::Rest> signature) -> ErrCode {
                     const Uid lord = lordCalled(realm, who);
                     if (!lord) return Cheat::misused;
                     realm.of<CityLook>(lord) = {signature ? signature->text : "", signature ? 1 : 0, prisoners != 0};
                     return Cheat::done;
                 });

const Cheat hunted("monsterLevel", "LEVEL", "as if a monster of that level had been killed", [](Realm& realm, int level) -> ErrCode {
    if (!findMonster(level)) return Cheat::misused;
    noteMonsterKilled(realm, realm.uid(), level);
    return Cheat::done;
});
}  // namespace
