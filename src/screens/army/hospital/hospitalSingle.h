#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonSlider;

/// The wounded of one kind, and how many of them are to be healed.
class hospitalSingle : public baseView {
public:
    static constexpr engine::Size size{640, 140};
    struct Wounded {
        ItemId id = 0;
        int64_t num = 0, cur = 0;
    };

    explicit hospitalSingle(engine::Body body = "hospitalSingle");
    /// The slider's call-back hears nothing of it.
    void initData(const Wounded& wounded);
    /// Hears every change of the slider: whom, and how many.
    void setSliderChangeBack(engine::Fn<ItemId, int64_t> changed) { changed_ = std::move(changed); }

private:
    void dismiss();

    Wounded wounded_;
    bool isFilling_ = false;
    engine::Fn<ItemId, int64_t> changed_;
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_dismissslider");
};
