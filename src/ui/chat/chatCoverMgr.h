#pragma once
#include <map>
#include <set>

#include "base/records/chatRecord.h"
#include "ui/chat/chatBaseMgr.h"

/// The player's conversations, private ones and rooms: of each its latest message as a cover, what is unread, whether it is pinned.
class chatCoverMgr : public chatBaseMgr {
public:
    static constexpr int maxNum = gMostConversations;

    chatCoverMgr() : chatBaseMgr("chatCoverMgr") {}
    void reset() override;
    void registerMessageListener() override;

    /// MESSAGE_MAIL_UI_GET_COVER_BACK, at once or when the server has answered. Places count from 1.
    void reqChatCoverList(int index, int num);
    /// Pinned ones first, then the latest.
    std::vector<ChatRecordRef> getChatCoverList(int index, int num);
    ChatCounts getNumInfoByKey(const std::string& key) const;
    int getTotalNum() const { return totalNum_; }  // also those whose covers are still to come
    int getTotalNewNum() const;
    bool isSetTop(const std::string& key) const { return setTopList_.contains(key); }
    void setTopInfoByKey(const std::string& key, std::optional<int64_t> time);
    /// Its messages count as read. True if there were unread ones: the caller tells the server.
    bool viewMailList(const std::string& key);

private:
    void reloadCovers();  // as many as there are
    void coversCame(const std::vector<engine::Value>& entries);
    void messageCame(const MESSAGE_CHAT_SERVER_NEW_COVER_MESSAGE& news);
    void conversationsWent(const std::vector<std::string>& keys, int mailSetType, int chatChannel);
    ChatRecordRef wrapNewCover(const engine::Value& entry);
    bool put(ChatRecordRef cover);  // true: it is the first of that conversation

    std::vector<ChatRecordRef> setCover_;
    std::map<std::string, ChatCounts> numInfo_, numInfoRoom_;
    std::map<std::string, int64_t> setTopList_;
    int totalNum_ = 0;  // at most maxNum
};
