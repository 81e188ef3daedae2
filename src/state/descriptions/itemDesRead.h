#pragma once
#include <string>

#include "state/descriptions/equipDesRead.h"
#include "state/descriptions/publicRead.h"

/// The same of items, and what only they have.
namespace itemDesRead {
using publicRead::getName, publicRead::getDes, publicRead::getPurpose, publicRead::getIcon, publicRead::getBg;
int getQuality(ItemId id);  // gQualityDef
inline engine::Colour getColor(ItemId id) { return equipDesRead::getAttrColor(getQuality(id)); }
inline engine::Colour getCardColor(ItemId id) { return equipDesRead::getCardColor(getQuality(id)); }
std::string getNumByID(ItemId id);  // the figure printed on it, as "8h"; empty for most
inline constexpr int64_t jokeCount = 20;
std::string getJokeDes(int64_t jokeID);  // from 1 to jokeCount
}  // namespace itemDesRead
