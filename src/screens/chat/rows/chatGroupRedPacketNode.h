#pragma once
#include "screens/chat/rows/chatGroupBaseNode.h"

/// A row with a red packet or a drop box. A tap opens it, or shows who got what.
class chatGroupRedPacketNode : public chatGroupBaseNode {
public:
    chatGroupRedPacketNode() : chatGroupBaseNode(gChatNodeType::redpacket) {}
    static engine::Size measureSize(const ChatRecordRef& data);

private:
    void onClickHandler() override;
};
