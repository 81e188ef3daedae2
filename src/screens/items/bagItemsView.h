#pragma once
#include <set>

#include "base/records/items.h"
#include "engine/object/value.h"
#include "screens/items/itemGrid.h"
#include "ui/baseView.h"
#include "ui/widgets/controls/layoutTabs.h"

/// The bag's page of items: a grid under five tabs, in which a tapped item opens its information below its row.
class bagItemsView : public baseView {
public:
    explicit bagItemsView(engine::Body body = "bagItemsView");
    void onMessageListener() override;
    void onExitOther() override;

    void updateData();
    /// Shows the item in the tab of all items; with `isClick` as if it had been tapped. False when the bag lacks it.
    bool jumpToItem(ItemId id, bool isClick);
    void jumpToTab(std::string_view btnName);
    engine::Node* gameGuide_getTarget(std::string_view itemName, const engine::Value& parameters);

private:
    void fitToScreen() override;
    void chooseTab(int index, bool slides);
    void fill(itemSingleView& cell, int index);
    int tapped(int index);
    void itemUsed();
    void listWhatComes(const std::vector<ItemStack>& gained);
    void refreshMarks();
    const BagItem* itemAt(int index) const { return index >= 0 && index < int(items_.size()) ? &items_[size_t(index)] : nullptr; }
    int find(ItemId id) const;  // its first place, -1 without one

    std::vector<BagItem> items_;  // in the order in which they stand; empty places follow
    std::set<int> visited_;
    ItemId lastSelected_ = 0;
    bool playsEffect_ = false;
    LayoutTabs tabs_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Size_ScrollView_bag");
    itemSingleInfo& info_;
    itemGrid grid_;
};
