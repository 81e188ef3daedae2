#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonItemTips;
class commonItems;
namespace engine {
class ScrollView;
}

/// One of the things that something is made of: how many there are, and how many it takes.
class itemCompoundSingle : public baseView {
public:
    explicit itemCompoundSingle(engine::Body body = "itemCompoundSingle");
    void initData(const ItemStack& needed);
    int64_t getMergeCount();  // how often it is enough; shows the counts anew
    const ItemStack& needed() const { return needed_; }

private:
    int64_t held() const;
    ItemStack needed_;
    commonItems& item_;
    engine::Text& count_ = child<engine::Text>("Text_needCount");
    engine::Button& frame_ = child<engine::Button>("Button_frame");
};

/// A row of them in the middle of a list.
class MaterialRow {
public:
    explicit MaterialRow(engine::ScrollView& list) : list_(list) {}
    void show(const std::vector<ItemStack>& materials);
    int64_t getMergeCount();  // of the one that is scarcest; 0 without any
    const std::vector<engine::Ref<itemCompoundSingle>>& singles() const { return singles_; }

private:
    engine::ScrollView& list_;
    std::vector<engine::Ref<itemCompoundSingle>> singles_;
};
