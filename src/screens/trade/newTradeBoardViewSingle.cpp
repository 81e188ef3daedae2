#include "screens/trade/newTradeBoardViewSingle.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/rechargeDef.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/purchases/rechargeView.h"
#include "screens/trade/newTradeBoardAddPricePopView.h"
#include "screens/trade/newTradeBoardRecordsView.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/resDesRead.h"
#include "state/items/itemLogic.h"
#include "state/player/gametop.h"
#include "state/realm/answers.h"
#include "state/trade/auctions.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(newTradeBoardViewSingle)

newTradeBoardViewSingle::newTradeBoardViewSingle(engine::Body body)
    : baseView(furnished(std::move(body), "newTradeBoardViewSingle")),
      item_(widget<commonItemAward>("CCS_commonItemAward_item")),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    child<engine::Button>("Button_log").onClick([this] { showRecords(); });
    child<engine::Button>("Button_bid").onClick([this] { bid(); });
    child<engine::Button>("Button_buy").onClick([this] { buyOut(); });
}

void newTradeBoardViewSingle::setOwnView(engine::Node& view) { item_.setOwnView(view); }

void newTradeBoardViewSingle::initData(const Listing& listing) {
    listing_ = listing;
    const Uid own = gametop::getPlayerID();
    leads_ = listing.ownUid == own;
    const int64_t paid = leads_ ? listing.price : 0;
    fixedPrice_ = listing.fixedPrice.value_or(0) - paid;
    addPrice_ = listing.nextPrice() - paid;
    item_.initData(listing.item.id, listing.item.count);
    child<engine::Text>("Text_name").setText(publicRead::getName(listing.item.id));
    time_.beginTime(double(listing.end - serverTime()));
    showMark(leads_, !leads_ && listing.bidders.contains(own));
    showPrice("bid", addPrice_, leads_ ? "auction_text_39" : "auction_btn_02");
    showPrice("buy", fixedPrice_, "auction_btn_01");
    const std::string whyNot = itemLogic::getUselessReason(listing.item.id, listing.item.count);
    child<engine::Text>("Text_useless").setText(whyNot);
    for (const char* price : {"Button_bid", "Button_buy"}) child(price).setVisible(whyNot.empty());
}

void newTradeBoardViewSingle::showMark(bool leads, bool wasOutbid) {
    auto& mark = child<engine::Image>("Image_state");
    mark.setVisible(leads || wasOutbid);
    if (!mark.visible()) return;
    const bool arabic = VeskDFIsRA();
    mark.setFrame(leads ? (arabic ? "ay_jpz.png" : "en_jpz.png") : (arabic ? "ay_jpab.png" : "en_jpsb.png"));
    engine::part<engine::Text>(mark, "Text_state").setText(i18n(leads ? "auction_text_leads" : "auction_text_outbid"));
}

void newTradeBoardViewSingle::showPrice(std::string_view button, int64_t amount, std::string_view label) {
    constexpr float gap = 6;
    const std::string name(button);
    const bool payable = VeskDGetCtrl<salesRoomAgCtrl>().checkEnoughRes(amount, listing_.res);
    auto& price = child<engine::Text>("Text_" + name + "Price");
    auto& words = child<engine::Text>("Text_" + name);
    price.setText(formatnumberthousands(amount));
    words.setText(i18n(label));
    showPayable(price, payable, COLOR3::YELLOW);
    showPayable(words, payable, COLOR3::WHITE);
    child<engine::Image>("Image_" + name + "Res").setFrame(resDesRead::getIcon(listing_.res));
    VeskDToCenter(child("Node_" + name), gap, VeskDFIsRA());
}

void newTradeBoardViewSingle::showRecords() {
    VeskDPlaySound();
    const auto records = engine::create<newTradeBoardRecordsView>();
    records->setItemInfo(listing_.item);
    records->show();
    VeskDGetCtrl<salesRoomAgCtrl>().sendNewLogMsg(listing_.shopID);
}

void newTradeBoardViewSingle::bid() {
    VeskDPlaySound();
    if (!VeskDGetCtrl<salesRoomAgCtrl>().checkEnoughRes(addPrice_, listing_.res)) return offerMore(listing_.res, true);
    if (!leads_) return confirmBid(listing_, addPrice_, addPrice_);
    const auto raise = engine::create<newTradeBoardAddPricePopView>();
    raise->initData(listing_);
    closeWithAuction(*raise, listing_);
    raise->show();
}

void newTradeBoardViewSingle::buyOut() {
    VeskDPlaySound();
    if (!VeskDGetCtrl<salesRoomAgCtrl>().checkEnoughRes(fixedPrice_, listing_.res)) return offerMore(listing_.res, true);
    confirmBid(listing_, listing_.fixedPrice.value_or(0), fixedPrice_);
}

void confirmBid(const Listing& listing, int64_t price, int64_t named, engine::Fn<> sent) {
    const bool isOwnCurrency = listing.res == gIDDef::BORE, buys = price >= listing.fixedPrice.value_or(price + 1);
    const std::string goods = i18n("common_text_1460", {{"name", publicRead::getName(listing.item.id)}, {"count", listing.item.count}});
    const char* question =
        buys ? (isOwnCurrency ? "auction_text_13" : "auction_text_12") : (isOwnCurrency ? "auction_text_24" : "auction_text_23");
    const auto answered = [shopID = listing.shopID, price, sent](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        const auto bid = [&] { VeskDGetCtrl<salesRoomAgCtrl>().sendNewAddPlusMsg(shopID, price); };
        if (requestAndHear(bid, [](bool) { VeskDCloseLoading(); })) VeskDShowLoading();
        sent();
    };
    std::string text = i18n(question, {{"gold", named}, {"item", goods}});
    if (listing.ownUid == gametop::getPlayerID() && named == price)  // he has paid a part of it
        text += "\n" + i18n("auction_text_difference", {{"gold", price - listing.price}});
    if (const std::string ends = publicRead::getLifetime(listing.item.id); !ends.empty()) text += "\n" + ends;
    closeWithAuction(VeskDShowMsgBox(text, i18n(buys || sent ? "common_text_054" : "common_text_204"), i18n("common_text_185"), answered),
                     listing);
}

void closeWithAuction(basePanel& panel, const Listing& listing) {
    const auto isOnSale = [id = listing.shopID] { return VeskDGetCtrl<salesRoomAgCtrl>().isOnSale(id); };
    const auto isLeading = [id = listing.shopID] { return VeskDGetCtrl<salesRoomAgCtrl>().isLeading(id); };
    panel.onlyWhile(isOnSale, msgNotice::getTipCode(auctionErrors::over));
    if (isLeading()) panel.onlyWhile(isLeading, msgNotice::getTipCode(auctionErrors::overtaken));
}

void offerMore(ItemId currency, bool atGift) {
    VeskDShowMsgBox(i18n(currency == gIDDef::BORE ? "auction_text_17" : "auction_text_16"), i18n("common_text_678"), {},
                    [=](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        const auto shop = engine::create<rechargeView>();
                        if (atGift) shop->jumpToLimitNodeByList(auctionGiftCategory, {std::begin(auctionGifts), std::end(auctionGifts)});
                        shop->show();
                        paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD09);
                    });
}
