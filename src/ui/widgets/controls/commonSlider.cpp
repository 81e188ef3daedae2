#include "ui/widgets/controls/commonSlider.h"

#include "base/records/items.h"
#include "base/text/format.h"
#include "base/text/textRules.h"
#include "engine/input/touch.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonSlider)

commonSlider::commonSlider(engine::Body body) : baseView(furnished(std::move(body), "commonSlider")) {
    arrange();
    bar_.onChange([this](float share) { choose(least_ + std::llround(share * double(most_ - least_)), true); });
    minus_.onClick([this] { choose(value_ - 1, true); });
    plus_.onClick([this] { choose(value_ + 1, true); });
    for (engine::Button* button : {&minus_, &plus_}) button->setRepeat(0.08f);
    number_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Began) {  // what he types takes the number's place
            number_.setPlaceholder(std::to_string(value_));
            number_.setText("");
        }
        if (event != engine::EditBox::Event::Ended) return;
        typed();
        VeskDSendMessage(MESSAGE_UI_COMMON_EDITBOX_CLOSE{});
    });
}

/// Minus, bar, plus and number, in reading order: the bar takes what the others leave.
void commonSlider::arrange() {
    constexpr float gap = 12;
    const engine::Size size = node().size();
    bar_.setSize({size.w - minus_.size().w - plus_.size().w - plate_.size().w - 3 * gap, bar_.size().h});
    const bool mirrored = minus_.position().x > plus_.position().x;
    float x = 0;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&minus_, &bar_, &plus_, &plate_}) {
        const float middle = x + part->size().w / 2;
        part->setPosition({mirrored ? size.w - middle : middle, size.h / 2});
        x += part->size().w + gap;
    }
}

/// The field shows all of the greatest number.
void commonSlider::fitField() {
    constexpr float digitWidth = 11, besideDigits = 20, margin = 4, leastWidth = 64;
    const float width = std::max(leastWidth, digitWidth * float(formatnumberthousands(most_).size()) + besideDigits);
    if (width == number_.size().w) return;
    number_.setSize({width, number_.size().h});
    plate_.setSize({width + 2 * margin, plate_.size().h});
    number_.setPosition({plate_.size().w / 2, number_.position().y});
    arrange();
}

void commonSlider::initData(const SliderData& data) {
    most_ = int64_t(std::floor(data.maxValue));
    fitField();
    const int64_t asked = int64_t(std::floor(data.minValue));
    least_ = std::min(asked, most_);
    const auto touch = most_ >= asked ? engine::Touch::Swallow : engine::Touch::Off;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&bar_, &minus_, &plus_}) engine::setTouch(*part, touch);
    for (engine::Button* button : {&minus_, &plus_}) button->setBright(most_ >= asked);
    engine::setTouch(number_, data.openEditBox ? touch : engine::Touch::Off);
    choose(int64_t(std::floor(data.curValue)), false);
    changed_(value_);
}

void commonSlider::updateSlier(int64_t value, SlierOptions options) { choose(value, !options.notBack); }

void commonSlider::typed() { choose(wholeNumber(number_.text()).value_or(value_), true); }

void commonSlider::choose(int64_t value, bool tells) {
    value = std::clamp(value, least_, most_);
    bar_.setValue(most_ > least_ ? float(value - least_) / float(most_ - least_) : most_ > 0 ? 1.f : 0.f);
    if (!number_.isOpen()) number_.setText(formatnumberthousands(value));  // what he types stays until he is done
    if (std::exchange(value_, value) != value && tells) changed_(value);
}
