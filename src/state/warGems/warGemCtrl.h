#pragma once
#include <array>
#include <set>

#include "base/records/items.h"
#include "state/ctrl.h"
#include "state/warGems/wargemResRead.h"
#include "state/warGems/warGems.h"

/// The player's war gems. A hole is named by its level and its place there; only questions about enchantments name the place first.
class warGemCtrl : public Ctrl {
public:
    // --- Panels
    int64_t getActPanelId() const;
    const WarGems::Panel& getGemPanel(int64_t index) const;
    WarGems::Panel getInActGemPanelAfterAct(int64_t index) const;  // as activating it would leave it
    ItemId getGemID(int64_t index, int lv, int idx) const;         // 0 in an empty hole
    int getGemHoleColor(int lv, int idx) const;
    std::map<ItemId, int64_t> getActivePanelCost(int64_t index) const;  // what he would lose: negative amounts
    /// The lord is high enough for that panel; with `tells` he hears from which level on he would be.
    bool checkVip(int64_t index, bool tells) const;
    bool isHasEmptyPanel() const;  // an open hole of the active panel waits for a gem that he has
    void setEditPanelId(std::optional<int64_t> index) { editPanel_ = index; }
    std::optional<int64_t> getEditPanelId() const { return editPanel_; }  // that the player looks at

    // --- The bag
    std::vector<ItemStack> getGemBagList(std::optional<int64_t> index) const;  // beside that panel: gems, the highest first, then stones
    int64_t getItemCount(ItemId gem) const;
    int getGemListMax() const { return warGemltCtrl::highestLevel(); }
    bool canGemComposite(ItemId gem, bool isInHole = false) const;
    bool isGemNew(ItemId id) const;
    void resetGemNewInfo();
    bool isHasFiler() const { return !filter_.empty(); }
    bool isGemFiler(ItemId id) const;
    struct FilterMark {
        int index = 0;  // from 1, in getGemBgFiler()
    };
    std::vector<FilterMark> getGemFilerData() const;
    void setGemFilerData(std::set<int> ticked) { filter_ = std::move(ticked); }  // none: everything shows
    void resetGemFilerType() { filter_.clear(); }

    // --- Enchantments
    int64_t getEssenceCount() const;
    struct Enchanted : GemEnchantment {
        int position = 1, lv = 0, idx = 1;  // its slot and hole
    };
    std::optional<Enchanted> getEnchantedInfo(int idx, int lv, int slot) const;
    std::vector<Enchanted> getEnchantedData() const;
    std::array<bool, warGemltCtrl::enchantedSlots> getHoldEnchanted(int idx, int lv) const;
    bool isEnchantColorValid(int lv, int idx, int slot) const;
    bool isEnchantColorValidByInfo(const Enchanted& enchanted) const;
    ItemId getEnchantedItemID(int idx, int lv) const;  // the stone that the hole takes
    int64_t getEnchantedItemInBag(ItemId stone) const;

    // --- Requests. The first two are answered by MESSAGE_UI_WARGEM_DATA, moved and merged gems by a message of their own with an error.
    void reqActivePanel(int64_t index);
    void reqClearPanel(int64_t index);
    void reqMountInPanel(int64_t index, ItemId gem, int lv, int idx);
    void reqDismountFromPanel(int64_t index, int lv, int idx);
    void ReqReplaceToPanel(int64_t index, int lv, int idx, ItemId gem);
    void reqMergeInBag(ItemId toMid);
    void reqMergeAllInBag(ItemId toMid);
    void reqMergeInPanel(int lv, int idx);
    /// MESSAGE_UI_WARGEM_REFREASH_ENCHANTED.
    void reqEnchantedAdd(int idx, int lv, int slot);
    void reqEnchantedStrength(int idx, int lv, int slot, int64_t levels);
    /// MESSAGE_UI_WARGEM_CHANGE_COLOR.
    void reqChangeHoleColor(int lv, int idx, int colour);

private:
    std::optional<int64_t> editPanel_;
    std::set<int> filter_;
};
