#pragma once
#include "base/records/ids.h"
#include "screens/items/shops/shopShelves.h"
#include "state/items/shopCtrl.h"
#include "ui/baseView.h"
#include "ui/widgets/controls/layoutTabs.h"

class timerLabel;

/// The bag's page of the item shop, with the way to the sale while it is on.
class bagShopView : public baseView {
public:
    explicit bagShopView(engine::Body body = "bagShopView");
    void onMessageListener() override;

    bool jumpToItem(ItemId id);  // false when it is not sold
    void jumpToTab(std::string_view btnName);
    void jumpToNewTab();  // if any has something new

private:
    void fitToScreen() override;
    void reload();
    void chooseTab(int index, ItemId shown = 0);
    void showList(ItemId shown = 0);
    void refreshMarks();
    void showSale();

    shopCtrl::Goods goods_;
    LayoutTabs tabs_;
    ShopShelves shelves_;
    engine::Button& sale_ = child<engine::Button>("Button_discount");
    timerLabel& saleTime_;
};
