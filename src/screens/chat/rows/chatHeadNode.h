#pragma once
#include "engine/widget/widgets.h"
#include "screens/chat/rows/chatBaseNode.h"

/// A sender's portrait with its frame, what he wears on it, and his rank in the alliance. A tap opens his profile. The wardrobe shows one
/// by itself.
class chatHeadNode : public chatBaseNode {
public:
    chatHeadNode();
    void reset() override;
    void init(const ChatRecordRef& data) override;
    static engine::Size measureSize(const ChatRecordRef& data);
    /// How far a head wear stands out above the portrait's square.
    static float addedHeight(const ChatRecord& data);
    float addedH() const { return addedH_; }
    void setBtnTouchEnabled(bool enabled);
    engine::Image& imgPlayer() const { return picture_; }

private:
    void initHead();
    void initAvatarFrame();
    void initHeadWear();
    void checkAndCreateALV();
    void initFlag();
    void btnPlayerEvent();

    ChatRecordRef data_;
    float addedH_ = 0;
    engine::Image &backing_, &picture_;
    engine::Sprite& avatarFrame_;
    engine::Node& button_;
    engine::Ref<engine::Sprite> headWear_, rankIcon_;
    engine::Ref<engine::Image> rankFrame_;
    engine::Ref<engine::Node> flag_;
};
