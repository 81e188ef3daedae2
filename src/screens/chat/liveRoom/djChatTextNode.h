#pragma once
#include "engine/input/touch.h"
#include "screens/chat/rows/chatBaseNode.h"

/// A line of the live room: a block of text, in which its sender stands too. A tap follows a link, or opens the menu.
class djChatTextNode : public chatBaseNode, public ChatRow {
public:
    djChatTextNode();
    static engine::Size measureSize(const ChatRecordRef& data);
    void init(const ChatRecordRef& data) override;
    void onOutOfView() override { bind(nullptr); }
    void reInit(bool ignoreUpdateScroll = false) override;
    void onThemeUpdate() override;
    void onNotifyFileDownloaded(const std::string&, int) override {}

    void setMaxtextw(float width) { maxTextw_ = width; }  // breaks the lines earlier, for records that weren't measured yet
    void enableCache(bool on);                            // badges are used again; on by itself
    void setRichHandle(engine::Fn<engine::Text&, engine::Touch&> tapped) { richHandle_ = std::move(tapped); }  // hears each tap too
    const engine::Fn<engine::Text&, engine::Touch&>& getRichHandle() const { return richHandle_; }

private:
    static void measure(const ChatRecordRef& data, float width);
    void tapped(engine::Touch& touch);
    void openMenu();

    float maxTextw_;
    engine::Text& text_;
    engine::Fn<engine::Text&, engine::Touch&> richHandle_;
};
