/*
 * Registers the emoticon row under its type and gets its size by wrapping the base row around the
 * emoticon's bubble.
 */
#include "screens/chat/rows/chatGroupEmoticonNode.h"

#include "screens/chat/rows/chatEmoticonNode.h"
#include "screens/chat/rows/chatNodeFactory.h"

static const chatNodeClass emoticonRow = chatNodeClass::of<chatGroupEmoticonNode>({gChatNodeType::group_emoticon});

engine::Size chatGroupEmoticonNode::measureSize(const ChatRecordRef& data) {
    return measureSizeWithContent(data, chatEmoticonNode::measureSize(data));
}
