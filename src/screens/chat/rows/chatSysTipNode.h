#pragma once
#include "engine/widget/widgets.h"
#include "screens/chat/rows/chatBaseNode.h"

/// A short notice between the messages: who joined a room, what was done in it.
class chatSysTipNode : public chatBaseNode {
public:
    chatSysTipNode();
    void init(const ChatRecordRef& data) override;
    static engine::Size measureSize(const ChatRecordRef& data);

private:
    engine::Image& plate_;
    engine::Text& text_;
};
