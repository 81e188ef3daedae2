/*
 * Runs the league by a fixed calendar of steps, of which League only stores when the running one
 * began and how many steps are taken. catchUp takes what is due in order, hands each step to take
 * and sets the event nextStep for the following one, which calls catchUp again. leagueStanding
 * derives the state of each track from the same two numbers, so a step must be counted before its
 * effects ask for it. Moving the beginning moves the whole schedule, which is how bringLeagueTo
 * jumps ahead. At login foundLeague builds the league, with a past, if there is none that can go
 * on.
 */
#include "state/league/league.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "engine/store/table.h"
#include "state/kingdom/periods.h"
#include "state/league/leagueTimes.h"
#include "state/league/pinnacle.h"
#include "state/league/playoffs.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"

namespace {
constexpr int64_t signUpLasts = REGULAR_SEASON_APPLIING_TIME;
constexpr int roundsBesidePinnacle = 8, roundOfPlayoffs = 5;
// In days: the pinnacle season opens on day 109, finishes 51 days later on day 160 and is closed
// on day 168; the next calendar begins on day 175. The rounds beside it start 16 to 23 weeks in,
// so the last one has its full week before the close.
constexpr int64_t pinnacleBegins = REGULAR_SEASON_MIN_ROUND * span::week + 4 * span::day, pinnacleEnds = 24 * span::week,
                  calendarEnds = 25 * span::week;

// These steps carry the number of the round, but those of the battles the number of their time,
// which comes back every round.
void addRound(std::vector<LeagueStep>& steps, int64_t begins, int number) {
    using namespace gRegularSeasonState;
    steps.push_back({begins, LeagueTrack::Regular, APPLY_ING, number});
    steps.push_back({begins + span::day, LeagueTrack::Leaders, 0, number});
    steps.push_back({begins + signUpLasts, LeagueTrack::Regular, WAIT_APPLY_NEXT, number});
    for (const LeagueTime& time : leagueTimes()) {
        const int64_t fight = begins + time.day * span::day + time.hour * span::hour;
        const auto step = [&](int64_t at, BattleStage stage) { steps.push_back({at, LeagueTrack::Battle, int(stage), time.number}); };
        step(fight - PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME, BattleStage::Prepare);
        step(fight, BattleStage::Run);
        step(fight + PYRAMIDWAR_ALLIANCE_BATTLE_TIME, BattleStage::End);
    }
}

/// A season of 64 legions. All fight on its 9th, 16th, 23rd, 30th, 37th, 44th and 51st days, group B again on the 17th and 24th.
void addPinnacleSeason(std::vector<LeagueStep>& steps) {
    using namespace gPinnacleSeasonState;
    using namespace gPinnacleMatchType;
    // The day counts from pinnacleBegins and may be a fraction or negative: 4.5 falls 113.5 days
    // into the calendar. The match becomes the step's number.
    struct Phase {
        double day;
        int state, match;
    };
    constexpr Phase phases[] = {{-double(gSetPinnacleSeasonTimeAhead) / span::day, WAIT_OPEN, NONE},
                                {0, APPLY_ING_A, GROUP_MATCH},
                                {double(gPinnacleApplyTime) / span::day, GROUP_LIST_WILL_SHOW, GROUP_MATCH},
                                {4.5, GROUP_LIST_WAITING, GROUP_MATCH},
                                {5, WAIT_AREA_SELECT, GROUP_MATCH},
                                {7, WAIT_APPLY_NEXT, GROUP_MATCH},
                                {7.5, WAIT_MATCH_A, GROUP_MATCH},
                                {9, WAIT_APPLY_NEXT, GROUP_MATCH},
                                {14, WAIT_MATCH_A, GROUP_MATCH},
                                {16, WAIT_MATCH_B, GROUP_MATCH},
                                {17, WAIT_APPLY_NEXT, BREAKOUT_MATCH},
                                {21, WAIT_MATCH_A, BREAKOUT_MATCH},
                                {23, WAIT_MATCH_B, BREAKOUT_MATCH},
                                {24, WAIT_LOT, BREAKOUT_MATCH},
                                {25, CHAMPION_LOT, CHAMPION_MATCH},
                                {27, SYSTEM_LOT, CHAMPION_MATCH},
                                {28, WAIT_MATCH_COMPETITION, CHAMPION_MATCH},
                                {30, WAIT_APPLY_COMPETITION, CHAMPION_MATCH},
                                {35, WAIT_MATCH_COMPETITION, CHAMPION_MATCH},
                                {37, WAIT_APPLY_COMPETITION, CHAMPION_MATCH},
                                {42, WAIT_MATCH_COMPETITION, CHAMPION_MATCH},
                                {44, WAIT_APPLY_COMPETITION, CHAMPION_MATCH},
                                {49, WAIT_MATCH_COMPETITION, CHAMPION_MATCH},
                                {51, FINISH, NONE}};
    for (const Phase& phase : phases)
        steps.push_back({pinnacleBegins + int64_t(phase.day * span::day), LeagueTrack::Pinnacle, phase.state, phase.match});
}

std::vector<LeagueStep> makeCalendar() {
    std::vector<LeagueStep> steps{{0, LeagueTrack::Season, gSeasonType::REGULAR_SEASON, 0}};
    for (int round = 1; round <= REGULAR_SEASON_MIN_ROUND; ++round) addRound(steps, (round - 1) * span::week, round);
    steps.push_back({REGULAR_SEASON_MIN_ROUND * span::week, LeagueTrack::Regular, gRegularSeasonState::FINISH, 0});
    steps.push_back({pinnacleBegins, LeagueTrack::Season, gSeasonType::PINNACLE_SEASON, 0});
    addPinnacleSeason(steps);
    for (int round = 1; round <= roundsBesidePinnacle; ++round)
        addRound(steps, (REGULAR_SEASON_MIN_ROUND + round) * span::week, REGULAR_SEASON_MIN_ROUND + round);
    // From this Pinnacle step on seasonsInHall counts the season as over.
    for (const auto& [track, closed] : {std::pair(LeagueTrack::Season, gSeasonType::NONE),
                                        {LeagueTrack::Pinnacle, gPinnacleSeasonState::NOT_OPEN},
                                        {LeagueTrack::Regular, gRegularSeasonState::NOT_OPEN},
                                        {LeagueTrack::Open, gPyramidWarOpenState::NOT_OPEN}})
        steps.push_back({pinnacleEnds, track, closed, 0});
    steps.push_back({pinnacleEnds + 3 * span::day, LeagueTrack::Open, gPyramidWarOpenState::OPEN, 0});
    // catchUp stops at the first step that isn't due, so the times must ascend. Steps of the same
    // second stay as they were added: at pinnacleBegins the season changes before APPLY_ING_A is
    // taken.
    std::ranges::stable_sort(steps, {}, &LeagueStep::at);
    return steps;
}

// `at` is when the step was due, which lies before now while steps are caught up. Leaders and
// battles return early, so the message of a changed main state isn't posted for them.
void take(Realm& realm, const LeagueStep& step, int64_t at) {
    switch (step.track) {
        case LeagueTrack::Regular:
            if (step.state == gRegularSeasonState::APPLY_ING) {
                beginRound(realm, at);
                const bool isPassedOver = at < realm.now();  // on the way to a later step
                // Playoffs start only if the fifth round is taken at its very time; a catch-up or
                // a jump beyond it begins none.
                if (step.number == roundOfPlayoffs && !isPassedOver && !arePlayoffsOn(realm)) startPlayoffs(realm);
            }
            if (step.state == gRegularSeasonState::WAIT_APPLY_NEXT) pairRound(realm, at);
            break;
        case LeagueTrack::Leaders:
            return letLeadersSignUp(realm, at);
        // Playoffs that still run are ended phase by phase before the season is announced. The
        // loop relies on endPlayoffsPhase leading to their end.
        case LeagueTrack::Pinnacle:
            while (step.state == gPinnacleSeasonState::WAIT_OPEN && arePlayoffsOn(realm)) endPlayoffsPhase(realm);
            takePinnacleStep(realm, step.state, at);
            break;
        case LeagueTrack::Battle:
            return takeBattleStep(realm, BattleStage(step.state), step.number, at);
        default:
            break;
    }
    postOnce<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(realm);
}

// Declared ahead because the event and the function need each other.
void catchUp(Realm& realm, int64_t until);
const Event nextStep("leagueStep", [](Realm& realm, int64_t) { catchUp(realm, realm.now()); });

/// All that are due by then, in the order of their times.
void catchUp(Realm& realm, int64_t until) {
    const auto& steps = leagueCalendar();
    for (;;) {
        League& league = realm.kingdom<League>();
        // This happens right after the last step, on day 171, so the beginning of the new calendar
        // lies up to four days in the future.
        if (league.taken >= std::ssize(steps)) league.begins += calendarEnds, league.taken = 0;
        const LeagueStep& step = existing(steps, league.taken);
        const int64_t at = league.begins + step.at;
        // The only way out of the loop, so it ends with the next step set.
        if (at > until) return nextStep.at(realm, at);
        ++league.taken;  // what follows reads the state that begins
        take(realm, step, at);
    }
}

/// Only what the hall of honour remembers is known of the seasons before the realm.
void recallSeason(Realm& realm) {
    League& league = realm.kingdom<League>();
    for (const LeagueStep& step : leagueCalendar()) {
        // Steps that are passed over count too, so that leagueStanding gives the right state to
        // those that are taken.
        ++league.taken;
        const bool isRemembered = step.track == LeagueTrack::Pinnacle || (step.track == LeagueTrack::Battle && step.at > pinnacleBegins);
        if (isRemembered) take(realm, step, league.begins + step.at);
    }
    // The league now stands at the start of the following calendar, ready for the next call or for
    // catchUp.
    league.begins += calendarEnds, league.taken = 0;
}

/// The legions stay who they are.
void forgetLeague(Realm& realm) {
    realm.kingdom<League>() = {};
    forgetPlayoffs(realm);
    for (const int64_t season : realm.owners<PinnacleSeason>()) realm.drop<PinnacleSeason>(season);
    for (const int64_t id : allLegions(realm)) {
        LegionRecord& legion = realm.of<LegionRecord>(id);
        // Fields that aren't named here, such as number, isQualified and verdict, fall back to
        // their defaults. A new field that should outlast the league must be added.
        legion = {.title = legion.title, .captain = legion.captain, .members = legion.members, .power = legion.power};
    }
}

/// It begins with the sign-up of the fourth round; the first three are history. One that has lost its legions, its next step or its time,
/// as by a damaged save, begins anew.
const AtLogin foundLeague("league", [](Realm& realm) {
    const League& kept = std::as_const(realm).kingdom<League>();
    // 0 means never founded. A beginning in the future is normal, as the calendar turns early, but
    // one more than a whole calendar away would leave the league idle.
    const bool hasTime = kept.taken >= 0 && 0 < kept.begins && kept.begins <= realm.now() + calendarEnds;
    if (hasTime && nextStep.when(realm) && !allLegions(realm).empty()) return;
    forgetLeague(realm);
    constexpr int roundsBefore = 3, seasonsBefore = 2, weeksUntilPlayoffsEnd = 9;
    // The fourth round starts three weeks into the calendar, and so at the beginning of today.
    const int64_t begins = beginningOf(Period::Day, numberOf(Period::Day, realm.now())) - roundsBefore * span::week;
    // 350 days earlier. Each recallSeason moves it 175 days on, so after both it is `begins` and
    // catchUp goes on from there.
    realm.kingdom<League>().begins = begins - seasonsBefore * calendarEnds;
    if (allLegions(realm).empty()) foundLegions(realm);
    for (int season = 0; season < seasonsBefore; ++season) recallSeason(realm);
    catchUp(realm, realm.now());
    // The older ones first: they ended 350 - 63 = 287 and 175 - 63 = 112 days before `begins`.
    for (int earlier = seasonsBefore; earlier > 0; --earlier)
        recallPlayoffs(realm, begins - earlier * calendarEnds + weeksUntilPlayoffsEnd * span::week);
});
}  // namespace

const std::vector<LeagueStep>& leagueCalendar() {
    // League::taken is an index into this list, so adding or removing a step changes where a saved
    // league stands.
    static const std::vector<LeagueStep> steps = makeCalendar();
    return steps;
}

LeagueStanding leagueStanding(const Realm& realm, LeagueTrack track) {
    const League& league = realm.kingdom<League>();
    const auto& steps = leagueCalendar();
    const auto isOfTrack = [&](const LeagueStep& step) { return step.track == track; };
    // The first step not yet taken. Clamped, so that a damaged count can't point outside the
    // calendar.
    const auto next = steps.begin() + std::clamp<ptrdiff_t>(league.taken, 0, std::ssize(steps));
    LeagueStanding standing;
    // Before the first of a track the last one of the calendar before holds on.
    auto last = std::find_if(std::make_reverse_iterator(next), steps.rend(), isOfTrack);
    if (last == steps.rend()) last = std::find_if(steps.rbegin(), steps.rend(), isOfTrack);
    if (last != steps.rend()) standing = {last->state, last->number};
    auto following = std::find_if(next, steps.end(), isOfTrack);
    int64_t nextBegins = league.begins;
    // If the track has no more steps in this calendar, its first one in the next counts, 175 days
    // on. ends stays 0 only for a track without steps.
    if (following == steps.end()) following = std::find_if(steps.begin(), steps.end(), isOfTrack), nextBegins += calendarEnds;
    if (following != steps.end()) standing.ends = nextBegins + following->at;
    return standing;
}

// In the week between the regular season's FINISH and the first round beside the pinnacle season
// this already gives the end of the latter, 24 weeks in.
int64_t whenRoundsEnd(const Realm& realm) {
    const League& league = realm.kingdom<League>();
    const auto endsThem = [](const LeagueStep& step) {
        return step.track == LeagueTrack::Regular &&
               (step.state == gRegularSeasonState::FINISH || step.state == gRegularSeasonState::NOT_OPEN);
    };
    const auto& steps = leagueCalendar();
    if (const auto next = std::find_if(steps.begin() + std::clamp<ptrdiff_t>(league.taken, 0, std::ssize(steps)), steps.end(), endsThem);
        next != steps.end())
        return league.begins + next->at;
    // Reached once day 168 is behind. The result can be used unchecked because makeCalendar puts a
    // FINISH into every calendar.
    return league.begins + calendarEnds + std::ranges::find_if(steps, endsThem)->at;
}

bool bringLeagueTo(Realm& realm, const std::function<bool(const LeagueStep& step)>& wanted) {
    League& league = realm.kingdom<League>();
    const auto& steps = leagueCalendar();
    const auto taken = size_t(league.taken);
    // One full turn from the next step on. Indices past the end are steps of the following
    // calendar.
    for (size_t ahead = taken; ahead < taken + steps.size(); ++ahead) {
        const LeagueStep& step = steps[ahead % steps.size()];
        if (!wanted(step)) continue;
        const int64_t begins = league.begins + (ahead < steps.size() ? 0 : calendarEnds);
        // The step becomes due exactly now: if it was three days away, the calendar began three
        // days earlier and everything after it comes three days sooner. catchUp then takes all
        // steps up to it.
        league.begins -= begins + step.at - realm.now();
        catchUp(realm, realm.now());
        return true;
    }
    return false;
}

// Beside the pinnacle season the count goes on from 16 to 23. It is 0 when no round runs: in the
// week after FINISH, and from the close to the next calendar.
int leagueRound(const Realm& realm) { return leagueStanding(realm, LeagueTrack::Regular).number; }
