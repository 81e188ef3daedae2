/*
 * Takes an amount of gold, a count, a message and a channel, and uses a red packet item with them
 * once the player has confirmed. The number fields get updateBtn() as their callback, which makes
 * the button usable when both are filled; a click then runs send(). The class declares form_,
 * content_ and send_ ahead of the fields built on them, and that order has to stay, since members
 * are set up in it.
 */
#include "screens/chat/redPackets/sendRedPacketView.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "screens/chat/redPackets/mailViewFrame.h"
#include "state/chat/chatCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/player/gametop.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatRedPacketMgr.h"
#include "ui/costs.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(sendRedPacketView)

namespace {
constexpr NumberField::Range goldRange{REDBAG_GOLD_MIN, REDBAG_GOLD_MAX}, countRange{REDBAG_GOLD_SEND_MIN, REDBAG_GOLD_SEND_MAX};
constexpr ItemId icePacket = 835501;

bool mayWrite() {
    const bool may = VeskDGetCtrl<chatCtrl>().canChat();
    if (!may) VeskDShowMsgTip(i18n("commom_text_4306"));
    return may;
}
}  // namespace

sendRedPacketView::sendRedPacketView()
    : basePanel("sendRedPacketView"),
      message_(preparePacketForm(content_, mayWrite)),
      gold_(child<engine::EditBox>("TextField_gold"), form_, goldRange, [this] { updateBtn(); }),
      count_(child<engine::EditBox>("TextField_gift"), form_, countRange, [this] { updateBtn(); }) {
    widget<mailViewFrame>("CCS_mailViewFrame_node");
    widget<commonFramTitle>("Top_CCS_commonFramTitle_mail").setTitle(i18n("common_text_1825"));
    child<engine::EditBox>("TextField_gold").setPlaceholder(i18n("common_text_1829", {{"min", goldRange.least}, {"max", goldRange.most}}));
    child<engine::EditBox>("TextField_gift")
        .setPlaceholder(i18n("common_text_1828", {{"min", countRange.least}, {"max", countRange.most}}));
    child<engine::Button>("Button_help").onClick([] {
        VeskDPlaySound();
        if (userSDKManager::isSDKLogin()) userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::GOLD_GIFT);
        else VeskDShowHelpMsgTip(i18n("chat_packet_help"));
    });
    // A touch begins before its click is reported, so send() reads values that both fields have
    // already settled, and the button is judged by those too.
    engine::observeTouch(send_, [this](engine::Touch&, engine::Phase phase) {
        if (phase != engine::Phase::Began) return;
        gold_.settle();
        count_.settle();
        updateBtn();
    });
    send_.onClick([this] { send(); });
    updateBtn();
}

void sendRedPacketView::open(const engine::Value& record) {
    constexpr ItemId luckyPacket = 835401;
    // A record without an id stands for the lucky packet, which send() orders as GOLD_GIFT; 835501
    // would become ICE_CRAZY_ACTIVITY.
    initData(record.value("id", luckyPacket));
}

void sendRedPacketView::fitToScreen() { fitPacketForm(form_, content_); }

void sendRedPacketView::updateBtn() {
    const bool isComplete = !gold_.isEmpty() && !count_.isEmpty();
    setUsable(send_, isComplete);
}

void sendRedPacketView::send() {
    VeskDPlaySound();
    const int channel = channel_.getChannel();
    const bool isIce = itemID_ == icePacket;
    // Built before the question is asked and captured by value, so what the player confirms is
    // what is sent, even if the fields change meanwhile.
    const PacketOrder order{.gold = gold_.value(),
                            .num = count_.value(),
                            .text = packetWordsIn(message_),
                            .type = gChatChannel2RPChatType(channel),
                            .uid = gametop::getPlayerID(),
                            .redEnvelopesType = isIce ? gRedEnvelopesType::ICE_CRAZY_ACTIVITY : gRedEnvelopesType::GOLD_GIFT};
    // An impossible channel ends this before the gold is checked, and either failure leaves the
    // form open with nothing sent.
    if (!channel_.isPossible() || !VeskDEnoughGold(order.gold)) return;
    // The box may outlast the form. It therefore keeps copies of what the request needs and a weak
    // reference to the form, which serves to close it if it still exists.
    VeskDShowMsgBox(i18n("common_text_1831", {{"gold", order.gold}}), i18n("common_text_054"), {},
                    [form = engine::WeakRef(this), item = itemID_, channel, order](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        gChatMgrs().getMgr<chatRedPacketMgr>().setSendRPChannel(channel);
                        VeskDGetCtrl<backpackCtrl>().reqUseItem(item, 1, {.packet = order});
                        if (const engine::Ref<sendRedPacketView> open = form.get()) open->closePanel();
                    });
}
