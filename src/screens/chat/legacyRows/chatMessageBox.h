#pragma once
#include "screens/chat/legacyRows/playerAvatarBox.h"

class chatStatusNode;
class playerNameBox;

/// A message of an earlier row: the sender's head at the side, his name and the bubble beside it, and a sign of how the message is doing.
class chatMessageBox : public engine::Node {
public:
    virtual void initWithData(const ChatRecordRef& record, engine::Size labelSize = {}) = 0;
    virtual engine::Size getLabelSize() const { return {}; }
    virtual void updateNetStatus() = 0;
    virtual void updatePlayStatus() {}
    virtual void updateReadStatus() {}

    static constexpr float rowWidth = 600;

protected:
    explicit chatMessageBox(engine::Ref<playerBubble> bubble);
    void keep(const ChatRecordRef& record) { itemData_ = record; }
    const ChatRecordRef& data() const { return itemData_; }
    void showName();
    /// A crowned head needs room above it.
    void layOut(bool isCrowned);
    /// Beside the bubble, its middle so far below the row's top.
    engine::Vec2 besideBubble(float away, float below) const;
    void showStatus(int netStatus, engine::Vec2 at);  // gChatNetStatus

    virtual void onAvatar() = 0;
    virtual void onBubble() = 0;
    void showMenu();
    bool isOwn() const;

    playerAvatarBox& avatar_;

private:
    void tapped(engine::Vec2 world);

    ChatRecordRef itemData_;
    engine::Node& ChatPanel_;
    playerBubble& bubble_;
    playerNameBox& name_;
    chatStatusNode& status_;
};
