#pragma once
#include <map>

#include "base/records/items.h"
#include "engine/list/virtualList.h"
#include "ui/touchBaseView.h"

class commonItemTips;
class commonSlider;
class waxLetterSingleView;

/// The player picks an item of his bag, and how many of it, for one place of a present. Each takes a wax letter.
class waxLetterView : public touchBaseView {
public:
    using Counts = std::map<ItemId, int64_t>;
    waxLetterView();
    void open(const engine::Value& record) override;
    /// `totalCount`: the letters that the other places take; `itemNumInfo`: what lies in them.
    void initData(int index, int64_t totalCount, const Counts& itemNumInfo = {});

private:
    void updateData(const Counts& itemNumInfo);
    engine::Ref<engine::Node> makeCell();
    void singleItemClick(const waxLetterSingleView& cell);
    void refuse(ItemId id) const;
    void showPick(int place);
    void singleItemPress(const waxLetterSingleView* cell);
    void btnClickCallBack();

    int index_ = 0;
    int64_t maxCount_ = 0;  // letters left
    std::vector<std::optional<BagItem>> items_;
    std::optional<BagItem> curItemData_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_items");
    engine::Button& use_ = child<engine::Button>("Button_use");
    commonSlider& slider_;
    engine::Ref<engine::Node> highlight_;
    engine::Ref<commonItemTips> tip_;
};
