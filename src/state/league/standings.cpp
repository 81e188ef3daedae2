#include "state/league/standings.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/lords.h"
#include "state/league/league.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
LegionRank rowOf(const Realm& realm, int64_t id, int64_t value, int place) {
    const int64_t aid = allianceOfLegion(id);
    const AllianceRecord* alliance = findAlliance(realm, aid);
    return {alliance ? alliance->abbr : "", realm.read<LegionRecord>(id).title,
            alliance ? alliance->flag : 0,  value,
            alliance ? alliance->kid : 0,   place};
}

/// A page of that order, and the own place in it.
template <class ValueOf>
LegionRanking rankingOf(const Realm& realm, const std::vector<int64_t>& order, int64_t own, size_t first, size_t count, ValueOf valueOf) {
    LegionRanking ranking;
    for (size_t i = first; i < std::min(order.size(), first + count); ++i)
        ranking.data.push_back(rowOf(realm, order[i], valueOf(order[i]), int(i) + 1));
    ranking.hasMore = first + count < order.size();
    if (const auto found = std::ranges::find(order, own); found != order.end()) {
        ranking.league = int(found - order.begin()) + 1;
        ranking.ranking = valueOf(own);
        ranking.userInfoData = rowOf(realm, own, ranking.ranking, ranking.league);
    }
    return ranking;
}

LeagueSide sideOf(const Realm& realm, int64_t id) {
    const Legion legion = describeLegion(realm, id);
    const AllianceRecord* alliance = findAlliance(realm, legion.aid);
    return {.legionName = legion.legionName,
            .abbr = legion.abbr,
            .name = alliance ? alliance->fullName : "",
            .kid = legion.kid,
            .flag = legion.flag,
            .winrate = realm.read<LegionRecord>(id).winrate()};
}
}  // namespace

/// None: it hasn't fought.
static auto honorOf(const Realm& realm, int64_t id) {
    const LegionRecord& legion = realm.read<LegionRecord>(id);
    return legion.battles ? std::optional(std::tuple(legion.honor, legion.power, -id)) : std::nullopt;
}

std::vector<int64_t> legionsByHonor(const Realm& realm) {
    std::vector<int64_t> order = allLegions(realm);
    std::erase_if(order, [&](int64_t id) { return !honorOf(realm, id); });
    std::ranges::sort(order, std::greater{}, [&](int64_t id) { return honorOf(realm, id); });
    return order;
}

int legionPlaceOf(const Realm& realm, int64_t legion) {
    const auto own = honorOf(realm, legion);
    return own ? 1 + int(std::ranges::count_if(allLegions(realm), [&](int64_t id) { return honorOf(realm, id) > own; })) : 0;
}

static int64_t rankedPowerOf(const Realm& realm, int64_t id) { return realm.read<LegionRecord>(id).power; }

/// The legions of one kingdom, or of all (0).
static std::vector<int64_t> legionsByPower(const Realm& realm, int64_t kid) {
    std::vector<int64_t> order = allLegions(realm);
    std::erase_if(order, [&](int64_t id) {
        const AllianceRecord* alliance = findAlliance(realm, allianceOfLegion(id));
        return !alliance || (kid && alliance->kid != kid) || rankedPowerOf(realm, id) == 0;
    });
    std::ranges::stable_sort(order, std::greater{}, [&](int64_t id) { return rankedPowerOf(realm, id); });
    return order;
}

/// All every half an hour. Those of the lord's own alliance at once, so that they stand as their own pages tell it.
static void sumUpFor(Realm& realm, Uid lord) {
    const bool isDue = realm.now() - realm.kingdom<League>().summedUp >= gLegionRankRefreshCD;
    if (isDue) realm.kingdom<League>().summedUp = realm.now();
    for (const int64_t id : isDue ? allLegions(realm) : legionsOf(realm, allianceIdOf(realm, lord)))
        realm.of<LegionRecord>(id).power = powerOfLegion(realm, id);
}

LegionRanking legionPowerRanking(Realm& realm, Uid lord) {
    sumUpFor(realm, lord);
    const auto order = legionsByPower(realm, kingdomOf(realm, lord));
    return rankingOf(realm, order, legionOf(realm, lord), 0, order.size(), [&](int64_t id) { return rankedPowerOf(realm, id); });
}

LegionRanking legionWorldRanking(Realm& realm, Uid lord, int first, int count) {
    sumUpFor(realm, lord);
    return rankingOf(realm, legionsByPower(realm, 0), legionOf(realm, lord), size_t(std::max(first, 1) - 1), size_t(std::max(count, 0)),
                     [&](int64_t id) { return rankedPowerOf(realm, id); });
}

int legionWorldPlaceOf(Realm& realm, Uid lord, int64_t legion) {
    sumUpFor(realm, lord);
    const auto order = legionsByPower(realm, 0);
    const auto found = std::ranges::find(order, legion);
    return found == order.end() ? 0 : int(found - order.begin()) + 1;
}

LeagueAlliance leagueAllianceOf(const Realm& realm, int64_t aid) {
    const auto card = allianceCardOf(realm, aid);
    if (!card) return {};
    const LegionRecord& legion = realm.read<LegionRecord>(legionIdAt(aid, 1));
    return {.aid = aid,
            .kid = card->sourceKid,
            .abbr = card->abbr,
            .name = card->name,
            .kname = worldMapDefine::getMapName(card->sourceKid),
            .flag = card->flag,
            .honor = legion.honor,
            .winrate = legion.winrate(),
            .leadername = card->leaderName,
            .apower = card->totalBattle,
            .curmem = card->memberCount,
            .limitCount = memberLimitOf(realm, aid)};
}

std::vector<int64_t> leagueAlliances(const Realm& realm) {
    std::vector<int64_t> alliances;
    for (const int64_t id : legionsByHonor(realm))
        if (placeOfLegion(id) == 1) alliances.push_back(allianceOfLegion(id));
    return alliances;
}

LegionOpponent opponentOf(const Realm& realm, int64_t id) {
    const Legion foe = describeLegion(realm, realm.read<LegionRecord>(id).foe);
    return {.camp = realm.read<LegionRecord>(foe.legionId).camp,
            .abbr = foe.abbr,
            .legionName = foe.legionName,
            .flag = foe.flag,
            .kid = foe.kid,
            .curmem = int(foe.memberList.size()),
            .totalmem = PYRAMID_LEGION_MAX_MEMBER,
            .style = foe.battleSeasonType};
}

std::vector<LeagueBattle> battlesOf(const Realm& realm, int64_t id) {
    std::vector<LeagueBattle> battles;
    const LeagueSide own = sideOf(realm, id);
    for (const LegionRecord::Fought& fought : realm.read<LegionRecord>(id).fought) {
        LeagueBattle battle{fought.time, fought.matchType, own, sideOf(realm, fought.foe)};
        battle.selfinfo.rank = fought.rank, battle.otherinfo.rank = fought.foeRank;
        battle.selfinfo.ascore = fought.score, battle.otherinfo.ascore = fought.foeScore;
        battle.selfinfo.memberNum = fought.members, battle.otherinfo.memberNum = fought.foeMembers;
        battle.selfinfo.iswin = fought.won, battle.otherinfo.iswin = !fought.won;
        battle.selfinfo.seasonType = fought.season, battle.selfinfo.group = fought.group;
        battles.push_back(std::move(battle));
    }
    return battles;
}
