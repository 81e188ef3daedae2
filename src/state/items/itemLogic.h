#pragma once
#include <optional>
#include <string>

#include "base/records/items.h"

/// When, and how many at once, items may be used. What using one opens and asks is in ui/itemUse.h.
namespace itemLogic {
std::optional<std::string> checkItemSpecialTip(ItemId id);  // the question that comes first, if there is one
bool checkUseCond(ItemId id);                               // it may be used now
bool checkLevelCondition(ItemId id);                        // true when the castle is too low for it
int64_t getItemUseCount(ItemId id, int64_t owned);          // the most that may be used at once
/// Why the player has no use for so many more of it, and why using it now would do nothing; empty where that isn't so.
std::string getUselessReason(ItemId id, int64_t count = 1);
std::string getIdleReason(ItemId id);
/// How often he has a use for so many of it. At least once: why there is none is another question.
int64_t getUsefulCount(const ItemStack& each);
/// Why he gains nothing by buying it, for his bag or to use it at once.
std::string getVainPurchaseReason(ItemId id, bool usesAtOnce);
/// What opening a box may bring him.
std::vector<Reward> getContents(ItemId box);
/// When items of a kind end all together; none for those that don't.
std::optional<int64_t> getSpecailItemInvalidTime(ItemId id);

/// False: ask first, since more than so much food or wood would lie open to attacks in a low castle.
bool checkResUseLowCastle(ItemId id, int64_t count);
}  // namespace itemLogic
