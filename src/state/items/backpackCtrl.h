#pragma once
#include <set>

#include "base/records/items.h"
#include "state/ctrl.h"

/// One of the two bags, as it is shown.
class Backpack {
public:
    Backpack(std::vector<BagItem> items, int bag) : items_(std::move(items)), bag_(bag) {}
    const std::vector<BagItem>& getList() const& { return items_; }
    std::vector<BagItem> getList() && { return std::move(items_); }  // of a bag that was only asked for this
    std::vector<BagItem> getClassifyList(int tab) const& { return Backpack(*this).getClassifyList(tab); }  // gItemClassifyType
    std::vector<BagItem> getClassifyList(int tab) &&;
    bool full() const;  // nothing more finds room now

private:
    std::vector<BagItem> items_;
    int bag_;
};

/// So many kinds of items find room in the bag; materials have one of their own, without an end.
bool isBagFull(const Realm& realm, Uid lord);

/// The player's bag.
class backpackCtrl : public Ctrl {
public:
    int64_t getItemCount(ItemId id) const;
    Backpack getBackpack(int bag) const;  // gBackpackDef
    /// The items held that shorten work of a gAbbrSpeedUpType, those for any work among them.
    std::vector<BagItem> getSpeedUpItemList(int family) const;
    std::vector<BagItem> getItemsByEffect(int effect) const;
    int64_t getItemGainRecordNum(ItemId id) const;  // gained in all, also those long used

    /// Items that came since the player last looked. Whoever clears marks posts MESSAGE_GREEN_POINT_UPDATE.
    std::set<ItemId> getNewItemInfoByType(int tab) const;
    bool getNewItemInfo(ItemId id) const;
    bool hasNewItem(int tab) const;
    int64_t getNewItemTotal() const;
    void clickNewItem(ItemId id);
    void resetNewItemInfoByType(int tab);

    /// MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, then MESSAGE_ITEM_UES_FROM_BAG_BACK. Points are used only up to the highest level.
    void reqUseItem(ItemId id, int64_t count, const ItemUse& extra = {});
    /// MESSAGE_ITEM_MERGE_BACK.
    void mergeItem(ItemId result) { merge("mergeItem", result, 1); }
    void mergeItemAsPossible(ItemId result) { merge("mergeItemAsPossible", result, std::numeric_limits<int64_t>::max()); }

private:
    std::vector<BagItem> itemsThat(const std::function<bool(ItemId)>& wanted) const;
    void merge(std::string_view name, ItemId result, int64_t most);
};
