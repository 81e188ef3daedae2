/*
 * Wraps the common row around a red packet and hands its tap to chatRedPacketMgr. The base sends a
 * long press to onClickHandler too, so that opens the packet as well, not the menu.
 */
#include "screens/chat/rows/chatGroupRedPacketNode.h"

#include "screens/chat/rows/chatNodeFactory.h"
#include "screens/chat/rows/chatRedPacketNode.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatRedPacketMgr.h"
#include "ui/sound.h"

static const chatNodeClass packetRow = chatNodeClass::of<chatGroupRedPacketNode>({gChatNodeType::group_red_packet});

engine::Size chatGroupRedPacketNode::measureSize(const ChatRecordRef& data) {
    return measureSizeWithContent(data, chatRedPacketNode::measureSize(data));
}

void chatGroupRedPacketNode::onClickHandler() {
    VeskDPlaySound();
    gChatMgrs().getMgr<chatRedPacketMgr>().open(data());
}
