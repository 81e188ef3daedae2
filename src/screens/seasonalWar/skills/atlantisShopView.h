#pragma once
#include "screens/arena/wrathBeastExchangeSingle.h"
#include "ui/basePanel.h"

class commonAutoScrollList;

/// What the seasonal war's tokens are exchanged for.
class atlantisShopView : public basePanel {
public:
    atlantisShopView();
    void onMessageListener() override;
    void endShow() override;

private:
    void fitToScreen() override;
    void updataScroll();
    void showBalance();

    engine::Node& single_ = child("Node_Single");
    commonAutoScrollList& list_;
};

/// One of its offers. Some end with the season's stage, the others with the war.
class atlantisShopSingle : public wrathBeastExchangeSingle {
public:
    using wrathBeastExchangeSingle::wrathBeastExchangeSingle;

private:
    int64_t secondsLeft() const override;
};
