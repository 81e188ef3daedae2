/*
 * Keeps the timetable of a region's season and the draw of its four rounds in fixed tables. A
 * phase's time and event come from one row, found by state number; a group's way through the
 * rounds is found by searching the pairings of each round. Numbers out of range give the first row
 * or an empty result, not an error.
 */
#include "base/constants/nebulaRegionDef.h"

#include <algorithm>
#include <iterator>

namespace {
struct Phase {
    std::string_view event;
    int64_t begins;
};
}

static const Phase& phase(int state) {
    static constexpr int64_t hour = 3600, day = 24 * hour;
    // A row's place is its NEBULA_REGION_STATE number, so the order here must match those
    // constants. State 7, ROUND1BATTLE, gives 48 days and 17 hours: 4147200 + 61200 = 4208400
    // seconds.
    static constexpr Phase phases[] = {
        {"", 0}, {"", 0},       // NONE, SCREEN_SEED_KINGDOM
        {"screenOtherKingdom", 7 * day},
        {"regionShow", 14 * day},
        {"round1Match", 21 * day},
        {"round1Fomation", 47 * day},
        {"round1Room", 48 * day},
        {"round1Battle", 48 * day + 17 * hour},
        {"round1End", 48 * day + 23 * hour},
        {"round2Match", 49 * day},
        {"round2Fomation", 75 * day},
        {"round2Room", 76 * day},
        {"round2Battle", 76 * day + 17 * hour},
        {"round2End", 76 * day + 23 * hour},
        {"round3Match", 77 * day},
        {"round3Fomation", 103 * day},
        {"round3Room", 104 * day},
        {"round3Battle", 104 * day + 17 * hour},
        {"round3End", 104 * day + 23 * hour},
        {"round4Match", 105 * day},
        {"round4Fomation", 131 * day},
        {"round4Room", 132 * day},
        {"round4Battle", 132 * day + 17 * hour},
        {"round4End", 132 * day + 23 * hour},
        {"settle", 133 * day},
        {"finish", 140 * day},
    };
    // A state out of range gets row 0 and so can't be told from NONE.
    return phases[0 <= state && state < std::ssize(phases) ? state : 0];
}

int64_t NEBULA_REGION_TIME(int state) { return phase(state).begins; }
std::string_view NEBULA_REGION_FSM_EVENT(int state) { return phase(state).event; }

std::span<const NebulaPairing> NEBULA_REGION_AGAINST(int round) {
    // Static, since the returned spans point into it. Groups that met in one round share a side in
    // the next: 1 against 5, then both against 2 and 6.
    static const std::vector<NebulaPairing> rounds[] = {
        {{{1}, {5}}, {{2}, {6}}, {{3}, {7}}, {{4}, {8}}, {{9}, {13}}, {{10}, {14}}, {{11}, {15}}, {{12}, {16}}},
        {{{1, 5}, {2, 6}}, {{3, 7}, {4, 8}}, {{9, 13}, {10, 14}}, {{11, 15}, {12, 16}}},
        {{{1, 2, 5, 6}, {9, 10, 13, 14}}, {{3, 4, 7, 8}, {11, 12, 15, 16}}},
        {{{1, 2, 5, 6, 9, 10, 13, 14}, {3, 4, 7, 8, 11, 12, 15, 16}}},
    };
    if (round < 1 || round > std::ssize(rounds)) return {};
    return rounds[round - 1];
}

// Group 7, for example, gets pairing 3 north, 2 south, 2 south and 1 north for rounds 1 to 4.
std::map<int, NebulaGroupCamp> getNebulaGroupCamp(int groupId) {
    std::map<int, NebulaGroupCamp> places;
    for (int round = 1; round <= 4; ++round) {
        const auto pairings = NEBULA_REGION_AGAINST(round);
        for (int i = 0; i < std::ssize(pairings); ++i) {
            if (std::ranges::count(pairings[i].southGroups, groupId)) places[round] = {i + 1, NEBULA_WAR_CAMP::SOUTH};
            if (std::ranges::count(pairings[i].northGroups, groupId)) places[round] = {i + 1, NEBULA_WAR_CAMP::NORTH};
        }
    }
    return places;
}
