#pragma once
#include "screens/chat/rows/chatContentNode.h"

/// A red packet or drop box with its words. One that holds nothing for the player any more is faded.
class chatRedPacketNode : public chatContentNode {
public:
    chatRedPacketNode();
    static engine::Size measureSize(const ChatRecordRef& data);

private:
    void measure(const ChatRecordRef& data) const override { measureSize(data); }
    void showContent(const ChatRecord& data) override;
    void fade(bool isOver);

    engine::Sprite& icon_;
    engine::Text& text_;
};
