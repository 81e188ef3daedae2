#include "app/game/bagView/shopSingleBuy.h"

#include "app/common/helpers/costs.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/itemUse.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/labels.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/text/colours.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/game/commonUIWidget/commonItems.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/controls/commonSlider.h"
#include "app/game/viewClass.h"
#include "app/records/activities.h"
#include "app/records/city.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/limitTimeDiscountShopAPI.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopltCtrl.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(shopSingleBuy)

shopSingleBuy::shopSingleBuy()
    : touchBaseView("shopSingleBuy"),
      box_(widget<commonPopBox>("CCS_commonPopBox_bg")),
      picture_(widget<commonItems>("CCS_commonItems_item")),
      slider_(widget<commonSlider>("CCS_commonSlider_slider")) {
    buyButton_.setTitle(i18n("shop_text_buy"));
    buyButton_.onClick([this] { buy(); });
    slider_.setSliderCallBack([this](int64_t count) { countChanged(count); });
}

void shopSingleBuy::open(const engine::Value& record) {
    const auto good = VeskDGetCtrl<shopCtrl>().getShopItemByItemID(record.value("itemID", ItemId{510104}));
    if (good) initData(*good);
}

/// An offer that ended can't be bought any more.
void shopSingleBuy::onMessageListener() {
    const auto closeIfOver = [this] {
        const bool sold = good_.originalPrice ? VeskDGetCtrl<limitTimeDiscountShopAPI>().getActivityInfo().on
                                              : shopltCtrl::isShopItemValid(good_.shopItemID);
        if (good_.shopItemID && !sold) closePanel();
    };
    VeskDAddMessage<MESSAGE_ITEM_LIMITITEM_TIMEOUT_BACK>(this, [=](auto&) { closeIfOver(); });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [=](auto&) { closeIfOver(); });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { coverNeed(); });
}

void shopSingleBuy::endShow() {
    touchBaseView::endShow();
    if (!limit_ || limit_->cur > 0) return;
    VeskDShowMsgTip(i18n("shop_text_17"), publicRead::getIcon(good_.id));
    closePanel();
}

void shopSingleBuy::initData(const ShopGood& good, const OtherData& other) {
    constexpr int64_t mostAtOnce = 9999;
    good_ = good;
    exchange_ = {};
    limit_ = good.cur ? std::optional(BuyLimit{0, *good.cur, good.max.value_or(*good.cur)})
                      : VeskDGetCtrl<shopCtrl>().getLimitDataByID(good.shopItemID);
    most_ = other.maxCount.value_or(backpackltCtrl::getBuyMax(good.id).value_or(mostAtOnce) / std::max<int64_t>(1, good.number));
    if (limit_) most_ = std::min(most_, limit_->cur);
    int64_t most = std::min(most_, getMaxCanBuy());
    if (good.upperLimit)
        most = std::max<int64_t>(1, std::min(most_, good.limitNum - VeskDGetCtrl<backpackCtrl>().getItemGainRecordNum(good.id)));

    setLabelName(publicRead::getName(good.id));
    des_.setText(publicRead::getDes(good.id));
    picture_.initData({good.id, other.itemCount});
    showLimit();
    slider_.initData({.maxValue = double(most), .minValue = 1, .curValue = double(std::min(other.curValue.value_or(1), most))});
}

void shopSingleBuy::initExchangeData(const Exchange& exchange) {
    good_ = {.id = exchange.targetID};
    exchange_ = exchange;
    limit_ = {};
    setLabelName(publicRead::getName(exchange.targetID));
    des_.setText(publicRead::getDes(exchange.targetID));
    picture_.initData({exchange.targetID, exchange.huntCount});
    currency_.setFrame(publicRead::getIcon(exchange.exchangeID));
    showLimit();
    slider_.initData({.maxValue = double(std::max<int64_t>(1, exchange.curNum)), .minValue = 1, .curValue = 1});
}

void shopSingleBuy::showLimit() {
    badge_.setVisible(limit_ && limit_->max > 0);
    if (badge_.visible())
        engine::part<engine::Text>(badge_, "Text_canBuy")
            .setText(i18n("common_text_155", {{"member", limit_->cur}, {"total", limit_->max}}));
}

void shopSingleBuy::setLabelName(std::string_view name) { box_.setTitleName(name); }
void shopSingleBuy::setLimitShopText(std::string_view text) {
    hidesTotal_ = true;
    lines_.total.setText(text);
    lines_.total.setVisible(true);
    showLines(slider_.getSliderCurValue());
}

void shopSingleBuy::setUseAndBuy(bool on) {
    usesAtOnce_ = on;
    showLines(slider_.getSliderCurValue());
}

void shopSingleBuy::setActionData(engine::Vec2 from) {
    engine::Node& picture = picture_.node();
    const engine::Vec2 place = picture.position();
    const engine::Vec2 scale = picture.scale();
    picture.setPosition(picture.parent()->toLocal(from));
    picture.setScale(scale * 0.5f);
    picture.run(engine::together({engine::moveTo(0.3f, place), engine::scaleTo(0.3f, scale.x)}));
}

int64_t shopSingleBuy::getTotalPrice(int64_t count) const {
    return exchange_ ? exchange_->singCount * count : shopltCtrl::totalPrice(good_, bought(), count);
}

int64_t shopSingleBuy::getMaxCanBuy() const {
    int64_t gold = VeskDGetGold(), units = 0;
    if (!good_.isLadder) return std::max<int64_t>(1, good_.price > 0 ? gold / good_.price : most_);
    while (units < most_ && (gold -= shopltCtrl::unitPrice(good_, bought() + units + 1)) >= 0) ++units;
    return std::max<int64_t>(1, units);
}

void shopSingleBuy::countChanged(int64_t count) {
    showPrice(count);
    showLines(count);
}

void shopSingleBuy::showPrice(int64_t count) {
    const int64_t total = getTotalPrice(count);
    pay_.setText(formatnumberthousands(total));
    if (exchange_) picture_.num->setText(formatnumberthousands(exchange_->singleGet * count));
    else showPayable(pay_, VeskDEnoughGold(total, true), COLOR3::WHITE);
    before_.setVisible(good_.originalPrice.has_value());
    if (good_.originalPrice) beforeText_.setText(formatnumberthousands(*good_.originalPrice * count));
    VeskDToCenter(price_, 8, VeskDFIsRA());
}

void shopSingleBuy::setNeedResCount(std::map<ItemId, int64_t> needed) {
    lines_.setNeeded(std::move(needed));
    coverNeed();
}

void shopSingleBuy::coverNeed() {
    if (!lines_.hasNeed()) return;
    if (const int64_t covers = lines_.covers(good_.id)) slider_.updateSlier(covers);
    showLines(slider_.getSliderCurValue());
}

void shopSingleBuy::showLines(int64_t count) {
    const auto gain = usesAtOnce_ ? gainText("common_text_1955", good_.id, count) : std::nullopt;
    lines_.show(good_.id, count * good_.number, {.gain = gain, .total = !hidesTotal_, .levels = usesAtOnce_});
}

/// The dialog stays behind the question about resources; it is gone when any other is asked.
void shopSingleBuy::buy() {
    VeskDPlaySound();
    const int64_t count = slider_.getSliderCurValue();
    const bool hadAll = good_.upperLimit && good_.limitNum <= VeskDGetCtrl<backpackCtrl>().getItemGainRecordNum(good_.id);
    const engine::Ref<shopSingleBuy> self = this;
    if (!hadAll && !handler_ && VeskDEnoughGold(getTotalPrice(count)))
        return itemLogic::confirmResourceBuy(good_.id, [dialog = engine::WeakRef(this), count] {
            if (const engine::Ref<shopSingleBuy> open = dialog.get()) open->order(count);
        });
    closePanel();
    if (hadAll) VeskDShowMsgTip(i18n("common_text_4445"), publicRead::getIcon(good_.id));
    else if (handler_) handler_(count);
}

void shopSingleBuy::order(int64_t count) {
    closePanel();
    const int64_t shopItemID = good_.shopItemID;
    if (good_.originalPrice) return VeskDGetCtrl<limitTimeDiscountShopAPI>().buy(shopItemID, count);
    const auto send = [=, uses = usesAtOnce_] { VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(shopItemID, count, uses); };
    if (!usesAtOnce_) return good_.upperLimit ? itemLogic::confirmArtifact(good_.id, send) : send();
    itemLogic::confirmLowCastle(good_.itemId, count, [send, id = good_.itemId, count] {
        if (!itemLogic::checkItemSpecial(id, count, {.needBuy = true})) send();
    });
}
