#include "app/game/chatView/chatNodes/chatGroupEmoticonNode.h"

#include "app/game/chatView/chatNodes/chatEmoticonNode.h"
#include "app/game/chatView/chatNodes/chatNodeFactory.h"

static const chatNodeClass emoticonRow = chatNodeClass::of<chatGroupEmoticonNode>({gChatNodeType::group_emoticon});

engine::Size chatGroupEmoticonNode::measureSize(const ChatRecordRef& data) {
    return measureSizeWithContent(data, chatEmoticonNode::measureSize(data));
}
