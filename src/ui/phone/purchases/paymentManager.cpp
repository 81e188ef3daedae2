#include "ui/phone/purchases/paymentManager.h"

#include "base/constants/rechargeDef.h"
#include "base/constants/SDKDef.h"
#include "base/lists.h"
#include "base/records/purchases.h"
#include "base/records/scenes.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/phone/phone.h"
#include "engine/time/clock.h"
#include "state/items/festive/propCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/purchases/luckyGiftCtrl.h"
#include "state/purchases/privilegeGiftCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/purchases/rechargeRead.h"
#include "state/purchases/rechargeTables.h"
#include "state/realm/mishaps.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/panels/commonLoading.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

namespace paymentManager {
namespace {
constexpr float patience = 30;  // seconds for an answer

struct Progress {
    bool isInit = false, loadNoFinishDone = false, canPost2Server = false;  // store ready, its unfinished purchases known, realm ready
    bool recentFinishFlag = false;                                          // nothing of an earlier run is left
    int64_t storeCalled = 0;                                                // when the store was called last
    int64_t asked = 0;                                                      // offer about which the realm was asked
    bool isPaying = false;                                                  // he is at the store
    engine::WeakRef<engine::Node> sign;                                     // over the game while he awaits an answer, until he leaves
    std::vector<StorePurchase> unfinished, posted, ofOthers;                // waiting; with the realm; of other players
    std::set<std::string> finished;                                         // order ids
};
Progress now;
const int64_t started = serverTime();

const engine::OwnerId checking = engine::ownerKey("purchaseCheck"), verifying = engine::ownerKey("purchaseVerification"),
                      listener = engine::ownerKey("paymentManager");

void tip(std::string_view key) { VeskDShowMsgTip(i18n(key)); }
void tellEnd(PurchaseEnd end) {
    now.isPaying = false;
    VeskDSendMessage(MESSAGE_SERVER_RECHARGECENTER_REFRESH{std::move(end)});
}

void showSign() { now.sign = engine::WeakRef(&VeskDShowLoading(nullptr, {.timeOut = patience}).node()); }
void removeSign() {
    if (engine::Node* sign = now.sign.get(); sign && !now.asked) sign->remove();
}

void endCheck() {
    engine::scheduler().cancelAll(checking);
    now.asked = 0;
    removeSign();
}

/// Again, if it hasn't answered: there may have been no network. While it still may, it isn't called a second time.
void callStore() {
    if (now.isInit || serverTime() - now.storeCalled < int64_t(patience)) return;
    now.storeCalled = serverTime();
    if (engine::platform() == engine::Platform::Ios) ios::loadProducts();
    else android::init();
}

// --- Who sells what

struct Seller {
    int buyType;
    void (*ask)(int64_t rid, const AdditionData& more);
};
constexpr Seller sellers[] = {
    {gBuyType::RECHARGE, [](int64_t rid, auto&) { VeskDGetCtrl<rechargeCtrl>().rechargeCheckReq(rid); }},
    {gBuyType::RECHARGE_ACTIVITY, [](int64_t rid, auto&) { VeskDGetCtrl<rechargeActivityCtrl>().rechargeCheckReq(rid); }},
    {gBuyType::RED_ENVELOPES,
     [](int64_t rid, const AdditionData& more) {
         VeskDGetCtrl<propCtrl>().checkRechargeGoldGift(more.tmpType, more.tmpNum, more.tmpText, rid);
     }},
    {gBuyType::PRIVILEGE_GIFT, [](int64_t rid, auto&) { VeskDGetCtrl<privilegeGiftCtrl>().sendBuyMsg(rid); }},
    {gBuyType::ATLANTIS_SKILL, [](int64_t rid, auto&) { VeskDGetCtrl<atlantisActivityCtrl>().reqBuySkillGift(rid); }},
};

void ask(const Seller& seller, int64_t rid, const AdditionData& more) {
    now.asked = rid;
    engine::scheduler().once(checking, patience, [] {  // set before the indicator's own, which would say less
        endCheck();
        tip("purchase_text_timeout");
    });
    showSign();
    requestPatiently([&] { seller.ask(rid, more); });
}

void buyLuckyGift(int64_t rid, const AdditionData& more) {
    const auto& bags = VeskDGetCtrl<luckyGiftCtrl>();
    const auto gifts = more.luckyType == gLuckyPackageType::LUCKY_PACKAGE_CHOICE ? bags.getChoiceLuckyGiftData() : bags.getLuckyGiftData();
    if (!std::ranges::count(gifts, rid, &LuckyGift::luckyGiftID)) return tip("purchase_text_unhandled");
    advertiseCollect::TriggerEvent(gSDKDef::TDonEvent::advertise_lucky_gift);
    ask({gBuyType::LUCKY_BAG, [](int64_t bag, auto&) { VeskDGetCtrl<luckyGiftCtrl>().sendReceiveReward(bag); }}, rid, more);
}
void taken(const MESSAGE_LUCKY_GIFT_TAKEN& gift) {
    if (now.asked == gift.luckyGiftID) endCheck();
    tellEnd({true, gift.luckyGiftID});
}

// --- What was paid

/// By the order that the store echoes; some stores echo none.
std::optional<KeptPurchase> recordOf(const StorePurchase& purchase) {
    return purchase.orderID.empty() ? popPayFromLocalByPid(purchase.productIdentifier) : popPayFromLocalByOrderID(purchase.orderID);
}

void giveUpWaiting() {
    now.recentFinishFlag = false;
    removeSign();
    std::ranges::move(now.posted, std::back_inserter(now.unfinished));
    now.posted.clear();
}
/// Another player may be here, and what was another's may be his.
void reconsumePayWhenRelogin() {
    giveUpWaiting();
    std::ranges::move(now.ofOthers, std::back_inserter(now.unfinished));
    now.ofOthers.clear();
    if (now.isInit && userSDKManager::isHuawei()) android::getPurchases();
}

void post2GameServer(const StorePurchase& purchase) {
    const auto record = recordOf(purchase);
    const int64_t rid = record ? record->rid : 0;
    now.posted.push_back(purchase);
    engine::scheduler().cancelAll(verifying);
    engine::scheduler().once(verifying, patience, [] {
        giveUpWaiting();
        tip("purchase_text_timeout");
    });
    const StoreReceipt receipt{rid,
                               purchase.proof,
                               purchase.signature,
                               getCurrencyByRID(rid),
                               purchase.transaction,
                               record ? record->orderID : purchase.orderID,
                               record ? record->pushID : Value{}};
    rechargeCtrl& ctrl = rid2BuyType(rid) == gBuyType::RECHARGE ? VeskDGetCtrl<rechargeCtrl>() : VeskDGetCtrl<rechargeActivityCtrl>();
    const auto verify =
        engine::platform() == engine::Platform::Ios ? &rechargeCtrl::rechargeIOSVerify : &rechargeCtrl::rechargeGooglePlayVerify;
    requestPatiently([&] { (ctrl.*verify)(receipt); });
}

void finishTheLostTransaction() {
    const StorePurchase next = now.unfinished.front();
    now.unfinished.erase(now.unfinished.begin());
    post2GameServer(next);
}

/// One after the other; buying begins when none is left.
void loopForFinishTransaction() {
    if (!now.isInit || !now.loadNoFinishDone || !now.canPost2Server || !now.posted.empty()) return;
    if (!Realm::running().uid()) return;  // back in the login view: receipts wait for the next login
    if (!now.unfinished.empty()) return finishTheLostTransaction();
    if (!std::exchange(now.recentFinishFlag, true)) delAllPay2Local(started);  // begun in an earlier run, and the store knows of no payment
}

/// A store that names no order is done with the newest one of the offer.
void finishTransaction(const StorePurchase& purchase, int64_t rid, const std::string& orderID) {
    android::consumeFinished(purchase);
    ios::finishTransaction(purchase);
    if (orderID.empty()) delPay2LocalByRid(rid);
    else delPay2LocalByOrderID(orderID);
}

/// The realm sells: now it is the store's turn.
void purchase(const MESSAGE_PURCHASE_ORDER& order) {
    if (now.asked != order.rid) return;  // nobody waits for it any more
    const engine::Node* sign = now.sign.get();
    const bool hasLeft = !sign || !sign->parent();
    endCheck();
    if (hasLeft) return;
    const auto product = rid2Pid(order.rid);
    if (!product) return tellEnd({false, order.rid});
    addPay2Local({order.rid, *product, order.orderID, userSDKManager::userid(), {}, serverTime()});
    if (engine::platform() == engine::Platform::Android) userSDKManager::logEvent(gSDKDef::TDonEvent::purchase, {{"rid", order.rid}});
    now.isPaying = true;
    android::huawei_purchase(*product, order.orderID);
    ios::purchase(*product, order.orderID);
}

void delivered(int64_t rid, const std::string& orderID) {
    QarvoPost2ServerSuccess(rid, orderID);
    const PaymentBullet* offer = getPaymentBullets(rid);
    const StoreProduct* product = offer ? recharge_products().find(offer->pid) : nullptr;
    if (!product) return;
    userSDKManager::reportPay(product->dollars());
    engine::log(engine::LogLevel::Debug, "purchase", std::to_string(rid) + " for " + getRealPriceLog(rid, product->dollars()).text);
}

void verified(const MESSAGE_PURCHASE_VERIFIED& answer) {
    const StoreReceipt& receipt = answer.receipt;
    const auto isMeant = [&](const StorePurchase& each) { return each.transaction == receipt.transaction; };
    auto* list = std::ranges::any_of(now.posted, isMeant) ? &now.posted : &now.unfinished;  // the latter when the answer comes late
    const auto waiting = std::ranges::find_if(*list, isMeant);
    if (waiting == list->end()) return;
    const StorePurchase purchase = *waiting;
    list->erase(waiting);
    if (now.posted.empty()) engine::scheduler().cancelAll(verifying), removeSign();
    if (answer.ofAnother) now.ofOthers.push_back(purchase);
    else if (answer.accepted) {
        finishTransaction(purchase, receipt.rid, receipt.orderID);
        now.finished.insert(purchase.transaction);
        delivered(receipt.rid, receipt.orderID);
    }
    if (!answer.ofAnother) tellEnd({answer.accepted, receipt.rid ? std::optional(receipt.rid) : std::nullopt, purchase.productIdentifier});
    loopForFinishTransaction();
}

void refused(const MESSAGE_REQUEST_REFUSED& refusal) {
    if (now.asked && !refusal.args.empty() && refusal.args[0] == now.asked) endCheck();  // the main scene says why
    if (now.posted.empty() || !refusal.request.ends_with("Verify")) return;
    engine::scheduler().cancelAll(verifying);
    giveUpWaiting();  // the next tap sends the receipt again, instead of buying a second time
}
}  // namespace

bool hasStore() { return engine::platform() != engine::Platform::Desktop; }
bool isInRecharging() { return now.asked != 0; }

void ready2Pay(int64_t rid, const AdditionData& more) {
    const PaymentBullet* offer = getPaymentBullets(rid);
    if (!offer && rechargeRead::getPageViewData(rid)) return buyLuckyGift(rid, more);
    if (!hasStore()) return tip("purchase_text_noStore");
    if (!enableToPay) return tip("common_text_699");
    callStore();
    if (!now.recentFinishFlag) {
        loopForFinishTransaction();
        return tip("common_text_1048");
    }
    if (!now.isInit) return tip("system_notice_05");
    if (now.asked || !now.posted.empty()) return tip("common_text_1048");  // what he has paid for may still be on its way
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) return;
    if (!offer) return tip("notice_0118");
    QarvoReadyBuyNew(rid);
    advertiseCollect::TriggerEvent(gSDKDef::TDonEvent::advertise_trigger_pay);
    if (offer->isActive == gBuyType::LUCKY_BAG) return buyLuckyGift(rid, more);
    const auto* seller = findIn(sellers, offer->isActive, &Seller::buyType);
    if (!seller) return tip("purchase_text_unhandled");
    ask(*seller, rid, more);
}

void init() {
    now = {};
    engine::scheduler().cancelAll(checking);
    engine::scheduler().cancelAll(verifying);
    switchBullets();
    if (engine::platform() == engine::Platform::Ios) {
        start2NoFinishDone4FinishTransaction();  // the App Store names them by itself, at any time
        ios::init();
    }
    callStore();
}

void start2PostGameServer4FinishTransaction() {
    VeskDRemoveMessageByTarget(listener);
    VeskDAddMessage<MESSAGE_PURCHASE_ORDER>(listener, purchase);
    VeskDAddMessage<MESSAGE_PURCHASE_VERIFIED>(listener, verified);
    VeskDAddMessage<MESSAGE_LUCKY_GIFT_TAKEN>(listener, taken);
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(listener, refused);
    now.asked = 0;
    reconsumePayWhenRelogin();
    now.canPost2Server = true;
    loopForFinishTransaction();
    callStore();
}
void onEnterForeground() {
    callStore();
    if (engine::platform() == engine::Platform::Android && !userSDKManager::isFA()) loopForFinishTransaction();
}

void start2Loop4FinishTransaction() {
    now.isInit = true;
    loopForFinishTransaction();
}
void storeLost() { now.isInit = false, now.storeCalled = serverTime(); }  // who says so calls it anew
bool isInit() { return now.isInit; }
bool canPost2Server() { return now.canPost2Server; }
void start2NoFinishDone4FinishTransaction() {
    now.loadNoFinishDone = true;
    loopForFinishTransaction();
}

void unfinishedCame(std::vector<StorePurchase> purchases) {
    const auto isKnown = [](const StorePurchase& purchase) {
        const auto holds = [&](const auto& list) {
            return std::ranges::count(list, purchase.transaction, &StorePurchase::transaction) > 0;
        };
        return now.finished.contains(purchase.transaction) || holds(now.unfinished) || holds(now.posted) || holds(now.ofOthers);
    };
    for (StorePurchase& purchase : purchases)
        if (!isKnown(purchase)) now.unfinished.push_back(std::move(purchase));
    start2NoFinishDone4FinishTransaction();
}

void paid(const StorePurchase& purchase) {
    const auto record = recordOf(purchase);
    if (record && !now.finished.contains(purchase.transaction)) QarvoBuySuccessReturn(record->rid, record->orderID);
    unfinishedCame({purchase});
    if (std::exchange(now.isPaying, false) && !now.posted.empty()) showSign();  // what an earlier run left is awaited unseen
}

void purchaseFailed(const std::string& productIdentifier) {
    const auto record = popPayFromLocalByPid(productIdentifier);
    if (!now.canPost2Server || !record) return;
    const auto isPaid = [&](const auto& list) { return std::ranges::count(list, record->orderID, &StorePurchase::orderID) > 0; };
    if (isPaid(now.unfinished) || isPaid(now.posted)) return;
    delPay2LocalByOrderID(record->orderID);
    QarvoCancelBuy(record->rid);
    tellEnd({false, record->rid});
}
void storeFailed() {
    const bool isBuying = now.asked || std::ranges::count(popAllPayFromLocal(), userSDKManager::userid(), &KeptPurchase::account);
    endCheck();
    if (isBuying && now.posted.empty() && now.unfinished.empty()) tellEnd({false});
}
}  // namespace paymentManager
