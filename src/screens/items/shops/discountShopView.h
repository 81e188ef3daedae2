#pragma once
#include "screens/items/shops/shopShelves.h"
#include "ui/basePanel.h"

class timerLabel;

/// The sale: it closes when its time is up.
class discountShopView : public basePanel {
public:
    discountShopView();
    void onMessageListener() override;

private:
    void showGoods();
    ShopShelves shelves_;
    timerLabel& time_;
};
