/*
 * Keeps the rows of the dress shop's cart, the sum of the ticked ones and the button that buys
 * them. fill reads the cart and ticks everything, showRows gives each row a handler, and the
 * handler writes to chosen_, from which the total and the state of the button follow. init has to
 * come first, since buy_ is null until then. A changed cart or a refused request leads back to
 * fill.
 */
#include "screens/wardrobe/castleChangeCartList.h"

#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "screens/wardrobe/castleChangeCartSingle.h"
#include "state/items/shopCtrl.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/listRows.h"

castleChangeCartList::castleChangeCartList(engine::Body list) : baseView(std::move(list)), list_(node().attach<commonAutoScrollList>()) {}

void castleChangeCartList::init(engine::Size rowSize, commonGoldNormalBtn& buyButton, engine::Fn<int> refilled) {
    rowSize_ = rowSize, buy_ = &buyButton, refilled_ = std::move(refilled);
    engine::setEmptyNotice(list_.list(), i18n("common_text_2748"));
    const engine::Size row = castleChangeCartSingle::size;
    // Centres the row in its place: 540 by 120 within 640 by 140 is moved by 50 and 10.
    list_.setChildOffset({(rowSize.w - row.w) / 2, (rowSize.h - row.h) / 2});
    buyButton.initData({.title = i18n("common_text_282")});
    onPress(buyButton.getBtnInstance(), [this] { buy(); });
    list_.setSingleCreate([] { return makeCell<castleChangeCartSingle>(); });
    fill();
}

void castleChangeCartList::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_CART_CHANGE>(this, [this](auto&) { answered(); });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) {
        // A refused removal has to refill as well, because the row took its price out of chosen_
        // before the request went out.
        if (refusal.request == "buyInDressShoppingCart" || refusal.request == "removeFromShoppingCart") answered();
    });
}
void castleChangeCartList::answered() {
    // The loading sign is closed just when a purchase from this list opened it.
    if (std::exchange(isBuying_, false)) VeskDCloseLoading(&node());
    fill();
}

/// Everything in the cart is ticked again.
void castleChangeCartList::fill() {
    entries_.clear(), chosen_.clear();
    for (const auto& group : VeskDGetCtrl<shopCtrl>().getDressShoppingCartList())
        entries_.insert(entries_.end(), group.begin(), group.end());
    for (const CartEntry& entry : entries_) chosen_[entry.shopItemID] = entry.gold;
    if (refilled_) refilled_(int(entries_.size()));
    showRows();
}

void castleChangeCartList::showRows() {
    list_.updateScrollView(rowSize_, entries_, [this](engine::Node& cell, const CartEntry& entry) {
        auto& row = cell.attach<castleChangeCartSingle>();
        row.setHandle([this](int64_t shopItemID, std::optional<int64_t> gold) {
            if (gold) chosen_[shopItemID] = *gold;
            else chosen_.erase(shopItemID);  // it stops counting at once, and counts again when it has to stay
            updateBuyBtn();
        });
        row.initData(entry, chosen_[entry.shopItemID] > 0);
    });
    updateBuyBtn();
}

void castleChangeCartList::chooseAll(bool chosen) {
    // Looked up with find, as [] would bring back a row that has been taken out and is waiting for
    // its answer.
    for (const CartEntry& entry : entries_)
        if (const auto found = chosen_.find(entry.shopItemID); found != chosen_.end()) found->second = chosen ? entry.gold : 0;
    showRows();
}

int64_t castleChangeCartList::total() const {
    int64_t sum = 0;
    for (const auto& [shopItemID, gold] : chosen_) sum += gold;
    return sum;
}

void castleChangeCartList::updateBuyBtn() {
    const int64_t gold = total();
    buy_->setGoldText(gold);
    buy_->checkEnoughGold(gold);
    buy_->setTouchEnabled(gold > 0);
    buy_->setBright(gold > 0);
}

void castleChangeCartList::buy() {
    std::map<int64_t, int64_t> buyList;
    // Rows without a tick are still in chosen_, with 0, and are left out of the order.
    for (const auto& [shopItemID, gold] : chosen_)
        if (gold > 0) buyList[shopItemID] = 1;
    // The order and its price are copied, so a refill while the question is open can't alter them.
    // The list may be gone by the time of the answer; the order is sent all the same, and just the
    // loading sign needs the list.
    const auto answered = [self = engine::WeakRef<castleChangeCartList>(this), buyList, gold = total()](int answer, bool) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        VeskDGetCtrl<shopCtrl>().buyInDressShoppingCart(buyList, gold);
        auto* list = self.get();
        if (!list) return;
        list->isBuying_ = true;
        VeskDShowLoading(&list->node());
    };
    // The condition holds as long as the list exists and its total is still the one asked about.
    closeWithPrice(
        VeskDShowBuyBox({.msg = i18n("common_text_2746"), .gold = total(), .title = i18n("common_text_054")}, answered),
        [self = engine::WeakRef<castleChangeCartList>(this), gold = total()] { return self.get() && self.get()->total() == gold; });
}
