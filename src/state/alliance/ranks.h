#pragma once
#include "base/constants/allianceDef.h"

// The number of OFFICIAL is the highest, but who holds a post stands between R4 and R5.

constexpr int heightOfRank(int rank) { return rank == gAllianceRank::OFFICIAL ? 2 * gAllianceRank::R4 + 1 : 2 * rank; }
constexpr bool reachesRank(int rank, int least) { return heightOfRank(rank) >= heightOfRank(least); }
constexpr bool outranks(int rank, int other) { return heightOfRank(rank) > heightOfRank(other); }
