#pragma once
#include "base/records/trade.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class merchanteView;

/// One of the merchant's offers; the better it is, the more it shines.
class merchanteSingle : public baseView {
public:
    explicit merchanteSingle(engine::Body body = "merchanteSingle");
    void setFatherClass(merchanteView& view) { view_ = &view; }  // which it stands in
    void initData(const StoreOffer& offer);
    /// With `useAction` it turns over to the new offer, after so many seconds.
    void refreshMyData(const StoreOffer& offer, bool useAction, float after = 0);

    const StoreOffer& offer() const { return offer_; }
    int64_t getMyShopID() const { return offer_.shopItemID; }
    int returnQuality() const { return offer_.quality; }

private:
    void showPrice();
    void showQuality();
    void buy();

    StoreOffer offer_;
    std::optional<StoreOffer> coming_;  // while it turns
    bool isNew_ = false;                // until he can have seen what it shows now
    std::optional<int> drawnQuality_;
    merchanteView* view_ = nullptr;
    engine::Node& effects_ = child("Node_effects");
    engine::Image& light_ = child<engine::Image>("Image_light");
};

/// Fills a node that holds "Text_oldPrice" and "Panel_line": the price before the discount, struck through.
void showStruckPrice(engine::Node& place, std::optional<int64_t> price);
/// Says why he may not, and offers the way to more when only the price is missing.
bool mayBuyOffer(const StoreOffer& offer);
void tellWhyNotSold(ErrCode err, ItemId goods);
