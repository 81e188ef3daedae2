#pragma once
#include "engine/widget/widgets.h"
#include "screens/chat/rows/chatBaseNode.h"

namespace chatSkinRead {
struct BubbleCfg;
}

/// What a bubble is to hold: a content, and perhaps lines above and below it.
struct ChatBubbleParts {
    engine::Size contentSize;
    std::optional<engine::Size> bottomSize, bottomTipSize, topSize;  // the tip stands at the far end of the bottom line
    float bottomSepw = 10;                                           // between the two
    float topsepw = 10;                                              // how far the line above is raised
    std::optional<gChatContentAlign> contentAlign;                   // else where reading begins
};

/// How large the bubble is then, and where all that stands: lower left corners, in the bubble's space.
struct ChatBubblePlan {
    int64_t showBubbleId = 0;
    engine::Size size, background, contentSize, bottomSize, bottomTipSize;
    engine::Vec2 backgroundPos{0}, contentPos{0}, bottomPos{0}, bottomTipPos{0}, topPos{0};
};

/// The bubble behind the content of a row, with its ornaments. It points to the portrait, wherever that stands.
class chatBubbleNode : public chatBaseNode {
public:
    chatBubbleNode();
    /// The look of the bubble that is drawn for the record now, which its showBubbleId notes.
    static const chatSkinRead::BubbleCfg& chooseSkin(const ChatRecordRef& data);
    /// For that bubble, without a node.
    static ChatBubblePlan measureSize(const ChatRecordRef& data, const ChatBubbleParts& parts);
    /// As its measures say, which the content has made.
    void init(const ChatRecordRef& data) override;

    void setClickHandle(engine::Fn<engine::Touch&> clicked) { click_ = std::move(clicked); }
    /// Without it a long press is a click.
    void setLongClickHandle(engine::Fn<engine::Touch&> pressed) { longClick_ = std::move(pressed); }

    /// Where a menu points to, and on which side of that it opens.
    struct MenuPlace {
        engine::Vec2 worldPos{0};
        gMenuAlignVType alignv = gMenuAlignVType::top;
    };
    MenuPlace getMenuWorldPos() const;

private:
    void showWidgets(const ChatRecord& data);

    engine::Image& background_;
    engine::Node& widgets_;
    double pressedAt_ = 0;
    engine::Fn<engine::Touch&> click_, longClick_;
};
