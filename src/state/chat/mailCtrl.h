#pragma once
#include "base/constants/mailDef.h"
#include "base/records/chat.h"
#include "base/records/itemStack.h"
#include "state/ctrl.h"

/// Presents, and private conversations, which the server keeps as mails: gMailSetType::CHAT. A key is chatFunctions::getChatMailKey().
class mailCtrl : public Ctrl {
public:
    /// MESSAGE_CHAT_SERVER_NEW_MESSAGE and MESSAGE_CHAT_SERVER_NEW_COVER_MESSAGE, to both.
    void sendChatMail(Uid target, const ChatWords& words);
    void sendMultipleChatMail(const std::vector<Uid>& targets, const ChatWords& words);  // MESSAGE_CHAT_SERVER_MAILS_SENT
    /// Mails before that one; without one the newest. MESSAGE_CHAT_SERVER_LOAD_SUCCESS.
    void reqMoreMail(int mailSetType, std::optional<int64_t> flag, const std::string& key);
    /// Conversations and rooms, pinned ones and then the latest first, from that place on: MESSAGE_SERVER_MAIL_REQ_COVER_LIST_BACK.
    void reqCoverList(int begin = 1, int count = 20);
    /// Of all private conversations, by key. Those that the list has no room for have nothing new: he couldn't find it.
    std::map<std::string, ChatCounts> getCoverInfo() const;
    std::map<std::string, int64_t> getTopInfo() const;  // when each pinned one was pinned, rooms too

    void sendPresents(Uid target, const std::vector<ItemStack>& items);  // MESSAGE_CHAT_SERVER_MAILS_SENT

    void removeMailList(int mailSetType, const std::string& key);  // MESSAGE_SERVER_MAIL_REQ_DEL_SUCCESS
    void viewMailList(int mailSetType, const std::string& key);    // read: MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS
    void viewVoiceMsg(int64_t mid);                                // heard
    /// Its place in the list: MESSAGE_CHAT_UI_REFRESH_COVER.
    void reqSetChatTop(const std::string& key);
    void reqCancelChatTop(const std::string& key);
};

/// The first page of conversations, from within the realm.
ErrCode answerCovers(Realm& realm, int begin = 1, int count = 20);
