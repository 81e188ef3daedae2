#pragma once
#include "screens/chat/rows/chatBubbleNode.h"
#include "screens/chat/rows/chatMeasures.h"

namespace chatSkinRead {
struct BubbleCfg;
}

/// What a message consists of, in its bubble: base of texts, emoticons, clips and red packets.
class chatContentNode : public chatBaseNode {
public:
    chatContentNode();
    void init(const ChatRecordRef& data) final;
    chatBubbleNode& bubble() const { return bubble_; }
    const ChatRecordRef& data() const { return data_; }

protected:
    /// Fills in the record's measures.
    virtual void measure(const ChatRecordRef& data) const = 0;
    /// Places and fills what stands in the bubble.
    virtual void showContent(const ChatRecord& data) = 0;

    /// The lines at the bubble's lower edge: when it was sent, and a tip.
    static void measureBottom(const ChatRecord& data, const chatSkinRead::BubbleCfg& skin, const std::optional<std::string>& bottomTextTip,
                              ChatMeasures& measures);
    /// The bubble around a content of that size and the lines that were measured.
    static void measureBubble(const ChatRecordRef& data, engine::Size contentSize, ChatMeasures& measures,
                              std::optional<gChatContentAlign> align = {});
    /// Whether they were made for the look that the row has now.
    static bool isMeasured(const ChatRecord& data);

private:
    /// Made when a record first needs it.
    void showLine(engine::Ref<engine::Text>& line, const ChatMeasures::Layout& words, engine::Vec2 at);

    ChatRecordRef data_;
    chatBubbleNode& bubble_;
    engine::Ref<engine::Text> topText_, bottomText_, bottomTextTip_;
};
