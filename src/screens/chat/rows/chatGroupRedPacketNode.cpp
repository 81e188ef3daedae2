#include "app/game/chatView/chatNodes/chatGroupRedPacketNode.h"

#include "app/common/helpers/sound.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/game/chatView/chatMgr/chatRedPacketMgr.h"
#include "app/game/chatView/chatNodes/chatNodeFactory.h"
#include "app/game/chatView/chatNodes/chatRedPacketNode.h"

static const chatNodeClass packetRow = chatNodeClass::of<chatGroupRedPacketNode>({gChatNodeType::group_red_packet});

engine::Size chatGroupRedPacketNode::measureSize(const ChatRecordRef& data) {
    return measureSizeWithContent(data, chatRedPacketNode::measureSize(data));
}

void chatGroupRedPacketNode::onClickHandler() {
    VeskDPlaySound();
    gChatMgrs().getMgr<chatRedPacketMgr>().open(data());
}
