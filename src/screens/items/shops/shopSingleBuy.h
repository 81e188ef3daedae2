#pragma once
#include "base/records/items.h"
#include "screens/items/gainLines.h"
#include "ui/touchBaseView.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class commonItems;
class commonSlider;

/// The one dialog in which the player buys so many of a thing, in whatever shop.
class shopSingleBuy : public touchBaseView {
public:
    struct OtherData {
        std::optional<int64_t> maxCount, curValue;  // the most, and where it starts
        std::optional<int64_t> itemCount;           // shown on the picture
        std::optional<ItemId> exchangeID;           // what it is paid in; gold
    };
    /// So many units, each for `singCount` of the currency.
    struct Exchange {
        ItemId targetID = 0, exchangeID = 0;
        int64_t singCount = 0;
        double curNum = 1;                 // the most; only whole units count
        std::optional<int64_t> huntCount;  // shown on the picture
        std::optional<int64_t> singleGet;  // what each gives
    };

    shopSingleBuy();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void endShow() override;

    void initData(const ShopGood& good, const OtherData& other = {});
    void initQuickBuyData(const ShopGood& good, const OtherData& other = {}) { initData(good, other); }  // packs of `number`
    void initExchangeData(const Exchange& exchange);
    /// Gets the count in place of the shop, once the player may have it.
    void setExchangeHandler(engine::Fn<int64_t> handler) { exchangeHandler_ = std::move(handler); }
    void setBuyHandle(engine::Fn<int64_t> handler) { buyHandler_ = std::move(handler); }  // the same without a question
    void setUseAndBuy(bool on);                                                           // what is bought is used at once
    void setNeedResCount(std::map<ItemId, int64_t> needed);                               // starts with what covers the need

    void setIsShowNum(bool show) { showsNumber_ = show; }  // before initExchangeData(): the picture tells how many
    void setIsHideUseTotal(bool hide) { hidesTotal_ = hide; }
    void setLimitShopText(std::string_view text);
    void setBtnAndLabelPos();  // makes room for another line
    void setLabelName(std::string_view name);
    void checkEnoughGold(int64_t singCount, int64_t curNum);  // the price is red for who can't pay so many
    void setActionData(engine::Vec2 from);                    // the picture flies in from that point of the screen

    int64_t getTotalPrice(int64_t count) const;
    int64_t getMaxCanBuy() const;  // by the player's gold, at least 1

private:
    int64_t most() const;
    std::optional<int64_t> leftForLife() const;
    int64_t bought() const { return limit_ ? limit_->buyCount : 0; }
    bool canPay(int64_t total, bool quiet) const;

    void showCurrency(ItemId currency);
    void showLimit();
    void renewLimit();
    void showUselessness();
    void countChanged(int64_t count);
    void showPrice(int64_t count);
    void showLines(int64_t count);
    void coverNeed();

    void buy();
    void order(int64_t count);
    void withinLife(std::function<void()> goOn) const;

    ShopGood good_;
    std::optional<Exchange> exchange_;
    std::optional<BuyLimit> limit_;
    std::optional<engine::Vec2> flight_;  // where it will begin
    ItemId currency_;
    int64_t cap_ = 1;
    bool usesAtOnce_ = false, hidesTotal_ = false, showsNumber_ = false, hasCoveredNeed_ = false;
    engine::Fn<int64_t> exchangeHandler_, buyHandler_;
    commonItems& picture_;
    commonSlider& slider_;
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& des_ = child<engine::Text>("Text_des");
    engine::Node& price_ = child("Node_gold");
    engine::Image& coin_ = child<engine::Image>("Image_gold");
    engine::Text& pay_ = child<engine::Text>("Text_needPay");
    engine::Node& reduced_ = child("Node_ori");
    engine::Image& reducedCoin_ = child<engine::Image>("Image_oriGold");
    engine::Text& reducedPay_ = child<engine::Text>("Text_curPay");
    engine::Text& before_ = child<engine::Text>("Text_oriPay");
    engine::Text& useless_ = child<engine::Text>("Text_useless");
    engine::Node& badge_ = child("Image_canBuy");
    engine::Button& buyButton_ = child<engine::Button>("Button_Buy");
    engine::Node& texts_ = child("Node_lines");
    GainLines lines_{texts_, "Text_notice"};
};
