#pragma once
#include <cstdint>
#include <string>

#include "base/constants/cityBuildConstDef.h"

// What the numbers of buildings, places and levels mean, in any city.

/// 1 for the buildings and places outside the walls, else 0.
constexpr int VeskDGetBuildTypeByBid(int64_t bid) { return 200 <= bid && bid <= 299; }
constexpr int VeskDGetBuildTypeByIndex(int64_t index) { return 1100 <= index && index <= 1199; }  // the same by the place that it stands on
/// Leisure centre, ship, pets, revival and workshop stand where they are.
constexpr bool VeskDIsFixedBuild(int64_t index) {
    using namespace cityBuildConstDef::buildIndexDef;
    return (index_LeisureCenter <= index && index <= index_ResurrectionHall) || index == index_Material_WorkShop;
}

/// One for every ten levels from 40 on.
int warLevelOf(int buildLv);
struct ShownLevel {
    bool isShowWarLv;
    int textLv;       // the number alone
    std::string des;  // the number, with the way to the next in per cent
};
/// A building's level as players see it: above 30 it is a war level and the way to the next one.
ShownLevel VeskDGetBuildWarLv(int buildLv);
