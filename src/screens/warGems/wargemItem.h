#pragma once
#include "base/records/itemStack.h"
#include "engine/list/virtualList.h"
#include "screens/warGems/gemParts.h"
#include "ui/baseView.h"

class wargemItemInfo;
class wargemItemSingle;

/// The gem bag: all that lies in it, to look at and merge, or the gems that fit one hole, to put in there.
class wargemItem : public baseView {
public:
    explicit wargemItem(engine::Body body = "wargemItem");
    void onMessageListener() override;
    void initData() { initData(0, {}); }
    /// A gem of that colour (gWarGemColor), for the hole.
    void initData(int gemType, std::optional<GemHoleRecord> hole);
    void updateData();
    /// The chosen pile sparkles before the bag is filled anew.
    void addItemUseEffect();
    /// "gemSingle": the button for the first gem. Without one the guide ends.
    engine::Node* gameGuide_getTarget(std::string_view itemName);

private:
    void fitToScreen() override;
    void updateDataSetting();
    void showFilter();
    void filterTapped();
    std::vector<ItemStack> shownOf(const std::vector<ItemStack>& all) const;
    void fill(wargemItemSingle& cell, int index);
    void singleItemClick(int index);
    void openItemInfo(int index);
    void closedItemInfo();
    wargemItemSingle* cellOf(int index) const;

    int gemType_ = 0;
    std::optional<GemHoleRecord> hole_;  // to choose for
    std::vector<ItemStack> shown_;
    int bagCapacity = 0;
    int curItem = -1;  // the chosen cell; -1: none
    ItemId curItemID = 0;
    engine::Ref<engine::Node> highlight_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Size_ScrollView_bag");
    engine::Node& bottom_ = child("Bottom_Node");
    engine::Button& filter_ = child<engine::Button>("Button_filer");
    wargemItemInfo& info_;
};
