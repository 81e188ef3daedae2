#pragma once
#include "screens/chat/legacyRows/royalLooks.h"

/// The bubble of an emoticon in an earlier row.
class playerChatEmotion : public playerBubble {
public:
    playerChatEmotion();
    void initWithData(const ChatRecord& record);

private:
    void place(const ChatRecord& record, Bubble bubble);

    engine::Image& imgEmotion_;
    engine::Text &textInfo_, &label_share_1_;
    RoyalCap cap_{*this, 15, 10};
};
