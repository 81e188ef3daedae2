/*
 * Lets the player choose a range of whole numbers with two handles on a bar. Positions are
 * measured from the middle of the bar; placeOf() and valueAt() translate between them and values,
 * and both turn the scale round when VeskDFIsRA() is true. While a handle is dragged it moves
 * freely, and on release it snaps to the nearest value. Touches report the range through chosen_;
 * init() and setValueQuarter() only place the handles.
 */
#include "app/game/commonUIWidget/commonDoubleArrSlider.h"

#include "app/common/mirroring.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(commonDoubleArrSlider)

static constexpr float thickness = 18, reach = 24, decisive = 5;

commonDoubleArrSlider::commonDoubleArrSlider(engine::Body body) : baseView(furnished(std::move(body), "commonDoubleArrSlider")) {
    engine::onTouch(panel_, [this](engine::Touch& touch, engine::Phase phase) { return touched(touch, phase); });
    init(length_, 1, 5);
}

void commonDoubleArrSlider::init(float length, int min, int max, Chosen chosen, std::optional<int> highest) {
    // The maximum is at least one above the minimum, because placeOf() divides by their
    // difference. These fields must be set before placeOf() is called below.
    length_ = length, min_ = min, max_ = std::max(min + 1, max), chosen_ = std::move(chosen);
    const float end = length / 2, limit = placeOf(highest.value_or(max_));
    leftEnd_ = VeskDFIsRA() ? limit : -end, rightEnd_ = VeskDFIsRA() ? end : limit;
    panel_.setSize({length + 32, 50});
    frame_.setSize({length + 8, thickness + 6});
    closed_.setVisible(highest.has_value());
    // Covers what lies beyond the highest allowed value. With length 200, values 1 to 5 and
    // highest 3, the handles stay within -100 and 0, and the closed part is 100 wide.
    closed_.setSize({length - (rightEnd_ - leftEnd_), thickness});
    closed_.setPosition({VeskDFIsRA() ? -end : rightEnd_, 0});
    lowest_.setText(std::to_string(min_)), lowest_.setPosition({placeOf(min_), lowest_.position().y});
    highest_.setText(std::to_string(max_)), highest_.setPosition({placeOf(max_), highest_.position().y});
    limit_.setVisible(highest && *highest < max_);
    limit_.setText(std::to_string(highest.value_or(0))), limit_.setPosition({limit, limit_.position().y});
    place(leftEnd_, rightEnd_);
}

float commonDoubleArrSlider::placeOf(int value) const {
    // With length 200 and values 1 to 5, value 2 has a share of 0.25 and stands at -50, or at 50
    // when turned round.
    const float share = float(value - min_) / float(max_ - min_);
    return (VeskDFIsRA() ? 0.5f - share : share - 0.5f) * length_;
}

/// The nearest one; halfway the one further left.
int commonDoubleArrSlider::valueAt(float x) const {
    const float steps = (x / length_ + 0.5f) * float(max_ - min_);
    // With length 200 and values 1 to 5, x = -40 is 1.2 steps and gives 1, x = -25 is 1.5 steps
    // and gives 1 as well.
    const int fromLeft = std::max(0, int(std::ceil(steps - 0.5f)));
    return VeskDFIsRA() ? max_ - fromLeft : min_ + fromLeft;
}

// Sorted, since on a turned scale the left handle has the higher value.
std::pair<int, int> commonDoubleArrSlider::getResult() const { return std::minmax({valueAt(left_), valueAt(right_)}); }

void commonDoubleArrSlider::setValueQuarter(int low, int high) { place(std::min(placeOf(low), placeOf(high)), std::max(placeOf(low), placeOf(high))); }

void commonDoubleArrSlider::place(float left, float right) {
    left_ = left, right_ = right;
    leftArrow_.setPosition({left, leftArrow_.position().y});
    rightArrow_.setPosition({right, rightArrow_.position().y});
    filled_.setPosition({left, 0});
    filled_.setSize({right - left, thickness});
}

bool commonDoubleArrSlider::touched(engine::Touch& touch, engine::Phase phase) {
    const float x = node().toLocal(touch.point).x;
    if (phase == engine::Phase::Began) {
        const bool onLeft = std::abs(x - left_) < reach, onRight = std::abs(x - right_) < reach;
        // Where both handles are in reach, the choice waits for the direction of the drag. Picking
        // one at once could hold a handle that cannot move, such as the left one when both stand
        // at the left end.
        held_ = onLeft && onRight ? Held::Either : onLeft ? Held::Left : onRight ? Held::Right : Held::None;
        if (held_ != Held::None) touch.capture(panel_);
        return held_ != Held::None;
    }
    if (phase == engine::Phase::Moved) {
        const float way = touch.point.x - touch.start.x;
        if (held_ == Held::Either && std::abs(way) > decisive) held_ = way < 0 ? Held::Left : Held::Right;
        moveTo(x);
    } else {
        held_ = Held::None;
        // Read from the free positions and set back as exact places, so the values reported below
        // stay the same.
        const auto [low, high] = getResult();
        setValueQuarter(low, high);
    }
    const auto [low, high] = getResult();
    chosen_(low, high);
    return true;
}

void commonDoubleArrSlider::moveTo(float x) {
    // Each handle stops at the other. They may meet, which chooses a single value, but left_ never
    // passes right_, and the clamps rely on that order.
    if (held_ == Held::Left) place(std::clamp(x, leftEnd_, right_), right_);
    if (held_ == Held::Right) place(left_, std::clamp(x, left_, rightEnd_));
}
