/*
 * Runs the dialog in which a count is chosen and paid for, with shop goods, sale offers and
 * exchanges alike. initData() or initExchangeData() sets the good, its limit, cap and currency;
 * the slider's range is then taken from most(), and a change of the count goes through
 * countChanged() to the price and the lines. buy() leads to order() and the shop's request, or to
 * a handler set by the caller. Messages about the offer, the resources or a new day close the
 * dialog or renew its range while it is open.
 */
#include "screens/items/shops/shopSingleBuy.h"

#include "base/constants/edition.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/activities.h"
#include "base/records/city.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/descriptions/publicRead.h"
#include "state/items/activityExchangeMallRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/limitTimeDiscountShopAPI.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopltCtrl.h"
#include "state/items/treasureCourtCtrl.h"
#include "ui/costs.h"
#include "ui/dialogs/pictureFlight.h"
#include "ui/itemUse.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(shopSingleBuy)

shopSingleBuy::shopSingleBuy()
    : touchBaseView("shopSingleBuy"),
      currency_(gIDDef::GOLD),
      picture_(widget<commonItems>("CCS_commonItems_item")),
      slider_(widget<commonSlider>("CCS_commonSlider_slider")) {
    lines_.total.setVisible(false);
    buyButton_.setTitle(i18n("shop_text_buy"));
    buyButton_.onClick([this] { buy(); });
    slider_.setSliderCallBack([this](int64_t count) { countChanged(count); });
}

void shopSingleBuy::open(const engine::Value& record) {
    const ItemId item = record.value("itemID", ItemId{510104});
    const auto good = VeskDGetCtrl<shopCtrl>().getShopItemByItemID(item);
    if (good) initData(*good, {.curValue = record.value("count", int64_t{1})});
    else refuseRecord("the shop doesn't sell item " + std::to_string(item));
}

/// An offer that ended can't be bought any more.
void shopSingleBuy::onMessageListener() {
    const auto closeIfOver = [this] {
        const auto ofToday = VeskDGetCtrl<limitTimeDiscountShopAPI>().getShopItemList();
        const bool sold = good_.originalPrice ? std::ranges::count(ofToday, good_.shopItemID, &ShopGood::shopItemID) > 0
                                              : shopltCtrl::isShopItemValid(good_.shopItemID);
        // A shopItemID of 0 belongs to no offer that could end, so the dialog stays open.
        if (good_.shopItemID && !sold) closePanel();
    };
    VeskDAddMessage<MESSAGE_ITEM_LIMITITEM_TIMEOUT_BACK, MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this,
                                                                                                         [=](auto&) { closeIfOver(); });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { coverNeed(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) { renewLimit(); });
}

/// Limits and rising prices begin anew with the day.
void shopSingleBuy::renewLimit() {
    const auto limit = VeskDGetCtrl<shopCtrl>().getLimitDataByID(good_.shopItemID);
    // A limit that came with the good itself, in cur, isn't the shop's to renew, and an exchange
    // has none.
    if (!limit_ || !limit || good_.cur || exchange_) return;
    // A cap equal to the old remainder follows the limit: 3 of 3 becomes 10 when the new day
    // allows 10. A cap of 2 under a remainder of 3 had another reason and stays 2, unless the new
    // limit is lower still.
    cap_ = cap_ == limit_->cur ? limit->cur : std::min(cap_, limit->cur);
    limit_ = limit;
    showLimit();
    slider_.initData({.maxValue = double(most()), .minValue = 1, .curValue = double(std::min(slider_.getSliderCurValue(), most()))});
}

void shopSingleBuy::endShow() {
    touchBaseView::endShow();
    // The exchange empties flight_, so that the picture flies once even if endShow() runs again.
    if (flight_) flyIntoDialog(*this, picture_.node(), *std::exchange(flight_, {}));
    if (!limit_ || limit_->cur > 0) return;
    VeskDShowMsgTip(i18n("shop_text_17"), publicRead::getIcon(good_.id));
    closePanel();
}

// --- What is bought, for what

void shopSingleBuy::initData(const ShopGood& good, const OtherData& other) {
    constexpr int64_t mostAtOnce = 9999;
    good_ = good;
    exchange_ = {};
    // A good that brings its own cur sets the limit, with max falling back to cur; otherwise the
    // shop's record decides, and there may be none.
    limit_ = good.cur ? std::optional(BuyLimit{0, *good.cur, good.max.value_or(*good.cur)})
                      : VeskDGetCtrl<shopCtrl>().getLimitDataByID(good.shopItemID);
    // maxCount is already in purchases; the bag's maximum is in pieces and is divided by the size
    // of the pack. With no maximum and packs of 100 the cap is 9999 / 100 = 99, and a limit with
    // 20 left brings it down to 20.
    cap_ = other.maxCount.value_or(backpackltCtrl::getBuyMax(good.id).value_or(mostAtOnce) / std::max<int64_t>(1, good.number));
    if (limit_) cap_ = std::min(cap_, limit_->cur);

    setLabelName(publicRead::getName(good.id));
    des_.setText(publicRead::getDes(good.id));
    picture_.initData({good.id, other.itemCount});
    showCurrency(other.exchangeID.value_or(gIDDef::GOLD));
    showLimit();
    // most() reads the good, the cap and the currency, so the slider comes after them.
    slider_.initData({.maxValue = double(most()), .minValue = 1, .curValue = double(std::min(other.curValue.value_or(1), most()))});
}

/// The medal of the summons counts as its points where it is a currency.
static ItemId calledAs(ItemId target) {
    constexpr ItemId medal = 851100, points = 1033;
    return target == medal ? byEdition(medal, points) : target;
}

void shopSingleBuy::initExchangeData(const Exchange& exchange) {
    good_ = {.id = exchange.targetID};
    exchange_ = exchange;
    buyButton_.setTitle(i18n("common_text_1889"));
    limit_ = {};
    cap_ = int64_t(exchange.curNum);
    setLabelName(publicRead::getName(calledAs(exchange.targetID)));
    des_.setText(publicRead::getDes(calledAs(exchange.targetID)));
    picture_.initData({exchange.targetID, exchange.huntCount});
    if (showsNumber_ || exchange.singleGet) picture_.hiddleNum(false);
    showCurrency(exchange.exchangeID);
    showLimit();
    slider_.initData({.maxValue = double(most()), .minValue = 1, .curValue = 1});
}

/// How many of an exchange's good the player may still gain in all his life; the shop's limit counts that itself.
std::optional<int64_t> shopSingleBuy::leftForLife() const {
    const auto* offer = exchange_ ? activityExchangeMallRead::getShopItemByItemID(good_.id) : nullptr;
    if (!offer || !offer->upperLimit) return {};
    // This may be zero or less, and withinLife() refuses then.
    return offer->limitnum - VeskDGetCtrl<backpackCtrl>().getItemGainRecordNum(good_.id);
}

int64_t shopSingleBuy::most() const {
    // What one unit gives, for getUsefulCount() to weigh: an exchange tells it by singleGet, else
    // by the number on its picture, else it is 1.
    const int64_t each = exchange_ ? exchange_->singleGet.value_or(exchange_->huntCount.value_or(1)) : good_.number;
    int64_t most = std::min(cap_, itemLogic::getUsefulCount({good_.id, each}));
    // With a cap of 20, 12 useful and 5 left for life, 5 remain. The player's gold narrows the
    // range just for a shop good paid in gold; with another currency the slider may go beyond what
    // he can pay.
    if (const auto left = leftForLife()) most = std::min(most, *left);
    else if (!exchange_ && currency_ == gIDDef::GOLD) most = std::min(most, getMaxCanBuy());
    // The slider starts at 1, so the range doesn't end below that, even for a player who can pay
    // for none.
    return std::max<int64_t>(1, most);
}

int64_t shopSingleBuy::getTotalPrice(int64_t count) const {
    return exchange_ ? exchange_->singCount * count : shopltCtrl::totalPrice(good_, bought(), count);
}

int64_t shopSingleBuy::getMaxCanBuy() const {
    int64_t gold = VeskDGetGold(), units = 0;
    if (!good_.isLadder) return std::max<int64_t>(1, good_.price > 0 ? gold / good_.price : cap_);
    while (units < cap_ && (gold -= shopltCtrl::unitPrice(good_, bought() + units + 1)) >= 0) ++units;
    return std::max<int64_t>(1, units);
}

// showPrice() asks quietly, to colour the price; buy() asks aloud, so that a tip names the item
// that is lacking.
bool shopSingleBuy::canPay(int64_t total, bool quiet) const {
    if (currency_ == gIDDef::GOLD) return VeskDEnoughGold(total, quiet);
    const bool enough =
        currency_ == gIDDef::JADE_STONE ? VeskDGetCtrl<treasureCourtCtrl>().isEnoughStone(total) : ownCount(currency_) >= total;
    if (!enough && !quiet)
        VeskDShowMsgTip(i18n("common_text_4626", {{"item", publicRead::getName(currency_)}}), publicRead::getIcon(currency_));
    return enough;
}

// --- What it shows

void shopSingleBuy::showCurrency(ItemId currency) {
    currency_ = currency;
    if (currency == gIDDef::GOLD) return;  // as the layout has it
    for (engine::Image* coin : {&coin_, &reducedCoin_}) coin->setFrame(publicRead::getSmallIcon(currency));
}

/// A sale's offer told it in its cell.
void shopSingleBuy::showLimit() {
    badge_.setVisible(limit_ && limit_->max > 0 && !good_.originalPrice);
    if (badge_.visible())
        engine::part<engine::Text>(badge_, "Text_canBuy")
            .setText(i18n("common_text_155", {{"member", limit_->cur}, {"total", limit_->max}}));
}

void shopSingleBuy::setLabelName(std::string_view name) { name_.setText(name); }

void shopSingleBuy::setLimitShopText(std::string_view text) {
    constexpr ItemId counted = 833001;  // tells how many the player has
    // Keeps showLines() from asking for a total of its own, as the line now holds this text.
    hidesTotal_ = true;
    if (good_.id == counted) {
        const int64_t count = VeskDGetCtrl<backpackCtrl>().getItemCount(counted);
        lines_.total.setMarkup(i18n_html("common_text_1377", {{"count", count, {.colour = count > 0 ? COLOR3::WHITE : COLOR3::RED}}}));
    } else {
        lines_.total.setText(text);
    }
    lines_.total.setVisible(true);
    showLines(slider_.getSliderCurValue());
}

void shopSingleBuy::setBtnAndLabelPos() {
    // The move is relative, so a second call lowers them again: two calls make 30.
    constexpr engine::Vec2 down{0, -15};
    for (engine::Node* lower : std::initializer_list<engine::Node*>{&buyButton_, &texts_}) lower->setPosition(lower->position() + down);
}

void shopSingleBuy::checkEnoughGold(int64_t singCount, int64_t curNum) {
    // Judges by gold, whatever the currency. showPrice() leaves the colour alone for an exchange,
    // but sets it anew for shop goods at the next change of the count.
    pay_.setColour(VeskDEnoughGold(singCount * curNum, true) ? COLOR3::WHITE : COLOR3::RED);
}

void shopSingleBuy::setUseAndBuy(bool on) {
    usesAtOnce_ = on;
    countChanged(slider_.getSliderCurValue());
}

void shopSingleBuy::setActionData(engine::Vec2 from) {
    // Before show() there is no scene to fly in, so the start is kept for endShow().
    if (node().inScene()) flyIntoDialog(*this, picture_.node(), from);
    else flight_ = from;
}

void shopSingleBuy::countChanged(int64_t count) {
    showPrice(count);
    showLines(count);
}

void shopSingleBuy::showPrice(int64_t count) {
    const bool isReduced = good_.originalPrice.has_value();
    const int64_t total = getTotalPrice(count);
    price_.setVisible(!isReduced);
    reduced_.setVisible(isReduced);
    pay_.setText(formatnumberthousands(total));
    if (exchange_) {
        // The picture tells the whole gain: 5 for each unit and a count of 3 give 15.
        picture_.num->setText(formatnumberthousands(exchange_->singleGet.value_or(exchange_->huntCount.value_or(1)) * count));
    } else {
        const bool enough = canPay(total, true);
        for (engine::Text* pay : {&pay_, &reducedPay_}) pay->setColour(enough ? COLOR3::WHITE : COLOR3::RED);
        const bool opens = enough || currency_ != gIDDef::JADE_STONE;  // stones can't be bought on the way
        // With too little of another currency the button still works, and buy() lets canPay()
        // answer.
        setUsable(buyButton_, opens);
    }
    if (isReduced) {
        reducedPay_.setText(formatnumberthousands(good_.price * count));
        before_.setText(formatnumberthousands(*good_.originalPrice * count));
    }
    VeskDToCenter(isReduced ? reduced_ : price_, 8, VeskDFIsRA());
    // Comes last, as the price was made visible above and may have to give way.
    showUselessness();
}

/// In place of the price.
void shopSingleBuy::showUselessness() {
    const std::string whyNot = itemLogic::getVainPurchaseReason(good_.id, usesAtOnce_);
    if (whyNot.empty()) return;
    itemLogic::offer(buyButton_, useless_, whyNot);
    for (engine::Node* price : {&price_, &reduced_}) price->setVisible(false);
}

void shopSingleBuy::setNeedResCount(std::map<ItemId, int64_t> needed) {
    lines_.setNeeded(std::move(needed));
    coverNeed();
}

/// It starts with what covers the need. From then on the count is the player's, as far as he can pay it.
void shopSingleBuy::coverNeed() {
    if (!lines_.hasNeed()) return;
    if (const int64_t covers = lines_.covers(good_.id)) {
        // If 7 units cover the need and most() is 5, the slider starts at 5. When resources change
        // later, a chosen 3 stays 3, unless most() has fallen below it. A good that covers nothing
        // leaves the slider untouched.
        const int64_t wanted = std::exchange(hasCoveredNeed_, true) ? slider_.getSliderCurValue() : covers;
        slider_.initData({.maxValue = double(most()), .minValue = 1, .curValue = double(std::min(wanted, most()))});
    }
    showLines(slider_.getSliderCurValue());
}

void shopSingleBuy::showLines(int64_t count) {
    static const std::set<int64_t> stocks = {gItemType::FOOD,    gItemType::WOOD,    gItemType::IRON,
                                             gItemType::MITHRIL, gItemType::CRYSTAL, gItemType::POWERFUL_ESSENCE};
    const bool tellsTotal = !exchange_ && !hidesTotal_ && stocks.contains(backpackltCtrl::getItemType(good_.id));
    const auto gain = usesAtOnce_ ? gainText("common_text_1955", good_.id, count) : std::nullopt;
    // The lines count pieces, not packs: 3 packs of 500 are 1500.
    lines_.show(good_.id, count * good_.number, {.gain = gain, .total = tellsTotal, .levels = usesAtOnce_});
    engine::Node& room = child("Node_room");
    fitPart(room, lines_.height());
    lines_.standIn(room);
}

// --- Buying

/// The dialog stays behind the question about resources; it is gone when any other is asked.
void shopSingleBuy::buy() {
    VeskDPlaySound();
    const int64_t count = slider_.getSliderCurValue();
    // Without a handler the dialog buys from the shop itself. If the player can't pay, canPay()
    // has answered him, and the code below just closes the dialog, as there is no handler to call.
    if (!exchangeHandler_ && !buyHandler_ && canPay(getTotalPrice(count), false))
        return itemLogic::confirmResourceBuy(good_.id, [dialog = engine::WeakRef(this), count] {
            // The question may outlast the dialog, so it holds a weak reference; the Ref then
            // keeps the dialog alive through order(), which closes it and still reads good_.
            if (const engine::Ref<shopSingleBuy> open = dialog.get()) open->order(count);
        });
    closePanel();
    // The handler is copied, as the answer may come after the dialog is gone. exchangeHandler_
    // goes before buyHandler_ and has to pass the limit for life first.
    if (exchangeHandler_) withinLife([handler = exchangeHandler_, count] { handler(count); });
    else if (buyHandler_) buyHandler_(count);
}

void shopSingleBuy::order(int64_t count) {
    closePanel();
    const int64_t shopItemID = good_.shopItemID;
    if (good_.originalPrice)
        return itemLogic::confirmDoubtful(good_.id, [=] { VeskDGetCtrl<limitTimeDiscountShopAPI>().buy(shopItemID, count); });
    const auto send = [=, uses = usesAtOnce_] { VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(shopItemID, count, uses); };
    if (!usesAtOnce_) return itemLogic::confirmDoubtful(good_.id, send);
    itemLogic::confirmLowCastle(good_.itemId, count, [send, id = good_.itemId, count] {
        // The request is sent from here if checkItemSpecial() returns false; on true it is left
        // out.
        if (!itemLogic::checkItemSpecial(id, count, {.needBuy = true})) send();
    });
}

/// What may be gained only so often mostly unlocks an artifact, which the player may have already.
void shopSingleBuy::withinLife(std::function<void()> goOn) const {
    const auto left = leftForLife();
    if (!left) return goOn();
    // Nothing is left to gain: goOn is dropped, and the player gets a tip instead.
    if (*left <= 0) return VeskDShowMsgTip(i18n("common_text_4445"), publicRead::getIcon(good_.id));
    itemLogic::confirmDoubtful(good_.id, std::move(goOn));
}
