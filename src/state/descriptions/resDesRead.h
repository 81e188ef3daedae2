#pragma once
#include "state/descriptions/publicRead.h"

/// How resources are called and look, and when the city has them.
namespace resDesRead {
using publicRead::getName;
std::string getIcon(ItemId id, bool hashForm = false);
inline std::string getMIcon(ItemId id) { return getIcon(id); }
inline std::string getBIcon(ItemId id) { return getIcon(id); }
inline std::string getTreasureIcon(ItemId id) { return getIcon(id); }
int getUnLockLevel(ItemId id);      // of the castle
bool isStarBuildUnLock(ItemId id);  // what yields it may be raised so far
}  // namespace resDesRead
