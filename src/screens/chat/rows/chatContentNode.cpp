/*
 * Keeps measuring apart from drawing: a record's texts and bubble are measured once and stored on
 * the record, and init then only places nodes from those numbers. measureBottom has to run before
 * measureBubble, because the plan of the bubble takes in the sizes of the lines laid out so far.
 * Line nodes stay with this node and serve one record after another.
 */
#include "screens/chat/rows/chatContentNode.h"

#include "state/chat/chatSkinRead.h"

using engine::Size, engine::Vec2;

chatContentNode::chatContentNode() : bubble_(add(engine::create<chatBubbleNode>())) {}

// Measures are stale once the theme or the showBubbleId differs from the one they were made with.
// A record without measures counts as unmeasured.
bool chatContentNode::isMeasured(const ChatRecord& data) {
    return data.measures && data.measures->theme == themeOf(data) && data.measures->bubble.showBubbleId == data.showBubbleId;
}

void chatContentNode::measureBottom(const ChatRecord& data, const chatSkinRead::BubbleCfg& skin,
                                    const std::optional<std::string>& bottomTextTip, ChatMeasures& measures) {
    const engine::TextStyle style{.size = skin.bottomfontsize, .colour = skin.bottomcolor_rgb};
    if (!data.bottomText.empty()) measures.bottomText = engine::layoutText(data.bottomText, style);
    if (bottomTextTip) measures.bottomTextTip = engine::layoutText(*bottomTextTip, style);
}

void chatContentNode::measureBubble(const ChatRecordRef& data, Size contentSize, ChatMeasures& measures,
                                    std::optional<gChatContentAlign> align) {
    // A line that was not laid out gives nullopt, not a size of zero.
    const auto sizeOf = [](const ChatMeasures::Layout& words) { return words ? std::optional(words->size()) : std::nullopt; };
    measures.theme = themeOf(*data);
    measures.bubble = chatBubbleNode::measureSize(data, {.contentSize = contentSize,
                                                         .bottomSize = sizeOf(measures.bottomText),
                                                         .bottomTipSize = sizeOf(measures.bottomTextTip),
                                                         .topSize = sizeOf(measures.topText),
                                                         .contentAlign = align});
}

void chatContentNode::init(const ChatRecordRef& data) {
    reset();
    data_ = data;
    // measure has to leave data->measures filled, since it is dereferenced below.
    if (!isMeasured(*data)) measure(data);
    bubble_.init(data);
    setSize(bubble_.size());
    const ChatMeasures& measures = *data->measures;
    showLine(topText_, measures.topText, measures.bubble.topPos);
    showLine(bottomText_, measures.bottomText, measures.bubble.bottomPos);
    showLine(bottomTextTip_, measures.bottomTextTip, measures.bubble.bottomTipPos);
    showContent(*data);
}

void chatContentNode::showLine(engine::Ref<engine::Text>& line, const ChatMeasures::Layout& words, Vec2 at) {
    // A line left from an earlier record is hidden when this one has no such words, and kept for
    // the next that does.
    if (line) line->setVisible(bool(words));
    if (!words) return;
    if (!line) {
        line = &add(engine::create<engine::Text>(), 1);
        line->setAnchor({0, 0});
    }
    line->show(words);
    line->setPosition(at);
}
