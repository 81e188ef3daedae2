/*
 * A row that joins one owned stack to a slider and hands out the part chosen from it. initData
 * comes first, as item() and chosen() both answer from the stack it stores.
 */
#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

// The members are references, so declarations are enough here.
class commonItems;
class commonSlider;

/// One kind of speed-up items from the bag, and how many of them to use.
class commonSpeedUpItemSingle : public baseView {
public:
    explicit commonSpeedUpItemSingle(engine::Body body = "commonSpeedUpItemSingle");
    void initData(const ItemStack& owned);
    const ItemStack& item() const { return owned_; }
    // Built anew on each call from the stored id and the slider's present value.
    ItemStack chosen() const;
    void choose(int64_t count);
    // Holds one callback; a new one replaces the last.
    void setChangeBack(engine::Fn<> changed) { changed_ = std::move(changed); }

private:
    ItemStack owned_;
    engine::Fn<> changed_;
    commonItems& cell_ = widget<commonItems>("CCS_commonItems_item");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_count");
    engine::Text& name_ = child<engine::Text>("Text_name");
};
