/*
 * Leads a tap on a red packet or drop box to the right screen. open refuses or sends a check, the
 * server's answer arrives as a message, and show picks the screen. In between, members remember
 * the place of asking, the tapped row and whether details were wanted. Claims and the news that a
 * packet is over skip the screens and go to updateRows, which marks the rows and asks for the
 * unread state again.
 */
#include "ui/chat/chatRedPacketMgr.h"

#include "base/records/items.h"
#include "base/text/i18n.h"
#include "state/chat/redenvelopesCtrl.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatUnReadMgr.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"

void chatRedPacketMgr::reset() {
    isReqViewRedPacket_ = isReqViewDropBox_ = false;
    surprises_.clear();
    reqChatMessage_ = nullptr;
}

void chatRedPacketMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_CHAT_SERVER_GET_RED_PACKET>([this](auto& answer) {
        // The wish for details is read and cleared in one step, even if the answer brings no
        // packet, so it holds for one answer only. Without it the packet itself may still call for
        // the detail screen.
        const bool isDetail = std::exchange(isReqViewRedPacket_, false);
        if (answer.redPacketInfo) show(*answer.redPacketInfo, isDetail || chatFunctions::isNeedShowRedPacketDetail(*answer.redPacketInfo));
    });
    hear<MESSAGE_CHAT_SERVER_GET_DROP_BOX>([this](auto& answer) {
        const bool isDetail = std::exchange(isReqViewDropBox_, false);
        if (answer.redPacketInfo) show(*answer.redPacketInfo, isDetail || chatFunctions::isNeedShowDropBoxDetail(*answer.redPacketInfo));
    });
    hear<MESSAGE_CHAT_SERVER_CLAIM_RED_PACKET>([this](auto& answer) {
        if (answer.redPacketInfo) updateRows(*answer.redPacketInfo);
    });
    hear<MESSAGE_CHAT_SERVER_CLAIM_DROP_BOX>([this](auto& answer) {
        if (answer.redPacketInfo) updateRows(*answer.redPacketInfo);
    });
    hear<MESSAGE_CHAT_SERVER_RED_PACKET_OVER>([this](auto& news) { updateRows(news.redPacketInfo); });
    hear<MESSAGE_ITEM_USE_SUCCESS_RED_PACKET>([this](auto& answer) {
        // The chat opens where setSendRPChannel last pointed, or in KINGDOM if it was never
        // called.
        if (answer.isSuccess) VeskDOpenPanel("chatView", {{"chatChannel", sendRPChannel_}});
    });
}

void chatRedPacketMgr::open(const ChatRecordRef& record) {
    // This refusal comes first, so it holds even for a packet that was already claimed.
    if (worldMapDefine::inInCrossWar()) return VeskDShowMsgTip(i18n("common_text_4479"));
    if (!record->redPacketInfo) return;
    const RedPacket& packet = *record->redPacketInfo;
    const bool isBox = packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY,
               isClaimed = packet.getStatus == gUserRedEnvelopesStatus::ALREADY_GET;
    // Only an unclaimed box is asked for a reason to stay closed. In the other cases the empty
    // ErrCode counts as no error, so a claimed box can still show who got what.
    if (const ErrCode err = isBox && !isClaimed ? VeskDGetCtrl<dropBoxCtrl>().whyNotOpen() : ErrCode())
        return VeskDShowMsgTip(i18n(msgNotice::getTipCode(err)));
    VeskDShowLoading();
    // Stored before the request goes out, so that the answer finds it.
    askedFrom_.emplace();
    // For a box the flag is written either way, which also clears a wish left from before. A
    // packet instead keeps its row, whose words the screen will show.
    if (isBox) setIsReqViewDropBox(isClaimed);
    else setReqChatMessage(record);
    VeskDGetCtrl<redenvelopesCtrl>().sendCheck(chatFunctions::getSelfId(), packet.RID);
}

/// Each screen fills itself from the packet's record; the opening ones also name the words under which it stood.
void chatRedPacketMgr::show(const RedPacket& packet, bool isDetail) {
    // This comes before the test below, or the loading sign would stay when the player has left
    // the place.
    VeskDCloseLoading();
    if (const auto from = std::exchange(askedFrom_, std::nullopt); from && from->isLeft()) return;
    if (isDetail) updateRows(packet);  // others may have emptied it
    const bool isBox = packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY;
    // Two choices give four screens: a claimed box, for example, is a detail of a box and opens
    // dropBoxClaimDetailView.
    const std::string_view screen =
        isDetail ? (isBox ? "dropBoxClaimDetailView" : "redPacketDetail") : (isBox ? "dropBoxGetRewardView" : "redPacket");
    std::vector<engine::Value> log;
    for (const RedPacket::Claim& claim : packet.log)
        log.push_back({{"uid", claim.uid}, {"nickName", claim.nickName}, {"count", claim.count}, {"time", claim.time}});
    // The words come from the last row stored by a tap. A box doesn't store its row, so the isBox
    // test keeps it from showing the words of an earlier packet.
    VeskDOpenPanel(
        screen,
        {{"RID", packet.RID},
         {"redEnvelopesType", packet.redEnvelopesType},
         {"left", packet.left},
         {"begintime", packet.begintime},
         {"item", packet.item},
         {"sender", engine::Value{{"uid", packet.sender.uid}, {"nickName", packet.sender.nickName}, {"count", packet.sender.count}}},
         {"log", engine::Value::list(log)},
         {"words", reqChatMessage_ && !isBox ? reqChatMessage_->content : ""}});
}

/// It may have counted as waiting, too.
void chatRedPacketMgr::updateRows(const RedPacket& packet) {
    const int channel = gRPChatType2ChatChannel(packet.type);
    auto& data = gChatMgrs().getMgr<chatDataMgr>();
    // The same packet can be listed in more than one set of its channel, so each is searched to
    // the end.
    for (const int set : {gChatSet::TOTAL, gChatSet::RED_PACKET, gChatSet::DROP_BOX})
        for (const ChatRecordRef& row : data.getData({channel, set})) {
            if (!row->redPacketInfo || row->redPacketInfo->RID != packet.RID) continue;
            // Only the status is taken over; the row's other packet data stays as it was.
            row->redPacketInfo->getStatus = packet.getStatus;
            chatDataMgr::redraw(*row);
        }
    // Asked for even when no loaded row matched.
    gChatMgrs().getMgr<chatUnReadMgr>().reqUnReadInfo(channel);
}
