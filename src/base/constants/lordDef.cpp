/*
 * Weighs an office by a table row for its type and a column for its rank, so that offices of
 * different types can be compared.
 */
#include "base/constants/lordDef.h"

// clang-format off

int gShowOfficialTypeWeight(int type, int rank) {
    using namespace gShowOfficialType;
    // Rank outweighs type: the least BIG, 10000, is above the greatest BAD, 5000, and the least
    // BAD, 1000, is above the greatest SMALL, 500.
    static constexpr struct { int type, BIG, BAD, SMALL; } weights[] = {
        {LEGEND, 50000, 5000, 500},   {KINGSTAR, 45000, 4500, 450}, {HEGEMON, 40000, 4000, 400}, {ATLANTIS, 30000, 3000, 300},
        {NEBULA, 20010, 2010, 210},   {NEBULA2, 20000, 2000, 200},  {KING, 10000, 1000, 100},
    };
    for (auto& row : weights) {
        if (row.type != type) continue;
        return rank == gShowOfficialRank::BIG ? row.BIG : rank == gShowOfficialRank::BAD ? row.BAD : row.SMALL;
    }
    // A type without a row weighs less than each office in the table.
    return 0;
}
// clang-format on
