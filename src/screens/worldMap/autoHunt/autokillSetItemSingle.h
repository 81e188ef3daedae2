#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One kind of item, and how many of those owned may be used: by a bar in per cent, one by one, or typed.
class autokillSetItemSingle : public baseView {
public:
    struct Item {
        ItemId resid = 0;
        int64_t max = 0, count = 0;  // owned, chosen before
    };
    explicit autokillSetItemSingle(engine::Body body = "autokillSetItemSingle");
    void initData(const Item& item);
    void setSliderCallBack(engine::Fn<> changed) { changed_ = std::move(changed); }
    int64_t finalWeight() const { return count_; }

    /// What a whole percentage of the bar stands for: rounded up while it moves, down when it is let go.
    static int64_t countAt(int percent, int64_t max, bool isReleased);

private:
    int percent() const;
    void choose(int64_t count);
    void step(int64_t by);
    void showCount(int64_t count);

    int64_t max_ = 0, count_ = 0;
    engine::Fn<> changed_;
    engine::Slider& bar_ = child<engine::Slider>("Slider_res");
    engine::EditBox& field_ = child<engine::EditBox>("TextField_sliderInput");
};
