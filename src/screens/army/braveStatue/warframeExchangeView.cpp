/*
 * Lists the trades that turn items into goods for the forge and opens a pop for the one the player
 * picks. The panel hands the result of getArmoExchange() to the scroll list, whose
 * warframeExchangeSingle cells are filled through initData. That call works out a status from the
 * bag and the exchanges left, and exchange() later acts on the stored status. Messages about an
 * exchange, the bag or a new day fill the list again, so that texts and status keep up.
 */
#include "screens/army/braveStatue/warframeExchangeView.h"

#include "base/records/army.h"
#include "base/records/items.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "screens/army/braveStatue/warframeExchangePop.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/items/backpackCtrl.h"
#include "ui/nodes/labels.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(warframeExchangeView)
REGISTER_VIEW(warframeExchangeSingle)

using armorSystemRead::Exchange;

// Held at zero from below: with a limit of 5 and 7 exchanges counted, 5 - 7 = -2 is returned as 0.
int64_t exchangesLeft(const Exchange& line) {
    return std::max<int64_t>(0, line.limitNum - VeskDGetCtrl<armorSystemCtrl>().getCurExchangeNum(line.shopItemID));
}

warframeExchangeView::warframeExchangeView()
    : basePanel("warframeExchangeView"), list_(child("Top_Size_ScrollView_items").attach<commonAutoScrollList>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("Soldiers_armor_text_88"));
    updateScrollView();
}

void warframeExchangeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_EXCHANGE_BACK, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(
        this, [this](auto&) { updateScrollView(); });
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
    line_ = line;
    const int64_t held = VeskDGetCtrl<backpackCtrl>().getItemCount(line.exchangeItem.id), left = exchangesLeft(line);
    // A used-up limit goes before a lack of items, so a line with both troubles is UsedUp. With 8
    // held of 10 needed, 3 exchanges left give TooFew and 0 left give UsedUp; 10 held of 10 is
    // enough.
    exChangeStatus = left <= 0 ? Status::UsedUp : held < line.exchangeItem.count ? Status::TooFew : Status::Possible;
    to_.initData(line.shopItem.id, line.shopItem.count);
    from_.initData(line.exchangeItem.id);
    from_.hideNum();
    total_.setMarkup(
        i18n_html("common_text_155", {{"member", held, {.colour = held < line.exchangeItem.count ? colours::missing : colours::cream}},
                                      {"total", line.exchangeItem.count}}));
    left_.setMarkup(i18n_html("alliance_prosperity_text_16",
                              {{"num", left, {.colour = left > 0 ? colours::value : colours::missing}}, {"maxnum", line.limitNum}}));
    // Dimmed for a used-up limit alone; a lack of items shows in the title below instead.
    button_.setBright(exChangeStatus != Status::UsedUp);
    showPayable(button_.title(), exChangeStatus != Status::TooFew, exChangeStatus == Status::UsedUp ? COLOR3::GREE : COLOR3::WHITE);
}

// Goes by the status of the last initData and does not count again. Both refusals return with
// their tip before a pop is created.
void warframeExchangeSingle::exchange() const {
    VeskDPlaySound();
    if (exChangeStatus == Status::UsedUp) return VeskDShowMsgTip(i18n("common_text_1865"));
    if (exChangeStatus == Status::TooFew) return VeskDShowMsgTip(i18n("gemEnchant_text_48"));
    const auto pop = engine::create<warframeExchangePop>();
    pop->initData(line_);
    pop->show();
}
