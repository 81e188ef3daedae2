/*
 * Lets a player raise his price on a listing in steps and confirms the new one. initData sets the
 * lowest price, step moves within the bounds, and refresh follows each change with the amount due,
 * the button's title and whether he can pay. confirm checks his means again before it hands the
 * bid to confirmBid.
 */
#include "screens/trade/newTradeBoardAddPricePopView.h"

#include "base/constants/gameIDDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/trade/newTradeBoardViewSingle.h"
#include "state/descriptions/resDesRead.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(newTradeBoardAddPricePopView)

newTradeBoardAddPricePopView::newTradeBoardAddPricePopView() : touchBaseView("newTradeBoardAddPricePopView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("auction_text_39"));
    child<engine::Button>("Button_up").onClick([this] { step(+1); });
    child<engine::Button>("Button_down").onClick([this] { step(-1); });
    confirm_.onClick([this] { confirm(); });
}

void newTradeBoardAddPricePopView::open(const engine::Value&) {
    const auto listings = VeskDGetCtrl<salesRoomAgCtrl>().getSalesRoomData();
    initData(listings.empty() ? Listing{.price = 40, .plus = 8, .fixedPrice = 160, .res = gIDDef::BORE, .item = {510104, 5}}
                              : listings.front());
}

void newTradeBoardAddPricePopView::initData(const Listing& listing) {
    listing_ = listing;
    // The lowest price is fixed here, so stepping down can't go below the listing's next price.
    myPrice_ = minPrice_ = listing.nextPrice();
    auto& item = widget<commonItemAward>("CCS_commonItemAward_item");
    item.initData(listing.item.id, listing.item.count);
    item.setOwnView(node());
    child<engine::Text>("Text_name").setText(publicRead::getName(listing.item.id));
    child<engine::Image>("Image_res").setFrame(resDesRead::getIcon(listing.res));
    refresh();
}

void newTradeBoardAddPricePopView::step(int direction) {
    VeskDPlaySound();
    myPrice_ += direction * listing_.plus;
    // With a step of 8 and a buyout of 160, going up from 156 gives 164, which is cut to 160 with
    // a tip. Reaching 160 exactly from 152 shows none.
    if (myPrice_ > buyout()) {
        myPrice_ = buyout();
        VeskDShowMsgTip(i18n("auction_text_21"));
    } else if (myPrice_ < minPrice_) {
        myPrice_ = minPrice_;
        VeskDShowMsgTip(i18n("auction_text_22"));
    }
    refresh();
}

void newTradeBoardAddPricePopView::refresh() {
    // Only the difference from the listing's present price is due: 160 on a price of 40 costs 120.
    const int64_t due = myPrice_ - listing_.price;
    amount_.setText(formatnumberthousands(due));
    // Centred again after the text is set, since the new amount may be wider or narrower.
    VeskDToCenter(child("Node_price"), 8, VeskDFIsRA());
    confirm_.setTitle(i18n(myPrice_ >= buyout() ? "auction_btn_01" : "auction_text_39"));
    showPayable(amount_, VeskDGetCtrl<salesRoomAgCtrl>().checkEnoughRes(due, listing_.res), colours::value);
}

void newTradeBoardAddPricePopView::confirm() {
    VeskDPlaySound();
    if (!VeskDGetCtrl<salesRoomAgCtrl>().checkEnoughRes(myPrice_ - listing_.price, listing_.res)) return offerMore(listing_.res, false);
    // The panel may be gone when the callback runs, so it is held weakly.
    confirmBid(listing_, myPrice_, myPrice_, [self = engine::WeakRef(this)] {
        if (const engine::Ref<newTradeBoardAddPricePopView> open = self.get()) open->closePanel();
    });
}
