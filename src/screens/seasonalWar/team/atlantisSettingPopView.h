#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonSlider;

/// A leader of the war team chooses the lowest level of troops that may hold the war's buildings.
class atlantisSettingPopView : public touchBaseView {
public:
    atlantisSettingPopView();

private:
    void show(int64_t level);
    void confirm();

    const int before_;
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::Text& value_ = child<engine::Text>("Text_value");
};
