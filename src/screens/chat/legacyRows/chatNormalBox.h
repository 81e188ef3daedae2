#pragma once
#include "screens/chat/legacyRows/chatMessageBox.h"

class playerChatContent;

/// A message in words, a share, a red packet or a voice clip.
class chatNormalBox : public chatMessageBox {
public:
    chatNormalBox();
    void initWithData(const ChatRecordRef& record, engine::Size labelSize = {}) override;
    engine::Size getLabelSize() const override;
    void updateNetStatus() override;
    void updatePlayStatus() override;
    void updateReadStatus() override;

private:
    explicit chatNormalBox(engine::Ref<playerChatContent> content);
    void onAvatar() override;
    void onBubble() override;
    void onClip();
    float marksBelow() const;

    playerChatContent& content_;
    engine::Sprite& imgUnRead_;
    RoyalTitles crown_;  // that the head wears
};
