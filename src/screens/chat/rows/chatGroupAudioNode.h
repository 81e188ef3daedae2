#pragma once
#include "screens/chat/rows/chatGroupBaseNode.h"

/// A row with a voice clip. A tap plays or stops it, a long press opens the menu.
class chatGroupAudioNode : public chatGroupBaseNode {
public:
    chatGroupAudioNode() : chatGroupBaseNode(gChatNodeType::audio) {}
    static engine::Size measureSize(const ChatRecordRef& data);
    void updatePlayStatus() override;

private:
    void onClickHandler() override;
    void onLongClickHandler() override;
};
