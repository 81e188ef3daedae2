#pragma once
#include "screens/chat/rows/chatBaseNode.h"

/// The row before the first message of a day.
class chatDateNode : public chatBaseNode {
public:
    chatDateNode();
    void init(const ChatRecordRef& data) override;
    static engine::Size measureSize(const ChatRecordRef&) { return {600, 90}; }

private:
    engine::Ref<engine::Text> text_;
};
