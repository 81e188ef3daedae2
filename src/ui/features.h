#pragma once
#include <cstdint>
#include <optional>

#include "base/records/ids.h"

// Features that open late in the game.

bool VeskDCheckIsOpenBuildStar();  // stars of buildings
bool VeskDIsBraveOpen();           // the brave statue
bool VeskDIsMilitaryFOpen();       // the military fortress
/// The warframe of that troop, or that one.
struct WarframeQuestion {
    std::optional<ItemId> armyID;
    std::optional<int64_t> armorID;
};
/// Without a question: any warframe.
bool VeskDIsBrave8Level(const std::optional<WarframeQuestion>& data = {});
