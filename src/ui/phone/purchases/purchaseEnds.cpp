/*
 * Turns each recharge refresh message into one tip, with the most telling text that the purchase
 * allows: failed, gold, the first of the goods, or merely bought.
 */
#include "ui/phone/purchases/purchaseEnds.h"

#include "base/gameMessageManager.h"
#include "base/records/purchases.h"
#include "base/text/i18n.h"
#include "state/descriptions/publicRead.h"
#include "state/purchases/rechargeTables.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/purchases/paymentManager.h"

static void tell(const PurchaseEnd& end) {
    if (!end.result) return VeskDShowMsgTip(i18n("purchase_text_failed"));
    // A purchase without a rid, or one whose offer is not found, has still succeeded and gets the
    // plain tip below.
    const PaymentBullet* offer = end.rid ? paymentManager::getPaymentBullets(*end.rid) : nullptr;
    if (offer && offer->gold) return VeskDShowMsgTip(i18n("purchase_text_gold", {{"gold", offer->gold}}));
    if (!offer || offer->goods.empty()) return VeskDShowMsgTip(i18n("purchase_text_bought"));
    const auto& [id, count] = offer->goods.front();
    VeskDShowMsgTip(i18n("common_text_1460", {{"name", publicRead::getName(id)}, {"count", count}}), publicRead::getIcon(id));
}

void tellPurchaseEnds(const engine::Object* listener) {
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REFRESH>(listener, [](auto& m) { tell(m.data); });
}
