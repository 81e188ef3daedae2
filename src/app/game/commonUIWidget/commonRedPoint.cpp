/*
 * Shows a count on a badge: 0 hides it, a positive count is written out, a negative one leaves a
 * bare dot.
 */
#include "app/game/commonUIWidget/commonRedPoint.h"

#include "app/common/nodes/labels.h"
#include "app/common/text/format.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(commonRedPoint)

commonRedPoint::commonRedPoint(engine::Body body) : baseView(furnished(std::move(body), "commonRedPoint")) { updateRedPoint(0); }

void commonRedPoint::updateRedPoint(int64_t count) {
    constexpr float round = 24, dot = 18, besides = 12;
    node().setVisible(count != 0);
    number_.setText(count > 0 ? VeskDConvertNum(count) : "");
    plate_.setFrame(count > 0 ? "badge_red" : "dot_red");
    // Measured after the text is set. A text 8 wide keeps the round 24, one 30 wide gives 42.
    plate_.setSize(count > 0 ? engine::Size{std::max(round, VeskDGetTextLen(number_) + besides), round} : engine::Size{dot, dot});
}
