#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Something that is on or off, flipped with a tap.
class gameSettingCommonSwitch : public baseView {
public:
    explicit gameSettingCommonSwitch(engine::Body body = "gameSettingCommonSwitch");
    void setVal(bool on);  // tells nobody
    void setCallBack(engine::Fn<bool> flipped) { flipped_ = std::move(flipped); }
    void setEnabledTouch(bool enabled);

private:
    void showKnob(bool on, float seconds);
    engine::CheckBox& box_ = child<engine::CheckBox>("CheckBox_switch");
    engine::Image& knob_ = child<engine::Image>("Image_knob");
    engine::Fn<bool> flipped_;
};
