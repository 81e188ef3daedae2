#pragma once
#include "base/constants/edition.h"
#include "base/records/itemStack.h"
#include "state/realm/realm.h"

/// What one lord sends to another by mail: each piece takes a wax letter.
namespace presents {
inline constexpr ItemId waxLetter = 501901;
inline constexpr int places = 4;                              // each holds one kind of item
inline constexpr EditionValue MAX_NUM{.yul = 99, .wib = 10};  // pieces in a place

ErrCode send(Realm& realm, Uid lord, Uid target, const std::vector<ItemStack>& items);
/// He has them at once, and reads from whom they are, if need be once he is back.
void receive(Realm& realm, Uid lord, Uid giver, const std::vector<ItemStack>& items);
}  // namespace presents
