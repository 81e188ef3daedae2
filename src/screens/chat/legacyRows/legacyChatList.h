#pragma once
#include <unordered_map>

#include "base/records/chat.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"

class chatItemView;

/// For developers: one list of the chat's store in the earlier rows.
class legacyChatList : public basePanel {
public:
    legacyChatList();
    void open(const engine::Value& record) override;  // {chatChannel, chatSet, key}; by default the kingdom's, or the first that is held
    void onMessageListener() override;

private:
    struct Measured {
        engine::Size row, label;
    };
    const Measured& measured(const ChatRecordRef& record);
    void takeRows();
    void showMenu(const MESSAGE_CHAT_SHOW_CHAT_MENU& wish) const;

    ChatPlace place_;
    std::vector<ChatRecordRef> rows_;                       // the newest first
    size_t shown_;                                          // at most so many of them, until he pulls for more
    std::unordered_map<ChatRecordRef, Measured> measured_;  // their records stay, so that no other takes one's place
    engine::Ref<chatItemView> ruler_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Size_scrollView");
};
