#pragma once
#include "app/constdef/wholeDefineItem.h"
#include "app/game/chatView/chatMgr/chatBaseMgr.h"
#include "app/records/chatRecord.h"

/// Opens the screens of red packets and drop boxes when the server answers, and marks what was claimed.
class chatRedPacketMgr : public chatBaseMgr {
public:
    chatRedPacketMgr() : chatBaseMgr("chatRedPacketMgr") {}
    void reset() override;
    void registerMessageListener() override;

    /// The next answer opens the list of who got what, also when there is still something to open.
    void setIsReqViewRedPacket(bool wanted) { isReqViewRedPacket_ = wanted; }
    void setIsReqViewDropBox(bool wanted) { isReqViewDropBox_ = wanted; }
    void setReqChatMessage(ChatRecordRef record) { reqChatMessage_ = std::move(record); }  // the row that was tapped
    void setSendRPChannel(int channel) { sendRPChannel_ = channel; }                       // to which the player sends one now

private:
    void show(const RedPacket& packet, bool isDetail);
    void claimed(const RedPacket& packet, int chatSet);

    bool isReqViewRedPacket_ = false, isReqViewDropBox_ = false;
    ChatRecordRef reqChatMessage_;
    int sendRPChannel_ = gChatChannel::KINGDOM;
};
