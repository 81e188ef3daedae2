#pragma once
#include "screens/chat/rows/chatContentNode.h"

/// An emoticon in a bubble. A moving one shows an hourglass until its pictures have come.
class chatEmoticonNode : public chatContentNode {
public:
    chatEmoticonNode();
    static engine::Size measureSize(const ChatRecordRef& data);

private:
    void measure(const ChatRecordRef& data) const override { measureSize(data); }
    void showContent(const ChatRecord& data) override;

    engine::Image& image_;
    engine::Sprite& moving_;
};
