/*
 * Plans and draws the bubble behind a row's content, and tells clicks on it from long presses.
 * chooseSkin() has to come first, as it notes in the record which bubble is shown; measureSize()
 * then works out sizes and places from that skin, and init() draws from the plan once it is in the
 * record's measures. Skins describe a bubble that points to the right, and the code mirrors them
 * for the left.
 */
#include "screens/chat/rows/chatBubbleNode.h"

#include "base/calendar.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/texture/texture.h"
#include "screens/chat/rows/chatMeasures.h"
#include "state/chat/chatSkinRead.h"
#include "ui/chat/chatFunctions.h"

using engine::Size, engine::Vec2;

static constexpr Size leastBackground{220, 112};

chatBubbleNode::chatBubbleNode() : background_(add(engine::create<engine::Image>())), widgets_(add(engine::create<engine::Node>())) {
    constexpr double longPress = 0.3;
    engine::observeTouch(background_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) pressedAt_ = VeskDGetCurrentTime();
    });
    engine::onTap(background_, [this](engine::Touch& touch) {
        // With both handlers set, 0.2 seconds is a click and 0.5 a long press. The time is judged
        // when the tap is reported, so holding alone triggers nothing.
        const bool isLong = VeskDGetCurrentTime() - pressedAt_ > longPress;
        (isLong && longClick_ ? longClick_ : click_)(touch);
    });
    engine::setTouch(background_, engine::Touch::Pass);
}

/// A bubble that the tables don't know shows its words on nothing.
static const chatSkinRead::BubbleCfg& skinOf(const ChatRecord& data) {
    static const chatSkinRead::BubbleCfg plain{.fontcolor_rgb = {65, 35, 15}, .bottomcolor_rgb = {125, 125, 125}};
    const auto* skin = chatSkinRead::getBubbleCfg(data.showBubbleId);
    return skin ? *skin : plain;
}

const chatSkinRead::BubbleCfg& chatBubbleNode::chooseSkin(const ChatRecordRef& data) {
    const bool asItIs = data->preview && data->preview->noCheckShowBubbleId;
    data->showBubbleId = asItIs ? data->bubbleId : chatFunctions::getShowBubbleId(data, true);
    return skinOf(*data);
}

ChatBubblePlan chatBubbleNode::measureSize(const ChatRecordRef& data, const ChatBubbleParts& parts) {
    const chatSkinRead::BubbleCfg& skin = skinOf(*data);
    const auto& [margin, padding, bottomPadding] = std::tie(skin.margin, skin.padding, skin.bottompadding);
    const Size content = parts.contentSize, none;
    const Size bottom = parts.bottomSize.value_or(none), tip = parts.bottomTipSize.value_or(none), top = parts.topSize.value_or(none);

    float width = content.w + padding.left + padding.right;
    // A bottom line replaces the lower padding by its own. Paddings of 20 around a content of 40
    // make 80; with a bottom line of 20, padded by 5 and 10, it is 20 + 40 + 5 + 20 + 10 = 95.
    float height =
        padding.top + content.h + top.h + (parts.bottomSize ? bottomPadding.top + bottom.h + bottomPadding.bottom : padding.bottom);
    if (parts.bottomSize) {
        const float tipRoom = parts.bottomTipSize ? tip.w + parts.bottomSepw : 0;
        width = std::max(width, bottomPadding.left + bottom.w + tipRoom + bottomPadding.right);
    }
    ChatBubblePlan plan{.showBubbleId = data->showBubbleId, .contentSize = content, .bottomSize = bottom, .bottomTipSize = tip};
    // A height of 95 is raised to 112 here. The margins are added afterwards, so they lie outside
    // the picture.
    plan.background = {std::max(width, leastBackground.w), std::max(height, leastBackground.h)};
    plan.size = {plan.background.w + margin.left + margin.right, plan.background.h + margin.top + margin.bottom};

    // All sides are those of a bubble that points to the right; the other one is its mirror image.
    const bool isRight = data->direction == gChatDirection::right;
    // In a bubble 260 wide with a left margin of 10, a background of 220 begins at 10, or at 260 -
    // 10 - 220 = 30 when mirrored.
    const auto across = [&](float fromLeft, float wide) { return isRight ? fromLeft : plan.size.w - fromLeft - wide; };
    plan.backgroundPos = {across(margin.left, plan.background.w), margin.bottom};
    const float left = plan.backgroundPos.x, right = left + plan.background.w;
    const float inset = isRight ? padding.left : padding.right, farInset = isRight ? padding.right : padding.left;
    const auto align = parts.contentAlign.value_or(isRA(*data) ? gChatContentAlign::right : gChatContentAlign::left);
    // A content of 100 with paddings of 30 and 20 in a background of 220 leaves 70, so it moves by
    // 0, 35 or 70 for left, centre or right.
    const float spare = plan.background.w - inset - farInset - content.w;
    const float share = align == gChatContentAlign::left ? 0 : align == gChatContentAlign::right ? 1 : 0.5f;
    plan.contentPos = {left + inset + spare * share, plan.size.h - margin.top - padding.top - top.h - content.h};

    const float bottomY = margin.bottom + bottomPadding.bottom;
    // Bottom and top lines start at the skin's left side. In a mirrored bubble that is the right
    // edge, so their own width is taken off there.
    const auto begins = [&](float wide) { return isRight ? left + bottomPadding.left : right - bottomPadding.left - wide; };
    plan.bottomPos = {begins(bottom.w), bottomY};
    plan.bottomTipPos = {isRight ? right - bottomPadding.right - tip.w : left + bottomPadding.right, bottomY};
    plan.topPos = {begins(top.w), plan.contentPos.y + content.h + parts.topsepw};
    return plan;
}

void chatBubbleNode::init(const ChatRecordRef& data) {
    const ChatBubblePlan& plan = data->measures->bubble;
    const bool isRight = data->direction == gChatDirection::right;
    setSize(plan.size);
    if (const auto* skin = chatSkinRead::getBubbleCfg(plan.showBubbleId)) {
        const bool ownLeft = !isRight && !skin->leftbg.empty();
        background_.setFrame(ownLeft ? skin->leftbg : skin->rightbg);
        background_.setFlip(!isRight && !ownLeft, false);
        engine::Rect caps = skin->capinsets;
        // The insets belong to the right picture. In a left one 100 wide, x 30 and width 20 become
        // 100 - 30 - 20 = 50.
        if (ownLeft) caps.x = engine::frameSize(skin->leftbg).w - caps.x - caps.w;
        background_.setNineSlice(caps);
    }
    background_.setSize(plan.background);
    // The plan gives lower left corners, but the image is placed by its centre.
    background_.setPosition(plan.backgroundPos + Vec2(plan.background.w, plan.background.h) / 2.f);
    showWidgets(*data);
    const auto part = [](Vec2 at, Size size, engine::Colour colour) { return Outline{{at.x, at.y, size.w, size.h}, colour}; };
    outline(*data, {part(plan.backgroundPos, plan.background, {255, 255, 0}), part(plan.contentPos, plan.contentSize, {0, 255, 0}),
                    part(plan.bottomPos, plan.bottomSize, {0, 0, 255}), part(plan.bottomTipPos, plan.bottomTipSize, {0, 255, 255})});
}

/// The last record's ornaments go, so that only this bubble's show.
void chatBubbleNode::showWidgets(const ChatRecord& data) {
    widgets_.removeChildren();
    const auto* skin = chatSkinRead::getBubbleCfg(data.showBubbleId);
    if (!skin) return;
    const bool isRight = data.direction == gChatDirection::right;
    for (const int64_t id : skin->widgets) {
        const auto* widget = chatSkinRead::getBubbleWidget(skin->id, id);
        // An unknown id or type is passed over, and the other ornaments still show.
        if (!widget) continue;
        const bool moves = widget->widgettype == "Animation";
        if (!moves && widget->widgettype != "Sprite") continue;
        const bool ownLeft = !isRight && !widget->leftbg.empty();
        const std::string& picture = ownLeft ? widget->leftbg : widget->rightbg;
        engine::Sprite& sprite = widgets_.add(engine::create<engine::Sprite>());
        if (moves) sprite.run(engine::forever(engine::animate(picture, widget->param.astart, widget->param.aend)));
        else sprite.setFrame(picture);
        const auto& [left, right, top, bottom] = widget->padding;
        // Zero counts as not given, and left wins over right as top does over bottom. In a node
        // 260 wide, a right of 40 gives 220, mirrored to 40. init() has to set the size before
        // this, or the last bubble's width would be used.
        const float x = left != 0 ? left : right != 0 ? size().w - right : 0;
        sprite.setPosition({isRight ? x : size().w - x, top != 0 ? size().h - top : bottom});
        sprite.setFlip(!isRight && !ownLeft, false);
        sprite.setScale(widget->param.scale);
    }
}

chatBubbleNode::MenuPlace chatBubbleNode::getMenuWorldPos() const {
    constexpr float inside = 10;
    const Size size = background_.size();
    const Vec2 below = background_.toWorld({size.w / 2, inside});
    // World y grows upwards. On a screen 1000 high, a point at 600 opens the menu below the
    // bubble, and one at 500 or less opens it above, towards the larger part of the screen.
    if (below.y > engine::screenSize().h / 2) return {below, gMenuAlignVType::bottom};
    return {background_.toWorld({size.w / 2, size.h - inside}), gMenuAlignVType::top};
}
