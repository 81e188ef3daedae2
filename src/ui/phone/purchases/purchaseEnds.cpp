#include "app/common/phone/purchaseEnds.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/phone/paymentManager.h"
#include "app/records/purchases.h"
#include "app/text/i18n.h"
#include "state/purchases/rechargeTables.h"
#include "state/texts/publicRead.h"

static void tell(const PurchaseEnd& end) {
    if (!end.result) return VeskDShowMsgTip(i18n("purchase_text_failed"));
    const PaymentBullet* offer = end.rid ? paymentManager::getPaymentBullets(*end.rid) : nullptr;
    if (offer && offer->gold) return VeskDShowMsgTip(i18n("purchase_text_gold", {{"gold", offer->gold}}));
    if (!offer || offer->goods.empty()) return VeskDShowMsgTip(i18n("purchase_text_bought"));
    const auto& [id, count] = offer->goods.front();
    VeskDShowMsgTip(i18n("common_text_1460", {{"name", publicRead::getName(id)}, {"count", count}}), publicRead::getIcon(id));
}

void tellPurchaseEnds(const engine::Object* listener) {
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REFRESH>(listener, [](auto& m) { tell(m.data); });
}
