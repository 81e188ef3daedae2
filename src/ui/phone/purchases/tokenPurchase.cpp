/*
 * Sells an offer for tokens. It works out the discounted price, sends a player with too few tokens
 * to the shop, and otherwise makes the exchange request, after a confirmation if the reminder is
 * due. The callback asked runs only after the request has been made, so a caller hears nothing
 * when the purchase stops earlier.
 */
#include "ui/phone/purchases/tokenPurchase.h"

#include "base/constants/rechargeDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/dailyRemindManager.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "state/commonCheck.h"
#include "state/items/backpackCtrl.h"
#include "state/purchases/rechargeExchangeCtrl.h"
#include "ui/basePanel.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/purchases/paymentManager.h"

static void offerTokens(const std::string& token) {
    VeskDShowMsgBox(i18n("common_text_4626", {{"item", token}}), i18n("common_text_4627"), {}, [](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        const engine::Value tokenPack{{"category", 26}, {"gift", 19046}};
        // A shop that is already open is turned to the token pack instead of being opened a second
        // time.
        if (basePanel* shop = VeskDSearchPanelFromManagerByName("rechargeView")) shop->open(tokenPack);
        else VeskDOpenPanel("rechargeView", tokenPack);
        paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD39);
    });
}

void VeskDShowH5PurchaseView(int64_t rid, const engine::Value& param, const std::optional<engine::Value>& logInfo, engine::Fn<> asked) {
    if (!commonCheck::isOn("OUTAPPPURCHASE")) return;
    const int64_t fullPrice = paymentManager::rid2TokenPirce(rid);
    if (fullPrice <= 0) return engine::log(engine::LogLevel::Info, "purchase", "no price in tokens: " + std::to_string(rid));
    // The discount is the percentage still to be paid, and adding 99 rounds up: 105 tokens at 90
    // give (9450 + 99) / 100 = 95, not 94.
    const int64_t price = (fullPrice * VeskDGetCtrl<rechargeExchangeCtrl>().getDiscount() + 99) / 100;
    const std::string token = i18n("item_name_" + std::to_string(TOKEN_ITEM));
    if (VeskDGetCtrl<backpackCtrl>().getItemCount(TOKEN_ITEM) < price) return offerTokens(token);

    // Captures copies, because the message box may call it after this function has returned.
    const auto buy = [rid, param, logInfo, asked] {
        VeskDShowLoading();
        if (logInfo) paymentManager::QarvoReadyBuy(rid, {.from = logInfo->value("entrance", "")}, paymentManager::BuyButton::OnPage, true);
        VeskDGetCtrl<rechargeExchangeCtrl>().reqRechargeExchangBuy(rid, param);
        asked();
    };
    if (!dailyRemindManager::checkNeedRemind(REMIND_TYPE::outapppurchase)) return buy();
    VeskDShowMsgBox(i18n("common_text_4616", {{"num", price}, {"item", token}}), {}, i18n("common_text_185"),
                    [buy](int answer, commonPromptBox&) {
                        // The third button both silences the question and buys. Any answer other
                        // than these two drops the purchase without calling asked.
                        if (answer == MSGBOX_CALLBACK_OTHER) dailyRemindManager::addRemindToManager(REMIND_TYPE::outapppurchase);
                        if (answer == MSGBOX_CALLBACK_YES || answer == MSGBOX_CALLBACK_OTHER) buy();
                    },
                    {.otherBtn = i18n("coffeeCraftsman_text_27")});
}
