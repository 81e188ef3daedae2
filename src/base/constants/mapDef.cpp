/*
 * Finds the kind of a kingdom's map by going through the war ranges from the highest start down
 * and taking the first that starts at or below the id.
 */
#include "base/constants/mapDef.h"

int kingdomClassOf(int64_t kingdomId) {
    using namespace GAME_KINGDOM_ID_ASSIGN;
    using namespace gKingdomClassType;
    // Rows must stay in descending order of START; with LEGEND first, 50000 would give legendLord
    // instead of pyramid.
    static constexpr struct { KingdomRange range; int kind; } kinds[] = {
        {NEBULA, nebula}, {ATLANTIS, atlantis}, {RADIANCE, radiance},  {PYRAMID, pyramid},
        {DEVIL_VALLEY, devilValley}, {RUINS, ruins}, {LEGEND, legendLord},
    };
    for (auto& [range, kind] : kinds) {
        if (range.START <= kingdomId) return kind;
    }
    // Reached by ids below 9998, zero and negative ones included.
    return normal;
}
