#include "state/alliance/strongholds/strongholds.h"

#include <ranges>

#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/constants/mapDef.h"
#include "base/lists.h"
#include "base/records/territory.h"
#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/mapChronicle.h"
#include "state/developer/cheats.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/passingNews.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
const engine::Table<StrongholdSetting> settings("strongholds");

bool isFoughtOver(const Realm& realm, int64_t id) {
    const StrongholdSetting* setting = findStronghold(id);
    return setting && stateOfStronghold(setting->level, realm.now()).status == gKingdomWarStatusType::inWar;
}

/// A player hears when the bonuses of one begin or end for his alliance, and where it lies: he could win it back.
void giveTo(Realm& realm, int64_t id, int64_t aid, bool isActive) {
    StrongholdHolds::Hold& hold = realm.kingdom<StrongholdHolds>().holds[id];
    const auto place = findObject(realm, hold.object);
    for (const Uid lord : realm.players()) {
        const int64_t own = allianceIdOf(realm, lord);
        const bool had = hold.isActive && hold.aid == own, has = isActive && aid == own;
        if (!place || !own || had == has) continue;
        constexpr std::string_view won = "alliance_stronghold_text_won", lost = "alliance_stronghold_text_lost";
        const std::string name = keptText(strongholdName, id) + " " + coordinatesText(place->getTilePoint());
        if (!takeBackNews(realm, lord, has ? lost : won, name)) tellInPassing(realm, lord, has ? won : lost, {{"names", name}});
    }
    hold.aid = aid, hold.isActive = isActive;
    realm.post(MESSAGE_ALLIANCE_STRONTHOLD_BACK{});
}

/// Without anybody's troops there.
void handOver(Realm& realm, int64_t id, int64_t aid) {
    auto place = findObject(realm, realm.kingdom<StrongholdHolds>().holds[id].object);
    if (!place) return;
    place->aid = aid, place->holder = 0;
    updateObject(realm, *place);
    giveTo(realm, id, aid, true);
}

/// The oldest alliances have shared them out before the player came.
const AtLogin layOut("strongholds", [](Realm& realm) {
    if (realm.has<StrongholdHolds>(Realm::wholeKingdom)) return;
    constexpr size_t owners = 4;
    std::vector<int64_t> alliances = alliancesOf(realm, homeKingdom);
    alliances.resize(std::min(owners, alliances.size()));
    auto& holds = realm.kingdom<StrongholdHolds>().holds;
    for (const StrongholdSetting& setting : strongholdSettings()) {
        MapObject place = newMapObject(gMapObjTypeDef::stronghold);
        place.classId = setting.id;
        place.aid = alliances.empty() ? 0 : alliances[size_t(setting.id) % alliances.size()];
        const auto tile = freeTileNear(realm, homeKingdom, {setting.x, setting.y}, place.size);
        if (const auto put = tile ? putObject(realm, place, homeKingdom, *tile) : std::nullopt) holds[setting.id] = {put->aid, put->id};
    }
});

// --- The fight

ErrCode checkFight(const Realm& realm, Uid lord, const MapObject& place) {
    if (!allianceIdOf(realm, lord)) return allianceErrors::notMember;
    if (isOnSideOf(realm, lord, place)) return marchErrors::isFriend;
    return isFoughtOver(realm, place.classId) ? gErrDef::Err_None : strongholdErrors::isProtected;
}

void storm(Realm& realm, const Party& party, MapObject place) {
    const bool isRally = party.front()->purpose == worldMapTipButtonType_jijie, isTaken = takePlace(realm, party, place);
    logSiege(realm, party.front()->lord, place, isRally, isTaken);
    if (isTaken) giveTo(realm, place.classId, allianceIdOf(realm, party.front()->lord), false);
}

int64_t endOfFight(const Realm& realm, const MapObject& place) {
    const StrongholdSetting* setting = findStronghold(place.classId);
    return setting ? stateOfStronghold(setting->level, realm.now()).ends : 0;
}

const Errand occupying(
    worldMapTipButtonType_zhanling, {gMapObjTypeDef::stronghold},
    {.queueType = gMapMoveLineServerType::moveLineTypeOccupy, .isHostile = true, .check = checkFight, .ends = endOfFight, .arrive = storm});
const Errand rallying(worldMapTipButtonType_jijie, {gMapObjTypeDef::stronghold},
                      {.queueType = gMapMoveLineServerType::moveLineTypeOccupyMass,
                       .isHostile = true,
                       .check = checkFight,
                       .ends = endOfFight,
                       .arrive = storm});

/// Who fights for them.
std::vector<int64_t> strongestAlliances(const Realm& realm) {
    constexpr size_t most = 10;
    std::vector<std::pair<int64_t, int64_t>> byPower;
    for (const int64_t aid : alliancesOf(realm, homeKingdom))
        byPower.emplace_back(allianceCardOf(realm, aid).value_or(Alliance()).totalBattle, aid);
    std::ranges::sort(byPower, std::greater());
    std::vector<int64_t> alliances;
    for (const auto& [power, aid] : byPower | std::views::take(most)) alliances.push_back(aid);
    return alliances;
}

/// What was taken yesterday counts from now on. Where the player's alliance has no part, some of them have changed hands.
const Turn peaceBegins(Period::Day, [](Realm& realm) {
    constexpr int oneIn = 3;
    const std::vector<int64_t> alliances = strongestAlliances(realm);
    const int64_t own = allianceIdOf(realm, realm.uid());
    for (const auto& [id, hold] : std::map(realm.kingdom<StrongholdHolds>().holds)) {
        const StrongholdSetting* setting = findStronghold(id);
        const bool wasFoughtOver = setting && stateOfStronghold(setting->level, realm.now() - 1).status == gKingdomWarStatusType::inWar;
        if (!wasFoughtOver || alliances.empty()) continue;
        const bool isLeft = !findAlliance(realm, hold.aid);
        const bool isOthers = hold.aid != own && hold.isActive && marchesAt(realm, hold.object).empty();
        const int64_t victor = alliances[size_t(realm.roll(0, std::ssize(alliances) - 1))];
        if (isLeft || (isOthers && victor != own && realm.roll(1, oneIn) == 1)) handOver(realm, id, victor);
        else giveTo(realm, id, hold.aid, true);
    }
    realm.post(MESSAGE_ALLIANCE_STRONTHOLD_BACK{});  // war and peace change with the day, whoever holds them
});

/// His allies, and the first alliance that is no friend of theirs: it fights them for what they hold.
std::vector<Uid> contenders(const Realm& realm) {
    const int64_t own = allianceIdOf(realm, realm.uid());
    if (!own) return {};
    std::vector<Uid> lords = Circle::Allies(realm);
    for (const int64_t aid : alliancesOf(realm, homeKingdom)) {
        if (aid == own || keepPeace(realm, aid, own)) continue;
        for (const Uid lord : membersOf(realm, aid))
            if (isSimulated(lord)) lords.push_back(lord);
        break;
    }
    return lords;
}

/// For what the player's alliance holds, and for more only while that is little.
void joinFight(Realm& realm, Uid lord) {
    constexpr double half = 0.5;
    constexpr int enough = 4;
    const int64_t aid = allianceIdOf(realm, lord), players = allianceIdOf(realm, realm.uid());
    const auto& holds = realm.kingdom<StrongholdHolds>().holds;
    const bool wantsMore = aid == players && std::ranges::count(holds, players, [](const auto& each) { return each.second.aid; }) < enough;
    std::vector<StrongholdHolds::Hold> goals;
    for (const auto& [id, hold] : holds)
        if (isFoughtOver(realm, id) && (wantsMore || hold.aid == players) && !keepPeace(realm, aid, hold.aid)) goals.push_back(hold);
    if (goals.empty()) return;
    const StrongholdHolds::Hold& goal = goals[size_t(realm.roll(0, std::ssize(goals) - 1))];
    sendBestTroops(realm, lord,
                   {.purpose = goal.aid == aid ? worldMapTipButtonType_xiefang : worldMapTipButtonType_zhanling, .goal = goal.object},
                   half);
}
const Habit fighting("stronghold", {.who = contenders, .every = 30min}, joinFight);

// --- What they give

const AllianceEffectSource bonuses([](const Realm& realm, int64_t aid, EffectSum& sum) {
    if (realm.has<StrongholdHolds>(Realm::wholeKingdom)) addStrongholdEffects(realm, aid, sum);
});

const Cheat stronghold("stronghold", "ID [ABBR]", "gives a stronghold (1 to 12) to his alliance, or to that one",
                       [](Realm& realm, int64_t id, std::optional<std::string> abbr) -> ErrCode {
                           const AllianceRecord* named = abbr ? allianceNamed(realm, *abbr) : nullptr;
                           const int64_t aid = named ? named->aid : abbr ? 0 : allianceIdOf(realm, realm.uid());
                           if (!aid || !realm.kingdom<StrongholdHolds>().holds.contains(id)) return Cheat::misused;
                           handOver(realm, id, aid);
                           return Cheat::done;
                       });
}  // namespace

const std::vector<StrongholdSetting>& strongholdSettings() { return settings.rows(); }
std::string strongholdName(int64_t id) { return i18n("map_name_stronghold_" + std::to_string(id)); }
std::string strongholdPicture(int64_t id) { return "map_stronghold_" + std::to_string(id); }
const StrongholdSetting* findStronghold(int64_t id) { return findIn(settings.rows(), id, &StrongholdSetting::id); }

void addStrongholdEffects(const Realm& realm, int64_t aid, EffectSum& sum) {
    for (const auto& [id, hold] : realm.kingdom<StrongholdHolds>().holds) {
        const StrongholdSetting* setting = aid && hold.aid == aid && hold.isActive ? findStronghold(id) : nullptr;
        if (setting) sum.add(gBuffSource::ALLIANCE_STRONGHOLD, setting->effects);
    }
}

StrongholdState stateOfStronghold(int level, int64_t now) {
    constexpr int64_t round = 4;  // days
    const int64_t today = numberOf(Period::Day, now), sinceFight = ((today - level) % round + round) % round;
    if (!sinceFight) return {gKingdomWarStatusType::inWar, beginningOf(Period::Day, today + 1)};
    return {gKingdomWarStatusType::rule, beginningOf(Period::Day, today + round - sinceFight)};
}
