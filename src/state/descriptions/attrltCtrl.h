#pragma once
#include <string>

#include "state/descriptions/buffDesRead.h"

/// The attributes that dresses give, in words: each is an effect of gBuffEffect.
namespace attrltCtrl {
inline std::string getAttrDes(int64_t attrID) { return buffDesRead::getTitleBase(attrID).value_or(""); }
}  // namespace attrltCtrl
namespace propParser {
inline std::string getFormatByAttrIDAndValue(int64_t attrID, int64_t value) { return buffDesRead::getTitleValueWithValue(attrID, value); }
}  // namespace propParser
