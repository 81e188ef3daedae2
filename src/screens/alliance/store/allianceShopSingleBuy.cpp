/*
 * Lets the player choose how many pieces to buy with honour or to stock with the alliance's
 * points, then sends the matching request. initData must come first: it stores the purchase and
 * the currency, which the later steps read, and works out the largest number that can be chosen.
 * payGoldChange updates the price for a chosen count, and send passes that count to the store and
 * then calls the handler given to setHandle. setLimited is an optional extra step for goods whose
 * sale ends.
 */
#include "screens/alliance/store/allianceShopSingleBuy.h"

#include "base/constants/gameIDDef.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/store/allianceStore.h"
#include "state/alliance/store/stock.h"
#include "state/descriptions/itemDesRead.h"
#include "state/kingdom/periods.h"
#include "ui/itemUse.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceShopSingleBuy)

/// A line that the shared layout lacks.
static engine::Text& addLine(engine::Node& body, engine::Vec2 place, engine::Vec2 anchor, engine::Colour colour, engine::Align align) {
    // The line starts hidden; showLimit or setLimited reveals it when it has something to say.
    auto line = VeskDCreateLabel({.style = {.size = 20, .colour = colour, .align = align}, .position = VeskDFPoint(place, body.size().w)});
    line->setAnchor(VeskDFAP(anchor));
    line->setVisible(false);
    return body.add(line);
}

allianceShopSingleBuy::allianceShopSingleBuy()
    : currency_(gIDDef::ALLIANCE_HONOR),
      limit_(addLine(child("Panel_touch"), {280, 154}, {0.5f, 0.5f}, colours::value, engine::Align::Centre)),
      countdown_(VeskDCreateTimerLabel(addLine(child("Panel_touch"), {392, 396}, {1, 0.5f}, colours::cardHeading, engine::Align::Start))) {}

void allianceShopSingleBuy::open(const engine::Value&) {
    const allianceltCtrl::GoodRow& good = allianceltCtrl::goods().front();
    // Takes 5 pieces in stock and honour for ten, so that the stock is the tighter of the two
    // bounds.
    initData({good.item, 5, good.honor, 10 * good.honor}, gIDDef::ALLIANCE_HONOR);
}

void allianceShopSingleBuy::initData(const Purchase& purchase, ItemId currency) {
    purchase_ = purchase;
    currency_ = currency;
    const bool isOwn = currency == gIDDef::ALLIANCE_HONOR;
    // The inner bound avoids a division by zero for a free good, the outer one keeps at least one
    // piece on offer. 250 points at 100 each give 2, and 50 points still give 1.
    const int64_t affordable = std::max<int64_t>(1, purchase.totalPoint / std::max<int64_t>(1, purchase.pay));
    // Usefulness counts only for what the member buys for himself. For stocking it repeats the
    // affordable number and so does not affect the minimum.
    const int64_t useful = isOwn ? itemLogic::getUsefulCount({purchase.itemID, 1}) : affordable;
    // The smallest bound wins: 12 in stock, honour for 7 and 9 useful give 7, which the daily
    // limit may lower further. Where no stock is given, mostAtOnce takes its place.
    const int64_t most = showLimit(std::min({purchase.itemCount.value_or(AllianceStock::mostAtOnce), affordable, useful}));
    notice_.setText(i18n(isOwn ? "common_text_662" : "common_text_663", {{"item", itemDesRead::getName(purchase.itemID)}}));
    button_.setTitle(i18n(isOwn ? "shop_text_buy" : "common_text_4290"));
    auto& coin = child<engine::Image>("Image_gold");
    coin.setFrame(isOwn ? "icon_alliance_honor.png" : "icon_alliance_point.png");
    coin.setScale(0.9f);
    if (!isOwn) child<engine::Text>("Text_needPay").setColour(COLOR3::YELLOW);
    showGoods(purchase.itemID, most);
}

// Purchases count only if they fall on the current day of the server's time. With a limit of 5, 3
// bought today leave 2, while 3 bought yesterday leave the full 5. A good without a limit gives no
// value, whatever was bought.
std::optional<int64_t> allianceShopSingleBuy::leftToday(ItemId item) {
    const auto limit = allianceltCtrl::getMaxBuyCount(item);
    const auto bought = VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember()).aStoreBuyInfo;
    const auto own = bought.find(item);
    const bool isToday = own != bought.end() && numberOf(Period::Day, own->second.time) == numberOf(Period::Day, serverTime());
    return limit && isToday ? *limit - own->second.count : limit;
}

/// What he may still buy today is the most that he can choose.
int64_t allianceShopSingleBuy::showLimit(int64_t most) {
    constexpr float underTheLine = 90, alone = 65;
    const auto left = currency_ == gIDDef::ALLIANCE_HONOR ? leftToday(purchase_.itemID) : std::nullopt;
    limit_.setVisible(left.has_value());
    // Moves the button to make room for the limit's line, and back when there is none.
    button_.setPosition({button_.position().x, left ? underTheLine : alone});
    if (!left) return most;
    // Can be read without a check, since leftToday gives a value only where a limit exists.
    const int64_t limit = *allianceltCtrl::getMaxBuyCount(purchase_.itemID);
    // Red means that part of the limit is used up: 2 of 5 is red, 5 of 5 white.
    limit_.setMarkup(
        i18n_html("pray_text_14", {{"left", *left, {.colour = *left < limit ? COLOR3::RED : COLOR3::WHITE}}, {"total", limit}}));
    return std::min(most, *left);
}

void allianceShopSingleBuy::setLimited(int64_t endTime) {
    VeskDSetTextWidthHeight(des_, {des_.size().w, 90});  // the countdown stands below
    countdown_.node().setVisible(true);
    // The text's form and the closing handler are set before the countdown starts, so they hold
    // from its first moment.
    countdown_.setTimeLast([](const std::string& time, double) { return i18n("allianceShop_timeLimit_name", {{"var1", time}}); });
    countdown_.setTimeEndListener([this] { closePanel(); });
    countdown_.beginTime(double(endTime - serverTime()));
}

// When the item is of no use to the player now, the price gives way to the reason. Stocking passes
// an empty reason, so the price stays visible.
void allianceShopSingleBuy::payGoldChange(int64_t count) {
    child<engine::Text>("Text_needPay").setText(formatnumberthousands(count * purchase_.pay));
    VeskDToCenter(price_, 8, VeskDFIsRA());
    const std::string whyNot = currency_ == gIDDef::ALLIANCE_HONOR ? itemLogic::getUselessReason(item_) : "";
    price_.setVisible(whyNot.empty());
    itemLogic::offer(button_, useless_, whyNot);
}

void allianceShopSingleBuy::send() {
    // Leaves before sent_ is called, so the list is not covered to wait for an answer to a request
    // that was never sent.
    if (count_ <= 0) return VeskDShowMsgTip(i18n("common_text_2632"), itemDesRead::getIcon(item_));
    auto& store = VeskDGetCtrl<allianceStore>();
    if (currency_ == gIDDef::ALLIANCE_HONOR) store.reqAllianceStoreBuy(item_, count_);
    else store.reqAllianceItemShopBuy(item_, count_);
    sent_();
}
