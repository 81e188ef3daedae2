#pragma once
#include <map>

#include "base/records/chatRecord.h"
#include "ui/chat/chatBaseMgr.h"

/// What the player hasn't read of a channel, and the way there: all of it is loaded, page by page, behind the rows that are here.
class chatUnReadMgr : public chatBaseMgr {
public:
    chatUnReadMgr() : chatBaseMgr("chatUnReadMgr") {}
    void reset() override;
    void registerMessageListener() override;

    using UnRead = MESSAGE_CHAT_SERVER_UN_READ_BACK;
    void reqUnReadInfo(int chatChannel);  // MESSAGE_CHAT_UPDATE_TIP
    /// Null before the answer.
    const UnRead* getUnReadInfo(int chatChannel) const;
    void reqReadChatMsg(const ChatPlace& place);  // up to the newest row
    /// Asks for the history of kingdom, alliance and team; once after each login, and once in each alliance.
    void requestAllHistoryData(const ChatPlace& place, const UnRead& unRead);
    void forgetHistory(int chatChannel) { plans_.erase(chatChannel); }  // its rows are gone

    // --- For the store, which takes the pages in

    size_t getUnReadInsertIndex(const ChatPlace& place);
    int getCurRequestIndex(int chatChannel) const;
    int getMaxRequestIndex(int chatChannel) const;
    /// The page was stored; `chatId`: its newest message, behind which the next page begins.
    void requestHistoryPartRsp(const ChatPlace& place, int64_t chatId);

private:
    struct Page {
        int64_t chatId = 0;
        int pageSize = 0;
    };
    struct Plan {
        std::vector<Page> pages;
        size_t current = 0;                   // from 1 on
        std::optional<int64_t> insertChatId;  // the oldest row that stood there before
    };
    void requestHistoryPart(const ChatPlace& place, const Page& page);

    std::map<int, UnRead> unReadInfos_;
    std::map<int, Plan> plans_;  // of the channels that have caught up, or are about to
};
