#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Buys a bundle, with money or with tokens. A price before a discount stands struck out above the present one.
class OAPButton : public baseView {
public:
    enum PayType { money = 1, tokens = 2 };
    struct Offer {
        int64_t rid = 0;
        PayType payType = money;
        std::string nowPrice, oriPrice;  // of a purchase with money, as the store writes them
        bool hideDicountLine = false;
    };
    explicit OAPButton(engine::Body body = "OAPButton");
    void initData(const Offer& info);
    void updateItemNum();
    void onMessageListener() override;
    void setGray(bool isEnable);  // usable, and looks so
    void setHandle(engine::Fn<> tapped);

private:
    void showPrices(const engine::Markup& now, std::string_view full, bool line);

    Offer offer_;
    int64_t itemNeedNum_ = 0, itemOwnNum_ = 0;
    engine::Button& button_ = child<engine::Button>("Button_Buy");
    engine::Node& row_ = child("Item_Node");
    engine::Node& line_ = child("Sprite_line");
    engine::Text& fullPrice_ = child<engine::Text>("Text_oriPrice");
    engine::Text& nowPrice_ = child<engine::Text>("Text_nowPrice");
    engine::Image& token_ = child<engine::Image>("Image_gold");
};
