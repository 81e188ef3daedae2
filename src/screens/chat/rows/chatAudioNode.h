#pragma once
#include "engine/action/action.h"
#include "screens/chat/rows/chatContentNode.h"

/// A voice clip in a bubble: the longer it lasts, the wider it is.
class chatAudioNode : public chatContentNode {
public:
    chatAudioNode();
    static engine::Size measureSize(const ChatRecordRef& data);
    void setPlayStatus(int status);  // gPlayStatus
    static engine::Action speakerTalks();

private:
    void measure(const ChatRecordRef& data) const override { measureSize(data); }
    void showContent(const ChatRecord& data) override;

    engine::Sprite& icon_;
    engine::Text& length_;
};
