/*
 * Holds the measures and pictures of the bubble kinds, fits a row's background to them, and adds a
 * king's cap and tail. Callers must set the picture's frame and the part's size first: shapeBubble
 * reads the frame's height, and RoyalCap::show reads the part's size.
 */
#include "screens/chat/legacyRows/royalLooks.h"

#include "engine/texture/texture.h"

const BubbleLook& lookOf(Bubble bubble) {
    constexpr engine::Colour grey{177, 177, 177}, brown{115, 45, 5};
    // The entries stand in the order of the enum, whose value is their index.
    static constexpr BubbleLook looks[] = {
        {34, 10, 14, 10, 0, {45, 42, 1, 6}, {45, 42, 1, 6}, grey},
        {34, 10, 14, 10, 75, {42, 40, 12, 10}, {42, 40, 12, 10}, grey},
        {50, 35, 40, 15, 110, {65, 88, 6, 19}, {88, 88, 6, 19}, brown},
        {50, 35, 40, 30, 145, {72, 76, 41, 6}, {92, 76, 41, 6}, brown},
    };
    return looks[size_t(bubble)];
}

std::string_view pictureOf(Bubble bubble, bool isOwn, int align) {
    const bool isLeft = align == 0;
    // Whose message it is matters for the plain bubble alone, and the king's picture serves both
    // sides.
    switch (bubble) {
        case Bubble::King:
            return "frame_chat_king_base_01.png";
        case Bubble::Legend:
            return isLeft ? "frame_talk_legendaryKing_02.png" : "frame_talk_legendaryKing_01.png";
        case Bubble::Hegemon:
            return isLeft ? "frame_talk_hegemon_flip.png" : "frame_talk_hegemon.png";
        default:
            if (isOwn) return isLeft ? "frame_chat_dialogue_03.png" : "frame_chat_dialogue_03_2.png";
            return isLeft ? "frame_chat_dialogue_02.png" : "frame_chat_dialogue_02_2.png";
    }
}

void shapeBubble(engine::Image& picture, Bubble bubble, int align, engine::Size part, float lift) {
    constexpr float away = 10;
    const bool isRoyal = bubble != Bubble::Plain;
    engine::Rect middle = align == 0 ? lookOf(bubble).left : lookOf(bubble).right;
    // The table measures from the top, the slice from the bottom: in a frame 100 high, y = 42 with
    // a height of 6 becomes 100 - 42 - 6 = 52.
    middle.y = engine::frameSize(picture.frame()).h - middle.y - middle.h;
    picture.setNineSlice(middle);
    picture.setSize({part.w, part.h + (isRoyal ? lift : 0)});
    // The picture is anchored at the middle of its foot. A royal one on a part 300 wide, with the
    // portrait on the left, is centred at 160 and covers 10 to 310.
    picture.setPosition({part.w / 2 + (!isRoyal ? 0 : align == 0 ? away : -away), 0});
}

void RoyalCap::show(int align) {
    constexpr float scale = 0.6f, tilt = 45, capInset = 8, tailInset = 10, tailBelow = 22;
    if (!cap_) {
        cap_ = &part_.add(engine::create<engine::Image>(), 1);
        cap_->setNatural(true);
        cap_->setAnchor({0.5f, 0});
        cap_->setFrame("icon_chat_king_01.png");
        tail_ = &part_.add(engine::create<engine::Image>(), tailZ_);
        tail_->setNatural(true);
        tail_->setAnchor({0.5f, 1});
        tail_->setFrame("frame_chat_king_arrow_01.png");
    }
    cap_->setVisible(true);
    tail_->setVisible(true);
    cap_->setScale(scale);
    if (align != 0 && align != 1) return;
    const engine::Size size = part_.size();
    const bool isLeft = align == 0;
    // For a part of 300 by 75 with below_ at 12 and the portrait on the left, the cap goes to
    // (292, 63) and the tail to (10, 53).
    cap_->setPosition({isLeft ? size.w - capInset : capInset, size.h - below_});
    cap_->setRotation(isLeft ? tilt : -tilt);
    tail_->setPosition({isLeft ? tailInset : size.w - tailInset, size.h - tailBelow});
    tail_->setFlip(isLeft, false);
}

void RoyalCap::hide() {
    if (!cap_) return;
    cap_->setVisible(false);
    tail_->setVisible(false);
}
