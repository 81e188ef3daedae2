#pragma once
#include "app/game/bagView/gainLines.h"
#include "app/game/commonView/touchBaseView.h"
#include "app/records/items.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class commonItems;
class commonPopBox;
class commonSlider;

/// The one dialog in which the player buys so many of a thing, in whatever shop.
class shopSingleBuy : public touchBaseView {
public:
    struct OtherData {
        std::optional<int64_t> maxCount, curValue;  // the most, and where it starts
        std::optional<int64_t> itemCount;           // shown on the picture
    };
    /// So many units, each for `singCount` of the currency, each giving `singleGet`.
    struct Exchange {
        ItemId targetID = 0, exchangeID = 0;
        int64_t singCount = 0, curNum = 1;
        std::optional<int64_t> huntCount;
        int64_t singleGet = 1;
    };

    shopSingleBuy();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void endShow() override;

    void initData(const ShopGood& good, const OtherData& other = {});
    void initQuickBuyData(const ShopGood& good, const OtherData& other = {}) { initData(good, other); }  // packs of `number`
    void initExchangeData(const Exchange& exchange);
    void setExchangeHandler(engine::Fn<int64_t> handler) { handler_ = std::move(handler); }  // in place of buying
    void setBuyHandle(engine::Fn<int64_t> handler) { handler_ = std::move(handler); }
    void setUseAndBuy(bool on);                              // what is bought is used at once
    void setNeedResCount(std::map<ItemId, int64_t> needed);  // starts with what covers the need
    void setIsHideUseTotal(bool hide) { hidesTotal_ = hide; }
    void setLimitShopText(std::string_view text);
    void setLabelName(std::string_view name);
    void setActionData(engine::Vec2 from);  // the picture flies in from that point of the screen

    int64_t getTotalPrice(int64_t count) const;
    int64_t getMaxCanBuy() const;  // by the player's gold, at least 1

private:
    void countChanged(int64_t count);
    void showPrice(int64_t count);
    void showLines(int64_t count);
    void showLimit();
    void coverNeed();
    int64_t bought() const { return limit_ ? limit_->buyCount : 0; }
    void buy();
    void order(int64_t count);

    ShopGood good_;
    std::optional<Exchange> exchange_;
    std::optional<BuyLimit> limit_;
    int64_t most_ = 1;
    bool usesAtOnce_ = false, hidesTotal_ = false;
    engine::Fn<int64_t> handler_;
    commonPopBox& box_;
    commonItems& picture_;
    commonSlider& slider_;
    engine::Text& des_ = child<engine::Text>("Text_des");
    engine::Node& price_ = child("Node_gold");
    engine::Image& currency_ = child<engine::Image>("Image_gold");
    engine::Text& pay_ = child<engine::Text>("Text_needPay");
    engine::Node& before_ = child("Node_ori");
    engine::Text& beforeText_ = child<engine::Text>("Text_oriPay");
    engine::Node& badge_ = child("Image_canBuy");
    engine::Button& buyButton_ = child<engine::Button>("Button_Buy");
    GainLines lines_{child("Node_lines")};
};
