#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonItems;

/// A place in the gem bag, empty or with a pile of gems or stones. Its owner hears the taps.
class wargemItemSingle : public baseView {
public:
    struct Cell {
        std::optional<ItemStack> itemData;
        bool tag = false, isNew = false;  // can be merged; came since the player last looked
    };
    explicit wargemItemSingle(engine::Body body = "wargemItemSingle");
    void initData(const Cell& cell);
    void setItemDelegate(engine::Fn<wargemItemSingle&> tapped) { tapped_ = std::move(tapped); }
    void addItemUseEffect();

    engine::Button& btnItem = child<engine::Button>("Button_item");

private:
    commonItems& item_;
    engine::Node &new_ = child("Image_new"), &merge_ = child("Node_upgrade");
    engine::Fn<wargemItemSingle&> tapped_;
    engine::Ref<engine::Node> effect_;
};
