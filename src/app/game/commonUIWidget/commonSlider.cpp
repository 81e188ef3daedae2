#include "app/game/commonUIWidget/commonSlider.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(commonSlider)

commonSlider::commonSlider(engine::Body body) : baseView(furnished(std::move(body), "commonSlider")) {
    arrange();
    bar_.onChange([this](float share) { choose(least_ + std::llround(share * double(most_ - least_)), true); });
    minus_.onClick([this] { choose(value_ - 1, true); });
    plus_.onClick([this] { choose(value_ + 1, true); });
    for (engine::Button* button : {&minus_, &plus_}) button->setRepeat(0.08f);
}

/// Minus, bar, plus and number, in reading order: the bar takes what the others leave.
void commonSlider::arrange() {
    constexpr float gap = 12;
    const engine::Size size = node().size();
    bar_.setSize({size.w - minus_.size().w - plus_.size().w - field_.size().w - 3 * gap, bar_.size().h});
    const bool mirrored = minus_.position().x > plus_.position().x;
    float x = 0;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&minus_, &bar_, &plus_, &field_}) {
        const float middle = x + part->size().w / 2;
        part->setPosition({mirrored ? size.w - middle : middle, size.h / 2});
        x += part->size().w + gap;
    }
}

void commonSlider::initData(const SliderData& data) {
    most_ = int64_t(std::floor(data.maxValue));
    least_ = std::min(int64_t(std::floor(data.minValue)), most_);
    const bool choice = most_ > least_ || most_ >= int64_t(std::floor(data.minValue));
    for (engine::Node* part : std::initializer_list<engine::Node*>{&bar_, &minus_, &plus_}) engine::setTouch(*part, choice ? engine::Touch::Swallow : engine::Touch::Off);
    choose(int64_t(std::floor(data.curValue)), false);
    changed_(value_);
}

void commonSlider::updateSlier(int64_t value, SlierOptions options) { choose(value, !options.notBack); }

void commonSlider::choose(int64_t value, bool tells) {
    value = std::clamp(value, least_, most_);
    bar_.setValue(most_ > least_ ? float(value - least_) / float(most_ - least_) : 1);
    number_.setText(std::to_string(value));
    if (std::exchange(value_, value) != value && tells) changed_(value);
}
