#include "state/league/playoffs.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "base/calendar.h"
#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "base/records/worldmap.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/standing.h"
#include "state/chat/rules/happenings.h"
#include "state/items/possessions.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/battlefield.h"
#include "state/league/earlier.h"
#include "state/league/league.h"
#include "state/league/leagueErrors.h"
#include "state/league/leagueTimes.h"
#include "state/league/standings.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"
#include "state/realm/postOnce.h"

using namespace gPinnacleSeasonAllianceState;

namespace {
constexpr size_t entrantCount = 32;

/// The whole kingdom's.
struct PlayoffCalendar {
    static constexpr std::string_view name = "playoffCalendar";
    int number = 0;
    int state = 0;  // 0: none are on
    int round = 0;  // that is prepared or fought, from 1
    int64_t ends = 0;
    KEPT(number, state, round, ends)
};

Playoffs& runningPlayoffs(Realm& realm) { return realm.of<Playoffs>(playoffsNo(realm)); }

void onwards(Realm& realm);
const Event nextPhase("playoffsPhase", [](Realm& realm, int64_t) { onwards(realm); });

void enter(Realm& realm, int state, int64_t lasts) {
    PlayoffCalendar& calendar = realm.kingdom<PlayoffCalendar>();
    calendar.state = state;
    calendar.ends = realm.now() + lasts;
    nextPhase.at(realm, calendar.ends);
    postOnce<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(realm);
}

/// When a moment of the rounds' week comes next.
int64_t nextInWeek(const Realm& realm, int64_t moment, int64_t after) {
    const int64_t first = realm.kingdom<League>().begins + moment;
    return first + std::max<int64_t>(0, (after - first + span::week - 1) / span::week) * span::week;
}
/// It ends as the day of the week's first battles begins.
int64_t nextSignUp(const Realm& realm, int64_t after) {
    return nextInWeek(realm, leagueTimes().front().day * span::day - POST_SEASON_APPLIING_TIME, after);
}

/// One at which the round wants neither of them; of those one that both named, or else one of either's.
const LeagueTime& timeOfMatch(const Realm& realm, int64_t one, int64_t other) {
    const Playoffs& now = realm.read<Playoffs>(playoffsNo(realm));
    const auto isNamed = [&](int64_t aid, int number) {
        const auto found = now.wishes.find(aid);
        return found != now.wishes.end() && std::ranges::count(found->second, number);
    };
    const auto isWanted = [&](int64_t aid, int number) { return realm.read<LegionRecord>(legionIdAt(aid, 1)).number == number; };
    return *std::ranges::max_element(leagueTimes(), {}, [&](const LeagueTime& time) {
        const int named = isNamed(one, time.number) + isNamed(other, time.number);
        return std::pair(!isWanted(one, time.number) && !isWanted(other, time.number), named);
    });
}

/// Simulated officers name their times; whose alliance a player leads, he does.
void callForTimes(Realm& realm) {
    const int64_t ends = realm.now() + POST_SEASON_APPLIING_TIME;
    Playoffs& now = runningPlayoffs(realm);
    now.wishes.clear(), now.battles.clear(), now.beaten.clear();
    for (const auto& pair : playoffPairs(realm, playoffsRound(realm)))
        for (const int64_t aid : pair) {
            const AllianceRecord* alliance = findAlliance(realm, aid);
            if (!alliance) continue;
            if (realm.hasAccount(alliance->leader())) {
                tellInPassing(realm, alliance->leader(), "pyramid_text_chooseTimes", {{"time", dateText("%m-%d %H:%M", ends)}}, 1, ends);
                continue;
            }
            std::vector<int> numbers;
            for (const LeagueTime& time : leagueTimes()) numbers.push_back(time.number);
            realm.dice().shuffle(numbers);
            numbers.resize(std::min<size_t>(numbers.size(), POST_SEASON_APPLY_TIME_NUMBER));
            now.wishes[aid] = numbers;
        }
}

int64_t otherSideOf(const Realm& realm, int64_t one) {
    for (const auto& [first, second] : playoffPairs(realm, playoffsRound(realm)))
        if (first == one) return second;
    return 0;
}

void takeMatchStep(Realm& realm, int64_t one);
/// By the match's first side. It ends; one that a player may fight or watch also prepares and begins.
const Event matchStep("playoffMatch", takeMatchStep);

int64_t strengthOf(Realm& realm, int64_t aid) {
    const LegionRecord& legion = realm.read<LegionRecord>(legionIdAt(aid, 1));
    if (legion.verdict) return std::exchange(realm.of<LegionRecord>(legionIdAt(aid, 1)).verdict, 0) * std::numeric_limits<int64_t>::max();
    return int64_t(double(legion.power) * (0.75 + realm.dice().fraction() / 2)) + aid % 2;
}

/// What happened on the field decides, or else their strength.
void finishMatch(Realm& realm, int64_t one, int64_t other) {
    matchStep.cancel(realm, one);
    const int64_t legion = legionIdAt(one, 1);
    const bool isFighting =
        realm.read<LegionRecord>(legion).state() == RUNNING && realm.read<LegionRecord>(legion).foe == legionIdAt(other, 1);
    const bool firstWins = isFighting ? endMatch(realm, legion) : strengthOf(realm, one) >= strengthOf(realm, other);
    const int64_t winner = firstWins ? one : other, loser = firstWins ? other : one;

    Playoffs& now = runningPlayoffs(realm);
    const int round = playoffsRound(realm);
    now.promoted.resize(size_t(round));
    existing(now.promoted, round - 1).insert(winner);
    now.beaten.insert(loser);
    if (round < Playoffs::rounds) return;
    const auto pairs = playoffPairs(realm, round);
    const size_t best = existing(pairs, 0)[0] == one ? 0 : 2;  // in the final, or in the match for the third place
    now.places.resize(4);
    now.places[best] = winner, now.places[best + 1] = loser;
}

void takeMatchStep(Realm& realm, int64_t one) {
    const int64_t other = otherSideOf(realm, one), first = legionIdAt(one, 1), second = legionIdAt(other, 1);
    const Legion::Span battle = runningPlayoffs(realm).battles[one];
    if (realm.now() >= battle.ends()) finishMatch(realm, one, other);
    else if (realm.now() >= battle.starttime) {
        if (realm.has<LegionRecord>(first) && realm.has<LegionRecord>(second)) {  // else one of them sends nobody
            beginMatch(realm, first, second);
            openBattlefield(realm, first);
        }
        matchStep.at(realm, battle.ends(), one);
    } else matchStep.at(realm, battle.starttime, one);
    postOnce<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(realm);
    postOnce<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_STATECHANGED>(realm);
}

bool hasPlayer(const Realm& realm, int64_t aid) {
    return std::ranges::any_of(membersOf(realm, aid), [&](Uid member) { return realm.hasAccount(member); });
}

/// The battles of a round follow its sign-up, on the days and at the hours that were named. Until the next sign-up it shows who won.
int64_t setBattles(Realm& realm) {
    Playoffs& now = runningPlayoffs(realm);
    int64_t last = 0;
    for (const auto& [one, other] : playoffPairs(realm, playoffsRound(realm))) {
        const LeagueTime& time = timeOfMatch(realm, one, other);
        const int64_t begins =
            nextInWeek(realm, time.day * span::day + time.hour * span::hour, realm.now() + PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME);
        for (const int64_t aid : {one, other}) {
            now.battles[aid] = {begins, PYRAMIDWAR_ALLIANCE_BATTLE_TIME};
            tellOfMatch(realm, aid, begins, begins + PYRAMIDWAR_ALLIANCE_BATTLE_TIME, true);
        }
        last = std::max(last, begins + PYRAMIDWAR_ALLIANCE_BATTLE_TIME);
        const bool isWatched = playoffsRound(realm) >= Playoffs::rounds - 1;
        const bool isOnField = isWatched || hasPlayer(realm, one) || hasPlayer(realm, other);
        matchStep.at(realm, isOnField ? begins - PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME : begins + PYRAMIDWAR_ALLIANCE_BATTLE_TIME, one);
    }
    return playoffsRound(realm) < Playoffs::rounds ? nextSignUp(realm, last) : last;
}

/// So that whoever has left the kingdom since then is still known.
void rememberEntrants(Realm& realm) {
    Playoffs& now = runningPlayoffs(realm);
    for (const int64_t aid : now.entrants)
        if (findAlliance(realm, aid)) now.portraits[aid] = leagueAllianceOf(realm, aid);
}

void settleRound(Realm& realm) {
    for (const auto& [one, other] : playoffPairs(realm, playoffsRound(realm)))
        if (const auto& beaten = runningPlayoffs(realm).beaten; !beaten.contains(one) && !beaten.contains(other))
            finishMatch(realm, one, other);
    if (playoffsRound(realm) < Playoffs::rounds) return;
    rememberEntrants(realm);
    runningPlayoffs(realm).finished = realm.now();
    realm.of<AllianceStanding>(existing(runningPlayoffs(realm).places, 0)).bestUntil = realm.now() + span::fortnight;
}

/// The first three wear a medal until the next ones are over.
const AllianceDetail playoffMedal([](const Realm& realm, Alliance& alliance) {
    const auto& places = realm.read<Playoffs>(finishedPlayoffs(realm)).places;
    const auto place = std::ranges::find(places, alliance.aid) - places.begin() + 1;
    if (place <= std::min<ptrdiff_t>(3, std::ssize(places))) alliance.playoffPlace = int(place);
});

std::vector<int64_t> bestAlliances(Realm& realm) {
    std::vector<int64_t> best = leagueAlliances(realm);
    best.resize(std::min(best.size(), entrantCount));
    return best;
}

/// From 1; who lost in the same round shares its last place: 8, 16 or 32. 0: it took no part.
int placeIn(const Playoffs& playoffs, int64_t aid) {
    const auto place = std::ranges::find(playoffs.places, aid) - playoffs.places.begin();
    if (place < std::ssize(playoffs.places)) return int(place) + 1;
    const auto won = std::ranges::count_if(playoffs.promoted, [&](const auto& winners) { return winners.contains(aid); });
    return std::ranges::count(playoffs.entrants, aid) ? int(entrantCount >> won) : 0;
}

/// Each member gets what his alliance's place earns. The best alliances' leaders also have packs to give away.
void payForPlaces(Realm& realm) {
    const int64_t giftsEnd = realm.now() + POST_SEASON_TOP_GIFT_TIME_LIMIT;
    const auto tiers = allianceWarltCtrl::getAlliancewarAllianceReward(gPostSeasonAllianceReward::ALLIANCE_RANK);
    for (const Uid player : realm.players()) {
        const int place = placeIn(runningPlayoffs(realm), allianceIdOf(realm, player));
        awardPrizes(realm, player, "common_text_prizesOfPlayoffs", allianceWarltCtrl::rewardFor(tiers, place));
        const int gifts = allianceWarltCtrl::getAlliancewarAllianceRewardSendMax(place);
        if (gifts && membershipOf(realm, player).rank == gAllianceRank::R5)
            tellInPassing(realm, player, "pyramid_text_gifts", {{"count", gifts}, {"time", dateText("%m-%d %H:%M", giftsEnd)}}, 1,
                          giftsEnd);
    }
}

/// What follows the phase that ends now.
void onwards(Realm& realm) {
    using namespace gPinnacleSeasonState;
    PlayoffCalendar& calendar = realm.kingdom<PlayoffCalendar>();
    switch (calendar.state) {
        case WAIT_OPEN:
            calendar.round = 1;
            callForTimes(realm);
            return enter(realm, APPLY_ING_A, POST_SEASON_APPLIING_TIME);
        case APPLY_ING_A:
            return enter(realm, WAIT_MATCH_COMPETITION, setBattles(realm) - realm.now());
        case WAIT_MATCH_COMPETITION:
            settleRound(realm);
            if (calendar.round == Playoffs::rounds) {
                payForPlaces(realm);
                return enter(realm, WAIT_APPLY_NEXT, POST_SEASON_TOP_GIFT_TIME_LIMIT);
            }
            ++calendar.round;
            callForTimes(realm);
            return enter(realm, APPLY_ING_A, POST_SEASON_APPLIING_TIME);
        case WAIT_APPLY_NEXT:
            return enter(realm, gPinnacleSeasonState::FINISH, span::week);
        default:
            calendar.state = 0;
            return postOnce<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(realm);
    }
}
}  // namespace

int playoffsNo(const Realm& realm) { return realm.kingdom<PlayoffCalendar>().number; }
bool arePlayoffsOn(const Realm& realm) { return playoffsState(realm) != 0; }
int playoffsState(const Realm& realm) { return realm.kingdom<PlayoffCalendar>().state; }
int64_t playoffsStateEnds(const Realm& realm) { return realm.kingdom<PlayoffCalendar>().ends; }
int playoffsRound(const Realm& realm) { return realm.kingdom<PlayoffCalendar>().round; }

bool isOutOfPlayoffs(const Realm& realm, int64_t aid) {
    constexpr int roundsInGroups = 3;
    const Playoffs& now = realm.read<Playoffs>(playoffsNo(realm));
    const int reached = playoffsRound(realm);
    for (int round = 1; round <= std::min(reached, roundsInGroups); ++round)
        if (round == reached ? now.beaten.contains(aid) : !existing(now.promoted, round - 1).contains(aid)) return true;
    return false;
}

std::optional<LeagueAlliance> entrantOf(const Realm& realm, const Playoffs& playoffs, int64_t aid) {
    if (findAlliance(realm, aid)) return leagueAllianceOf(realm, aid);
    const auto found = playoffs.portraits.find(aid);
    return found == playoffs.portraits.end() ? std::nullopt : std::optional(found->second);
}

int playoffsStateOf(const Realm& realm, int64_t aid) {
    const Playoffs& now = realm.read<Playoffs>(playoffsNo(realm));
    if (!arePlayoffsOn(realm) || !std::ranges::count(now.entrants, aid)) return gPinnacleSeasonAllianceState::FINISH;
    const auto pairs = playoffPairs(realm, std::max(1, playoffsRound(realm)));
    const bool isIn = std::ranges::any_of(pairs, [&](const auto& pair) { return std::ranges::count(pair, aid) != 0; });
    if (!isIn || now.finished) return gPinnacleSeasonAllianceState::FINISH;
    if (const auto battle = now.battles.find(aid); battle != now.battles.end()) {
        const int64_t begins = battle->second.starttime;
        if (realm.now() >= battle->second.ends()) return gPinnacleSeasonAllianceState::FINISH;
        if (realm.now() >= begins) return RUNNING;
        return realm.now() >= begins - PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME ? PREPARE : APPLY_ED;
    }
    return now.wishes.contains(aid) ? APPLY_ED : NOT_APPLY;
}

std::vector<std::array<int64_t, 2>> playoffPairs(const Realm& realm, int round) {
    const Playoffs& now = realm.read<Playoffs>(playoffsNo(realm));
    std::vector<int64_t> left = now.entrants, beaten;
    if (round > std::max(1, playoffsRound(realm))) return {};
    for (int each = 1; each < round; ++each) {
        beaten = left;
        std::erase_if(beaten, [&](int64_t aid) { return existing(now.promoted, each - 1).contains(aid); });
        std::erase_if(left, [&](int64_t aid) { return !existing(now.promoted, each - 1).contains(aid); });
    }
    if (round == Playoffs::rounds) left.insert(left.end(), beaten.begin(), beaten.end());  // they fight for the third place
    std::vector<std::array<int64_t, 2>> pairs;
    for (size_t i = 0; i + 1 < left.size(); i += 2) pairs.push_back({left[i], left[i + 1]});
    return pairs;
}

std::vector<WatchedAlliance> playoffBattles(const Realm& realm) {
    const Playoffs& now = realm.read<Playoffs>(playoffsNo(realm));
    std::vector<WatchedAlliance> battles;
    for (const auto& [one, other] : playoffPairs(realm, playoffsRound(realm))) {
        const auto found = now.battles.find(one);
        if (!arePlayoffsOn(realm) || found == now.battles.end()) continue;
        const bool isOpen = playoffsStateOf(realm, one) == RUNNING;
        battles.push_back({one, isOpen ? realm.read<LegionRecord>(legionIdAt(one, 1)).mapId : 0, found->second.starttime,
                           found->second.ends(), isOpen ? gPostSeasonWatchState::OPEN : gPostSeasonWatchState::CLOSE});
    }
    return battles;
}

int finishedPlayoffs(const Realm& realm) {
    const std::vector<int64_t> begun = realm.owners<Playoffs>(1, playoffsNo(realm));
    const auto last = std::find_if(begun.rbegin(), begun.rend(), [&](int64_t number) { return realm.read<Playoffs>(number).finished; });
    return last == begun.rend() ? 0 : int(*last);
}

void forgetPlayoffs(Realm& realm) {
    for (const auto& [one, battle] : runningPlayoffs(realm).battles) matchStep.cancel(realm, one);
    nextPhase.cancel(realm);
    for (const int64_t number : realm.owners<Playoffs>()) realm.drop<Playoffs>(number);
    realm.drop<PlayoffCalendar>(Realm::wholeKingdom);
}

void recallPlayoffs(Realm& realm, int64_t finished) {
    PlayoffCalendar& calendar = realm.kingdom<PlayoffCalendar>();
    ++calendar.number;
    std::vector<int64_t> entrants = bestAlliances(realm);
    realm.dice().shuffle(entrants);
    runningPlayoffs(realm).entrants = std::move(entrants);
    for (int round = 1; round <= Playoffs::rounds; ++round) {
        calendar.round = round;
        runningPlayoffs(realm).beaten.clear();
        settleRound(realm);
    }
    runningPlayoffs(realm).finished = finished;
}

void startPlayoffs(Realm& realm, int64_t guest) {
    PlayoffCalendar& calendar = realm.kingdom<PlayoffCalendar>();
    ++calendar.number;
    calendar.round = 0;
    std::vector<int64_t> best = bestAlliances(realm);
    if (guest && !best.empty() && !std::ranges::count(best, guest)) best.back() = guest;
    realm.dice().shuffle(best);
    runningPlayoffs(realm).entrants = best;
    rememberEntrants(realm);
    enter(realm, gPinnacleSeasonState::WAIT_OPEN, nextSignUp(realm, realm.now()) - realm.now());
}

void endPlayoffsPhase(Realm& realm) { onwards(realm); }

ErrCode signUpForPlayoffs(Realm& realm, Uid officer, const std::vector<int>& numbers) {
    const int64_t aid = allianceIdOf(realm, officer);
    if (!aid) return allianceErrors::notMember;
    if (membershipOf(realm, officer).rank < gAllianceRank::R4) return gErrDef::ERR_NO_PERMISSION;
    const std::set<int> different(numbers.begin(), numbers.end());
    const bool areTimes = std::ranges::all_of(different, [](int number) { return leagueTime(number) != nullptr; });
    if (!areTimes || different.size() != POST_SEASON_APPLY_TIME_NUMBER || numbers.size() != different.size())
        return gErrDef::Err_ILLEGAL_PARAMS;
    if (playoffsState(realm) != gPinnacleSeasonState::APPLY_ING_A) return leagueErrors::notSigningUp;
    if (playoffsStateOf(realm, aid) != NOT_APPLY) return leagueErrors::hasSignedUp;
    foundFirstLegion(realm, aid);
    runningPlayoffs(realm).wishes[aid] = numbers;
    postOnce<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(realm);
    return gErrDef::Err_None;
}

bool isGiftTime(const Realm& realm) {
    return realm.now() < realm.read<Playoffs>(playoffsNo(realm)).finished + POST_SEASON_TOP_GIFT_TIME_LIMIT;
}

ErrCode giveGifts(Realm& realm, Uid leader, const std::vector<Uid>& lords) {
    const int64_t aid = allianceIdOf(realm, leader);
    const Playoffs& now = realm.read<Playoffs>(playoffsNo(realm));
    const auto place = std::ranges::find(now.places, aid) - now.places.begin() + 1;
    if (membershipOf(realm, leader).rank != gAllianceRank::R5) return gErrDef::ERR_NO_PERMISSION;
    if (!isGiftTime(realm)) return leagueErrors::giftsEnded;
    const int left = allianceWarltCtrl::getAlliancewarAllianceRewardSendMax(int(place)) - valueIn(now.giftsSent, aid);
    const std::set<Uid> different(lords.begin(), lords.end());
    const bool mayHave =
        std::ranges::all_of(different, [&](Uid lord) { return areAllies(realm, leader, lord) && !now.gifted.contains(lord); });
    if (lords.empty() || different.size() != lords.size() || !mayHave) return gErrDef::Err_ILLEGAL_PARAMS;
    if (std::ssize(lords) > left) return leagueErrors::noGiftLeft;

    const auto gift =
        allianceWarltCtrl::rewardFor(allianceWarltCtrl::getAlliancewarAllianceReward(gPostSeasonAllianceReward::ALLIANCE_GIFTBAG), place);
    Playoffs& changed = runningPlayoffs(realm);
    for (const Uid lord : lords) {
        gain(realm, lord, gift);
        changed.gifted.insert(lord);
    }
    changed.giftsSent[aid] += int(lords.size());
    return gErrDef::Err_None;
}
