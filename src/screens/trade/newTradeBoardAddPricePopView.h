#pragma once
#include "base/records/trade.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// Who leads a listing raises his own price here, step by step, up to that of buying it.
class newTradeBoardAddPricePopView : public touchBaseView {
public:
    newTradeBoardAddPricePopView();
    void open(const engine::Value& record) override;  // the first listing, or an example
    void initData(const Listing& listing);

private:
    void step(int direction);
    void refresh();
    void confirm();
    int64_t buyout() const { return listing_.fixedPrice.value_or(0); }

    Listing listing_;
    int64_t minPrice_ = 0, myPrice_ = 0;
    engine::Text& amount_ = child<engine::Text>("Text_amount");
    engine::Button& confirm_ = child<engine::Button>("Button_confirm");
};
