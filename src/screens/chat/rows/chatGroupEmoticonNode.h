/*
 * Declares a row that has its base create an emoticon as the content.
 */
#pragma once
#include "screens/chat/rows/chatGroupBaseNode.h"

/// A row with an emoticon.
class chatGroupEmoticonNode : public chatGroupBaseNode {
public:
    chatGroupEmoticonNode() : chatGroupBaseNode(gChatNodeType::emoticon) {}
    static engine::Size measureSize(const ChatRecordRef& data);
};
