#pragma once
#include "base/records/wardrobe.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A dress in the cart.
class castleChangeCartSingle : public baseView {
public:
    /// What the row adds to the total from now on; nothing when it is taken out.
    using Handler = engine::Fn<int64_t, std::optional<int64_t>>;
    static constexpr engine::Size size{540, 120};
    explicit castleChangeCartSingle(engine::Body body = "castleChangeCartSingle");
    void setHandle(Handler handle) { handle_ = std::move(handle); }
    void initData(const CartEntry& data, bool isCheck);
    void open(const engine::Value& record) override;

private:
    CartEntry data_;
    Handler handle_;
    engine::Image& icon_ = child<engine::Image>("Image_dress");
    engine::CheckBox& check_ = child<engine::CheckBox>("CheckBox_castle");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& gold_ = child<engine::Text>("Text_gold");
};
