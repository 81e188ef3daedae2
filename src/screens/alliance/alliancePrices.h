#pragma once
#include "base/constants/gameIDDef.h"
#include "base/records/ids.h"

/// What an alliance pays with, as its screens show it: first what its land yields.
struct AlliancePrice {
    ItemId id;
    const char* icon;
    float scale = 1;  // against the others
};
inline constexpr AlliancePrice alliancePrices[] = {{gIDDef::FOOD, "icon_small_food.png"},
                                                   {gIDDef::WOOD, "icon_small_wood.png"},
                                                   {gIDDef::IRON, "icon_small_iron.png"},
                                                   {gIDDef::MITHRIL, "icon_small_silver.png"},
                                                   {gIDDef::ALLIANCE_SCORE, "icon_alliance_point.png", 0.6f}};
inline constexpr size_t allianceYields = 4;  // so many of them
