#pragma once
#include "engine/text/text.h"
#include "screens/chat/rows/chatBubbleNode.h"

/// What the parts of a row measured. Its record keeps it, so that lists know their heights without nodes, and a row that comes back into
/// view is drawn without measuring anything.
struct ChatMeasures {
    using Layout = engine::Ref<const engine::TextLayout>;
    Layout text, topText, bottomText, bottomTextTip;
    int theme = 0;  // gChatTheme, whose colours they have
    ChatBubblePlan bubble;
};
