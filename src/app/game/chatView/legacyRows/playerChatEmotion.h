#pragma once
#include "app/game/chatView/legacyRows/royalLooks.h"

/// The bubble of an emoticon in an earlier row. The node is as large as the bubble.
class playerChatEmotion : public engine::Node {
public:
    playerChatEmotion();
    void initWithData(const ChatRecord& record);
    bool getIsTouchPointInPlayer(engine::Vec2 world) const { return imgBg_.contains(world); }

private:
    void place(const ChatRecord& record, Bubble bubble);

    engine::Image &imgBg_, &imgEmotion_;
    engine::Text &textInfo_, &label_share_1_;
    RoyalCap cap_{*this, 15, 10};
};
