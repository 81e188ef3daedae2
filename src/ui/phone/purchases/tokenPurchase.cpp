#include "app/common/helpers/tokenPurchase.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/common/phone/paymentManager.h"
#include "app/constdef/gameDefines.h"
#include "app/constdef/rechargeDef.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/core/dailyRemindManager.h"
#include "app/game/basePanel.h"
#include "app/text/i18n.h"
#include "engine/dev/log.h"
#include "state/items/backpackCtrl.h"
#include "state/player/commonCheck.h"
#include "state/purchases/rechargeExchangeCtrl.h"

static void offerTokens(const std::string& token) {
    VeskDShowMsgBox(i18n("common_text_4626", {{"item", token}}), i18n("common_text_4627"), {}, [](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        const engine::Value tokenPack{{"category", 26}, {"gift", 19046}};
        if (basePanel* shop = VeskDSearchPanelFromManagerByName("rechargeView")) shop->open(tokenPack);
        else VeskDOpenPanel("rechargeView", tokenPack);
        paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD39);
    });
}

void VeskDShowH5PurchaseView(int64_t rid, const engine::Value& param, const std::optional<engine::Value>& logInfo, engine::Fn<> asked) {
    if (!commonCheck::isOn("OUTAPPPURCHASE")) return;
    const int64_t fullPrice = paymentManager::rid2TokenPirce(rid);
    if (fullPrice <= 0) return engine::log(engine::LogLevel::Info, "purchase", "no price in tokens: " + std::to_string(rid));
    const int64_t price = (fullPrice * VeskDGetCtrl<rechargeExchangeCtrl>().getDiscount() + 99) / 100;
    const std::string token = i18n("item_name_" + std::to_string(TOKEN_ITEM));
    if (VeskDGetCtrl<backpackCtrl>().getItemCount(TOKEN_ITEM) < price) return offerTokens(token);

    const auto buy = [rid, param, logInfo, asked] {
        VeskDShowLoading();
        if (logInfo) paymentManager::QarvoReadyBuy(rid, {.from = logInfo->value("entrance", "")}, paymentManager::BuyButton::OnPage, true);
        VeskDGetCtrl<rechargeExchangeCtrl>().reqRechargeExchangBuy(rid, param);
        asked();
    };
    if (!dailyRemindManager::checkNeedRemind(REMIND_TYPE::outapppurchase)) return buy();
    VeskDShowMsgBox(i18n("common_text_4616", {{"num", price}, {"item", token}}), {}, i18n("common_text_185"),
                    [buy](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_OTHER) dailyRemindManager::addRemindToManager(REMIND_TYPE::outapppurchase);
                        if (answer == MSGBOX_CALLBACK_YES || answer == MSGBOX_CALLBACK_OTHER) buy();
                    },
                    {.otherBtn = i18n("coffeeCraftsman_text_27")});
}
