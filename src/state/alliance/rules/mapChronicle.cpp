/*
 * Turns events on the map into entries of an alliance's log. Each log function takes the object
 * concerned, derives from it whose log is meant, and fills in the fields of its kind.
 * writeLogAbout() then adds the place and writes the entry, or drops it if the alliance doesn't
 * exist or the object lies outside its kingdom. Callers therefore need not check either
 * beforehand.
 */
#include "state/alliance/rules/mapChronicle.h"

#include "state/alliance/rules/chronicle.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/chat/rules/happenings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObject.h"

namespace {
void writeLogAbout(Realm& realm, int64_t aid, const MapObject& object, AllianceLog entry) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    // Entries carry only a tile, so an object on another kingdom's map is left out.
    if (!alliance || object.mapId != alliance->kid) return;
    entry.pos = object.getTilePoint();
    writeAllianceLog(realm, aid, std::move(entry));
}
}  // namespace

// Empty for a building of unknown kind, which is not the same as a score of 0. The made-up log of
// founders.cpp uses it too, so its entries show the same points as real ones.
std::optional<int64_t> scoreOfBuilding(int64_t bid) {
    const auto* kind = allianceBuildingltCtrl::findKind(bid);
    return kind ? std::optional(kind->score) : std::nullopt;
}

// Goes into the log of the plundered lord's alliance, not the attacker's. The holder is the
// victim, whether it is his city or his field.
void logPlunder(Realm& realm, Uid attacker, const MapObject& cityOrField) {
    const PlayerCard foe = cardOf(realm, attacker);
    writeLogAbout(realm, allianceIdOf(realm, cityOrField.holder), cityOrField,
                  {.tp = cityOrField.isCity() ? gALogType::CITY_PLUNDER : gALogType::RES_POINT_PLUNDER,
                   .user = cardOf(realm, cityOrField.holder).nickName,
                   .abbr = foe.allianceAbbr,
                   .atk = foe.nickName});
}

void logSiege(Realm& realm, Uid attacker, const MapObject& building, bool isRally, bool hasWon) {
    const AllianceRecord* owner = findAlliance(realm, building.aid);
    // Needed although writeLogAbout() checks again, because the entry below already reads the
    // owner's abbreviation.
    if (!owner) return;
    const PlayerCard foe = cardOf(realm, attacker);
    // It names no lord on the defending side, only the alliance.
    writeLogAbout(realm, building.aid, building,
                  {.tp = isRally ? gALogType::ALLIANCE_BUILD_BE_MASSED : gALogType::ALLIANCE_BUILD_BE_ATTACKED,
                   .objId = building.classId,
                   .defAbbr = owner->abbr,
                   .atkAbbr = foe.allianceAbbr,
                   .atkUser = foe.nickName,
                   .isAtkWin = hasWon,
                   .type = building.type});
}

// For an officer's decision, whom the entry names. logTakingDown() has no lord to name and leaves
// the user out.
void logDemolition(Realm& realm, Uid officer, const MapObject& building) {
    writeLogAbout(realm, building.aid, building,
                  {.tp = gALogType::DEMOLISH_BUILDING,
                   .user = cardOf(realm, officer).nickName,
                   .bid = building.classId,
                   .point = scoreOfBuilding(building.classId)});
}

void logTakingDown(Realm& realm, const MapObject& building) {
    writeLogAbout(realm, building.aid, building,
                  {.tp = gALogType::RECYCLING_BUILDING, .bid = building.classId, .point = scoreOfBuilding(building.classId)});
}

void logPlacing(Realm& realm, Uid officer, const MapObject& building) {
    const bool isResource = building.type == gMapObjTypeDef::mapObjTypeSuperResource;
    writeLogAbout(realm, building.aid, building,
                  {.tp = gALogType::SET_BUILDING,
                   .user = cardOf(realm, officer).nickName,
                   .bid = building.classId,
                   .point = scoreOfBuilding(building.classId)});
    // Happens even if the entry was dropped because the building stands in another kingdom.
    if (isResource) tellOfPlacing(realm, officer, building);
}

// The altar decides both whose log it is and the place shown; the lord only lends his name.
void logBeast(Realm& realm, const MapObject& altar, const BeastLog& what) {
    writeLogAbout(realm, altar.aid, altar,
                  {.tp = what.tp, .user = cardOf(realm, what.lord).nickName, .beastType = what.type, .beastLv = what.level});
}
