#pragma once
#include "base/records/chat.h"
#include "ui/basePanel.h"

class chatScrollView;

/// The red packets and drop boxes of a channel alone.
class chatRedPacketView : public basePanel {
public:
    chatRedPacketView();
    void open(const engine::Value& record) override;  // chatChannel
    void init(const ChatPlace& place);
    void onMessageListener() override;
    void onExitPanel() override;

private:
    void seekWaiting();
    void fitToScreen() override;

    ChatPlace place_;
    int64_t waiting_ = 0;  // the message for which he has come, until it stands there
    chatScrollView& list_ = widget<chatScrollView>("CCS_chatScrollView_node");
};
