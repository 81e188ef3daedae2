/*
 * Keeps the two arrows as places on the track, measured from its middle, and turns them into
 * values only when a result is wanted. Touches run through touched() and moveTo(), the setters
 * through setQuarter(), and all end in place(), which moves the arrows and the filled part
 * together. Where the language reads from the right, values are mirrored on the way in and out,
 * while left_ and right_ remain sides of the screen.
 */
#include "ui/widgets/controls/commonDoubleArrSlider.h"

#include "engine/input/touch.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonDoubleArrSlider)

static constexpr float thickness = 18, reach = 24, decisive = 5;

static void label(engine::Text& text, int value, float x) {
    text.setText(std::to_string(value));
    text.setPosition({x, text.position().y});
}

commonDoubleArrSlider::commonDoubleArrSlider(engine::Body body) : baseView(furnished(std::move(body), "commonDoubleArrSlider")) {
    engine::onTouch(panel_, [this](engine::Touch& touch, engine::Phase phase) { return touched(touch, phase); });
    init(length_, 1, 5);
}

void commonDoubleArrSlider::init(float length, int min, int max, Chosen chosen, std::optional<int> highest) {
    // The order matters: places are worked out from the length, and setRange() ends by lifting the
    // limit and spreading the arrows to both ends, so the limit has to come last.
    setMeSize(length);
    setRange(min, max);
    setEndHandler(std::move(chosen));
    initDisRange(highest);
}

void commonDoubleArrSlider::setMeSize(float length) {
    length_ = length;
    panel_.setSize({length + 32, 50});
    frame_.setSize({length + 8, thickness + 6});
}

void commonDoubleArrSlider::setRange(int min, int max) {
    // At least one step apart, as stepWidth() divides by the difference.
    min_ = min, max_ = std::max(min + 1, max);
    label(lowest_, min_, placeOf(min_));
    label(highest_, max_, placeOf(max_));
    initDisRange({});
}

/// What lies beyond the highest value that can be chosen is grey.
void commonDoubleArrSlider::initDisRange(std::optional<int> highest) {
    // With length 248, values 1 to 5 and a highest of 3, a step is 62 wide and the limit lies at
    // 0. The arrows may then go from -124 to 0, and the grey part takes the other 124; mirrored,
    // they go from 0 to 124.
    const float end = length_ / 2, limit = placeOf(highest.value_or(max_));
    leftEnd_ = VeskDFIsRA() ? limit : -end, rightEnd_ = VeskDFIsRA() ? end : limit;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&closed_, &mask_}) {
        part->setVisible(highest.has_value());
        part->setSize({length_ - (rightEnd_ - leftEnd_), thickness});
        part->setPosition({VeskDFIsRA() ? -end : rightEnd_, 0});
    }
    limit_.setVisible(highest && *highest < max_);
    label(limit_, highest.value_or(max_), limit);
    place(leftEnd_, rightEnd_);
}

float commonDoubleArrSlider::placeOf(int value) const {
    return float(VeskDFIsRA() ? max_ - value : value - min_) * stepWidth() - length_ / 2;
}

/// The nearest one, from 0 at the left end; halfway the one further left.
int commonDoubleArrSlider::stepAt(float x) const { return std::max(0, int(std::ceil((x + length_ / 2) / stepWidth() - 0.5f))); }

// Mirrored, the right arrow holds the lowest value: in a range from 1 to 5, steps 0 and 2 give 3
// and 5 instead of 1 and 3.
std::pair<int, int> commonDoubleArrSlider::getResult() const {
    const int left = stepAt(left_), right = stepAt(right_);
    return VeskDFIsRA() ? std::pair(max_ - right, max_ - left) : std::pair(min_ + left, min_ + right);
}

// The inverse of getResult(), with 1 added because setQuarter() counts from 1. Mirrored in a range
// from 1 to 5, the values 1 to 3 become steps 3 to 5. Nothing is bounded here, so the values must
// lie within the range.
void commonDoubleArrSlider::setValueQuarter(int low, int high) {
    if (VeskDFIsRA()) setQuarter(max_ - high + 1, max_ - low + 1);
    else setQuarter(low - min_ + 1, high - min_ + 1);
}
void commonDoubleArrSlider::setQuarter(int left, int right) {
    place(float(left - 1) * stepWidth() - length_ / 2, float(right - 1) * stepWidth() - length_ / 2);
}
std::pair<int, int> commonDoubleArrSlider::autoQuarter() {
    const std::pair steps(stepAt(left_) + 1, stepAt(right_) + 1);
    setQuarter(steps.first, steps.second);
    return steps;
}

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
        held_ = onLeft && onRight ? Held::Either : onLeft ? Held::Left : onRight ? Held::Right : Held::None;
        if (held_ != Held::None) touch.capture(panel_);
        return held_ != Held::None;
    }
    if (phase == engine::Phase::Moved) {
        const float way = touch.point.x - touch.start.x;
        // Until the finger has gone more than 5 to one side, the choice stays open and moveTo()
        // moves neither arrow.
        if (held_ == Held::Either && std::abs(way) > decisive) held_ = way < 0 ? Held::Left : Held::Right;
        moveTo(x);
    } else {
        held_ = Held::None;
        // Snapping comes before getResult(), so the arrows already stand on the steps that are
        // reported. Without a handler they stay where they were let go.
        if (chosen_) autoQuarter();
    }
    const auto [low, high] = getResult();
    chosen_(low, high);
    return true;
}

// Each arrow stops at the other, so left_ never passes right_ and the filled part gets no negative
// width.
void commonDoubleArrSlider::moveTo(float x) {
    if (held_ == Held::Left) place(std::clamp(x, leftEnd_, right_), right_);
    if (held_ == Held::Right) place(left_, std::clamp(x, left_, rightEnd_));
}
