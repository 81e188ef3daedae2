/*
 * Switches a badge between hidden, a plain dot and a number, and widens its plate for long
 * numbers. badgeSize holds the rule for the width, which widenBadge applies to badges outside this
 * class.
 */
#include "ui/widgets/commonRedPoint.h"

#include "base/text/format.h"
#include "ui/nodes/labels.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonRedPoint)

static engine::Size badgeSize(const engine::Text& number, float height) {
    // At height 24 a number 8 wide stays at 24, since 8 + 12 is less; one 20 wide gives 32.
    constexpr float besides = 12;
    return {std::max(height, VeskDGetTextLen(number) + besides), height};
}

commonRedPoint::commonRedPoint(engine::Body body) : baseView(furnished(std::move(body), "commonRedPoint")) { updateRedPoint(0); }

void commonRedPoint::updateRedPoint(int64_t count) {
    constexpr float height = 24, dot = 18;
    node().setVisible(count != 0);
    // The text goes in before badgeSize measures it below. Any negative count leaves it empty and
    // gives the dot.
    number_.setText(count > 0 ? VeskDConvertNum(count) : "");
    plate_.setFrame(count > 0 ? "badge_red" : "dot_red");
    plate_.setSize(count > 0 ? badgeSize(number_, height) : engine::Size{dot, dot});
}

void widenBadge(engine::Node& badge, engine::Text& number) {
    badge.setSize(badgeSize(number, badge.size().h));
    number.setPosition({badge.size().w / 2, badge.size().h / 2});
}
