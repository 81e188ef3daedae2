/*
 * Keeps the plate and the heading of a pop-up in line with its size. The constructor applies the
 * layout's own size once and starts without a heading.
 */
#include "app/game/commonUIWidget/commonPopBox.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(commonPopBox)

commonPopBox::commonPopBox(engine::Body body) : baseView(furnished(std::move(body), "commonPopBox")) {
    setSize(node().size());
    hideTitle();
}

void commonPopBox::setTitleName(std::string_view text, std::optional<engine::Colour> colour) {
    title_.setText(text);
    if (colour) title_.setColour(*colour);
    // An empty text hides the whole heading, not only its letters.
    heading_.setVisible(!text.empty());
}
void commonPopBox::showTitle(std::string_view text) { setTitleName(text); }
void commonPopBox::hideTitle() { heading_.setVisible(false); }
void commonPopBox::setTitleBg(std::string_view frame) { headingPlate_.setFrame(frame); }
engine::Size commonPopBox::getSize() const { return node().size(); }

void commonPopBox::setSize(engine::Size size) {
    node().setSize(size);
    plate_.setSize(size);
    // Covers the box whatever the anchor: at 0.5, 0.5 a size of 400 by 300 gives 200, 150.
    plate_.setPosition(plate_.anchor() * engine::Vec2(size.w, size.h));
    heading_.setPosition({size.w / 2, size.h});
}
