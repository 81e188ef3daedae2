#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Chooses a whole number by a bar, one by one with minus and plus, or by typing it.
class commonSlider : public baseView {
public:
    struct SliderData {
        double maxValue = 1, minValue = 1, curValue = 1;
        bool openEditBox = false;  // the number can be typed too
    };
    struct SlierOptions {
        bool notBack = false;  // changes the value without telling
    };

    explicit commonSlider(engine::Body body = "commonSlider");
    /// Reports curValue before it returns. With a maximum below the minimum nothing can be chosen, and the value is the maximum.
    void initData(const SliderData& data);
    void setSliderCallBack(engine::Fn<int64_t> changed) { changed_ = std::move(changed); }
    int64_t getSliderCurValue() const { return value_; }
    int64_t getSliderData() const { return value_; }
    void updateSlier(int64_t value) { updateSlier(value, {}); }
    void updateSlier(int64_t value, SlierOptions options);

private:
    void choose(int64_t value, bool tells);
    void typed();
    void arrange();
    void fitField();

    int64_t least_ = 1, most_ = 1, value_ = 1;
    engine::Fn<int64_t> changed_;
    engine::Slider& bar_ = child<engine::Slider>("Slider_slider");
    engine::Button& minus_ = child<engine::Button>("Button_minus");
    engine::Button& plus_ = child<engine::Button>("Button_plus");
    engine::Node& plate_ = child("Image_field");
    engine::EditBox& number_ = child<engine::EditBox>("TextField_value");
};
