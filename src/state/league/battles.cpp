#include <algorithm>

#include "base/calendar.h"
#include "base/constants/activityDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/activities.h"
#include "base/records/worldmap.h"
#include "state/league/battlefield.h"
#include "state/league/league.h"
#include "state/league/pinnacle.h"
#include "state/league/standings.h"
#include "state/realm/passingNews.h"
#include "state/realm/postOnce.h"

namespace {
/// The same stages of both seasons.
struct Stages {
    int waits, prepares, runs, finished;
};
Stages stagesOf(const LegionRecord& legion) {
    if (legion.season == gSeasonType::PINNACLE_SEASON)
        return {gPinnacleSeasonAllianceState::APPLY_ED, gPinnacleSeasonAllianceState::PREPARE, gPinnacleSeasonAllianceState::RUNNING,
                gPinnacleSeasonAllianceState::FINISH};
    return {gRegularSeasonAllianceState::APPLY_ED, gRegularSeasonAllianceState::PREPARE, gRegularSeasonAllianceState::RUNNING,
            gRegularSeasonAllianceState::FINISH};
}

void bringTo(Realm& realm, int64_t id, int state, int64_t at, int64_t lasts) {
    LegionRecord& legion = realm.of<LegionRecord>(id);
    (legion.season == gSeasonType::PINNACLE_SEASON ? legion.pinnacleState : legion.regularState) = state;
    legion.queue[state] = {at, lasts};
    const bool isHis = legion.members.contains(realm.uid());
    if (isHis) realm.post(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{gActivityCenterUIEnum::PYRAMID_BATTLE});
    if (state == stagesOf(legion).runs && isHis)
        tellInPassing(realm, realm.uid(), "pyramid_text_begins", {{"name", legion.title}, {"time", dateText("%H:%M", at + lasts)}}, 1,
                      at + lasts);
    tellOfLegions(realm, allianceOfLegion(id));
}

struct Side {
    int64_t legion = 0, score = 0;
    int rank = 0;
};

void note(Realm& realm, const Side& own, const Side& other, bool won, int64_t at) {
    const LegionRecord& foe = realm.read<LegionRecord>(other.legion);
    LegionRecord& legion = realm.of<LegionRecord>(own.legion);
    // In the playoffs it stands in none of the pinnacle season's groups, whatever the last one has left there.
    const bool isPinnacle = legion.season == gSeasonType::PINNACLE_SEASON && pinnacleSeasonRuns(leagueState(realm, LeagueTrack::Pinnacle));
    legion.fought.push_back({.time = at,
                             .foe = other.legion,
                             .season = legion.season,
                             .matchType = isPinnacle ? leagueStanding(realm, LeagueTrack::Pinnacle).number : 0,
                             .group = isPinnacle ? pinnacleGroupOf(legion) : 0,
                             .score = own.score,
                             .foeScore = other.score,
                             .members = int(legion.lastRound.size()),
                             .foeMembers = int(foe.lastRound.size()),
                             .rank = own.rank,
                             .foeRank = other.rank,
                             .won = won});
    if (legion.fought.size() > LegionRecord::foughtKept) legion.fought.erase(legion.fought.begin());
    constexpr int64_t honorOfVictory = 30, honorOfDefeat = 10;
    legion.honor += won ? honorOfVictory : honorOfDefeat;
    ++legion.battles;
    legion.victories += won;
}

/// Who was there sees the whole result.
void tellAbsent(Realm& realm, const Side& own, const Side& other, bool won) {
    for (const Uid lord : realm.players())
        if (legionOf(realm, lord) == own.legion && isMissedInBattle(realm, lord))
            tellInPassing(realm, lord, won ? "pyramid_text_won" : "pyramid_text_lost",
                          {{"name", realm.read<LegionRecord>(own.legion).title},
                           {"names", keptText(i18n, "pyramid_text_score",
                                              {{"name", isolated(realm.read<LegionRecord>(other.legion).title)},
                                               {"score", own.score},
                                               {"foeScore", other.score}})}});
}

/// The camp that earned more points wins: true for the first one.
bool settle(Realm& realm, int64_t one, int64_t other, int64_t at) {
    countLastMinute(realm, one);
    const Side first{one, legionScoreOf(realm, one), legionPlaceOf(realm, one)},
        second{other, legionScoreOf(realm, other), legionPlaceOf(realm, other)};
    const int verdict = realm.read<LegionRecord>(one).verdict - realm.read<LegionRecord>(other).verdict;
    const bool firstWon = verdict ? verdict > 0 : first.score >= second.score;
    tellAbsent(realm, first, second, firstWon);
    tellAbsent(realm, second, first, !firstWon);
    closeBattlefield(realm, one, firstWon);
    for (const int64_t id : {one, other}) realm.of<LegionRecord>(id).verdict = 0;
    note(realm, first, second, firstWon, at);
    note(realm, second, first, !firstWon, at);
    notePinnacleResult(realm, firstWon ? one : other, firstWon ? other : one);
    for (const int64_t id : {one, other}) {
        bringTo(realm, id, stagesOf(realm.read<LegionRecord>(id)).finished, at, 0);
        // The weekly rounds keep theirs, so that nobody signs up twice.
        if (LegionRecord& legion = realm.of<LegionRecord>(id); legion.season == gSeasonType::PINNACLE_SEASON) legion.number = 0;
    }
    return firstWon;
}

/// What a legion has in the weekly round while it fights a match outside it.
struct RoundPlace {
    static constexpr std::string_view name = "roundPlace";
    int round = 0, regularState = 0, number = 0, camp = 0;
    int64_t foe = 0, mapId = 0;
    std::map<int, Legion::Span> queue;
    KEPT(round, regularState, number, camp, foe, mapId, queue)
};

/// The round's battle is at another hour, or over.
bool leavesTimeForMatch(const Realm& realm, const LegionRecord& legion) {
    const MatchHour hour = matchHour(realm, legion.number);
    const int64_t matchEnds = realm.now() + PYRAMIDWAR_ALLIANCE_BATTLE_TIME;
    return hour.ends <= realm.now() || hour.begins - PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME >= matchEnds;
}

void returnToRound(Realm& realm, int64_t id) {
    const RoundPlace* found = realm.find<RoundPlace>(id);
    if (!found) return;
    const RoundPlace place = *found;
    realm.drop<RoundPlace>(id);
    if (place.round != leagueRound(realm)) return;
    LegionRecord& legion = realm.of<LegionRecord>(id);
    legion.regularState = place.regularState, legion.number = place.number, legion.camp = place.camp;
    legion.foe = place.foe, legion.mapId = place.mapId, legion.queue = place.queue;
    const bool isPaired = leagueState(realm, LeagueTrack::Regular) != gRegularSeasonState::APPLY_ING;
    if (isPaired && !legion.foe && legion.regularState == gRegularSeasonAllianceState::APPLY_ED)  // the others were while it fought
        legion.regularState = gRegularSeasonAllianceState::NOT_MATCH;
    tellOfLegions(realm, allianceOfLegion(id));
}

/// For as long as a match lasts, if the round's battle is at another time. Else its opponent, if it has one, remains without.
void leaveRound(Realm& realm, int64_t id) {
    const LegionRecord legion = realm.read<LegionRecord>(id);
    if (legion.number && legion.season != gSeasonType::PINNACLE_SEASON && leavesTimeForMatch(realm, legion)) {
        realm.of<RoundPlace>(id) = {leagueRound(realm), legion.regularState, legion.number, legion.camp,
                                    legion.foe,         legion.mapId,        legion.queue};
        return withdrawLegion(realm, id);
    }
    if (legion.foe && legion.state() == stagesOf(legion).runs)
        settle(realm, legion.camp == gAllianceWarCampType::red ? id : legion.foe,
               legion.camp == gAllianceWarCampType::red ? legion.foe : id, realm.now());
    else if (legion.foe) {
        realm.of<LegionRecord>(legion.foe).foe = 0;
        bringTo(realm, legion.foe, gRegularSeasonAllianceState::NOT_MATCH, realm.now(), 0);
    }
    withdrawLegion(realm, id);
}
}  // namespace

void beginMatch(Realm& realm, int64_t one, int64_t other) {
    for (const int64_t id : {one, other}) {
        leaveRound(realm, id);
        realm.of<LegionRecord>(id).season = gSeasonType::PINNACLE_SEASON;
    }
    pairLegions(realm, one, other);
    for (const int64_t id : {one, other}) {
        realm.of<LegionRecord>(id).lastRound = realm.read<LegionRecord>(id).members;
        bringTo(realm, id, gPinnacleSeasonAllianceState::RUNNING, realm.now(), PYRAMIDWAR_ALLIANCE_BATTLE_TIME);
    }
}

bool endMatch(Realm& realm, int64_t one) {
    const int64_t other = realm.read<LegionRecord>(one).foe;
    const bool firstWon = settle(realm, one, other, realm.now());
    for (const int64_t id : {one, other}) {
        realm.of<LegionRecord>(id).season = gSeasonType::REGULAR_SEASON;
        withdrawLegion(realm, id);
        returnToRound(realm, id);
    }
    return firstWon;
}

void pairLegions(Realm& realm, int64_t one, int64_t other) {
    constexpr KingdomRange maps = GAME_KINGDOM_ID_ASSIGN::PYRAMID;  // enough for years: no two battles share one
    const int64_t mapId = maps.START + realm.newId("leagueBattles") % (maps.END - maps.START + 1);
    for (const auto& [id, foe, camp] : {std::tuple(one, other, gAllianceWarCampType::red), {other, one, gAllianceWarCampType::blue}}) {
        LegionRecord& legion = realm.of<LegionRecord>(id);
        legion.foe = foe, legion.camp = camp, legion.mapId = mapId;
    }
    for (const int64_t id : {one, other}) tellOfLegions(realm, allianceOfLegion(id));
}

void takeBattleStep(Realm& realm, BattleStage stage, int number, int64_t at) {
    for (const int64_t id : allLegions(realm)) {
        const LegionRecord& legion = realm.read<LegionRecord>(id);
        if (legion.number != number || !legion.foe) continue;
        const Stages stages = stagesOf(legion);
        switch (stage) {
            case BattleStage::Prepare:
                if (legion.state() == stages.waits) bringTo(realm, id, stages.prepares, at, PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME);
                break;
            case BattleStage::Run:
                if (legion.state() != stages.prepares) break;
                realm.of<LegionRecord>(id).lastRound = legion.members;
                bringTo(realm, id, stages.runs, at, PYRAMIDWAR_ALLIANCE_BATTLE_TIME);
                break;
            case BattleStage::End:
                if (legion.camp == gAllianceWarCampType::red && legion.state() == stages.runs) settle(realm, id, legion.foe, at);
        }
    }
    postOnce<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_STATECHANGED>(realm);
}
