#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// How much of one resource the caravan takes. All is counted in weight.
class marketResSingle : public baseView {
public:
    struct Control {
        ItemId resid = 0;
        int64_t max = 0, canMax = 0;  // the most that it could carry, and may now
        int64_t perWeight = 1;
    };
    explicit marketResSingle(engine::Body body = "marketResSingle");
    void initData(const Control& control, bool toEnable);
    /// After each change: true when the finger has let go.
    void setSliderCallBack(engine::Fn<bool> changed) { changed_ = std::move(changed); }
    void setMax(int64_t value) { control_.max = value; }
    void raiseMax(int64_t value);  // what is chosen stays
    void setCanMax(int64_t value) { control_.canMax = value; }
    void correctSlider();  // to the limits that hold now
    void meLock(bool locks);
    void setBottomLineVisible(bool visible) { child("Image_line").setVisible(visible); }

    const Control& control() const { return control_; }
    int64_t getFinalWeight() const { return finalWeight_; }
    double getFinalCount() const { return double(finalWeight_) / double(control_.perWeight); }

private:
    int64_t weightAt(int percent) const { return percent * control_.max / 100; }
    int fullPercent() const { return control_.max > 0 ? int(100 * control_.canMax / control_.max) : 0; }
    void dragged();
    void limit();
    void released();
    void showCount(int64_t weight);

    Control control_;
    int percent_ = 0;
    int64_t finalWeight_ = 0;
    engine::Fn<bool> changed_;
    engine::Slider& slider_ = child<engine::Slider>("Slider_res");
    engine::Text& count_ = child<engine::Text>("Text_count");
    engine::Node& cover_ = child("Node_lock");
};
