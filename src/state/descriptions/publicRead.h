#pragma once
#include <string>

#include "base/records/ids.h"

/// How everything that has an id is called and looks. Pictures are names of frames.
namespace publicRead {
std::string getName(ItemId id);
std::string getDes(ItemId id);       // empty when nothing is said of it
std::string getPurpose(ItemId id);   // the same without when it ends, where a copy's own time stands beside it
std::string getLifetime(ItemId id);  // when it ends; empty: it stays
std::string getIcon(ItemId id);
inline std::string getSmallIcon(ItemId currency) { return getIcon(currency); }
std::string getBg(ItemId id);  // the tile in the colour of its quality
std::string getBgByQuality(int quality);
}  // namespace publicRead
