#pragma once
#include "state/alliance/hunt/allianceHuntDesRead.h"
#include "ui/basePanel.h"

/// The shop where hunting points are spent. What can still be bought stands first.
class allianceHuntExchangeView : public basePanel {
public:
    allianceHuntExchangeView();
    void init();
    void onMessageListener() override;
    void showLoading();
    void closeLoading();

private:
    engine::Node& template_ = child("panel_single");
};

/// A row of it.
class nodeHuntShopItem : public baseView {
public:
    explicit nodeHuntShopItem(engine::Body body = "nodeHuntShopItem");
    void initData(const allianceHuntDesRead::Exchange& entry);
    void setParentView(allianceHuntExchangeView& screen) { screen_ = &screen; }

private:
    void buy();
    allianceHuntDesRead::Exchange entry_;
    allianceHuntExchangeView* screen_ = nullptr;
};
