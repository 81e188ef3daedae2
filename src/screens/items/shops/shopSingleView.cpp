/*
 * Shows one good of a shelf and opens the purchase dialog for it. initData() resets the cell and
 * then takes the path of a sale's offer or of a normal good; a purchase of the same good or a new
 * day runs it again, so that price and limit are read anew. A click or a hold takes effect if
 * setFloor() has tied the cell to a shelf and the touched part is visible in the list.
 */
#include "screens/items/shops/shopSingleView.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "screens/items/shops/shopFloor.h"
#include "screens/items/shops/shopSingleBuy.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/itemLogic.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopltCtrl.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/dialogs.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"

REGISTER_VIEW(shopSingleView)

shopSingleView::shopSingleView(engine::Body body)
    : baseView(furnished(std::move(body), "shopSingleView")),
      item_(widget<commonItems>("CCS_commonItems_item")),
      price_(widget<commonGoldSmallBtn>("CCS_commonGoldSmallBtn_buy")) {
    engine::setTouch(price_.getBtnInstance(), engine::Touch::Pass);
    price_.getBtnInstance().onClick([this] { buy(); });
    engine::onHold(
        picture_, 0.2f,
        [this](engine::Touch&) {
            // inView() has already checked that the shelf is there.
            if (inView(picture_, engine::Phase::Began)) shelf_.get()->openItemInfo(*this);
        },
        [this] {
            // Letting go closes the tip even if the picture has scrolled out of view, so just the
            // shelf is asked for.
            if (shopFloor* shelf = shelf_.get()) shelf->closeItemInfo();
        });
    engine::setTouch(picture_, engine::Touch::Pass);
}

void shopSingleView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MALL_BUY_SUCCESS>(this, [this](auto& bought) {
        // initData() assigns to good_, so it gets a copy rather than good_ itself.
        if (bought.shopItemID == good_.shopItemID) initData(ShopGood(good_));
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) {  // with the day's limit
        if (good_.shopItemID) initData(ShopGood(good_));
    });
}

void shopSingleView::setFloor(shopFloor& shelf, engine::ScrollView& list) {
    shelf_ = &shelf;
    list_ = &list;
}

/// What stands on no shelf can't be bought.
bool shopSingleView::inView(const engine::Node& touched, engine::Phase phase) const {
    const auto* list = list_.get();
    return shelf_.get() && list && VeskDIsNodeVisibleOnScroll(touched, *list, phase);
}

void shopSingleView::initData(const ShopGood& good) {
    good_ = good;
    price_.getBtnInstance().name = "buy_" + std::to_string(good.id);
    name_.setText(publicRead::getName(good.id));
    name_.setColour(VeskDGetCastleLv() < backpackltCtrl::getUsefulCastleLv(good.id) ? COLOR3::RED : COLOR3::WHITE);
    item_.initData({.itemID = good.id, .itemCount = good.number > 1 ? std::optional(good.number) : std::nullopt});
    new_.setVisible(shopltCtrl::isNew(good.shopItemID));
    // New goes before hot, so new_ has to be set first.
    hot_.setVisible(good.hot && !new_.visible());
    price_.initData({.title = "", .gold = VeskDGetCtrl<shopCtrl>().getNextPrice(good)}, commonGoldSmallBtn::resource);
    // A cell is filled again with other goods, and showNormal() returns early when there is no
    // limit, so the old marks are cleared here.
    isLimit_ = false;
    before_.setVisible(good.originalPrice.has_value());
    limit_.setVisible(false);
    badge_.setVisible(false);
    if (good.originalPrice) showDiscount();
    else showNormal();
}

void shopSingleView::showDiscount() {
    beforeText_.setText(formatnumberthousands(*good_.originalPrice));
    badge_.setVisible(good_.cur.has_value());
    left_.setText(i18n("common_text_155", {{"member", good_.cur.value_or(0)}, {"total", good_.max.value_or(0)}}));
    // An offer without cur has no limit and can be bought; at cur 0 the button is dimmed and takes
    // no touch.
    const bool isSold = !good_.cur || *good_.cur > 0;
    price_.setTouchEnabled(isSold);
    price_.setBright(isSold);
}

void shopSingleView::showNormal() {
    const auto limit = VeskDGetCtrl<shopCtrl>().getLimitDataByID(good_.shopItemID);
    price_.setTouchEnabled(true);
    // Unlike in a sale, the button of a used-up good is dimmed but still takes the click, so that
    // buy() can say why it refuses.
    price_.setBright(!limit || limit->cur > 0);
    if (!limit) return;
    isLimit_ = limit->cur <= 0;
    limit_.setVisible(good_.limit != gShopLimitType::None);
    limit_.setText(
        i18n(good_.limit == gShopLimitType::Day ? "shop_text_15" : "shop_text_16", {{"num", limit->cur}, {"limitNum", limit->max}}));
}

void shopSingleView::buy() {
    if (!inView(price_.getBtnInstance(), engine::Phase::Ended)) return;
    VeskDPlaySound();
    if (isLimit_) return VeskDShowMsgTip(i18n("shop_text_17"), publicRead::getIcon(good_.id));
    const auto box = engine::create<shopSingleBuy>();
    // showLines() reads this flag, so it is set before the box gets its good and count.
    box->setIsHideUseTotal(backpackltCtrl::getItemType(good_.id) == gItemType::POWERFUL_ESSENCE);
    box->initData(good_);
    // The box isn't in the scene yet, so it keeps this point, the picture's centre, and starts the
    // flight in endShow().
    box->setActionData(picture_.toWorld({picture_.size().w / 2, picture_.size().h / 2}));
    box->show();
}
