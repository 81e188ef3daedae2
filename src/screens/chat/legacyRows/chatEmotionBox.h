/*
 * The box for a message that is one emoticon; chatMessageBox gives it the head, the name, the
 * status sign and the sorting of taps.
 */
#pragma once
#include "screens/chat/legacyRows/chatMessageBox.h"

class playerChatEmotion;

/// An emoticon.
class chatEmotionBox : public chatMessageBox {
public:
    chatEmotionBox();
    void initWithData(const ChatRecordRef& record, engine::Size labelSize = {}) override;
    void updateNetStatus() override;

private:
    // Lets the public constructor create the emoticon once and share it between the base class and
    // emotion_.
    explicit chatEmotionBox(engine::Ref<playerChatEmotion> emotion);
    void onAvatar() override;
    void onBubble() override;

    playerChatEmotion& emotion_;
};
