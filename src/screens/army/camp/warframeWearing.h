#pragma once
#include <array>

#include "base/records/ids.h"
#include "ui/widgets/controls/commonSlider.h"

/// Putting warframes on soldiers, as the camp, the promotion and the forge offer it: each soldier takes one.
namespace warframeWearing {
/// What so many take; short: there are fewer, or none.
struct Need {
    ItemId resid = 0;
    int64_t rescount = 0, curcount = 0;
    bool isShort() const { return curcount < rescount || curcount == 0; }
};
std::array<Need, 2> needsOf(int64_t armorId, int64_t count);  // the warframes, then the soldiers

/// It reaches beyond what can be worn: wear() then says what is missing.
commonSlider::SliderData rangeOf(int64_t armorId);

/// Sends the request, or asks whether the player wants to get what is missing.
struct WaysOut {
    engine::Fn<> toTraining, toForge;  // they outlive whoever asked
};
void wear(int64_t armorId, int64_t count, const WaysOut& ways);

/// Leads to the forge, or to the crafts that open it.
void leadToForge();
}  // namespace warframeWearing
