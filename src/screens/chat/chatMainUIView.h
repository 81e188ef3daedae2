#pragma once
#include "base/constants/chatTypeDef.h"
#include "engine/input/phase.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class chatMainUIViewBox;

/// The chat on the main screen: the newest line of a channel. A swipe turns to the next channel, a tap opens the chat.
class chatMainUIView : public baseView {
public:
    explicit chatMainUIView(engine::Body body = "chatMainUIView");
    void onMessageListener() override;
    void initWithData();
    void MoveToChannel(int targetChannel, bool bAnimate = true);

private:
    void OnChatClick(const engine::Touch& finger, engine::Phase phase);
    void openChat();
    void changeToChannel(int chatChannel);
    void udpateImgState();
    void initStyle();
    void upateDJInfo();
    void updatePersonalRedIcon();
    chatMainUIViewBox& shownBox();

    int curChannel_ = gChatChannel::KINGDOM;
    int swipe_ = 0;  // of the running touch: 1 to the right, -1 to the left
    engine::Node& boxes_ = child("Node_boxes");
    const engine::Vec2 firstPlace_ = boxes_.position();
    engine::Image& current_ = child<engine::Image>("img_chat_current");
    engine::Image& icon_ = child<engine::Image>("img_chat");
    engine::Node& redPoint_ = child("Sprite_redPoint");
};
