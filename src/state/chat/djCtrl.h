#pragma once
#include <set>

#include "base/records/chat.h"
#include "base/records/itemStack.h"
#include "base/records/liveRoom.h"
#include "state/ctrl.h"

/// The live room: who is on air, his listeners and what they give him. Everything here answers with MESSAGE_CHAT_DJ_INFO_UPDATE unless
/// it says otherwise.
class djCtrl : public Ctrl {
public:
    // --- The room

    bool isChatDJChannelOpen() const;  // it has a tab in the chat window, unless the player's team needs the place
    bool isDJ() const;                 // the player is an anchor
    bool isBroadcast() const;          // somebody is on air
    bool isBroadcastDJ() const;        // the player is
    bool isListen() const;
    std::optional<std::string> topic() const;
    ErrCode whyNoTopic() const;                               // of the player's choice
    int64_t uniqueChannel() const;                            // of the voice service; 0: nobody is on air
    bool checkIsDjChannel(const std::string& channel) const;  // that one
    int64_t getCurDJLiveBeginTime() const;                    // how long the broadcast has lasted

    // --- Anchors

    DJInfo getCurDJInfo() const;
    std::string getDJName() const;              // between two broadcasts that of the last one: his lines still stand there
    DJInfo getDJInfo(Uid uid) const;            // empty for somebody who is none
    std::vector<DJInfo> getDJTimeList() const;  // in the order of their hours
    bool isAttentionDJ(Uid uid) const;          // the player follows him
    std::string getKidListStr(Uid uid) const;   // the kingdoms in which he is heard

    // --- Gifts

    std::vector<DJPrize> getPrizeList() const;
    int64_t getGiftPrize(int64_t shopItemID) const;  // in gold, of one
    bool checkReceiveFreeProp() const;               // today's free gift waits
    std::vector<ItemStack> getReceiveFreeProp() const;

    // --- Rankings, by gChatAnchorRankType

    /// The first hundred; nothing before they were asked for.
    std::optional<std::vector<DJRank>> getChatDJRank(Uid uid, int rankType) const;
    DJRank getChatDJRankSelfInfo(Uid uid, int rankType) const;
    void cleanRankList() { loaded_.clear(); }
    /// MESSAGE_CHAT_DJ_RANK_UPDATE. True when it wasn't known yet.
    bool initChatDJRank(Uid uid, int rankType);

    // --- What the player does

    /// A text, or a gift from the bag or else for its price: MESSAGE_CHAT_SERVER_NEW_MESSAGE.
    void sendMessage(const ChatWords& words);
    void sendDJListen();                                         // or no longer: MESSAGE_CHAT_DJ_LISTEN_UPDATE too
    void sendDJAttention(Uid uid) { follow(uid, true); }         // MESSAGE_CHAT_DJ_ATTENTION_UPDATE
    void sendDJAttentionCancel(Uid uid) { follow(uid, false); }  // the same
    void sendReceiveFreeProp();
    /// He looks in: what was said last comes, and once a broadcast MESSAGE_CHAT_DJ_SHOW_EFFECT for whose VIP is active.
    void checkAndSendPrivilegeDebut();

    // --- What he does as an anchor

    void sendDJOpen();  // goes on air, or off
    void sendChatDJOpenTopic(const std::string& text);
    void sendChatDJCloseTopic();
    /// The message screen: lines of those who gave him fewer points are withheld from him.
    int64_t getScreenPoint() const;
    bool setScreenPoint(int64_t points);  // at once; false: it is none

private:
    void follow(Uid uid, bool follows);
    void rankCame(Uid uid, int rankType);
    std::set<std::pair<Uid, int>> loaded_;  // rankings
};
