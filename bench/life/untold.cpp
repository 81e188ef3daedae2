#include "untold.h"

#include <fmt/format.h>

#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/alliance.h"
#include "base/records/city.h"
#include "base/records/marches.h"
#include "base/records/news.h"
#include "base/records/prizes.h"
#include "base/records/scenes.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/alliance/territory/buildings.h"
#include "state/army/army.h"
#include "state/heroes/heroes.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/league/legions.h"
#include "state/player/titles.h"
#include "state/realm/afterAnyChange.h"
#include "state/realm/lasting.h"
#include "state/realm/registry.h"
#include "state/seasonalWar/warTeam.h"

namespace {
using Thing = std::pair<std::string, int64_t>;  // its kind, and which one
using Things = std::map<Thing, int64_t>;

/// What needs no text: the rule, and how the name of what it changes begins.
constexpr std::pair<std::string_view, std::string_view> seen[] = {
    {"queueEnds", "amount"},          // gold for the lord's new level: a window shows it at the next login
    {"midnight", "Tree of Revival"},  // each week: whoever has soldiers there reads of it before it closes
    {"revivalCloses", "Tree of Revival for 0 "},
    {"allyInvitationsAnswered", "relation to alliance"},  // whoever deals with other alliances reads of it
};

/// What a player would miss, or be glad of; not what grows by itself.
Things thingsOf(const Realm& realm, Uid lord) {
    Things things;
    for (const BagItem& item : realm.read<Bag>(lord).cells()) things[{"item", item.id}] += item.count;
    for (const ItemId id : {gIDDef::GOLD, gIDDef::ALLIANCE_HONOR}) things[{"amount", id}] = countOf(realm, lord, id);
    for (const auto& [kind, count] : wholeArmyOf(realm, lord)) things[{"soldiers", 0}] += count;
    for (const Hero& hero : heroesOf(realm, lord)) things[{"hero", hero.id}] = 1;
    for (const Temporary& each : Lasting::allOf(realm, lord)) things[{each.nameOf(each.id), each.id}] = 1;
    const LordTitles& titles = realm.read<LordTitles>(lord);
    things[{"titles", 0}] = titles.isKing + titles.isLegendKing + titles.isKingStar + titles.isHegemon;
    things[{"class in the seasonal war", 0}] = memberClassOf(realm, lord);
    const CityPlace city = cityPlaceOf(realm, lord);
    things[{"place on map", city.mapId}] = city.tile.x * 10000 + city.tile.y;

    const int64_t aid = things[{"alliance", 0}] = allianceIdOf(realm, lord);
    const AllianceRecord* alliance = findAlliance(realm, aid);
    if (!alliance) return things;
    things[{"rank", 0}] = membershipOf(realm, lord).rank;
    things[{"post", 0}] = membershipOf(realm, lord).post;
    for (const auto& [other, relation] : alliance->relations) things[{"relation to alliance", other}] = relation;
    for (const auto& [id, hold] : realm.kingdom<StrongholdHolds>().holds) things[{"stronghold", id}] = hold.aid == aid && hold.isActive;
    for (const LandBuilding* building : landBuildingsOf(realm, aid)) things[{"alliance's building", building->bid}] += 1;
    const int64_t legion = things[{"legion", 0}] = legionOf(realm, lord);
    if (legion) things[{"battles of legion", legion}] = realm.read<LegionRecord>(legion).battles;
    return things;
}

/// A rule, in the step at that time.
using Turn = std::pair<std::string, int64_t>;
struct Change {
    Turn turn;
    Thing thing;
    int64_t before = 0, after = 0;
};
std::string running, speaking;  // the rule that runs; the one whose messages go out
Things known;
std::vector<Change> changes;
std::set<Turn> told;

void compare(Realm& realm) {
    const Things before = std::exchange(known, thingsOf(std::as_const(realm), realm.uid()));
    const std::string rule = std::exchange(running, {});  // none: he has done it himself
    if (rule.empty() || before == known) return;
    Things all = before;
    all.insert(known.begin(), known.end());
    for (const auto& [thing, any] : all)
        if (const int64_t was = valueIn(before, thing), is = valueIn(known, thing); was != is)
            changes.push_back({{rule, realm.present()}, thing, was, is});
}
}  // namespace

void watchRules() {
    known = thingsOf(Realm::seen(), Realm::seen().uid());
    static const AfterAnyChange comparing(compare);
    for (auto& [name, event] : realmRegistry().events)
        event.handler = [name = name, then = event.handler](Realm& realm, Uid lord, int64_t subject) {
            running = name == "phaseEnds" ? fmt::format("{} of activity {}", name, subject) : name;
            realm.afterSaving([rule = running] { speaking = rule; });
            then(realm, lord, subject);
        };
    VeskDAddMessage<MESSAGE_MAINSCEN_MESSAGEINFO, MESSAGE_PRIZES_EARNED, MESSAGE_ALLIACNE_LOG_ADD_SUCCESS, MESSAGE_WORLD_MAP_MARCH_REPORT,
                    MESSAGE_WORLD_MAP_CITY_RAIDED, MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP, MESSAGE_ALLIACNE_BE_KICKED>(
        engine::ownerKey("untold"), [](auto&) { told.emplace(speaking, Realm::seen().present()); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWS>(engine::ownerKey("untold"), [](auto& news) {
        told.emplace(speaking, Realm::seen().present());
        news.take();
    });
}

int nameUntold() {
    std::map<std::pair<std::string, std::string>, Change> untold;  // the first of each kind
    for (const Change& change : changes)
        if (!told.contains(change.turn) && std::ranges::none_of(seen, [&](const auto& each) {
                return change.turn.first == each.first && change.thing.first.starts_with(each.second);
            }))
            untold.try_emplace({change.turn.first, change.thing.first}, change);
    for (const auto& [kind, change] : untold)
        fmt::print(stderr, "No text tells that {} changes {} {} from {} to {}\n", kind.first, kind.second, change.thing.second,
                   change.before, change.after);
    return int(untold.size());
}
