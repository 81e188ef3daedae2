#include "screens/chat/redPackets/redPacket.h"

#include "base/constants/wholeDefineItem.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "screens/chat/redPackets/dropBoxClaimDetailView.h"
#include "screens/chat/redPackets/redPacketDetail.h"
#include "screens/chat/redPackets/redPacketParts.h"
#include "state/chat/redenvelopesCtrl.h"
#include "state/chat/rules/chatErrors.h"
#include "ui/chat/chatFunctions.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(redPacket)

using engine::Value;

redPacket::redPacket() : touchBaseView("redPacket") {
    open_.setTitle(i18n("chat_packet_open"));
    open_.onClick([this] { claim(); });
    engine::TextStyle written = words_.style();
    written.byPlayer = true;
    words_.setStyle(written);
}

void redPacket::open(const Value& record) {
    packet_ = packetIn(record);
    envelope_.setFrame(isDropBox(packet_)                                                  ? "packet_box"
                       : packet_.redEnvelopesType == gRedEnvelopesType::RECHARGE_GOLD_GIFT ? "packet_gold"
                                                                                           : "packet_red");
    showLord(widget<commonHead>("CCS_commonHead_head"), packet_.sender.uid);
    sender_.setText(senderLine(packet_));
    const std::string words = record.value("words", "");
    words_.setText(words.empty() ? i18n("chat_packet_words") : words);
    left_.setText(i18n("chat_packet_left", {{"left", packet_.left}}));
}

void redPacket::onMessageListener() {
    touchBaseView::onMessageListener();
    VeskDAddMessage<MESSAGE_CHAT_SERVER_CLAIM_RED_PACKET, MESSAGE_CHAT_SERVER_CLAIM_DROP_BOX>(
        this, [this](auto& answer) { claimed(answer.redPacketInfo); });
    // Others were quicker, or he was slower than the day.
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) {
        constexpr ErrCode late[] = {chatErrors::packetEmpty, chatErrors::packetOver, chatErrors::alreadyClaimed};
        if (refusal.request != "sendClaim") return;
        if (std::ranges::count(late, refusal.err)) showShares();
        else if (refusal.err == chatErrors::noPacket) closePanel();  // as when he has left the alliance for which it was
    });
}

/// There is nothing to open any more: the list of who got what takes the place of this screen.
void redPacket::showShares() {
    VeskDGetCtrl<redenvelopesCtrl>().sendCheck(chatFunctions::getSelfId(), packet_.RID);
    closePanel();
}

void redPacket::claim() {
    VeskDPlaySound();
    if (chatFunctions::getIsRPExpired(packet_)) return showShares();
    VeskDShowLoading(&node());
    VeskDGetCtrl<redenvelopesCtrl>().sendClaim(packet_.RID);
}

void redPacket::claimed(const std::optional<RedPacket>& packet) {
    if (!packet || packet->RID != packet_.RID) return;
    VeskDCloseLoading(&node());
    const engine::Ref<redPacketDetail> list =
        isDropBox(*packet) ? engine::create<dropBoxClaimDetailView>() : engine::create<redPacketDetail>();
    list->init(*packet);
    list->show();
    closePanel();
}
