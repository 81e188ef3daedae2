#include "state/league/pinnacle.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/lords.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/honours.h"
#include "state/league/league.h"
#include "state/league/leagueErrors.h"
#include "state/league/leagueTimes.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"
#include "state/realm/postOnce.h"

using namespace gPinnacleSeasonAllianceState;
using gPinnacleGroupDef::GROUP_A;
using gPinnacleGroupDef::GROUP_B;
using gPinnacleGroupDef::GROUP_C;

namespace {
constexpr int areas = 8, bracketPlaces = 16, bracketRounds = 4;

PinnacleSeason& runningSeason(Realm& realm) { return realm.of<PinnacleSeason>(pinnacleSeasonNo(realm)); }

LegionRecord& bring(Realm& realm, int64_t id, int state) {
    LegionRecord& legion = realm.of<LegionRecord>(id);
    legion.pinnacleState = state;
    tellOfLegions(realm, allianceOfLegion(id));
    return legion;
}

/// Back to the weekly rounds.
void release(Realm& realm, int64_t id) {
    realm.of<LegionRecord>(id).season = gSeasonType::REGULAR_SEASON;
    withdrawLegion(realm, id);
}

/// Some stay out of a season, so that others get their turn; never those to which a player belongs.
bool rests(const Realm& realm, int64_t id) {
    constexpr double share = 0.25;
    const auto isPlayer = [&](Uid member) { return realm.hasAccount(member); };
    return std::ranges::none_of(realm.read<LegionRecord>(id).members, isPlayer) &&
           Dice(realm.seed(), "pinnacleRest", id, pinnacleSeasonNo(realm)).chance(share);
}

void openSignUp(Realm& realm, int64_t at) {
    runningSeason(realm).begins = at;
    for (const int64_t id : allLegions(realm)) {
        LegionRecord& legion = bring(realm, id, NOT_APPLY);
        withdrawLegion(realm, id);
        legion.season = gSeasonType::NONE;
        legion.area = legion.breakoutGroup = legion.competitionGroup = legion.competitionIndex = 0;
        legion.pinnaclePoints = 0;
        if (!isLedByPlayer(realm, id) && !legion.members.empty() && !rests(realm, id))
            bring(realm, id, PINNACLE_SIGN_UP).season = gSeasonType::PINNACLE_SEASON;
    }
}

std::vector<int64_t> inState(const Realm& realm, int state) {
    std::vector<int64_t> found;
    for (const int64_t id : allLegions(realm))
        if (const LegionRecord& legion = realm.read<LegionRecord>(id);
            legion.season == gSeasonType::PINNACLE_SEASON && legion.pinnacleState == state)
            found.push_back(id);
    return found;
}

/// Whom it concerns: its members, and who may sign it up.
void tellOfAdmission(Realm& realm, int64_t id, bool isAdmitted) {
    const int64_t drawn = leagueStanding(realm, LeagueTrack::Pinnacle).ends;
    for (const Uid player : realm.players())
        if (legionOf(realm, player) == id || legionRightsOf(realm, player, id) != gLegionRights::NONE)
            tellInPassing(realm, player, isAdmitted ? "pyramid_text_admitted" : "pyramid_text_notAdmitted",
                          {{"names", describeLegion(realm, id).legionName}}, 1, isAdmitted ? drawn : 0);
}

/// Legions that did best in the regular season.
void admit(Realm& realm) {
    std::vector<int64_t> candidates = inState(realm, PINNACLE_SIGN_UP);
    std::ranges::sort(candidates, std::greater{}, [&](int64_t id) {
        const LegionRecord& legion = realm.read<LegionRecord>(id);
        return std::tuple(legion.isQualified, legion.honor, legion.power, id);
    });
    for (size_t i = 0; i < candidates.size(); ++i) {
        const bool isAdmitted = i < pinnacleEntrants;
        if (isAdmitted) bring(realm, candidates[i], PINNACLE_WAIT_GROUP_AREA).isQualified = false;
        else release(realm, candidates[i]);
        tellOfAdmission(realm, candidates[i], isAdmitted);
    }
    candidates.resize(std::min(candidates.size(), pinnacleEntrants));
    runningSeason(realm).entrants = candidates;
}

void giveArea(Realm& realm, int64_t id, Dice& dice) {
    std::array<size_t, areas> taken{};
    for (const int64_t each : runningSeason(realm).entrants)
        if (const int area = realm.read<LegionRecord>(each).area) ++existing(taken, area - 1);
    std::vector<int> open;
    for (int area = 1; area <= areas; ++area)
        if (taken[size_t(area) - 1] < pinnacleEntrants / areas) open.push_back(area);
    LegionRecord& legion = bring(realm, id, PINNACLE_GROUP_AREA_OK);
    legion.area = dice.pick(open);
    legion.breakoutGroup = GROUP_A;
}

/// Everybody may follow it.
void tellOfBracket(Realm& realm) { postOnce<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE>(realm); }

void giveBracketPlace(Realm& realm, int64_t id, Dice& dice) {
    PinnacleSeason& season = runningSeason(realm);
    std::vector<int> open;
    for (int place = 1; place <= bracketPlaces; ++place) {
        const int match = (place + 1) / 2, side = 2 - place % 2;
        if (!season.results[1][match].contains(side)) open.push_back(place);
    }
    const int place = dice.pick(open);
    season.results[1][(place + 1) / 2][2 - place % 2] = {id, place};
    bring(realm, id, COMPETITION_LOTED).competitionIndex = place;
    tellOfBracket(realm);
}

template <class Draw>
void drawForAll(Realm& realm, int waiting, bool alsoPlayers, int64_t at, Draw draw) {
    Dice dice(realm.seed(), "pinnacleDraw", at);
    for (const int64_t id : inState(realm, waiting))
        if (alsoPlayers || !isLedByPlayer(realm, id)) draw(realm, id, dice);
}

void summon(Realm& realm, int64_t id, int number, int64_t at) {
    LegionRecord& legion = bring(realm, id, APPLY_ED);
    legion.number = number;
    const int64_t ends = matchHour(realm, number).begins - PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME;
    legion.queue = {{APPLY_ED, {at, std::max<int64_t>(0, ends - at)}}};
}

void pairGroup(Realm& realm, std::vector<int64_t> legions, int number, int64_t at, Dice& dice) {
    dice.shuffle(legions);
    partKin(legions);
    for (const int64_t id : legions) summon(realm, id, number, at);
    for (size_t i = 0; i + 1 < legions.size(); i += 2) pairLegions(realm, legions[i], legions[i + 1]);
    if (legions.size() % 2) bring(realm, legions.back(), NOT_MATCH).foe = 0;
}

/// On the first day of a match week all groups fight, on the second one B alone.
void pairAreas(Realm& realm, bool again, int64_t at) {
    Dice dice(realm.seed(), "pinnaclePairs", at);
    std::map<std::pair<int, int>, std::vector<int64_t>> groups;
    for (const int64_t id : runningSeason(realm).entrants)
        if (const LegionRecord* legion = realm.find<LegionRecord>(id)) groups[{legion->area, legion->breakoutGroup}].push_back(id);
    for (const auto& [group, legions] : groups)
        if (!again || group.second == GROUP_B) pairGroup(realm, legions, pinnacleTime(again), at, dice);
}

void chooseFinalists(Realm& realm) {
    PinnacleSeason& season = runningSeason(realm);
    for (const int64_t id : season.entrants) {
        if (!realm.has<LegionRecord>(id)) continue;
        LegionRecord& legion = bring(realm, id, FINISH);
        const bool goesOn = legion.breakoutGroup != GROUP_C;
        legion.competitionGroup = goesOn ? GROUP_A : GROUP_C;
        if (goesOn) season.finalists.push_back(id);
    }
}

/// The winner of a match goes on to the next round; that of the final stands alone in the fifth.
void advance(PinnacleSeason& season, int64_t winner) {
    for (int round = bracketRounds; round >= 1; --round) {
        if (!season.results.contains(round)) continue;
        for (const auto& [match, sides] : season.results[round])
            for (const auto& [side, entry] : sides)
                if (entry.legionId == winner) {
                    const BracketEntry advanced = entry;
                    season.results[round + 1][(match + 1) / 2][2 - match % 2] = advanced;
                    return;
                }
    }
}

void pairBracket(Realm& realm, int64_t at) {
    PinnacleSeason& season = runningSeason(realm);
    for (const int64_t id : season.entrants)
        if (realm.has<LegionRecord>(id) && realm.read<LegionRecord>(id).competitionGroup == GROUP_C &&
            realm.read<LegionRecord>(id).season == gSeasonType::PINNACLE_SEASON)
            release(realm, id);
    if (season.results.empty()) return;
    for (const auto& [match, sides] : season.results.rbegin()->second) {
        std::vector<int64_t> legions;
        for (const auto& [side, entry] : sides)
            if (realm.has<LegionRecord>(entry.legionId)) legions.push_back(entry.legionId);
        if (legions.size() == 2) {
            for (const int64_t id : legions) summon(realm, id, pinnacleTime(false), at);
            pairLegions(realm, legions[0], legions[1]);
        } else if (legions.size() == 1) {  // the other one's alliance is gone
            bring(realm, legions[0], NOT_MATCH).foe = 0;
            advance(season, legions[0]);
        }
    }
}

/// What a legion's points earn each of its members.
void payForPoints(Realm& realm) {
    const auto tiers = allianceWarltCtrl::getAlliancewarPBLPointsRewards();
    for (const Uid player : realm.players()) {
        const auto rewards = allianceWarltCtrl::rewardFor(tiers, realm.read<LegionRecord>(legionOf(realm, player)).pinnaclePoints);
        awardPrizes(realm, player, "common_text_prizesOfPinnacle", rewards);
    }
}

void endSeason(Realm& realm) {
    payForPoints(realm);
    PinnacleSeason& season = runningSeason(realm);
    for (const int64_t id : season.entrants) season.portraits[id] = portraitOf(realm, id);
    for (const int64_t id : season.finalists) {
        if (!realm.has<LegionRecord>(id)) continue;
        bring(realm, id, FINISH);
        release(realm, id);
    }
}

void closeSeason(Realm& realm) {
    for (const int64_t id : allLegions(realm)) release(realm, id);
    letVictorsSpeak(realm, pinnacleSeasonNo(realm));
}

/// Points for a victory and a defeat, by group; outside them the last.
int64_t pointsFor(int group, bool won) {
    switch (group) {
        case GROUP_A:
            return won ? 4 : 2;
        case GROUP_B:
        case GROUP_C:
            return won ? 2 : 1;
        default:
            return won ? 1 : 0;
    }
}

void score(Realm& realm, int64_t id, bool won) {
    LegionRecord& legion = realm.of<LegionRecord>(id);
    legion.pinnaclePoints += pointsFor(legion.season == gSeasonType::PINNACLE_SEASON ? pinnacleGroupOf(legion) : 0, won);
}
}  // namespace

int pinnacleSeasonNo(const Realm& realm) { return realm.kingdom<League>().pinnacleSeasons; }

int pinnaclePlaceOf(const PinnacleSeason& season, int64_t legion) {
    constexpr int placeByRound[] = {0, 16, 8, 4, 2, 1};
    int place = 0;
    for (const auto& [round, matches] : season.results)
        for (const auto& [match, sides] : matches)
            for (const auto& [side, entry] : sides)
                if (entry.legionId == legion) place = placeByRound[std::clamp(round, 0, bracketRounds + 1)];
    return place;
}

int64_t PinnacleSeason::Portrait::power() const {
    int64_t sum = 0;
    for (const auto& [member, power] : members) sum += power;
    return sum;
}

PinnacleSeason::Portrait portraitOf(const Realm& realm, int64_t id) {
    const LegionRecord& legion = realm.read<LegionRecord>(id);
    PinnacleSeason::Portrait portrait{.title = legion.title};
    if (const AllianceRecord* alliance = findAlliance(realm, allianceOfLegion(id))) {
        portrait.abbr = alliance->abbr, portrait.kid = alliance->kid, portrait.flag = alliance->flag;
        portrait.king = cardOf(realm, alliance->leader()).nickName;
    }
    for (const Uid member : legion.members) portrait.members[member] = powerOf(realm, member);
    return portrait;
}

int pinnacleGroupOf(const LegionRecord& legion) { return legion.competitionGroup ? legion.competitionGroup : legion.breakoutGroup; }

void takePinnacleStep(Realm& realm, int state, int64_t at) {
    switch (state) {
        case gPinnacleSeasonState::WAIT_OPEN:
            ++realm.kingdom<League>().pinnacleSeasons;
            runningSeason(realm).begins = at + gSetPinnacleSeasonTimeAhead;
            return;
        case gPinnacleSeasonState::APPLY_ING_A:
            return openSignUp(realm, at);
        case gPinnacleSeasonState::GROUP_LIST_WILL_SHOW:
            // Who stays out of it keeps the time that he may have chosen in the weekly round.
            for (const int64_t id : allLegions(realm))
                if (realm.read<LegionRecord>(id).season == gSeasonType::NONE) {
                    realm.of<LegionRecord>(id).season = gSeasonType::REGULAR_SEASON;
                    tellOfLegions(realm, allianceOfLegion(id));
                }
            return;
        case gPinnacleSeasonState::WAIT_AREA_SELECT:
            admit(realm);
            return drawForAll(realm, PINNACLE_WAIT_GROUP_AREA, false, at, giveArea);
        case gPinnacleSeasonState::WAIT_APPLY_NEXT:
            return drawForAll(realm, PINNACLE_WAIT_GROUP_AREA, true, at, giveArea);
        case gPinnacleSeasonState::WAIT_MATCH_A:
        case gPinnacleSeasonState::WAIT_MATCH_B:
            return pairAreas(realm, state == gPinnacleSeasonState::WAIT_MATCH_B, at);
        case gPinnacleSeasonState::WAIT_LOT:
            return chooseFinalists(realm);
        case gPinnacleSeasonState::CHAMPION_LOT:
            for (const int64_t id : runningSeason(realm).finalists)
                if (realm.has<LegionRecord>(id)) bring(realm, id, WAIT_COMPETITION_LOT);
            return drawForAll(realm, WAIT_COMPETITION_LOT, false, at, giveBracketPlace);
        case gPinnacleSeasonState::SYSTEM_LOT:
            return drawForAll(realm, WAIT_COMPETITION_LOT, true, at, giveBracketPlace);
        case gPinnacleSeasonState::WAIT_MATCH_COMPETITION:
            return pairBracket(realm, at);
        case gPinnacleSeasonState::FINISH:
            return endSeason(realm);
        case gPinnacleSeasonState::NOT_OPEN:
            return closeSeason(realm);
        default:
            return;
    }
}

void notePinnacleResult(Realm& realm, int64_t winner, int64_t loser) {
    if (!pinnacleSeasonRuns(leagueState(realm, LeagueTrack::Pinnacle))) return;
    score(realm, winner, true);
    score(realm, loser, false);
    if (LegionRecord& beaten = realm.of<LegionRecord>(loser); beaten.season != gSeasonType::PINNACLE_SEASON) return;
    else if (beaten.competitionGroup) {
        advance(runningSeason(realm), winner);
        tellOfBracket(realm);
    } else beaten.breakoutGroup = std::min(beaten.breakoutGroup + 1, GROUP_C);
}

bool mayEnterPinnacle(const Realm& realm, int64_t id) {
    const LegionRecord& legion = realm.read<LegionRecord>(id);
    return leagueState(realm, LeagueTrack::Pinnacle) == gPinnacleSeasonState::APPLY_ING_A && legion.pinnacleState != PINNACLE_SIGN_UP &&
           !legion.members.empty();
}

ErrCode enterPinnacle(Realm& realm, Uid officer, int64_t id) {
    if (legionRightsOf(realm, officer, id) < gLegionRights::CAPTAIN) return gErrDef::ERR_NO_PERMISSION;
    if (leagueState(realm, LeagueTrack::Pinnacle) != gPinnacleSeasonState::APPLY_ING_A) return leagueErrors::notSigningUp;
    if (realm.read<LegionRecord>(id).pinnacleState == PINNACLE_SIGN_UP) return leagueErrors::hasSignedUp;
    if (realm.read<LegionRecord>(id).members.empty()) return leagueErrors::noFighters;
    withdrawLegion(realm, id);
    bring(realm, id, PINNACLE_SIGN_UP).season = gSeasonType::PINNACLE_SEASON;
    return gErrDef::Err_None;
}

static ErrCode draw(Realm& realm, Uid officer, int64_t id, int waiting, void (*give)(Realm&, int64_t, Dice&)) {
    if (legionRightsOf(realm, officer, id) < gLegionRights::CAPTAIN) return gErrDef::ERR_NO_PERMISSION;
    if (realm.read<LegionRecord>(id).pinnacleState != waiting) return leagueErrors::notDrawing;
    give(realm, id, realm.dice());
    return gErrDef::Err_None;
}
ErrCode drawArea(Realm& realm, Uid officer, int64_t id) { return draw(realm, officer, id, PINNACLE_WAIT_GROUP_AREA, giveArea); }
ErrCode drawBracketPlace(Realm& realm, Uid officer, int64_t id) { return draw(realm, officer, id, WAIT_COMPETITION_LOT, giveBracketPlace); }
