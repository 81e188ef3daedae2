#include "state/activities/ancientTreasureCtrl.h"

#include <set>

#include "base/constants/errDef.h"
#include "base/records/activities.h"
#include "engine/store/table.h"
#include "state/activities/timetable.h"
#include "state/descriptions/publicRead.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/realm/passingNews.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/worldMapDefine.h"

using gActivityTimeActivityID::ANCIENT_TREASURE_ACTIVITY;

namespace {
constexpr ItemId secretMap = 812001;
enum Stage { Searching = 1, Opened };  // of the timetable

struct AncientTreasure {
    static constexpr std::string_view name = "ancientTreasure";
    int64_t place = 0;       // a MapObject
    std::set<Uid> mapped;    // who has found a secret map
    std::set<Uid> explored;  // who has had his box
    KEPT(place, mapped, explored)
};

bool areBoxesOpen(const Realm& realm) {
    const timetable::Standing now = timetable::standingOf(realm, ANCIENT_TREASURE_ACTIVITY);
    return now.isOpen() && now.phase(1).kind == Opened;
}

// --- The event

/// Within a day's march of whoever plays.
void hideTreasure(Realm& realm) {
    constexpr int range = 40;
    const std::vector<Uid> players = realm.players();
    const Uid lord = players.empty() ? lordsOf(realm).front() : players.front();
    const Tile city = homeTileOf(realm, lord);
    const Tile near{city.x + int(realm.roll(-range, range)), city.y + int(realm.roll(-range, range))};
    const MapObject treasure = newMapObject(gMapObjTypeDef::mapTypeATBuilding);
    const auto tile = freeTileNear(realm, homeKingdom, near, treasure.size, range);
    const auto placed = putObject(realm, treasure, homeKingdom, tile.value_or(near));
    realm.kingdom<AncientTreasure>() = {.place = placed ? placed->id : 0};
}

/// They would lead nowhere. False: he had none.
bool takeMaps(Realm& realm, Uid lord) {
    const int64_t maps = countOf(realm, lord, secretMap);
    if (maps) spend(realm, lord, {{secretMap, maps}});
    return maps;
}

void endTreasure(Realm& realm) {
    if (const int64_t place = realm.read<AncientTreasure>(Realm::wholeKingdom).place; place && findObject(realm, place))
        removeObject(realm, place);
    realm.kingdom<AncientTreasure>() = {};
    for (const Uid lord : realm.players())
        if (takeMaps(realm, lord)) tellInPassing(realm, lord, "realm_text_over", {{"names", keptText(publicRead::getName, secretMap)}});
}

const timetable::Schedule event({.id = ANCIENT_TREASURE_ACTIVITY,
                                 .every = span::fortnight,
                                 .first = 9 * span::day,
                                 .fromFounding = true,
                                 .phases = {{.kind = gActivityState::OPEN,
                                             .inner = {{.kind = Searching, .lasts = span::hour},
                                                       {.kind = Opened, .lasts = 2 * span::day - span::hour}}}},
                                 .changed = [](Realm& realm, const timetable::Standing& now) {
                                     if (now.began(gActivityState::OPEN)) hideTreasure(realm);
                                     if (!now.isOpen()) endTreasure(realm);
                                     realm.post(MESSAGE_SERVER_ANCIENT_TREASURE_UPDATE{});
                                 }});

/// A monster that he kills meanwhile carries a map, once, as long as he hasn't had his box.
const DeedListener monstersCarryMaps(gDeed::HUNT, [](Realm& realm, const DoneDeed& done) {
    if (!realm.hasAccount(done.lord) || !timetable::isOpen(realm, ANCIENT_TREASURE_ACTIVITY, done.lord)) return;
    if (realm.read<AncientTreasure>(Realm::wholeKingdom).explored.contains(done.lord)) return;
    if (realm.kingdom<AncientTreasure>().mapped.insert(done.lord).second) gainShown(realm, done.lord, {{secretMap, 1}});
});

// --- Exploring it

ErrCode checkTreasure(const Realm& realm, Uid lord, const MapObject& goal) {
    const AncientTreasure& treasure = realm.read<AncientTreasure>(Realm::wholeKingdom);
    if (!areBoxesOpen(realm) || treasure.place != goal.id) return gErrDef::ERR_MODULE_SWITCH_CLOSE;
    return treasure.explored.contains(lord) ? gErrDef::ERR_AWARD_HAVE_GET : gErrDef::Err_None;
}

/// One prize of one of the boxes.
void openBox(Realm& realm, MarchRecord& march) {
    if (!realm.kingdom<AncientTreasure>().explored.insert(march.lord).second) return;
    if (realm.hasAccount(march.lord)) takeMaps(realm, march.lord);
    const auto& box = ancientTreasureRead::getBoxInfoByIndex(int(realm.roll(1, ancientTreasureRead::getBoxCount())));
    if (!box.rewards.empty()) addGoods(march.load, {realm.dice().pick(box.rewards)});
    march.ending = MarchEnding::Explored;
    realm.postTo(march.lord, MESSAGE_SERVER_ANCIENT_TREASURE_UPDATE{});
}

int64_t endOfEvent(const Realm& realm) { return timetable::standingOf(realm, ANCIENT_TREASURE_ACTIVITY).phase().ends; }

/// Whoever arrives in time has his box before the treasure is gone.
void explore(Realm& realm, const Party& party, MapObject) {
    stay(realm, *party.front(), std::clamp<int64_t>(endOfEvent(realm) - 1 - realm.now(), 1, 5 * span::minute));
}

const Errand exploringTreasure(worldMapDefine::worldMapTipButtonType_tansuo, {gMapObjTypeDef::mapTypeATBuilding},
                               {.queueType = gMapMoveLineServerType::moveLineTypeRelicsExplore,
                                .check = checkTreasure,
                                .ends = [](const Realm& realm, const MapObject&) { return endOfEvent(realm); },
                                .arrive = explore,
                                .leave =
                                    [](Realm& realm, MarchRecord& march, double done) {
                                        if (done >= 1) openBox(realm, march);
                                    }});

const engine::Table<ancientTreasureRead::Box> boxes("ancientBoxes");
}  // namespace

const ancientTreasureRead::Box& ancientTreasureRead::getBoxInfoByIndex(int index) { return boxes.at(index); }
int ancientTreasureRead::getBoxCount() { return int(boxes.rows().size()); }

bool ancientTreasureCtrl::isTreasureStageOpen() const { return areBoxesOpen(realm()); }
bool ancientTreasureCtrl::hasExplored() const { return kingdom<AncientTreasure>().explored.contains(realm().uid()); }
std::optional<Tile> ancientTreasureCtrl::getPlace() const {
    const int64_t place = kingdom<AncientTreasure>().place;
    const auto object = place ? findObject(realm(), place) : std::nullopt;
    return object ? std::optional(object->getTilePoint()) : std::nullopt;
}
std::optional<Tile> ancientTreasureCtrl::getBuildInfoInAlliance(int64_t buildID) const {
    return buildID == 1 && allianceIdOf(realm(), realm().uid()) ? getPlace() : std::nullopt;
}

void ancientTreasureCtrl::sendReqInitDataMsg() {
    request("sendReqInitDataMsg", {}, [](Realm& realm) -> ErrCode {
        realm.post(MESSAGE_SERVER_ANCIENT_TREASURE_UPDATE{});
        return gErrDef::Err_None;
    });
}
