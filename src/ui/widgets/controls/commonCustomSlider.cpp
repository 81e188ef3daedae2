/*
 * Keeps one amount between two bounds and shows it as a thumb, a filled stretch of track and a
 * text. The buttons and the field go through initData(), which works out the thumb's place from
 * the amount; dragTo() goes the other way, from the place to the amount. Both ways end in show()
 * and then report to the callback.
 */
#include "ui/widgets/controls/commonCustomSlider.h"

#include "base/text/format.h"
#include "engine/input/touch.h"
#include "engine/object/bounded.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonCustomSlider)

static constexpr float track = 200;

commonCustomSlider::commonCustomSlider(engine::Body body) : baseView(furnished(std::move(body), "commonCustomSlider")) {
    plus_.onClick([this] { step(perChange_); });
    minus_.onClick([this] { step(-perChange_); });
    engine::onTouch(thumb_, [this](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began) touch.capture(thumb_);
        if (phase == engine::Phase::Moved && touch.point.x != touch.previous.x) dragTo(node().toLocal(touch.point).x);
        return true;
    });
    field_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Ended) typed();
    });
    setShowType(topBoxNoMax);
    initData();
}

void commonCustomSlider::setShowType(showTypeDef type) {
    row_.setVisible(type != noBox);
    most_.setVisible(type == topBoxWithMax || type == besideBoxWithMax);
    const bool beside = type == besideBoxNoMax || type == besideBoxWithMax;
    row_.setPosition(beside ? engine::Vec2{VeskDFPosX(type == besideBoxNoMax ? -220 : -250, 0), 0} : engine::Vec2{0, 50});
}

// Does not bound the amount itself, so step() and typed() do that before they call. With equal
// bounds the share is set to 1, as the division would be by zero. With 0 to 200 and 50 the share
// is 0.25 and the thumb stands at -50.
void commonCustomSlider::initData(std::optional<double> min, std::optional<double> max, std::optional<double> cur) {
    min_ = min.value_or(min_), max_ = max.value_or(max_), cur_ = cur.value_or(cur_);
    if (min_ == max_) cur_ = max_;
    percent_ = min_ == max_ ? 1 : (cur_ - min_) / (max_ - min_);
    show();
    most_.setText(max_ == std::floor(max_) ? formatnumberthousands(int64_t(max_)) : numberText(max_));
    VeskDToCenter(row_, 10, VeskDFIsRA());
    changed_(cur_);
}

void commonCustomSlider::step(double by) { initData({}, {}, engine::bounded(cur_ + by, min_, max_)); }

void commonCustomSlider::dragTo(float x) {
    percent_ = (std::clamp(x, -track / 2, track / 2) + track / 2) / track;
    // Rounds to hundredths: on a range from 0 to 1, x = -37.5 gives a share of 0.3125 and the
    // amount 0.31. The share stays unrounded, so the thumb keeps under the finger.
    cur_ = std::floor((min_ + percent_ * (max_ - min_)) * 100 + 0.5) * 0.01;
    show();
    changed_(cur_);
}

void commonCustomSlider::typed() {
    char* end = nullptr;
    const double number = std::strtod(field_.text().c_str(), &end);
    // The whole text must be a finite number: "12a" or an empty field brings the old amount back.
    const bool readable = end != field_.text().c_str() && !*end && std::isfinite(number);
    initData({}, {}, readable ? engine::bounded(number, min_, max_) : cur_);
}

void commonCustomSlider::show() {
    field_.setText(numberText(cur_));
    thumb_.setPosition({float(percent_ - 0.5) * track, 0});
    filled_.setSize({float(std::clamp(percent_, 0.0, 1.0)) * track, filled_.size().h});
}
