#pragma once
#include "app/game/chatView/chatNodes/chatContentNode.h"

/// A red packet or drop box with its words. What the player has claimed is faded.
class chatRedPacketNode : public chatContentNode {
public:
    chatRedPacketNode();
    static engine::Size measureSize(const ChatRecordRef& data);
    static bool getIsClaimed(const ChatRecord& data);

private:
    void measure(const ChatRecordRef& data) const override { measureSize(data); }
    void showContent(const ChatRecord& data) override;
    void setIsClaimed(bool claimed);

    engine::Sprite& icon_;
    engine::Text& text_;
};
