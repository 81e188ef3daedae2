#include "screens/purchases/levelUpGiftView.h"

#include "base/constants/buildDef.h"
#include "base/constants/rechargeDef.h"
#include "base/records/storePurchases.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "state/commonCheck.h"
#include "state/purchases/privilegeGiftCtrl.h"
#include "state/purchases/privilegeGiftRead.h"
#include "state/purchases/rechargeRead.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/openers.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/controls/outAppPurchaseButtons.h"

/// Where no store takes money, the realm gives the gift.
static bool isFree() { return !paymentManager::hasStore(); }

levelUpGiftView::levelUpGiftView(int64_t bid, std::string_view title, const Setting<engine::Value>& reached)
    : touchBaseView("levelUpGiftView"), bid_(bid), reached_(reached) {
    isAddToPopManager = true;
    setBackGround(127.5f);
    engine::onTouch(node(), [](engine::Touch&, engine::Phase) { return true; });  // a tap beside it costs nobody his gift
    child<engine::Text>("Text_title").setText(i18n(title));
    if (bid == BUILDID::WALLS) child<engine::Image>("Image_castle").setFrame("city_walls");
    child<engine::Text>("Text_atonce").setText(i18n("common_text_4061"));
    child<engine::Text>("Text_once").setText(i18n(isFree() ? "purchase_text_free" : "common_text_3990"));
    auto& buy = child<engine::Button>("Button_buy");
    buy.onClick([this] { readyBuy(); });
    if (!isFree()) {
        VeskDRechargeBtnEffect(buy);
        return;
    }
    buy.setFrames(buttonFrames::doIt);
    buy.setTitle(i18n("purchase_text_take"));
    for (const char* ofPrice : {"Text_nowPrice", "Text_oriPrice", "Node_discount_icon"}) child(ofPrice).setVisible(false);
}

/// Before any gift was earned, the first one is shown.
void levelUpGiftView::open(const engine::Value& record) {
    const engine::Value reached = record["rid"].isNothing() ? VeskDConfigGet(reached_).value_or(engine::Value{}) : record;
    constexpr int firstGift = 10;
    int level = reached.value("lv", VeskDGetBuildLv(bid_));
    if (!privilegeGiftRead::latestGift(bid_, level)) level = firstGift;
    entrance_ = record.value("entrance", std::string(gRechargeActiveFromEnum::ROAD16));
    initView(level, reached.value("rid", privilegeGiftRead::latestGift(bid_, level)));
    paymentManager::QarvoOpenGiftUI(curGiftID, {.from = entrance_});
}

void levelUpGiftView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITY_CASTLE_GIFT_MSG>(this, [this](auto& purchase) {
        if (!purchase.success) return;
        if (bid_ == BUILDID::CASTLE) forget();  // the wall's is offered again at the next login, as long as there are more
        closePanel();
        if (isFree()) VeskDOpenGiftView(purchase.goods);  // what opens by itself waits until he has seen it
    });
    VeskDAddMessage<MESSAGE_STORE_PRICES>(this, [this](auto&) { showPrices(); });
}

void levelUpGiftView::close(engine::Node* sender, engine::Phase phase) {
    if (phase == engine::Phase::Ended) forget();
    touchBaseView::close(sender, phase);
}
void levelUpGiftView::forget() { VeskDConfigSet(reached_, engine::Value{}); }

void levelUpGiftView::onExitPanel() {
    for (auto& cell : std::exchange(cells_, {})) VeskDPushItemAward(std::move(cell));
}

void levelUpGiftView::initView(int level, int64_t rid) {
    const Gift* gift = privilegeGiftRead::getRechargeGiftByID(rid);
    const int64_t left = VeskDGetCtrl<privilegeGiftCtrl>().getLeftNums(rid);
    if (!gift || left <= 0) return forget(), closePanel();
    curGiftID = rid;
    child<engine::Text>("Text_lvup").setMarkup(praise(std::max(level, VeskDGetBuildLv(bid_))));  // it may have risen further meanwhile
    child<engine::Text>("text_gold").setText(formatnumberthousands(gift->gold));
    VeskDToCenter(child("Node_atonce"), 6, VeskDFIsRA());
    if (gift->extraData && bid_ == BUILDID::CASTLE)
        child<engine::Text>("Text_once").setText(i18n(isFree() ? "purchase_text_freeAgain" : "common_text_2516", {{"num", left}}));
    child<engine::Text>("Text_tips")
        .setText(i18n("common_text_3989",
                      {{"resource", VeskDConvertNumberWithUnit(double(gift->totalResource))}, {"hour", gift->totalSpeed / 3600}}));
    showPrices();
    showDiscount(gift->discount);

    engine::Node& goods = child("Node_goods");
    for (const Reward& reward : gift->rewards) {
        auto cell = VeskDPopItemAward();
        cell->initData(reward.id, reward.count);
        cell->setScale(0.85f);
        cell->node().setAnchor({0.5f, 0.5f});
        goods.add(cell);
        cells_.push_back(cell);
    }
    VeskDautoSortPos(goods, 4, GridAlign::Centred, engine::Size{98, 98}, !VeskDFIsRA());
}

/// As a percentage, or as a picture that praises the offer.
void levelUpGiftView::showDiscount(const Gift::Discount& discount) {
    auto& percentage = child<engine::Text>("text_discount");
    percentage.setVisible(discount.kind == 1);
    percentage.setText(i18n("common_text_1470", {{"num", int(discount.value)}, {"char", "%"}}));
    const auto* promo = discount.kind == 2 ? rechargeRead::getPromoIcon(int64_t(discount.value)) : nullptr;
    if (promo) child("Node_discount_icon").add(engine::create<engine::Sprite>(promo->icon));
}

void levelUpGiftView::showPrices() {
    const Gift* gift = privilegeGiftRead::getRechargeGiftByID(curGiftID);
    if (!gift) return;
    const std::string price = paymentManager::judgePrice(curGiftID, gift->price).text;
    const std::string before = paymentManager::calculateDiscount(curGiftID, price, gift->originalPrice / gift->price, gift->originalPrice);
    child<engine::Text>("Text_nowPrice").setText(price);
    child<engine::Text>("Text_oriPrice").setText(before);
    if (bid_ == BUILDID::CASTLE && !isFree() && commonCheck::isOn("OUTAPPPURCHASE")) updateOutAppPurchase(price, before);
}

/// Money or tokens, in place of the one button.
void levelUpGiftView::updateOutAppPurchase(const std::string& price, const std::string& before) {
    auto& buy = child("Button_buy");
    buy.setVisible(false);
    if (!outAppPurchaseButtons_) {
        outAppPurchaseButtons_ = engine::create<outAppPurchaseButtons>();
        buy.parent()->add(outAppPurchaseButtons_).node().setPosition(buy.position() - engine::Vec2(0, 27));
        engine::Node& discount = child("Node_discount_icon");  // of the price in money
        discount.setPosition(buy.position() + engine::Vec2(VeskDFSign(-198.f), 36));
        discount.setZ(1);
    }
    outAppPurchaseButtons_->initData({.rid = curGiftID,
                                      .nowPrice = price,
                                      .oriPrice = before,
                                      .handlePurchaseBack = [this] { closePanel(); },
                                      .handleBuyClick = [this] { readyBuy(); },
                                      .fromCenter = entrance_});
}

void levelUpGiftView::readyBuy() {
    VeskDPlaySound();
    if (isFree()) VeskDGetCtrl<privilegeGiftCtrl>().sendBuyMsg(curGiftID);
    else paymentManager::normalGiftBuyClassify(curGiftID);
    paymentManager::QarvoReadyBuy(curGiftID, {.from = entrance_});
}
