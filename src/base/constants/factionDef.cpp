/*
 * Chooses which city sheets are loaded for a faction.
 */
#include "base/constants/factionDef.h"

// clang-format off

std::span<const FactionSheet> FACTION_COMM_PRELOAD(int faction) {
    // Static, because the returned span only points at the array and must stay valid after the
    // call.
    static constexpr FactionSheet normal[] = {
        {"MainCity/mainCityBGHall_top", "png"}, {"MainCity/mainCityWall"},   {"MainCity/mainCityInner"},
        {"MainCity/mainCityOuter"},             {"MainCity/mainCityEffect"}, {"FrameAnimation/mainCityNpc"},
    };
    static constexpr FactionSheet byzantine[] = {
        {"MainCity/mainCityBZTBuild"}, {"MainCity/mainCityWallBZT"}, {"MainCity/mainCityBZTOther"}};
    if (faction == FACTION_TYPE::FACTION_BYZANTINE) return byzantine;
    // Any number but 2 ends here, 0 too, and gets the six normal sheets.
    return normal;
}
// clang-format on
