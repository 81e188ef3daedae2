#pragma once
#include "ui/panels/secondTap.h"
#include "ui/scenes.h"
#include "ui/timers.h"

/// For a pop-up that closes: opens the next one as soon as it is gone, so that it stands on the stack also when all panels were closed
/// together. After a logout nobody is there to see it.
inline void openAfterwards(engine::Fn<> open) {
    constexpr float nextStep = 0.001f;
    VeskDCreateDelayTimer(
        engine::ownerKey("followingPopup"),
        [open = std::move(open)] {
            if (VeskDCurrentSceneShowView()) open(), passOverHastyTaps();
        },
        nextStep);
}
/// The same for a pop-up that is shown with data.
template <class Popup, class... Data>
void openAfterwards(const Data&... data) {
    openAfterwards([data...] {
        const auto popup = engine::create<Popup>();
        popup->initData(data...);
        popup->show();
    });
}
