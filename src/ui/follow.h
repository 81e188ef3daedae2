#pragma once
#include "ui/timers.h"

/// For what others do by the clock, of which no message tells: calls `changed` whenever `look` has another answer. It ends with the view.
template <class Look>
void VeskDFollow(engine::OwnerId view, Look look, engine::Fn<> changed) {
    constexpr float often = 5;  // s
    VeskDCreateTimerEx(
        view,
        [look, changed, seen = look()](float) mutable {
            if (auto now = look(); now != seen) seen = std::move(now), changed();
        },
        often);
}
