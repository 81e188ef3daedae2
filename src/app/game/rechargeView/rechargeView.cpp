#include "app/game/rechargeView/rechargeView.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/phone/paymentManager.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/constdef/rechargeDef.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/commonUIWidget/commonGoldTop.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/viewClass.h"
#include "app/records/purchases.h"
#include "app/records/storePurchases.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/purchases/rechargeTables.h"

REGISTER_VIEW(rechargeView)

namespace {
struct Pack {
    int64_t rid = 0, gold = 0;
    double dollars = 0;
    int place = 0;  // among the packs, the smallest first
    int more = 0;   // per cent of gold for the same money than in the smallest
};

std::vector<Pack> packsForSale() {
    std::vector<Pack> packs;
    for (const PaymentBullet& offer : recharge_client_config().rows()) {
        const StoreProduct* product = recharge_products().find(offer.pid);
        if (offer.isActive == gBuyType::RECHARGE && product && paymentManager::judgeGiftExclusive(offer.rid))
            packs.push_back({offer.rid, offer.gold, product->dollars()});
    }
    std::ranges::sort(packs, {}, &Pack::gold);
    for (Pack& pack : packs) {
        const Pack& least = packs.front();
        pack.place = int(&pack - &least) + 1;
        pack.more = int(std::lround((double(pack.gold) / pack.dollars / (double(least.gold) / least.dollars) - 1) * 100));
    }
    return packs;
}

void buy(int64_t rid) {
    VeskDPlaySound();
    paymentManager::QarvoReadyBuy(rid, {.from = gRechargeActiveFromEnum::ROAD07}, paymentManager::BuyButton::Gold);
    paymentManager::ready2Pay(rid);
}

void fill(engine::Node& cell, const Pack& pack) {
    engine::part<engine::Image>(cell, "Image_pack").setFrame("gold_pack_" + std::to_string(std::min(pack.place, 6)));
    engine::part<engine::Text>(cell, "Text_gold").setText(formatnumberthousands(pack.gold));
    VeskDToCenter(engine::part(cell, "Node_gold"), 6, VeskDFIsRA());
    engine::part(cell, "Node_more").setVisible(pack.more > 0);
    engine::part<engine::Text>(cell, "Text_more").setText("+" + std::to_string(pack.more) + "%");
    auto& button = engine::part<engine::Button>(cell, "Button_buy");
    button.setTitle(paymentManager::judgePrice(pack.rid, pack.dollars).text);
    button.onClick([rid = pack.rid] { buy(rid); });
}

void tellEnd(const PurchaseEnd& end) {
    const PaymentBullet* offer = end.rid ? paymentManager::getPaymentBullets(*end.rid) : nullptr;
    if (!end.result) VeskDShowMsgTip(i18n("purchase_text_failed"));
    else if (offer && offer->gold) VeskDShowMsgTip(i18n("purchase_text_gold", {{"gold", formatnumberthousands(offer->gold)}}));
}
}  // namespace

rechargeView::rechargeView() : basePanel("rechargeView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_rechargeView"));
    auto& own = widget<commonGoldTop>("CCS_commonGoldTop_gold");
    own.closeTouch();
    for (const char* plus : {"Image_btn", "sptite_btn"}) engine::part(own.node(), plus).setVisible(false);
    engine::Node& single = child("Node_single");
    single.setVisible(false);
    packs_.setSingleCreate([&single] {
        auto pack = single.clone();
        pack->setVisible(true);
        return pack;
    });
}

void rechargeView::showPacks() {
    const float height = std::clamp(packs_.node().size().h / 3, 250.f, 290.f);  // a high screen has more room between the rows
    packs_.updateScrollView({300, height}, packsForSale(), fill, {.widthNum = 2});
}

void rechargeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_STORE_PRICES>(this, [this](auto&) { showPacks(); });
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REFRESH>(this, [](auto& m) { tellEnd(m.data); });
}
