#pragma once
#include "screens/chat/rows/chatContentNode.h"

/// Words in a bubble, with links and small pictures among them.
class chatTextNode : public chatContentNode {
public:
    static constexpr float maxWidth = 300;

    chatTextNode();
    static engine::Size measureSize(const ChatRecordRef& data);
    /// Breaks the lines earlier. For records that weren't measured yet.
    void setMaxtextw(float width) { maxTextw_ = std::min(width, maxWidth); }
    void enableCache(bool on);  // small pictures among the words are used again; on by itself
    /// Hears a tap on the words, before the bubble does.
    void setRichHandle(engine::Fn<engine::Text&, engine::Touch&> tapped) { richHandle_ = std::move(tapped); }

private:
    void measure(const ChatRecordRef& data) const override { measureWords(data, maxTextw_); }
    void showContent(const ChatRecord& data) override;
    static void measureWords(const ChatRecordRef& data, float width);

    float maxTextw_ = maxWidth;
    engine::Text& text_;
    engine::Fn<engine::Text&, engine::Touch&> richHandle_;
};
