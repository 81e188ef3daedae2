#pragma once
#include <string>

#include "base/records/purchases.h"
#include "base/settings.h"
#include "engine/text/text.h"
#include "ui/touchBaseView.h"

class commonItemAward;
class outAppPurchaseButtons;

/// Offers the gift that goes with a new level. The queue of pop-ups opens it, and as long as the gift can be had, the building's ring.
class levelUpGiftView : public touchBaseView {
public:
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void onExitPanel() override;
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

protected:
    /// The setting holds the level and its gift until the player has closed its offer.
    levelUpGiftView(int64_t bid, std::string_view title, const Setting<engine::Value>& reached);
    virtual engine::Markup praise(int level) const = 0;

private:
    void initView(int level, int64_t rid);
    void showPrices();  // again when the store tells its own
    void showDiscount(const Gift::Discount& discount);
    void updateOutAppPurchase(const std::string& price, const std::string& before);
    void readyBuy();
    void forget();

    std::vector<engine::Ref<commonItemAward>> cells_;
    engine::Ref<outAppPurchaseButtons> outAppPurchaseButtons_;
    int64_t bid_, curGiftID = 0;
    std::string entrance_;  // gRechargeActiveFromEnum
    const Setting<engine::Value>& reached_;
};
