/*
 * Turns a slider's position into a weight of one resource, held within what the row may carry now.
 * A drag is rounded to whole per cents, limited and reported with false; letting go settles the
 * exact weight and reports true. The owner must set the callback before the first change and
 * answers it by working out new limits.
 */
#include "screens/trade/marketResSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "state/descriptions/resDesRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(marketResSingle)

marketResSingle::marketResSingle(engine::Body body) : baseView(furnished(std::move(body), "marketResSingle")) {
    slider_.setSteps(100);
    slider_.onChange([this](float) { dragged(); });
    engine::observeTouch(slider_, [this](engine::Touch&, engine::Phase phase) {
        if (phase != engine::Phase::Ended && phase != engine::Phase::Cancelled) return;
        released();
        changed_(true);
    });
    child<engine::Text>("Text_lock").setText(i18n("common_text_577"));
}

void marketResSingle::initData(const Control& control, bool toEnable) {
    control_ = control;
    child<engine::Image>("Image_res").setFrame(resDesRead::getMIcon(control.resid));
    setBottomLineVisible(false);
    meLock(!toEnable);
}

// Locking drops the choice without calling changed_, so the caller has to bring the totals up to
// date.
void marketResSingle::meLock(bool locks) {
    cover_.setVisible(locks);
    engine::setTouch(slider_, locks ? engine::Touch::Off : engine::Touch::Swallow);
    if (!locks) return;
    slider_.setValue(0);
    percent_ = 0;
    finalWeight_ = 0;
    showCount(0);
}

void marketResSingle::dragged() {
    percent_ = int(std::lround(slider_.value() * 100));
    limit();
    finalWeight_ = weightAt(percent_);
    showCount(finalWeight_);
    changed_(false);
}

/// The slider stops where the others have taken the rest.
void marketResSingle::limit() {
    if (weightAt(percent_) >= control_.canMax) percent_ = fullPercent();
    slider_.setValue(float(percent_) / 100);
}

/// At the top it carries exactly what it may, though per cents are coarser than that.
void marketResSingle::released() {
    // With max 1000 and canMax 333 the full percentage is 33, which weighs 330; released there,
    // the row carries 333.
    finalWeight_ = percent_ > 0 && percent_ == fullPercent() ? control_.canMax : weightAt(percent_);
    showCount(finalWeight_);
}

void marketResSingle::raiseMax(int64_t value) {
    control_.max = value;
    // Only the slider moves: 300 of 1000 is 30 per cent, and of 2000 it is 15. The value must not
    // be zero.
    percent_ = int(100 * finalWeight_ / value);
    slider_.setValue(float(percent_) / 100);
    changed_(false);
}

void marketResSingle::correctSlider() {
    control_.canMax = std::min(control_.canMax, control_.max);
    limit();
    released();
    changed_(false);
}

void marketResSingle::showCount(int64_t weight) { count_.setText(formatnumberthousands(weight / control_.perWeight)); }
