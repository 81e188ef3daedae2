#include "state/arena/ladders.h"

#include <algorithm>

#include "base/constants/activityDef.h"
#include "base/constants/arenaDef.h"
#include "base/records/activities.h"
#include "base/records/arena.h"
#include "state/activities/timetable.h"
#include "state/arena/arenaltCtrl.h"
#include "state/arena/fighters.h"
#include "state/army/army.h"
#include "state/battle/battle.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/stature.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"

namespace arenaLadder {
namespace {
constexpr int64_t fewest = 200;  // on a ladder: what lords lack is filled up with robots
constexpr int64_t robotsOfASection = 1000;
constexpr Ranking localLadders{"arenaLocal", Period::Ever, 0}, globalLadders{"arenaGlobal", Period::Ever, 0};

// --- When

const timetable::Schedule arenaIsOpen({.id = gActivityTimeActivityID::ARENA_ACTIVITY});
/// So is its store, whose limits begin anew each week.
const timetable::Schedule storeIsOpen({.id = gActivityTimeActivityID::EXCHANGE_MALL_ARENA,
                                       .every = span::week,
                                       .phases = {{gActivityState::OPEN, span::week}},
                                       .changed = [](Realm& realm, const timetable::Standing&) {
                                           realm.post(MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_REFRESH{});
                                       }});
/// From Monday on, until its ranks have earned their fifth reward: nobody fights there for none.
constexpr int64_t globalCloses = 4 * span::day + arenaRules::rewardHour * span::hour + span::minute;
const timetable::Schedule globalPhases({.id = globalArenaPhases,
                                        .every = span::week,
                                        .phases = {{gActivityState::PREPARE, globalPrepares},
                                                   {gActivityState::OPEN, globalCloses - globalPrepares},
                                                   {gActivityState::CALCULATE, span::hour}},
                                        .changed = [](Realm& realm, const timetable::Standing& now) {
                                            if (!now.isOpen()) arenaRules::payUnclaimed(realm, gArenaBattleType::AREAN_GLOBAL);
                                            postOnce<MESSAGE_SERVER_ARENA_GLOBALCHANGE>(realm);
                                            postOnce<MESSAGE_SERVER_ARENA_MYINFOCHANGE>(realm);
                                        }});

// --- Who

bool isInSection(const Realm& realm, Uid lord, const arenaltCtrl::Section& section) {
    const int castle = castleLevelOf(realm, lord);
    return section.level[0] <= castle && castle <= section.level[1];
}

std::vector<Uid> simulatedLordsOf(const Realm& realm, int arena, int section) {
    const arenaltCtrl::Section* wanted = arenaltCtrl::sectionGraded(section);
    std::vector<Uid> lords;
    if (!wanted) return lords;
    for (const int64_t kid : arenaltCtrl::kingdomsIn(arena))
        for (const Uid lord : lordsOf(realm, kid))
            if (isSimulated(lord) && isInSection(realm, lord, *wanted)) lords.push_back(lord);
    return lords;
}

int64_t robotNumbered(int section, int64_t number) { return -(section * robotsOfASection + number); }
int64_t forceOf(const Realm& realm, int64_t who) { return battle::powerOf(teamOf(realm, who)); }

void sortByForce(const Realm& realm, std::vector<int64_t>& entrants) {
    std::vector<std::pair<int64_t, int64_t>> forces;
    for (const int64_t who : entrants) forces.emplace_back(forceOf(realm, who), who);
    std::ranges::sort(forces, std::greater{});
    std::ranges::transform(forces, entrants.begin(), &std::pair<int64_t, int64_t>::second);
}

void people(Realm& realm, const Leaderboard& ladder, const std::vector<int64_t>& entrants) {
    std::vector<Leaderboard::Entry> entries;
    for (const int64_t who : entrants) entries.push_back({who, 0});
    ladder.fill(realm, std::move(entries));
}

/// Castles grow: who has outgrown the ladder leaves his place to one who has grown into it, or to a robot. Nobody else moves.
void renew(Realm& realm, int arena, int section) {
    const Leaderboard ladder = of(realm, arena, section);
    const arenaltCtrl::Section& wanted = existing(arenaltCtrl::sectionGraded(section));
    std::vector<int64_t> standing, newcomers = simulatedLordsOf(realm, arena, section);
    for (const Ranked& row : ladder.page(realm, 1, std::numeric_limits<int>::max())) standing.push_back(row.who);
    if (standing.empty()) return;
    const std::set<int64_t> known(standing.begin(), standing.end());
    std::erase_if(newcomers, [&](int64_t who) { return known.contains(who); });

    std::vector<size_t> left, robots;
    for (size_t place = 0; place < standing.size(); ++place) {
        if (isRobot(standing[place])) robots.push_back(place);
        else if (isSimulated(standing[place]) && !isInSection(realm, standing[place], wanted)) left.push_back(place);
    }
    if (left.empty() && newcomers.empty()) return;
    sortByForce(realm, newcomers);
    while (left.size() < newcomers.size() && !robots.empty()) left.push_back(robots.back()), robots.pop_back();
    std::ranges::sort(left);
    int64_t spare = fewest;
    for (size_t i = 0; i < left.size(); ++i) {
        while (i >= newcomers.size() && known.contains(robotNumbered(section, spare))) ++spare;
        standing[left[i]] = i < newcomers.size() ? newcomers[i] : robotNumbered(section, spare++);
    }
    for (size_t i = left.size(); i < newcomers.size(); ++i) standing.push_back(newcomers[i]);
    people(realm, ladder, standing);
}

constexpr int arenas[] = {gArenaBattleType::ARENA_LOCAL, gArenaBattleType::AREAN_GLOBAL};
constexpr int fightsADay = 12;  // of a section that nobody watches

/// Only the last one of the nights of an absence counts.
const Turn nightInTheArena(Period::Day, [](Realm& realm) {
    if (nextTurn(Period::Day, realm.now()) <= realm.present()) return;
    for (const int arena : arenas)
        for (const auto& section : arenaltCtrl::getSubSectionList()) {
            renew(realm, arena, section.grading);
            letLordsFight(realm, arena, section.grading, fightsADay);
        }
});
}  // namespace

int sectionOf(const Realm& realm, Uid lord) {
    for (const auto& section : arenaltCtrl::getSubSectionList())
        if (isInSection(realm, lord, section)) return section.grading;
    return 0;
}

bool isUnlocked(const Realm& realm, int arena) {
    if (!timetable::isOpen(realm, gActivityTimeActivityID::ARENA_ACTIVITY, realm.uid())) return false;
    return arena == gArenaBattleType::ARENA_LOCAL || !timetable::standingOf(realm, globalArenaPhases).parameter(globalArenaLock);
}

bool isRunning(const Realm& realm, int arena) {
    return isUnlocked(realm, arena) && (arena == gArenaBattleType::ARENA_LOCAL || timetable::standingOf(realm, globalArenaPhases).isOpen());
}

int seasonOf(const Realm& realm, int arena) {
    return arena == gArenaBattleType::ARENA_LOCAL ? 0 : timetable::standingOf(realm, globalArenaPhases).openCount;
}

Leaderboard of(const Realm& realm, int arena, int section) {
    const Ranking& kind = arena == gArenaBattleType::ARENA_LOCAL ? localLadders : globalLadders;
    return kind.ofSeason(seasonOf(realm, arena), section);
}

Leaderboard prepared(Realm& realm, int arena, int section) {
    const Leaderboard ladder = of(realm, arena, section);
    if (ladder.at(realm, 1)) return ladder;
    std::vector<int64_t> entrants = simulatedLordsOf(realm, arena, section);
    for (int64_t number = 1; std::ssize(entrants) < fewest; ++number) entrants.push_back(robotNumbered(section, number));
    sortByForce(realm, entrants);
    people(realm, ladder, entrants);
    return ladder;
}

void letLordsFight(Realm& realm, int arena, int section, int fights) {
    constexpr int64_t luck = 250;  // per mille by which either side may be better than it looks
    const Leaderboard ladder = of(realm, arena, section);
    const int size = ladder.size(realm);
    for (int i = 0; i < fights && size > 1; ++i) {
        const int place = int(realm.roll(2, size));
        const auto attacker = ladder.at(realm, place),
                   defender = ladder.at(realm, int(realm.roll(std::max(1, place - size / 10), place - 1)));
        if (realm.hasAccount(attacker->who) || realm.hasAccount(defender->who)) continue;
        const auto strength = [&](int64_t who) { return forceOf(realm, who) * (1000 + realm.roll(-luck, luck)); };
        if (strength(attacker->who) > strength(defender->who)) ladder.swap(realm, attacker->who, defender->who);
    }
}

// --- Teams

MarchTroops scaled(MarchTroops troops, int64_t perMille) {
    for (auto& [id, count] : troops) count = count * perMille / 1000;
    std::erase_if(troops, [](const auto& kind) { return kind.second <= 0; });
    return troops;
}

Robot robotOf(const Realm& realm, int64_t who) {
    const arenaltCtrl::Section* section = arenaltCtrl::sectionGraded(int(-who / robotsOfASection));
    if (!section) return {};
    Dice dice(realm.seed(), "arenaRobot", who);
    const auto kingdoms = arenaltCtrl::kingdomsIn(gArenaBattleType::ARENA_LOCAL);
    Robot robot{.number = -who % robotsOfASection, .kid = dice.pick(kingdoms), .head = dice.roll(1, 12)};
    robot.castle = int(dice.roll(section->level[0], section->level[1]));
    for (const auto& soldiers : statureOf(robot.castle).army)
        if (dice.chance(0.6)) robot.troops[soldiers.id] = soldiers.count;
    if (robot.troops.empty()) robot.troops[statureOf(robot.castle).army.front().id] = statureOf(robot.castle).army.front().count;
    constexpr int64_t strongest = 450, weakest = 15;  // per mille of an army
    robot.troops = scaled(std::move(robot.troops), std::max(weakest, strongest - (strongest - weakest) * robot.number / fewest));
    return robot;
}

MarchTroops teamOf(const Realm& realm, int64_t who) {
    if (isRobot(who)) return robotOf(realm, who).troops;
    constexpr int64_t keenest = 480, laziest = 20;  // per mille of his army: half of it is as much as may march
    return scaled(healthyTroopsOf(realm, who), Dice(realm.seed(), "arenaTeam", who).roll(laziest, keenest));
}
}  // namespace arenaLadder
