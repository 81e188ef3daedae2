#include "screens/chat/redPackets/sendRedPacketRechargeNext.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/items.h"
#include "base/records/purchases.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "screens/chat/redPackets/mailViewFrame.h"
#include "state/commonCheck.h"
#include "state/descriptions/publicRead.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatRedPacketMgr.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/press.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/outAppPurchaseButtons.h"

REGISTER_VIEW(sendRedPacketRechargeNext)

static constexpr NumberField::Range sharesRange{propCtrl::leastShares, propCtrl::mostShares};

sendRedPacketRechargeNext::sendRedPacketRechargeNext()
    : basePanel("sendRedPacketRechargeNext"),
      message_(preparePacketForm(content_)),
      count_(child<engine::EditBox>("TextField_gift"), form_, sharesRange, [this] { updateBtn(); }) {
    widget<mailViewFrame>("CCS_mailViewFrame_node");
    widget<commonFramTitle>("Top_CCS_commonFramTitle_mail").setTitle(i18n("common_text_3479"));
    child<engine::Text>("Text_giftDes").setText(i18n("common_text_3482"));
    child<engine::EditBox>("TextField_gift")
        .setPlaceholder(i18n("common_text_1828", {{"min", sharesRange.least}, {"max", sharesRange.most}}));
    engine::observeTouch(child<engine::Button>("Button_good"), [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) showGoods();
    });
    engine::observeTouch(send_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) updateBtn();
    });
    send_.onClick([this] { buy(); });
    closeWithPacketEvent(*this);
    updateBtn();
}

void sendRedPacketRechargeNext::open(const engine::Value& record) {
    const auto products = VeskDGetCtrl<propCtrl>().getRechargeRedEnvelopesList();
    const auto* product = findIn(products, record.value("id", int64_t{1}), &PacketProduct::id);
    if (!product) return refuseRecord("there is no such packet");
    initData(*product);
}

void sendRedPacketRechargeNext::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REDPACKETNEXTSUCCESS>(this, [this](auto&) { bought(); });
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REDPACKETNEXTCEHCKFAIL>(this, [](auto&) { VeskDCloseLoading(); });
}

void sendRedPacketRechargeNext::fitToScreen() { fitPacketForm(form_, content_); }

void sendRedPacketRechargeNext::initData(const PacketProduct& product) {
    product_ = product;
    const ItemStack& first = product.result.front();
    child<engine::Text>("BitmapFontLabel_gold").setText(formatnumberthousands(first.id == gIDDef::GOLD ? first.count : 0));
    nowPrice_ = paymentManager::judgePrice(product.rid, product.price).text;
    send_.setTitle(nowPrice_);
    const bool takesTokens = commonCheck::isOn("OUTAPPPURCHASE");
    if (takesTokens) offerTokens();
    if (shop_) shop_->node().remove();
    const engine::Vec2 place = takesTokens ? engine::Vec2(560, engine::screenSize().h - 130) : engine::Vec2(110, send_.position().y);
    shop_ = VeskDCreateRechargeGiftNode({product.rid}, bottom_, {.pos = VeskDFPoint(place), .scale = 0.9f});
}

/// A second way to pay, beside money.
void sendRedPacketRechargeNext::offerTokens() {
    if (!purchase_) {
        purchase_ = engine::create<outAppPurchaseButtons>();
        bottom_.add(purchase_).node().setPosition({320, 37});
    }
    purchase_->setVisible(true);
    send_.setVisible(false);
    purchase_->initData({.rid = product_.rid,
                         .nowPrice = nowPrice_,
                         .handlePurchaseBack = [this] { bought(); },
                         .handleItemBuyClick = [this]() -> std::optional<engine::Value> {
                             const auto wished = wish();
                             if (!wished) return {};
                             return engine::Value{{"chatChannel", wished->type}, {"giftCount", wished->num}, {"message", wished->text}};
                         },
                         .handleBuyClick = [this] { buy(); }});
    updateBtn();
}

void sendRedPacketRechargeNext::updateBtn() {
    setUsable(send_, !count_.isEmpty());
    if (purchase_) purchase_->setGray(!count_.isEmpty());
}

void sendRedPacketRechargeNext::showGoods() {
    VeskDPlaySound();
    std::string list;
    for (const ItemId id : propCtrl::getPacketGoods()) list += "\n" + publicRead::getName(id) + " " + timesText(1);
    VeskDShowHelpMsgTip(i18n("common_text_3483", {{"list", list}}));
}

/// Nothing when it can't be bought so; the player is told why.
std::optional<sendRedPacketRechargeNext::Wish> sendRedPacketRechargeNext::wish() {
    VeskDPlaySound();
    if (!channel_.isPossible()) return {};
    if (count_.value() <= 0) {
        VeskDShowMsgTip(i18n("common_text_4050"));
        return {};
    }
    count_.settle();
    return Wish{gChatChannel2RPChatType(channel_.getChannel()), count_.value(), packetWordsIn(message_)};
}

void sendRedPacketRechargeNext::buy() {
    if (const auto wished = wish())
        paymentManager::normalGiftBuyClassify(product_.rid, {.tmpType = wished->type, .tmpNum = wished->num, .tmpText = wished->text});
}

void sendRedPacketRechargeNext::bought() {
    gChatMgrs().getMgr<chatRedPacketMgr>().setSendRPChannel(channel_.getChannel());
    closePanel();
    VeskDSendMessage(MESSAGE_ITEM_USE_SUCCESS_RED_PACKET{true});
}
