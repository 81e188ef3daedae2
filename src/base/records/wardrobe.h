#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"

/// A variant of a look: for sale, held, or waiting in the bag as an item.
struct DressRecord {
    int64_t dressID = 0, subType = 0;  // the look that it is a variant of
    ItemId itemID = 0;                 // that grants it; 0 for a holding of whose item the bag has none

    // For sale. `gold` tells such a record from the player's own.
    int64_t shopItemID = 0;
    std::optional<int64_t> gold, saleGold;
    std::optional<int64_t> saleTime;  // s left of a sale
    bool hot = false, inShop = false, inCart = false;

    // The player's own
    bool isOwn = false, active = false;
    bool forever = false;               // an offer: he has the look so, and is sold no more of it
    std::optional<int64_t> remainTime;  // s that a holding lasts, 0 with `forever`; none for a classic look, or an item
    int64_t itemNum = 0;

    int64_t saleEnds = 0, ends = 0;  // server time; 0: never
    /// Brings both times up to date. When a sale is over, its price goes.
    void update();
};
/// By gDressType as a number.
using DressesByKind = std::map<int, std::vector<DressRecord>>;

/// A castle of the collection.
struct CollectionRecord {
    int64_t dressID = 0, subType = 0;
    bool isOwn = false, active = false;
};
/// So many castles held for ever bring a reward.
struct CollectionTask {
    int64_t stage = 0, skin_quantity = 0;
    ItemStack stage_reward;
    int status = 0;  // gBtnTargetStatusDef
};
struct CartEntry {
    int64_t shopItemID = 0, gold = 0, dressID = 0;
};

/// Tries a look of the castle on; isEnd: back to the one that is worn.
struct MESSAGE_CASTLE_SKIN_CHANGE { int64_t skinID = 0; bool isEnd = false; };
/// What the player has to wear, or wears, changed.
struct MESSAGE_ITEM_CASTLE_DRESS_CHANGE {};
/// Something was put on.
struct MESSAGE_UI_CASTLE_CHANGE {};
/// A stage of the collection was claimed.
struct MESSAGE_CASTLE_DRESS_STAGE_CHANGE { std::vector<ItemStack> reward; };
/// The shopping cart changed, or a purchase from it was answered.
struct MESSAGE_ITEM_CASTLE_CART_CHANGE {};
/// A list and the wheel inside it take turns in following the finger.
struct MESSAGE_ITEM_CASTLE_SCROLL_CHANGE { bool mainLock = false, mainUnLock = false, floorUnLock = false; };
