#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "engine/store/kept.h"

/// A cell of the bag. Copies that expire have a cell each, which says what tells them apart.
struct BagItem {
    ItemId id = 0;
    int64_t count = 0;
    std::optional<int64_t> isLimitedItem;       // server time at which an unused copy ends
    std::optional<int64_t> isInUseLimitedItem;  // server time at which a copy in use ends
    std::optional<int64_t> pandoraIndex;
    KEPT(id, count, isLimitedItem, isInUseLimitedItem, pandoraIndex)
};

/// Gold that a player shares out in a chat.
struct PacketOrder {
    int64_t gold = 0, num = 0;  // in so many shares
    std::string text;
    int type = 0;               // gChatTypeDef: to whom
    Uid uid = 0;
    int redEnvelopesType = 0;   // gRedEnvelopesType
};

/// What using an item needs beyond its count.
struct ItemUse {
    std::vector<Uid> targets;
    int64_t time = 0, effect = 0, idx = 0;  // of one copy among several
    std::optional<PacketOrder> packet;
};

/// Something that the item shop sells.
struct ShopGood {
    struct Step { int64_t from = 0, price = 0; };  // price of the units from this number on

    int64_t shopItemID = 0;
    ItemId id = 0;                         // shown and priced
    ItemId itemId = 0;                     // used
    int64_t price = 0;                     // of one, in gold
    std::optional<int64_t> originalPrice;  // only discount goods carry it: they are bought from the discount shop
    bool isLadder = false;
    std::vector<Step> ladderPrice;
    bool upperLimit = false;               // the player may gain no more than limitNum in all
    int64_t limitNum = 0;
    std::optional<int64_t> max, cur;       // discount goods: purchase limit, still for sale
    int64_t number = 1;                    // items in a pack
    bool hot = false;                      // marked
    int limit = 0;                         // gShopLimitType: how often one player may buy it
};

/// How many of a good the player may still buy in this period.
struct BuyLimit {
    int64_t buyCount = 0, cur = 0, max = 0;  // bought, left, limit
};

/// What a bound treasure crystal asks for.
struct CrystalTask {
    int taskType = 0;  // gTreasureCrystalTaskType
    int x = 1, y = 1;  // the tile, counted from 1
    int64_t taskAim = 0;  // s
    int64_t refreshTime = 0, taskEndTime = 0;
    int64_t objId = 0;
};

// --- Bag ---

/// Counts of items in the bag changed, with the new counts.
struct MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK { std::map<ItemId, int64_t> itemMap; };
/// An item was used.
struct MESSAGE_ITEM_UES_FROM_BAG_BACK {};
/// Items of a kind changed.
struct MESSAGE_ITEM_CHANGE_TYPE { int64_t itemType = 0; };
/// A good or a copy reached its end.
struct MESSAGE_ITEM_LIMITITEM_TIMEOUT_BACK {};
/// Items were merged.
struct MESSAGE_ITEM_MERGE_BACK {};
/// An exchange was made, or refused.
struct MESSAGE_ITEM_EXCHANGE_REFRESH { ErrCode err = 0; ItemStack result; };
/// A red packet went out.
struct MESSAGE_ITEM_USE_SUCCESS_RED_PACKET { bool isSuccess = false; };
/// A shared edit box closed.
struct MESSAGE_UI_COMMON_EDITBOX_CLOSE {};
/// A pop-up that shows a gained item came or went: only one of them dims the screen.
struct MESSAGE_ANIMATION_GAIN_ITEM_SHOW {};
struct MESSAGE_ANIMATION_GAIN_ITEM_CLOSE {};

// --- Shop ---

/// A good was bought. Both come, the second for those who only read their state again.
struct MESSAGE_MALL_BUY_SUCCESS { int64_t shopItemID = 0; };
struct MESSAGE_MALL_SUCCESS {};
/// A purchase was refused.
struct MESSAGE_MALL_ERR {};
/// The discount shop answered.
struct MESSAGE_ITEM_DISCOUNT_BUY_BACK {};

// --- Jokes, pranks, surprises ---

/// A joke, with the votes that it has.
struct Joke { int64_t jokeID = 0, likeNum = 0, unlikeNum = 0; };
/// A joke was drawn for the player.
struct MESSAGE_ITEM_JOKE_BACK { Joke joke; };
/// Others played a prank on the player.
struct MESSAGE_ITEM_PRANK_BACK {
    std::vector<std::string> fromData;  // their names
    bool isAFK = false;                 // while he was away
    bool noShowName = false;            // the names come with the next prank
    bool isShowWarning = false;         // there are many of them
};
/// What was in a clown box; nothing in an empty one.
struct MESSAGE_ITEM_CLOWN_BOX_BACK { std::vector<ItemStack> result; };

// --- Gifts to others ---

/// As many players are chosen as may be: the others can't be tapped.
struct MESSAGE_HALLOWEEN_LOCK { bool isLock = false; };
/// The player to whom a gift goes.
struct MESSAGE_MAIL_UI_GIVE_PRESENT_PEOPLE_SELECTED { std::string name, abbr; Uid uid = 0; int64_t iconID = 0; };
/// The gift in one of its places.
struct MESSAGE_MAIL_UI_GIVE_PRESENT_ITEM_SELECTED { int index = 0; ItemId itemID = 0; int64_t count = 0; };

// --- Treasure maps and crystals ---

enum class CollectChange { showSuccess, showOpenSuccess, requestHelp, notify };
/// A map was composed, a dig began, a fragment was asked for, or the number of requests changed.
struct MESSAGE_COLLECT_RANK_MESSAGE {
    CollectChange subMsg = CollectChange::notify;
    std::optional<ItemId> fragmentID;
    ItemId mapID = 0;  // composed, or whose dig began
};
/// The player may give a fragment to who asked for it.
struct MESSAGE_COLLECT_SEND_CHECK { Uid uid = 0; std::string nickName; ItemId fragmentID = 0; int64_t indexID = 0; };
/// A crystal has a new task; without one some crystal's task has gone.
struct MESSAGE_TREASURECRYSTAL_REFRESH { std::optional<CrystalTask> infoData; };
/// A box held a crystal.
struct MESSAGE_TREASURECRYSTAL_GAINED { ItemId id = 0; };
/// Pages of treasure maps came, one got a new place, a map was used up.
struct MESSAGE_ITEM_TREASUREMAP_INFO_BACK {};
struct MESSAGE_ITEM_TREASUREMAP_REFRESH_BACK {};
struct MESSAGE_ITEM_TREASUREMAP_DELETE_BACK {};
