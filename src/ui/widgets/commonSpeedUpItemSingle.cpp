/*
 * Ties an item's cell and a slider to one stack from the bag. initData lets the slider run from 0
 * to the count owned, chosen() reads it back, and the slider's own callback is passed on through
 * changed_.
 */
#include "ui/widgets/commonSpeedUpItemSingle.h"

#include "state/descriptions/itemDesRead.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(commonSpeedUpItemSingle)

commonSpeedUpItemSingle::commonSpeedUpItemSingle(engine::Body body) : baseView(furnished(std::move(body), "commonSpeedUpItemSingle")) {
    // Reads changed_ when the slider calls, so a callback given later by setChangeBack still takes
    // effect.
    slider_.setSliderCallBack([this](int64_t) { changed_(); });
}

void commonSpeedUpItemSingle::initData(const ItemStack& owned) {
    owned_ = owned;
    cell_.initData({owned.id, owned.count});
    name_.setText(itemDesRead::getName(owned.id));
    slider_.initData({.maxValue = double(owned.count), .minValue = 0, .curValue = 0, .openEditBox = true});
}

ItemStack commonSpeedUpItemSingle::chosen() const { return {owned_.id, slider_.getSliderCurValue()}; }
void commonSpeedUpItemSingle::choose(int64_t count) { slider_.updateSlier(count, {.notBack = true}); }
