#pragma once

// What no building, research or item gives: only a tester's virtual buff, so that every number of a battle can be tried.
namespace gBuffEffect {
inline constexpr int RALLY_TROOP_TOTAL_BOOST = 5018,  // so many troops more in his rallies
    INFANTRY_DAMAGE_BOOST = 5241;                     // of the infantry; the other classes follow, see ofClass()
}
