#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "state/chat/rules/happenings.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/league.h"
#include "state/league/leagueErrors.h"
#include "state/league/leagueTimes.h"

namespace {
bool isInPinnacle(const LegionRecord& legion) { return legion.season == gSeasonType::PINNACLE_SEASON; }

/// Times of the pinnacle season are its own while one runs.
bool isReserved(const Realm& realm, const LeagueTime& time) {
    return time.type == gPyramidWarMatchTimeType::PINNACLE_TIME && pinnacleSeasonRuns(leagueState(realm, LeagueTrack::Pinnacle));
}

/// The favourite time of all fills up; the others spread.
void enlistAnywhere(Realm& realm, int64_t legion, std::map<int, int>& counts, Dice& dice, int64_t at) {
    constexpr int favourite = 4;
    std::vector<int> open;
    for (const LeagueTime& time : leagueTimes())
        if (!isReserved(realm, time) && counts[time.number] < mostLegionsAtATime()) open.push_back(time.number);
    if (open.empty()) return;
    const int number = std::ranges::count(open, favourite) && dice.chance(0.4) ? favourite : dice.pick(open);
    ++counts[number];
    enlistLegion(realm, legion, number, at);
}

/// Whether it has signed up for one of the running season's rounds.
bool hasJoinedSeason(const Realm& realm, const LegionRecord& legion) {
    const int64_t begins = realm.kingdom<League>().begins;
    const auto isOfSeason = [=](const LegionRecord::Fought& battle) {
        return battle.season == gSeasonType::REGULAR_SEASON && battle.time >= begins;
    };
    return legion.number || legion.leftOut >= begins || std::ranges::any_of(legion.fought, isOfSeason);
}
}  // namespace

int mostLegionsAtATime() { return getRegularSeasonApplyMaxAllianceNum(int(kingdomCount)); }

MatchHour matchHour(const Realm& realm, int number) {
    const LeagueTime* time = leagueTime(number);
    if (!time) return {};
    // A round begins with its sign-up.
    const auto& steps = leagueCalendar();
    int64_t begins = realm.kingdom<League>().begins;
    for (int64_t i = std::min<int64_t>(realm.kingdom<League>().taken, std::ssize(steps)); i-- > 0;)
        if (steps[size_t(i)].track == LeagueTrack::Regular && steps[size_t(i)].state == gRegularSeasonState::APPLY_ING) {
            begins += steps[size_t(i)].at;
            break;
        }
    begins += time->day * span::day + time->hour * span::hour;
    return {begins, begins + PYRAMIDWAR_ALLIANCE_BATTLE_TIME};
}

std::map<int, int> signUpCounts(const Realm& realm) {
    std::map<int, int> counts;
    for (const int64_t id : allLegions(realm))
        if (const int number = realm.read<LegionRecord>(id).number) ++counts[number];
    return counts;
}

bool takesPartInRound(const Realm& realm, int64_t id) {
    const LegionRecord* legion = realm.find<LegionRecord>(id);
    return legion && !isInPinnacle(*legion) && !legion->members.empty() &&
           leagueState(realm, LeagueTrack::Regular) == gRegularSeasonState::APPLY_ING;
}
bool maySignUp(const Realm& realm, int64_t id) { return takesPartInRound(realm, id) && realm.read<LegionRecord>(id).number == 0; }

bool choosesTime(const Realm& realm, Uid player, int64_t id) {
    if (legionRightsOf(realm, player, id) == gLegionRights::NONE) return false;
    const int64_t own = legionOf(realm, player);
    return leagueState(realm, LeagueTrack::Season) != gSeasonType::PINNACLE_SEASON || (own && !isInPinnacle(realm.read<LegionRecord>(own)));
}

void enlistLegion(Realm& realm, int64_t id, int number, int64_t at) {
    LegionRecord& legion = realm.of<LegionRecord>(id);
    if (!hasJoinedSeason(realm, legion)) ++legion.seasons;
    legion.number = number;
    legion.regularState = gRegularSeasonAllianceState::APPLY_ED;
    const MatchHour match = matchHour(realm, number);
    legion.queue = {{gRegularSeasonAllianceState::APPLY_ED, {at, match.begins - PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME - at}}};
    tellOfLegions(realm, allianceOfLegion(id));
    if (at == realm.now()) tellOfMatch(realm, allianceOfLegion(id), match.begins, match.ends, false);
}

ErrCode checkSignUpTime(const Realm& realm, int number) {
    const LeagueTime* time = leagueTime(number);
    if (!time) return gErrDef::Err_ILLEGAL_PARAMS;
    if (leagueState(realm, LeagueTrack::Regular) != gRegularSeasonState::APPLY_ING) return leagueErrors::notSigningUp;
    if (isReserved(realm, *time)) return leagueErrors::timeReserved;
    return signUpCounts(realm)[number] >= mostLegionsAtATime() ? leagueErrors::timeFull : gErrDef::Err_None;
}

ErrCode signUpLegion(Realm& realm, Uid officer, int64_t legion, int number) {
    if (legionRightsOf(realm, officer, legion) < gLegionRights::CAPTAIN) return gErrDef::ERR_NO_PERMISSION;
    if (const ErrCode err = checkSignUpTime(realm, number)) return err;
    if (realm.read<LegionRecord>(legion).members.empty()) return leagueErrors::noFighters;
    if (!maySignUp(realm, legion)) return leagueErrors::hasSignedUp;
    enlistLegion(realm, legion, number, realm.now());
    return gErrDef::Err_None;
}

void withdrawLegion(Realm& realm, int64_t id) {
    LegionRecord& legion = realm.of<LegionRecord>(id);
    legion.regularState = gRegularSeasonAllianceState::NOT_APPLY;
    legion.number = 0, legion.foe = 0;
    legion.queue.clear();
    tellOfLegions(realm, allianceOfLegion(id));
}

void beginRound(Realm& realm, int64_t at) {
    for (const int64_t id : allLegions(realm)) {
        if (!findAlliance(realm, allianceOfLegion(id))) {
            realm.drop<LegionRecord>(id);
            continue;
        }
        if (isInPinnacle(realm.read<LegionRecord>(id))) continue;
        withdrawLegion(realm, id);
        if (at == realm.now()) sumUpLegion(realm, id);  // of the past nobody knows it
    }
    realm.kingdom<League>().summedUp = at;
    // The others choose at once; where a player belongs, the leader takes his time.
    Dice dice(realm.seed(), "leagueRound", at);
    std::map<int, int> counts = signUpCounts(realm);
    std::set<int64_t> watched;
    for (const Uid player : realm.players()) watched.insert(allianceIdOf(realm, player));
    for (const int64_t legion : allLegions(realm)) {
        if (!watched.contains(allianceOfLegion(legion)) && maySignUp(realm, legion)) enlistAnywhere(realm, legion, counts, dice, at);
    }
}

void letLeadersSignUp(Realm& realm, int64_t at) {
    callUpPlayers(realm);
    Dice dice(realm.seed(), "leagueLeaders", at);
    std::map<int, int> counts = signUpCounts(realm);
    const std::vector<Uid> players = realm.players();
    for (const int64_t legion : allLegions(realm)) {
        const bool isPlayers = std::ranges::any_of(players, [&](Uid player) { return choosesTime(realm, player, legion); });
        if (maySignUp(realm, legion) && !isPlayers) enlistAnywhere(realm, legion, counts, dice, at);
    }
}

/// Legions of one alliance meet only where nobody else is left.
void partKin(std::vector<int64_t>& pairs) {
    const auto areKin = [&](size_t i, size_t j) { return allianceOfLegion(pairs[i]) == allianceOfLegion(pairs[j]); };
    for (size_t i = 0; i + 1 < pairs.size(); i += 2)
        for (size_t other = 0; areKin(i, i + 1) && other < pairs.size(); ++other) {
            const size_t partner = other ^ 1;
            const bool helps = other / 2 != i / 2 && !areKin(i, other) && (partner >= pairs.size() || !areKin(i + 1, partner));
            if (helps) std::swap(pairs[i + 1], pairs[other]);
        }
}

/// The weakest, but each in its turn. `legions`: the strongest first.
static void leaveOneOut(Realm& realm, std::vector<int64_t>& legions, int64_t at) {
    const auto leftOut = [&](int64_t id) { return realm.read<LegionRecord>(id).leftOut; };
    const auto found = std::prev(std::ranges::min_element(legions.rbegin(), legions.rend(), {}, leftOut).base());
    LegionRecord& legion = realm.of<LegionRecord>(*found);
    legion.regularState = gRegularSeasonAllianceState::NOT_MATCH;
    legion.queue = {{gRegularSeasonAllianceState::NOT_MATCH, {at, 0}}};
    legion.leftOut = at;
    tellOfLegions(realm, allianceOfLegion(*found));
    legions.erase(found);
}

void pairRound(Realm& realm, int64_t at) {
    for (const LeagueTime& time : leagueTimes()) {
        std::vector<int64_t> legions;
        for (const int64_t id : allLegions(realm))
            if (const LegionRecord& legion = realm.read<LegionRecord>(id); legion.number == time.number && !isInPinnacle(legion))
                legions.push_back(id);
        // Equals meet, so that every battle is open.
        std::ranges::sort(legions, std::greater{}, [&](int64_t id) { return std::pair(realm.read<LegionRecord>(id).power, id); });
        if (legions.size() % 2) leaveOneOut(realm, legions, at);
        partKin(legions);
        for (size_t i = 0; i + 1 < legions.size(); i += 2) pairLegions(realm, legions[i], legions[i + 1]);
    }
}
