#pragma once
#include <functional>
#include <optional>

#include "engine/object/value.h"
#include "ui/baseView.h"

class OAPButton;

/// Two buttons for one offer: it is paid with money, or with tokens.
class outAppPurchaseButtons : public baseView {
public:
    struct Data {
        int64_t rid = 0;
        std::string nowPrice, oriPrice;
        engine::Fn<> handlePurchaseBack;  // it was paid with tokens
        /// What the realm needs besides; nothing: it isn't bought. Without it there is nothing to say.
        std::function<std::optional<engine::Value>()> handleItemBuyClick;
        engine::Fn<> handleBuyClick;  // pays with money
        std::string fromCenter;       // gRechargeActiveFromEnum of the screen, for reports
    };
    explicit outAppPurchaseButtons(engine::Body body = "outAppPurchaseButtons");
    void initData(Data data);
    void setVisible(bool visible) { node().setVisible(visible); }
    void setGray(bool isEnable);  // usable, and looks so
    void onMessageListener() override;

private:
    void buyWithTokens();

    Data data_;
    bool isAwaited_ = false;  // a purchase with tokens
    OAPButton &money_, &tokens_;
};
