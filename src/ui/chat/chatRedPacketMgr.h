#pragma once
#include <map>

#include "base/constants/wholeDefineItem.h"
#include "base/records/chatRecord.h"
#include "ui/chat/chatBaseMgr.h"
#include "ui/panels/asking.h"

/// Opens the screens of red packets and drop boxes when the server answers, and marks what holds nothing for the player any more.
class chatRedPacketMgr : public chatBaseMgr {
public:
    chatRedPacketMgr() : chatBaseMgr("chatRedPacketMgr") {}
    void reset() override;
    void registerMessageListener() override;

    /// The player tapped its row: asks for it, or says why it stays closed.
    void open(const ChatRecordRef& record);
    /// The next answer opens the list of who got what, also when there is still something to open.
    void setIsReqViewRedPacket(bool wanted) { isReqViewRedPacket_ = wanted; }
    void setIsReqViewDropBox(bool wanted) { isReqViewDropBox_ = wanted; }
    void setReqChatMessage(ChatRecordRef record) { reqChatMessage_ = std::move(record); }  // the row that was tapped
    void setSendRPChannel(int channel) { sendRPChannel_ = channel; }                       // to which the player sends one now

    /// Marks of the channels that have a surprise for the player; gone with his login.
    void setAllianceSurpise(bool has = false) { surprises_[gChatChannel::ALLIANCE] = has; }
    void setKingdomSurprise(bool has = false) { surprises_[gChatChannel::KINGDOM] = has; }
    void setTeamSurprise(bool has = false) { surprises_[gChatChannel::TEAM] = has; }
    bool hasAllianceSurprise() const { return hasSurprise(gChatChannel::ALLIANCE); }
    bool hasKingdomSurprise() const { return hasSurprise(gChatChannel::KINGDOM); }
    bool hasTeamSurprise() const { return hasSurprise(gChatChannel::TEAM); }

private:
    bool hasSurprise(int channel) const { return surprises_.contains(channel) && surprises_.at(channel); }
    void show(const RedPacket& packet, bool isDetail);
    void updateRows(const RedPacket& packet);

    bool isReqViewRedPacket_ = false, isReqViewDropBox_ = false;
    std::map<int, bool> surprises_;
    ChatRecordRef reqChatMessage_;
    std::optional<PlaceOfAsking> askedFrom_;
    int sendRPChannel_ = gChatChannel::KINGDOM;
};
