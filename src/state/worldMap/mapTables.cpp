#include "state/worldMap/mapTables.h"

#include <fmt/format.h>

#include "base/lists.h"
#include "base/mapGeometry.h"
#include "base/text/i18n.h"
#include "state/battle/battle.h"
#include "state/seasonalBattle/battleMap.h"

using namespace gMapObjTypeDef;

namespace {
const engine::Table<MapObjectKind> kinds("mapObjects");
const engine::Table<MapMonster> monsters("mapMonsters"), bosses("mapBosses");
const engine::Table<MapField> fields("mapFields");
const engine::Table<RuinFind> finds("mapRuins");

}  // namespace

const std::vector<MapObjectKind>& mapObjectKinds() { return kinds.rows(); }
const MapObjectKind* findMapObjectKind(std::string_view key) { return kinds.find(key); }

const MapObjectKind* findMapObjectKind(int type, int subType) {
    return findIf(kinds.rows(), [=](const MapObjectKind& kind) { return kind.type == type && (kind.subType == subType || !kind.subType); });
}

const MapObjectKind& kindOf(const MapObject& object) {
    static const MapObjectKind empty;
    const MapObjectKind* kind = findMapObjectKind(object.type, object.subType);
    if (!kind) engine::reportMissingRow("mapObjects", fmt::format("of type {} and subType {}", object.type, object.subType));
    return kind ? *kind : empty;
}

MapObject newMapObject(int type, int subType, int level) {
    MapObject object{.type = type, .subType = subType, .level = level};
    if (const MapMonster* monster = monsterOf(object)) {
        object.level = monster->level;
        if (type == mapObjTypeNpc) object.subType = monster->species;
    }
    if (const MapField* field = type == mapObjTypeResource ? findField(subType, level) : nullptr) object.amount = field->amount;
    const MapObjectKind* kind = findMapObjectKind(type, object.subType);
    object.size = kind ? kind->size : serviceFunctions::getMapObjSizeByMapType(type);
    return object;
}

const MapMonster* findMonster(int level) { return monsters.find(level); }
const MapMonster* findBoss(int bossType) { return bosses.find(bossType); }
const MapMonster* monsterOf(const MapObject& object) {
    return object.type == mapObjTypeNpc ? findMonster(object.level) : object.type == mapObjTypeBoss ? findBoss(object.subType) : nullptr;
}
int64_t wholeLifeOf(const MapMonster& unhurt) { return battle::monsterLike(unhurt.troop, unhurt.troopCount).life; }

const MapField* findField(int subType, int level) {
    const auto found =
        std::ranges::find_if(fields.rows(), [&](const MapField& row) { return row.subType == subType && row.level == level; });
    return found == fields.rows().end() ? nullptr : &*found;
}

const std::vector<RuinFind>& ruinFinds() { return finds.rows(); }

std::string mapObjUtil::getBuildName(int objType, int subMapType, int64_t objId) {
    const AtlantisPlace* place = objType == mapTypeAtlantisWarBuilding ? atlantisMap::findPlace(objId) : nullptr;
    if (place) return i18n(place->name);
    if (const MapObjectKind* kind = findMapObjectKind(objType, subMapType)) {
        const std::string ownName = kind->name + "_" + std::to_string(objId);
        return i18n(hasText(ownName) ? ownName : kind->name);
    }
    // What stands on no map of this client is spoken of all the same.
    const std::string type = "map_name_type" + std::to_string(objType);
    for (const std::string& key : {type + "_" + std::to_string(subMapType), type})
        if (hasText(key)) return i18n(key);
    return {};
}
