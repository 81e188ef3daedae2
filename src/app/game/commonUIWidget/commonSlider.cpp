#include "app/game/commonUIWidget/commonSlider.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(commonSlider)

commonSlider::commonSlider(engine::Body body) : baseView(furnished(std::move(body), "commonSlider")) {
    arrange();
    bar_.onChange([this](float share) { choose(least_ + std::llround(share * double(most_ - least_)), true); });
    constexpr engine::TapOptions repeating{.repeat = 0.08f};
    engine::onTap(minus_, [this](engine::Touch&) { choose(value_ - 1, true); }, repeating);
    engine::onTap(plus_, [this](engine::Touch&) { choose(value_ + 1, true); }, repeating);
}

/// The buttons keep their size, the bar takes the rest.
void commonSlider::arrange() {
    const engine::Size size = node().size();
    const float side = minus_.size().w;
    const bool minusFirst = minus_.position().x < plus_.position().x;
    (minusFirst ? minus_ : plus_).setPosition({side / 2, size.h / 2});
    (minusFirst ? plus_ : minus_).setPosition({size.w - side / 2, size.h / 2});
    bar_.setPosition({size.w / 2, size.h / 2});
    bar_.setSize({size.w - 2 * side - 40, bar_.size().h});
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
    if (std::exchange(value_, value) != value && tells) changed_(value);
}
