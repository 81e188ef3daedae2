/*
 * Keeps the parts of a pop-up's frame in step with its size. setSize moves the plate, the heading
 * and a visible card, but the heading's width is worked out in setTitleName alone, so a title set
 * before a resize keeps its old width.
 */
#include "ui/widgets/commonPopBox.h"

#include "engine/object/bounded.h"
#include "ui/nodes/labels.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonPopBox)

commonPopBox::commonPopBox(engine::Body body) : baseView(furnished(std::move(body), "commonPopBox")) {
    setSize(node().size());
    hideTitle();
}

/// The heading's plate is as wide as its text needs, within the frame.
void commonPopBox::setTitleName(std::string_view text, std::optional<engine::Colour> colour) {
    constexpr float ends = 88, narrowest = 240, besides = 110;
    title_.setText(text);
    if (colour) title_.setColour(*colour);
    heading_.setVisible(!text.empty());
    // In a frame 380 wide the limit is 270: a text 200 wide asks for 288, gets 270, and the title
    // is left 270 - 88 + 8 = 190.
    const float width = engine::bounded(VeskDGetTextLen(title_) + ends, narrowest, getSize().w - besides);
    headingPlate_.setSize({width, headingPlate_.size().h});
    title_.setSize({width - ends + 8, title_.size().h});
}

void commonPopBox::setSize(engine::Size size) {
    node().setSize(size);
    plate_.setSize(size);
    // Keeps the plate's lower left corner at the frame's origin, whatever its anchor.
    plate_.setPosition(plate_.anchor() * engine::Vec2(size.w, size.h));
    heading_.setPosition({size.w / 2, size.h});
    // The card's y is the foot that showCard was given, so it survives the resize.
    if (card_.visible()) showCard(card_.position().y);
}

void commonPopBox::showCard(float foot) {
    card_.setVisible(true);
    card_.setAnchor({0, 0});
    card_.setPosition({cardSide, foot});
    card_.setSize({getSize().w - 2 * cardSide, getSize().h - cardTop - foot});
}
