#include "ui/widgets/controls/outAppPurchaseButtons.h"

#include "base/records/purchases.h"
#include "base/records/scenes.h"
#include "ui/panels/loading.h"
#include "ui/phone/purchases/tokenPurchase.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/OAPButton.h"

REGISTER_VIEW(outAppPurchaseButtons)

outAppPurchaseButtons::outAppPurchaseButtons(engine::Body body)
    : baseView(furnished(std::move(body), "outAppPurchaseButtons")),
      money_(widget<OAPButton>("CCS_OAPButton_money")),
      tokens_(widget<OAPButton>("CCS_OAPButton_tokens")) {
    money_.setHandle([this] { data_.handleBuyClick(); });
    tokens_.setHandle([this] { buyWithTokens(); });
}

void outAppPurchaseButtons::initData(Data data) {
    data_ = std::move(data);
    money_.initData({.rid = data_.rid, .payType = OAPButton::money, .nowPrice = data_.nowPrice, .oriPrice = data_.oriPrice});
    tokens_.initData({.rid = data_.rid, .payType = OAPButton::tokens});
}

void outAppPurchaseButtons::setGray(bool isEnable) {
    money_.setGray(isEnable);
    tokens_.setGray(isEnable);
}

void outAppPurchaseButtons::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REFRESH>(this, [this](auto& end) {
        if (end.data.rid != data_.rid || !std::exchange(isAwaited_, false)) return;
        VeskDCloseLoading();
        if (end.data.result) data_.handlePurchaseBack();
    });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) {
        if (refusal.request == "reqRechargeExchangBuy" && std::exchange(isAwaited_, false)) VeskDCloseLoading();
    });
}

void outAppPurchaseButtons::buyWithTokens() {
    const auto param = data_.handleItemBuyClick ? data_.handleItemBuyClick() : engine::Value{};
    if (!param) return;
    const auto logInfo = data_.fromCenter.empty() ? std::nullopt : std::optional(engine::Value{{"entrance", data_.fromCenter}});
    VeskDShowH5PurchaseView(data_.rid, *param, logInfo, [self = engine::WeakRef<outAppPurchaseButtons>(this)] {
        if (auto* buttons = self.get()) buttons->isAwaited_ = true;
    });
}
