#pragma once
#include "screens/chat/rows/chatVipNode.h"

/// Who sent a message, after the marks of game masters and VIPs.
class chatNameNode : public chatBaseNode {
public:
    chatNameNode();
    void reset() override;
    void init(const ChatRecordRef& data) override;
    void onThemeUpdate() override;
    static engine::Size measureSize(const ChatRecordRef& data);

private:
    engine::Node& showGM();
    engine::Node& showVip();
    void hideVip();

    ChatRecordRef data_;
    engine::Text& text_;
    engine::Ref<engine::Sprite> gm_;
    engine::Ref<chatBaseNode> vip_;
    int vipLv_ = 0;
};
