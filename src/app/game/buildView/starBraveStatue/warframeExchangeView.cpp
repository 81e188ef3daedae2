/*
 * Exchanges one item for another, each line only up to a limit. The list makes a row per line, and
 * the row works out whether the exchange is possible from the items held and the exchanges left. A
 * press on a possible row opens the pop-up, where a slider sets how often, and the button there
 * sends the request. The answer arrives as a message to the list, which fills its rows again from
 * the current counts.
 */
#include "app/game/buildView/starBraveStatue/warframeExchangeView.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/htmlRichText.h"
#include "app/common/nodes/labels.h"
#include "app/common/text/colours.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/common/text/richText.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/controls/commonSlider.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/viewClass.h"
#include "app/records/army.h"
#include "app/records/scenes.h"
#include "engine/object/value.h"
#include "state/army/armorSystemCtrl.h"
#include "state/items/backpackCtrl.h"

REGISTER_VIEW(warframeExchangeView)
REGISTER_VIEW(warframeExchangeSingle)
REGISTER_VIEW(warframeExchangePop)

using armorSystemRead::Exchange;

// Never below zero: with a limit of 5 and 7 already made it gives 0. The row and the slider both
// use it, so they agree on the limit.
static int64_t leftOf(const Exchange& line) {
    return std::max<int64_t>(0, line.limitNum - VeskDGetCtrl<armorSystemCtrl>().getCurExchangeNum(line.shopItemID));
}

// --- The list

warframeExchangeView::warframeExchangeView()
    : basePanel("warframeExchangeView"), list_(child("Top_Size_ScrollView_items").attach<commonAutoScrollList>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("Soldiers_armor_text_88"));
    updateScrollView();
}

void warframeExchangeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_EXCHANGE_BACK>(this, [this](auto&) { updateScrollView(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) { updateScrollView(); });  // with a week the limits begin anew
}

void warframeExchangeView::updateScrollView() {
    list_.updateScrollView<warframeExchangeSingle>({640, 150}, armorSystemRead::getArmoExchange());
}

warframeExchangeSingle::warframeExchangeSingle(engine::Body body) : baseView(furnished(std::move(body), "warframeExchangeSingle")) {
    button_.setTitle(i18n("common_text_1889"));
    button_.onClick([this] { exchange(); });
}

void warframeExchangeSingle::initData(const Exchange& line) {
    // Kept as a copy, because the click handler needs the line long after this call.
    line_ = line;
    const int64_t held = VeskDGetCtrl<backpackCtrl>().getItemCount(line.exchangeItem.id), left = leftOf(line);
    // A used-up limit goes before a lack of items. With 2 held of 5 needed, the row is TooFew
    // while exchanges are left and UsedUp once none are.
    exChangeStatus = left <= 0 ? Status::UsedUp : held < line.exchangeItem.count ? Status::TooFew : Status::Possible;
    to_.initData(line.shopItem.id, line.shopItem.count);
    from_.initData(line.exchangeItem.id);
    from_.hideNum();
    total_.setMarkup(
        i18n_html("common_text_155", {{"member", held, {.colour = held < line.exchangeItem.count ? colours::missing : colours::cream}},
                                      {"total", line.exchangeItem.count}}));
    left_.setMarkup(i18n_html("alliance_prosperity_text_16",
                              {{"num", left, {.colour = left > 0 ? colours::value : colours::missing}}, {"maxnum", line.limitNum}}));
    // Only a used-up line is dimmed; a lack of items shows in the colour of the title instead.
    button_.setBright(exChangeStatus != Status::UsedUp);
    showPayable(button_.title(), exChangeStatus != Status::TooFew, exChangeStatus == Status::UsedUp ? COLOR3::GREE : COLOR3::WHITE);
}

// Answers from the status of the last initData. Only Possible gets as far as the pop-up; the other
// two end in a tip that gives the reason.
void warframeExchangeSingle::exchange() const {
    VeskDPlaySound();
    if (exChangeStatus == Status::UsedUp) return VeskDShowMsgTip(i18n("common_text_1865"));
    if (exChangeStatus == Status::TooFew) return VeskDShowMsgTip(i18n("gemEnchant_text_48"));
    const auto pop = engine::create<warframeExchangePop>();
    pop->initData(line_);
    pop->show();
}

// --- How often

warframeExchangePop::warframeExchangePop() : touchBaseView("warframeExchangePop") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("Soldiers_armor_text_89"));
    for (commonItemAward* cell : {&to_, &from_}) {
        cell->setRealScale(0.9f);
        cell->setOwnView(node());
    }
    // Both cells show the totals for the chosen number: a line giving 3 items, taken 4 times,
    // shows 12.
    slider_.setSliderCallBack([this](int64_t times) {
        exchageNum = times;
        to_.initData(line_.shopItem.id, line_.shopItem.count * times);
        from_.initData(line_.exchangeItem.id, line_.exchangeItem.count * times);
    });
    auto& button = child<engine::Button>("Button_exchange");
    button.setTitle(i18n("common_text_1889"));
    button.onClick([this] {
        VeskDPlaySound();
        // Sends the number of exchanges, not of items. The pop-up closes without waiting for the
        // answer.
        VeskDGetCtrl<armorSystemCtrl>().reqArmorExchange({line_.shopItemID, exchageNum});
        closePanel();
    });
}

void warframeExchangePop::initData(const Exchange& line) {
    line_ = line;
    // Whole exchanges only: 17 held at a price of 5 pay for 3, and with 2 left by the limit the
    // slider ends at 2. The price must not be zero, and the minimum of 1 counts on at least one
    // exchange being possible, which the row has checked before it opens the pop-up.
    const int64_t payable = VeskDGetCtrl<backpackCtrl>().getItemCount(line.exchangeItem.id) / line.exchangeItem.count;
    slider_.initData({.maxValue = double(std::min(leftOf(line), payable)), .minValue = 1, .curValue = 1});
}

void warframeExchangePop::open(const engine::Value& record) {
    const Exchange* line = armorSystemRead::exchange(record.value("shopItemID", int64_t{1}));
    line ? initData(*line) : refuseRecord("no such line");
}
