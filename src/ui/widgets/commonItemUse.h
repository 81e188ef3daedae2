#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A button that is paid with an item from the bag, or with gold when there is none.
class commonItemUse : public baseView {
public:
    explicit commonItemUse(engine::Body body = "commonItemUse");
    /// True when an owned item stands for the price.
    bool initData(ItemId itemID, int64_t gold);
    engine::Button& button() const { return button_; }

private:
    engine::Button& findButton();

    engine::Button& button_ = findButton();
    engine::Node& row_ = child("Node_gold");
    engine::Text& amount_ = child<engine::Text>("Text_gold");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
};
