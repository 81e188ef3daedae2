#pragma once
#include <cstdint>

#include "base/constants/gameIDDef.h"

// What gold buys.

namespace serviceFunctions {
/// To buy what is missing of a resource. Large amounts are cheaper by the piece.
int64_t resConvertToGold(ItemId resource, int64_t count);
/// The same for an item, at the shop's price; 0 for those that gold does not replace.
int64_t itemConvertToGold(ItemId item, int64_t count);

enum class GoldWork { Any, Army, AllianceTech, MaterialFactory };
/// To finish work that would take so many seconds; no more than 150 an hour, but for an army or material.
int64_t timeConvertToGold(double seconds, GoldWork work = GoldWork::Any);
/// Half a piece of gold for each minute begun.
int64_t refineryTimeCovertToGold(double seconds);
/// The same paid in an item that each spares so many seconds.
int64_t timeConvertToRadianceQuarry(double seconds, double secondsOfOne = 1);
}  // namespace serviceFunctions
