#pragma once
#include "base/records/trade.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class merchanteSingle;

/// The merchant's stall: his offers, the one that he recommends, and the button that brings others.
class merchanteView : public basePanel {
public:
    merchanteView();
    void onMessageListener() override;
    void setCurClickItem(ItemId itemId) { curClickItem_ = itemId; }  // a refusal names it

private:
    void fitToScreen() override { placeRows(); }
    void showRecommended();
    void showRefreshPrice();
    void placeRows();
    void redraw(bool flips);
    void refreshTapped();
    void refresh();
    void purchased(const MESSAGE_STORES_PURCHASE& answer);
    void tellLimit(ErrCode err) const;

    std::vector<merchanteSingle*> rows_;
    std::optional<ItemId> curClickItem_;
    engine::ScrollView& list_ = child<engine::ScrollView>("Top_Size_ScrollView_offers");
    engine::Node& recommended_ = child("Panel_recommended");
    engine::Button& refresh_ = child<engine::Button>("Button_refresh");
};
