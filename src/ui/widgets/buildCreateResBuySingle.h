#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One thing that something costs, or that is missing: picture and amount.
class buildCreateResBuySingle : public baseView {
public:
    explicit buildCreateResBuySingle(engine::Body body = "buildCreateResBuySingle");
    /// Red: so much is missing.
    void initData(const ItemStack& cost, bool isRed = false);
    /// A tap leads to more of it, and it bears a "+".
    void setBtnJump(engine::Fn<ItemId> jump);
    /// The amount that applies: with the blessing the lower one, which is shown beside the other.
    int64_t luckyBlessOpen(bool open, int64_t haveRes);

private:
    ItemStack cost_;
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
    engine::Text& amount_ = child<engine::Text>("Text_value");
    engine::Node& strike_ = child("Sprite_luckLine");
    engine::Text& lower_ = child<engine::Text>("Text_luckValue");
    engine::Button& jump_ = child<engine::Button>("Button_jump");  // the whole cell
    engine::Node& plus_ = child("Image_more");
};
