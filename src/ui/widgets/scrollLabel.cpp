#include "ui/widgets/scrollLabel.h"

#include "engine/action/action.h"
#include "ui/nodes/mirroring.h"

scrollLabel::scrollLabel(engine::Body text)
    : baseView(std::move(text)), text_(dynamic_cast<engine::Text&>(node())), home_(text_.position().x) {
    text_.setFit(engine::Fit::Natural, {});
}

void scrollLabel::setPlace(float width, float speed) {
    width_ = width;
    speed_ = speed;
    beginScroll();
}

void scrollLabel::setString(std::string_view text) {
    text_.setText(text);
    beginScroll();
}

void scrollLabel::setScrollType(Type type) {
    if (std::exchange(type_, type) != type) beginScroll();
}

void scrollLabel::beginScroll() {
    text_.stopActions();
    text_.setPosition({home_, text_.position().y});  // a longer text may have slid away from there
    const float more = text_.size().w - width_;
    if (more <= 0 || type_ == scrollTypeRepeat) return;
    // Where reading starts is shown first.
    const engine::Align align = text_.style().align;
    const bool fromRight = align == engine::Align::Right || (align != engine::Align::Left && VeskDFIsRA());
    const engine::Vec2 start{home_ + (fromRight ? -1.f : 1.f) * more * text_.anchor().x, text_.position().y};
    const engine::Vec2 way{fromRight ? more : -more, 0};
    const float seconds = more / speed_;
    text_.setPosition(start);
    if (type_ == scrollTypeRepeatReset) text_.run(engine::forever(engine::sequence({engine::place(start), engine::moveBy(seconds, way)})));
    else
        text_.run(engine::forever(
            engine::sequence({engine::delay(1), engine::moveBy(seconds, way), engine::delay(1), engine::moveBy(seconds, -way)})));
}

scrollLabel& VeskDCreateScrollLabel(engine::Text& label, float width, float speed) {
    scrollLabel& marquee = label.attach<scrollLabel>();
    marquee.setPlace(width, speed);
    return marquee;
}
