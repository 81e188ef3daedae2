#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string_view>

#include "base/constants/gameIDDef.h"
#include "base/records/itemStack.h"

// What the numbers of ids and typed values say.

namespace serviceFunctions {
/// The kind of any id (gIDType). An unknown id has none and is named in the log.
std::optional<int> getIDType(ItemId id);
/// Food, wood, iron and the like.
bool isResourceID(ItemId id);

/// The last three digits of a troop's id: a digit for its class, two for its level.
struct ArmyLevelAndClass {
    int level, armyClass;
    bool operator==(const ArmyLevelAndClass&) const = default;
};
std::optional<ArmyLevelAndClass> getArmyLvNType(ItemId id);  // nothing for what is no troop
/// Its level as it is shown: 50, or 55 for the stronger kind.
std::optional<int> getArmyViewLev(ItemId id);
/// The name of its class, also of a trap's: "infantry", "rockets"; "" for what is neither.
std::string_view getArmyClassByArmyId(ItemId id);
/// gArmyClass; none for a trap.
std::optional<int> getArmyTypeByArmyId(ItemId id);
constexpr bool isTrapID(ItemId id) { return 800 < id && id <= 899; }  // never one with a level step
/// The same troop at a level step from 1 on; the id as it is where there is no such troop.
ItemId transformArmyID(ItemId id, int step);
/// How many of a hundred soldiers are of each gArmyType, rounded down. Traps and towers are no soldiers.
std::map<int, int> getArmyPercentData(std::span<const ItemStack> army);

/// Some tables write a share in thousandths as 1xxxx and a plain number as 2xxxx. 0 for the other kind, which is named in the log.
int getPermillageValue(int typedValue);
int getValue(int typedValue);  // the plain number
}  // namespace serviceFunctions
