#pragma once
#include "app/game/chatView/chatNodes/chatGroupBaseNode.h"

/// A row with an emoticon.
class chatGroupEmoticonNode : public chatGroupBaseNode {
public:
    chatGroupEmoticonNode() : chatGroupBaseNode(gChatNodeType::emoticon) {}
    static engine::Size measureSize(const ChatRecordRef& data);
};
