#pragma once
#include <string>

#include "app/records/ids.h"

/// How troops are called and look.
namespace armyDesRead {
std::string getName(ItemId id);
std::string getDes(ItemId id);
std::string getIcon(ItemId id);
std::string getLvImg(ItemId id);  // the badge with their level
int getWarLv(ItemId id);          // 0: none
}
