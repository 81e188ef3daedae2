#pragma once
#include <string>

#include "app/records/ids.h"

/// The picture with a troop's level; in Latin scripts a Roman number.
std::string VeskDGetLvImg(int level);

/// How soldiers and traps are called and look.
namespace armyDesRead {
std::string getName(ItemId id);
std::string getDes(ItemId id);
std::string getIcon(ItemId id, bool hashForm = false);
std::string getPortrait(ItemId id);
std::string getLvImg(ItemId id);  // the badge with the level
std::string getTrapLvImg(ItemId id);
int getWarLv(ItemId id);                // 0 for none
int64_t getBuildID(ItemId id);          // the camp that trains it
int64_t getFreeWeightAndSp(ItemId id);  // load
}  // namespace armyDesRead
