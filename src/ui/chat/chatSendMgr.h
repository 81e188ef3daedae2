#pragma once
#include <map>
#include <set>

#include "base/records/chatRecord.h"
#include "ui/chat/chatBaseMgr.h"

/// Everything that the player sends: it stands in the chat at once, and says so when the server hasn't confirmed it after five seconds.
class chatSendMgr : public chatBaseMgr {
public:
    chatSendMgr() : chatBaseMgr("chatSendMgr") {}
    void reset() override;

    /// To where the player writes: his kingdom, alliance, team or camp, or the partner or room `target`. Shielded words are starred.
    void send(const ChatChannelInfo& where, ChatWords words);

    // --- The steps of that, for whoever has to take them one by one

    int64_t getNewChatIndex() { return ++chatIndex_; }
    /// The row of a message that is on its way. The store doesn't have it yet.
    ChatRecordRef createSendingMessage(const ChatChannelInfo& where, const ChatWords& words) const;
    /// Asks the server, and watches for the answer; perhaps once more.
    void deliver(const ChatRecordRef& record, bool isAgain = false);
    void sendMsgTimeOutManage(const ChatRecordRef& record);
    void registerMessageListener() override;

    /// What he has begun to write there, in a conversation or a channel.
    std::string& getBegunWords(const std::string& where) { return begun_[where]; }
    /// gChatSendIntervalType. False, and told to the player, when the last one was too short ago.
    bool checkIntervalTime(int kind);
    /// `chatId` stands for a message, whatever the caller calls it.
    bool checkReportMsg(const std::string& chatId);
    void forgetReport(const std::string& chatId);  // as it was refused
    /// The sign beside a row was tapped: what failed is tried again, after a question.
    void handleNodeStatusClick(const ChatRecordRef& record);

    struct HistoryRequest : ChatChannelInfo {
        std::optional<int64_t> startId;  // default: the oldest row
        int direction = gDirection::FORWARD, pageSize = gChatPageSize;
        int64_t teamId = 0;
    };
    /// A page of older messages: MESSAGE_CHAT_ADD_MESSAGE, MESSAGE_CHAT_HISTORY_END.
    void requestHistory(const HistoryRequest& wish);

private:
    int64_t chatIndex_ = 0;
    std::map<int, int64_t> lastSent_;  // by kind
    std::set<std::string> reported_;
    int64_t lastReport_ = 0;
    std::map<std::string, std::string> begun_;
};
