/*
 * Draws up to two goods of the alliance store in one row and turns taps on them into a purchase, a
 * return or a message. The row's currency picks the mode: with honour a member buys, otherwise the
 * alliance's points pay for stocking. initData keeps the row, reads the balance and then fills
 * both halves, which compare their prices with that balance. A tap goes through showMessage to the
 * purchase dialog or through btnReturnGoodsClick to the return dialog, and both dialogs are tied
 * to the good still being in stock when it leaves the store.
 */
#include "screens/alliance/store/allianceShopSingle.h"

#include "base/constants/gameIDDef.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/store/allianceShopLimitedView.h"
#include "screens/alliance/store/allianceShopReturnGoodsView.h"
#include "screens/alliance/store/allianceShopSingleBuy.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/store/allianceStore.h"
#include "state/constantRead.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/items/itemLogic.h"
#include "state/kingdom/periods.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceShopSingle)

static bool mayStock() { return VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::INPUT_ITEMS); }

allianceShopSingle::allianceShopSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceShopSingle")) {}

void allianceShopSingle::open(const engine::Value&) {
    const auto& goods = allianceltCtrl::goods();
    // Fills the row with the first two goods of the table, 12 pieces and 3, so the table must hold
    // at least two entries.
    initData({.currency = gIDDef::ALLIANCE_HONOR, .left = {goods[0].item, 12}, .right = AllianceGood{goods[1].item, 3}, .isFirst = true});
}

void allianceShopSingle::onMessageListener() {
    // Works on a copy because initData assigns its argument to row_. The whole row is drawn again,
    // since a new balance can change which prices are payable.
    VeskDAddMessage<MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, [this](auto&) { initData(Row(row_)); });
}

bool allianceShopSingle::isStore() const { return row_.currency == gIDDef::ALLIANCE_HONOR; }

// When the member or the alliance is unknown, the balance comes from a default record, so callers
// need no check of their own.
void allianceShopSingle::updatePoint() {
    totalPoint_ = isStore() ? VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember()).playerHonor
                            : VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).bonus;
}

void allianceShopSingle::initData(const Row& row) {
    row_ = row;
    line_.setVisible(row.isFirst);
    // Has to come before the two halves are filled: setItemData judges the prices by totalPoint_
    // and would otherwise use the previous balance.
    updatePoint();
    setItemData(left_, row.left);
    setItemData(right_, row.right);
}

// A good without a daily limit yields no value and counts as 1 left, so it is not sold out. With a
// limit of 5 and 5 bought today, 0 is left and the answer is true.
static bool hasBoughtAll(ItemId good) { return allianceShopSingleBuy::leftToday(good).value_or(1) <= 0; }

void allianceShopSingle::setItemData(engine::Node& half, const std::optional<AllianceGood>& good) {
    // With an odd number of goods the last row has no right one; its half is hidden, and its old
    // texts and handlers stay untouched behind it.
    half.setVisible(good.has_value());
    if (!good) return;
    const auto text = [&](const char* name) -> engine::Text& { return engine::part<engine::Text>(half, name); };
    const auto image = [&](const char* name) -> engine::Image& { return engine::part<engine::Image>(half, name); };
    image("frame_item_base").setFrame(publicRead::getBg(good->itemID));
    image("Image_item").setFrame(publicRead::getIcon(good->itemID));
    text("Text_name").setText(publicRead::getName(good->itemID));
    text("Text_num").setText(formatnumberthousands(good->itemCount.value_or(1)));
    engine::part(half, "Node_num").setVisible(isStore());
    const int64_t price = allianceltCtrl::getPrice(good->itemID, row_.currency);
    text("Text_point").setText(formatnumberthousands(price));
    // A balance equal to the price is enough, as in showMessage; the two comparisons must stay
    // alike or the colour would contradict the tap.
    showPayable(text("Text_point"), totalPoint_ >= price, COLOR3::YELLOW);
    text("Text_title").setText(i18n(isStore() ? "common_text_1889" : "common_text_4290"));
    image("icon_point").setFrame(isStore() ? "icon_alliance_honor.png" : "icon_alliance_point.png");
    VeskDToCenter(engine::part(half, "Node_price"), 4, VeskDFIsRA());
    image("icon_shalou").setVisible(good->endtime.has_value());

    auto& buy = engine::part<engine::Button>(half, "Button_buy");
    auto& giveBack = engine::part<engine::Button>(half, "Button_return");
    auto& notice = engine::part<engine::Button>(half, "Button_notice");
    // While stocking, the button stays bright even for members without the permission; they learn
    // of it from showMessage.
    buy.setBright(!isStore() || (!hasBoughtAll(good->itemID) && itemLogic::getUselessReason(good->itemID).empty()));  // a tap tells why
    giveBack.setVisible(isStore() && mayStock());
    notice.setVisible(good->endtime.has_value());
    // The handlers hold their own copy of the good, because the reference passed in may be gone by
    // the time of the tap. The button is held by reference: it belongs to this row and gives the
    // dialog its starting place.
    onPress(buy, [this, good = *good, &buy] { showMessage(good, buy); });
    onPress(giveBack, [this, good = *good, &giveBack] { btnReturnGoodsClick(good, giveBack); });
    // The 0 stands in where there is no end time, and in that case the button is hidden.
    onPress(notice, [endTime = good->endtime.value_or(0)] {
        const auto about = engine::create<allianceShopLimitedView>();
        about->setTime(endTime);
        about->show();
    });
}

/// Leads who has too little to pay with to the donations.
static void offerToDonate(const char* message) {
    allianceManners::confirm(
        i18n(message), [] { VeskDOpenPanel("allianceScienceView"); }, "common_text_1684");
}

// Sold out for today and lack of permission end the tap first. After that the balance decides:
// with 100 points and a price of 100 the dialog opens even if the item is useless to the player,
// and the dialog then shows the reason itself. With 99 points that reason is told if there is one,
// since donating would not help; otherwise the donations are offered.
void allianceShopSingle::showMessage(const AllianceGood& good, engine::Node& button) {
    const int64_t price = allianceltCtrl::getPrice(good.itemID, row_.currency);
    if (isStore()) {
        if (hasBoughtAll(good.itemID)) return VeskDShowMsgTip(i18n("opt_package_text_11"));
    } else if (!mayStock()) {
        return VeskDShowMsgTip(i18n("common_text_661"), "icon_alliance_point.png", &button);
    }
    const std::string whyNot = isStore() ? itemLogic::getUselessReason(good.itemID) : "";
    if (totalPoint_ >= price) showBuyView(good, button);
    else if (!whyNot.empty()) VeskDShowMsgTip(whyNot, itemDesRead::getIcon(good.itemID));
    else offerToDonate(isStore() ? "notice_0085" : "common_text_273");
}

/// Allies may buy the last piece meanwhile.
static void closeWithStock(basePanel& dialog, ItemId item) {
    // Looks the item up in the current store list at each check, so the dialog depends on the
    // latest stock and not on the copy it was opened with.
    dialog.onlyWhile([item] { return std::ranges::count(VeskDGetCtrl<allianceStore>().getItemList(), item, &AllianceGood::itemID) > 0; },
                     msgNotice::getTipCode(allianceErrors::outOfStock));
}

void allianceShopSingle::showBuyView(const AllianceGood& good, engine::Node& button) {
    const int64_t price = allianceltCtrl::getPrice(good.itemID, row_.currency);
    // Without a stock figure the dialog takes its own upper bound, which suits stocking, where
    // nothing has to be in the store yet.
    const auto stock = isStore() ? std::optional(good.itemCount.value_or(1)) : std::nullopt;
    const auto dialog = engine::create<allianceShopSingleBuy>();
    dialog->initData({good.itemID, stock, price, totalPoint_}, row_.currency);
    if (good.endtime) dialog->setLimited(*good.endtime);
    if (isStore()) closeWithStock(*dialog, good.itemID);
    dialog->show();
    // Runs when the dialog sends its request and covers the list until allianceShopView draws the
    // new goods. The weak reference is copied in, so the handler does not keep the list alive and
    // does nothing once it is gone.
    dialog->setHandle([list = row_.list] {
        if (list.get()) VeskDShowLoading(list.get());
    });
    // The button's position is relative to its parent, so the parent converts it to world
    // coordinates.
    dialog->setActionData(button.parent()->toWorld(button.position()));
}

void allianceShopSingle::btnReturnGoodsClick(const AllianceGood& good, engine::Node& button) {
    // Checked again at the tap, because the permission may have been lost since the button was
    // drawn.
    if (!mayStock()) return VeskDShowMsgTip(i18n("alliance_store_returns_description_5"));
    const int64_t last = VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember()).lastReturnGoodsTime;
    const int64_t left = last + constantRead::getConstValue("ALLIANCE_RETURN_CD") - serverTime();
    // Rounds up to whole minutes: half a minute left is shown as 1, exactly two minutes as 2, and
    // a wait that still runs never as 0.
    if (left > 0) return VeskDShowMsgTip(i18n("alliance_store_returns_description_6", {{"var", (left + span::minute - 1) / span::minute}}));
    const auto dialog = engine::create<allianceShopReturnGoodsView>();
    dialog->initData(good);
    closeWithStock(*dialog, good.itemID);
    dialog->show();
    dialog->setActionData(button.parent()->toWorld(button.position()));
}
