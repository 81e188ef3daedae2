#pragma once
#include <string>

#include "app/constdef/wholeDefineInterface.h"

// What screens ask about the player again and again.

int VeskDGetCastleLv();
/// One for every ten levels from 40 on.
int VeskDGetCastleWarLv();

/// A building's level as players see it: above 30 it is a war level and the way to the next one.
struct ShownLevel {
    bool isShowWarLv;
    int textLv;             // the number alone
    std::string des;        // the number, with the way to the next in per cent
};
ShownLevel VeskDGetBuildWarLv(int buildLv);

/// One of FACTION_TYPE: how castle and troops look.
int VeskDGetFactionType();

/// Day, dusk, night or dawn (gDay), where the player is.
int VeskDGetDayPeriod();
