#pragma once
#include "app/game/baseView.h"

/// What chats stand on: the sky over the oasis with its turning stars, darker in the night look.
class commonChatBg : public baseView {
public:
    explicit commonChatBg(engine::Body body = "commonChatBg");
    void onMessageListener() override;
    void updateTheme();

private:
    void fitToScreen() override;
    void starShine();

    engine::Node& night_ = child("Node_night");
};
