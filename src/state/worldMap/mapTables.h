#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/store/columns.h"
#include "engine/store/table.h"
#include "state/worldMap/mapObject.h"

// What the tables say of the things on a map. A level or kind that a table lacks gives null.

/// A line of res/tables/mapObjects.csv: what all objects of one type and sub type share.
struct MapObjectKind {
    std::string key;  // as cheats and other tables call it
    int type = 0, subType = 0;
    int size = 1;
    int radioation = 0;   // its owner's territory reaches so many tiles beyond each side
    std::string frame;    // ending in "_" it has three looks, which follow its level
    std::string name;     // a text's key
    ItemId resource = 0;  // what is gathered there
    bool walls = false;   // who comes there goes in, and is no longer seen
    COLUMNS(key, type, subType, size, radioation, frame, name, resource, walls)
};
const std::vector<MapObjectKind>& mapObjectKinds();
const MapObjectKind* findMapObjectKind(std::string_view key);
/// A line with sub type 0 is for all of its type.
const MapObjectKind* findMapObjectKind(int type, int subType);
/// Of one that stands on a map, and so has to have a line: a missing one is named in the log, and an empty one takes its place.
const MapObjectKind& kindOf(const MapObject& object);
/// One of that kind that stands nowhere yet, with its size; a field is full.
MapObject newMapObject(int type, int subType = 0, int level = 0);

/// A monster of one level or a boss: it fights like so many soldiers.
struct MapMonster {
    int level = 1;
    int species = 0;  // a monster's sub type
    ItemId troop = 0;
    int64_t troopCount = 0;
    int stamina = 0;                         // that an attack costs
    std::vector<ItemStack> rewards;          // for killing it
    std::vector<ItemStack> attackRewards;    // of a boss: for each attack
    int attacksPerDay = 0, killsPerDay = 0;  // of a boss: how often they are given
    COLUMNS(level, species, troop, troopCount, stamina, rewards, attackRewards, attacksPerDay, killsPerDay)
};
const MapMonster* findMonster(int level);
const MapMonster* findBoss(int bossType);
const MapMonster* monsterOf(const MapObject& monsterOrBoss);
int64_t wholeLifeOf(const MapMonster& unhurt);
/// Per mille, of one that lives on.
inline int lifeLost(int64_t lost, int64_t whole) { return lost ? int(std::clamp<int64_t>(lost * 1000 / whole, 1, 999)) : 0; }

/// A resource field of one kind and level.
struct MapField {
    int subType = 0, level = 0;
    int64_t amount = 0, perHour = 0;
    COLUMNS(subType, level, amount, perHour)
};
const MapField* findField(int subType, int level);

/// What exploring ruins may end in; one is drawn by weight.
struct RuinFind {
    int result = 0;  // gRelicsExploreResultType
    int weight = 0;
    int64_t seconds = 0;             // that it takes
    std::vector<ItemStack> rewards;  // for each level of the ruins
    COLUMNS(result, weight, seconds, rewards)
};
const std::vector<RuinFind>& ruinFinds();

namespace mapObjUtil {
/// In the player's language.
std::string getBuildName(int objType, int subMapType, int64_t objId = 0);
}  // namespace mapObjUtil
