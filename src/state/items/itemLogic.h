#pragma once
#include <functional>
#include <string>

#include "app/records/items.h"

/// What using an item means. What a kind of item begins stands in res/tables/itemKinds.csv: "count" asks how many, "one" uses one at
/// once, any other name is a flow of this module or the screen that opens, filled with the item.
namespace itemLogic {
/// The common way to use something, as from the bag's use button. `copy` tells one copy that lasts for a while from another.
void useItemsLine(ItemId id, int64_t count, const BagItem& copy = {});

struct Special {
    bool needBuy = false;
    BagItem copy;
};                                                                         // needBuy: he does not have it yet
bool checkItemSpecial(ItemId id, int64_t count, const Special& how = {});  // true: the item's own flow has taken over
std::optional<std::string> checkItemSpecialTip(ItemId id);                 // the question that comes first, if there is one
bool checkUseCond(ItemId id);                                              // it may be used now
bool checkLevelCondition(ItemId id);                                       // true when the castle is too low for it
int64_t getItemUseCount(ItemId id, int64_t owned);                         // the most that may be used at once
/// When items of a kind end all together; none for those that don't.
std::optional<int64_t> getSpecailItemInvalidTime(ItemId id);

/// False: ask first, since more than so much food or wood would lie open to attacks in a low castle.
bool checkResUseLowCastle(ItemId id, int64_t count);
/// Asks where that is needed, and goes on when the player agrees.
void confirmLowCastle(ItemId id, int64_t count, std::function<void()> goOn);
/// Asks once a day before gold goes on a pack of resources.
void confirmResourceBuy(ItemId id, std::function<void()> goOn);
/// Asks before the player buys what unlocks an artifact that he already has.
void confirmArtifact(ItemId id, std::function<void()> goOn);
}  // namespace itemLogic
