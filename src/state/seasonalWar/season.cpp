/*
 * Runs the calendar of the seasonal war and tells the rest of the program where it stands. The
 * timetable calls stateChanged at each change of state; that shuffles the kingdoms when pairing
 * begins, then calls the registered listeners by turn, and posts a refresh last. Readers don't
 * keep a state of their own: seasonStanding works it out from the timetable whenever it is asked.
 * The stored pairing is one list of kingdoms, and its cut after the first six decides who meets
 * whom.
 */
#include "state/seasonalWar/season.h"

#include <algorithm>

#include "base/constants/gameConstantVarDef.h"
#include "state/activities/timetable.h"
#include "state/kingdom/lords.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
constexpr int64_t war = gActivityTimeActivityID::ATLANTIS_WAR_ACTIVITY;
constexpr int roundPhase = 0;
// Fills up the day on which a battle was fought: 86400 - 7200 = 79200 s, or 22 hours.
constexpr int64_t restOfDay = span::day - seasonalBattleLasts;

/// Who meets whom.
struct SeasonRound {
    static constexpr std::string_view name = "seasonalWarRound";
    std::vector<int64_t> kids;  // the first six meet, and the last six
    KEPT(kids)
    void found(const Realm&, int64_t) {
        // Until the first shuffle the kingdoms stand in order, so 1 to 6 form one battle and the
        // others the second.
        for (int64_t kid = 1; kid <= kingdomCount; ++kid) kids.push_back(kid);
    }
};

struct Listener {
    SeasonListener::Turn turn;
    void (*hear)(Realm&, const SeasonStanding&);
};
// The list is a static inside a function because listeners are registered by static objects of
// other source files. Their order of construction isn't fixed, and this way the list exists as
// soon as the first one asks for it.
std::vector<Listener>& listeners() {
    static std::vector<Listener> all;
    return all;
}

void pairKingdoms(Realm& realm) { realm.dice().shuffle(realm.kingdom<SeasonRound>().kids); }

void stateChanged(Realm& realm, const timetable::Standing&) {
    const SeasonStanding now = seasonStanding(realm);
    // The pairing has to change before the listeners run, so that they see the new opponents in
    // MATCH. In PREPARE and FINISH the list still holds the round just fought, which the settling
    // relies on.
    if (now.state == ATLANTIS_WAR_STATE::MATCH) pairKingdoms(realm);
    for (const Listener& listener : listeners()) listener.hear(realm, now);
    realm.post(MESSAGE_ATLANTISWAR_REFRESH{.key = SeasonAnswer::reqStateDataRsp});
}

/// The next round is prepared as soon as the battle is over, and the season settled as soon as the last one is.
timetable::Phase roundsOf(int times, int64_t preparing) {
    // The first round prepares for 4 days, the later ones for 4 days and 22 hours, as they also
    // fill the day of the battle before. So battles begin 6, 13 and 20 days after the season's
    // start, and FINISH runs from 20 days and 2 hours to day 23.
    return {.kind = roundPhase,
            .times = times,
            .inner = {{.kind = ATLANTIS_WAR_STATE::PREPARE, .lasts = preparing},
                      {.kind = ATLANTIS_WAR_STATE::MATCH, .lasts = span::day},
                      {.kind = ATLANTIS_WAR_STATE::SETTEAM, .lasts = span::day},
                      {.kind = ATLANTIS_WAR_STATE::BATTLE, .lasts = seasonalBattleLasts}}};
}

/// A new realm begins with the second round of the third season. Newcomers don't see the war yet.
const timetable::Schedule schedule({.id = war,
                                    .every = 4 * span::week,
                                    .first = -span::week,
                                    .fromFounding = true,
                                    .onTheHour = true,
                                    .earlierSeasons = 2,
                                    .phases = {{.kind = gActivityState::OPEN,
                                                .inner = {roundsOf(1, 4 * span::day),
                                                          roundsOf(seasonRounds - 1, 4 * span::day + restOfDay),
                                                          {.kind = ATLANTIS_WAR_STATE::FINISH, .lasts = 2 * span::day + restOfDay}}}},
                                    .changed = stateChanged,
                                    .isFor = [](const Realm& realm, Uid lord) {
                                        return castleLevelOf(realm, lord) >= CASTLE_LV15_LIMITED;
                                    }});
}  // namespace

SeasonListener::SeasonListener(Turn turn, void (*hear)(Realm&, const SeasonStanding&)) {
    auto& all = listeners();
    // Keeps the list sorted by turn, Battle before Season. Listeners of the same turn stay in the
    // order in which they registered.
    all.insert(std::ranges::upper_bound(all, turn, {}, &Listener::turn), {turn, hear});
}

SeasonStanding seasonStanding(const Realm& realm) {
    const timetable::Standing standing = timetable::standingOf(realm, war);
    SeasonStanding now{.season = std::max(1, standing.season)};
    if (!standing.isOpen()) return now;
    // A state within a round lies three phases deep (open, round, state), but FINISH lies directly
    // in the open phase and makes only two. It is reported as belonging to the last round.
    const bool isRound = standing.phases.size() > 2;
    const timetable::Running state = isRound ? standing.phase(2) : standing.phase(1);
    now.round = isRound ? standing.phase(1).index + 1 : seasonRounds;
    now.state = state.kind;
    now.stateBegins = state.begins, now.stateEnds = state.ends;
    now.activityEnds = standing.phase().ends;
    switch (now.state) {
        case ATLANTIS_WAR_STATE::PREPARE:
            // MATCH and SETTEAM, a day each, still lie between the end of PREPARE and the battle.
            // Whoever changes their lengths in roundsOf must change these sums too.
            now.battleBegins = now.stateEnds + 2 * span::day;
            break;
        case ATLANTIS_WAR_STATE::MATCH:
            now.battleBegins = now.stateEnds + span::day;
            break;
        case ATLANTIS_WAR_STATE::SETTEAM:
            now.battleBegins = now.stateEnds;
            break;
        case ATLANTIS_WAR_STATE::BATTLE:
            now.battleBegins = now.stateBegins;
            break;
        case ATLANTIS_WAR_STATE::FINISH:
            // FINISH begins the moment the last battle ends, so that battle began one battle's
            // length earlier.
            now.battleBegins = now.stateBegins - seasonalBattleLasts;
    }
    return now;
}

bool isTestSeason(const Realm& realm) { return timetable::standingOf(realm, war).parameter("isTest") != 0; }

std::vector<int64_t> kingdomsOfRound(const Realm& realm, int64_t kid) {
    const auto& kids = realm.kingdom<SeasonRound>().kids;
    // The minimum keeps the cut inside a list that is shorter than one battle.
    const auto half = kids.begin() + std::min<ptrdiff_t>(campCount, std::ssize(kids));
    // A kingdom that isn't among the first six gets the second group, even if it is in neither.
    return std::find(kids.begin(), half, kid) != half ? std::vector(kids.begin(), half) : std::vector(half, kids.end());
}

Kingdom kingdomRecordOf(const Realm& realm, int64_t kid) { return {kid, worldMapDefine::getMapName(kid), realm.read<WarTeam>(kid).flag}; }
