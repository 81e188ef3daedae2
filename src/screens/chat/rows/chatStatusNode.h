#pragma once
#include "engine/object/fn.h"
#include "screens/chat/rows/chatBaseNode.h"

/// The sign beside a message: it is on its way, failed, is being translated, or wasn't heard yet. A tap on a failure tries again.
class chatStatusNode : public chatBaseNode {
public:
    chatStatusNode();
    void init(const ChatRecordRef& data) override;
    static engine::Size measureSize(const ChatRecordRef&) { return {65, 65}; }
    void setNetStaus(int netStatus);     // gChatNetStatus
    void setReadStatus(int readStatus);  // gChatReadStatus
    void setHandle(engine::Fn<> tapped) { handle_ = std::move(tapped); }

private:
    int direction_ = gChatDirection::right;
    engine::Sprite &icon_, &dot_;
    engine::Node& button_;
    engine::Fn<> handle_;
};
