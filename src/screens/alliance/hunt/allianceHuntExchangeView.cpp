/*
 * Lists what hunting points can buy and sends the purchases. The screen copies a hidden template
 * for its rows, and a tap on a row checks limit and points before it opens a dialog for the
 * amount. Confirming there sends the request and puts up a loading sign, which the realm's answer
 * takes away. After a success the list is built anew from the controller, where the points and the
 * numbers bought are kept.
 */
#include "screens/alliance/hunt/allianceHuntExchangeView.h"

#include "base/records/allianceEvents.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/items/shops/shopSingleBuy.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "state/descriptions/publicRead.h"
#include "ui/itemUse.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceHuntExchangeView)
REGISTER_VIEW(nodeHuntShopItem)

using allianceHuntDesRead::Exchange;
using engine::Text;

static bool isSoldOut(const Exchange& entry) { return VeskDGetCtrl<allianceHuntCtrl>().getBought(entry.shopIndex) >= entry.limitNum; }
static bool isAffordable(const Exchange& entry) { return VeskDGetCtrl<allianceHuntCtrl>().getHuntingPoint() >= entry.changeID.count; }

allianceHuntExchangeView::allianceHuntExchangeView() : basePanel("allianceHuntExchangeView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_oab").setTitle(i18n("alliance_hunt_btn_01"));
    child<Text>("Text_title").setText(i18n("common_text_4416"));
    for (const char* button : {"Button_coin", "Button_help"}) child<engine::Button>(button).onClick([] { VeskDPlaySound(); });
    // The template stays hidden and serves for copying, so each copy has to be made visible when
    // its row is created.
    template_.setVisible(false);
    init();
}

// Serves both for the first filling and for refreshing after a purchase or at the daily change, so
// it reads points and limits afresh and must bear being called again.
void allianceHuntExchangeView::init() {
    child<Text>("Text_coin_num").setText(formatnumberthousands(VeskDGetCtrl<allianceHuntCtrl>().getHuntingPoint()));
    std::vector<Exchange> entries = allianceHuntDesRead::getExchangeList();
    // False sorts before true, so sold out entries go to the end, and shopIndex orders both
    // groups. With 1 sold out and 2 and 3 open the rows are 2, 3, 1.
    std::ranges::sort(entries, {}, [](const Exchange& entry) { return std::pair(isSoldOut(entry), entry.shopIndex); });
    auto& list = child("Top_Size_scroll_win_rewards").attach<commonAutoScrollList>();
    list.setSingleCreate([this] {
        const auto row = template_.clone();
        row->setVisible(true);
        // The row learns its screen here, before initData, which passes the screen's node on to
        // the item.
        row->attach<nodeHuntShopItem>().setParentView(*this);
        return row;
    });
    list.updateScrollView({640, 126}, entries,
                          [](engine::Node& row, const Exchange& entry) { row.attach<nodeHuntShopItem>().initData(entry); });
}

void allianceHuntExchangeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_BUY_SUCCESS>(this, [this](auto&) {
        init();
        closeLoading();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_DAILY_REFRESH>(this, [this](auto&) { init(); });  // with the week its limits begin anew
    // A failed purchase has changed nothing in the list, so it is enough to take the loading sign
    // away.
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_BUY_FAILED>(this, [this](auto&) { closeLoading(); });
}

void allianceHuntExchangeView::showLoading() { VeskDShowLoading(&node(), {.isTransparent = true}); }
void allianceHuntExchangeView::closeLoading() { VeskDCloseLoading(&node()); }

nodeHuntShopItem::nodeHuntShopItem(engine::Body body) : baseView(std::move(body)) {
    auto& button = child<engine::Button>("btn_buy");
    button.onClick([this] { buy(); });
    engine::setTouch(button, engine::Touch::Pass);
}

void nodeHuntShopItem::initData(const Exchange& entry) {
    // Kept as a copy, because buy needs the entry long after this call.
    entry_ = entry;
    auto& item = child("nodeItem").attach<commonItemAward>();
    item.initData(entry.itemID.id, entry.itemID.count);
    if (screen_) item.setOwnView(screen_->node());
    auto& price = child<Text>("text_gold");
    price.setText(formatnumberthousands(entry.changeID.count));
    price.setColour(isAffordable(entry) ? COLOR3::YELLOW : COLOR3::RED);
    const bool isUseful = itemLogic::getUselessReason(entry.itemID.id).empty();
    // This is about the look of the button. buy tests limit and points again for itself, so that a
    // tap can tell him what is in the way.
    child<engine::Button>("btn_buy").setBright(isAffordable(entry) && !isSoldOut(entry) && isUseful);
    child<Text>("text_des").setText(publicRead::getName(entry.itemID.id));
    const int64_t bought = VeskDGetCtrl<allianceHuntCtrl>().getBought(entry.shopIndex);
    child<Text>("text_limit").setText(i18n("common_text_4417", {{"cur", bought}, {"total", entry.limitNum}}));
}

void nodeHuntShopItem::buy() {
    VeskDPlaySound();
    // The limit comes first: when nothing is left to buy, more points wouldn't help.
    if (isSoldOut(entry_)) return VeskDShowMsgTip(i18n("exchange_text_02"));
    if (!isAffordable(entry_)) return itemLogic::tellMissing(entry_.itemID.id, i18n("alliance_hunt_text_21"));
    const auto& hunt = VeskDGetCtrl<allianceHuntCtrl>();
    // The smaller of the two is what he can take: a limit of 10 with 7 bought leaves 3, and 500
    // points at a price of 200 pay for 2, so the dialog gets 2. After the checks above both are at
    // least 1. The price is a divisor here and must not be 0.
    const int64_t left = entry_.limitNum - hunt.getBought(entry_.shopIndex), payable = hunt.getHuntingPoint() / entry_.changeID.count;
    const auto dialog = engine::create<shopSingleBuy>();
    dialog->initExchangeData({.targetID = entry_.itemID.id,
                              .exchangeID = hunt.getHuntingPointItemID(),
                              .singCount = entry_.changeID.count,
                              .curNum = double(std::min(left, payable)),
                              .huntCount = entry_.itemID.count,
                              .singleGet = entry_.itemID.count});
    dialog->show();
    // The shop may be gone by the time he confirms. The request is sent all the same, and just the
    // loading sign is left out.
    dialog->setExchangeHandler([screen = engine::WeakRef<allianceHuntExchangeView>(screen_), index = entry_.shopIndex](int64_t count) {
        VeskDGetCtrl<allianceHuntCtrl>().reqBuy(index, count);
        if (screen.get()) screen.get()->showLoading();
    });
    dialog->setActionData(child("nodeItem").toWorld({0, 0}));
}
