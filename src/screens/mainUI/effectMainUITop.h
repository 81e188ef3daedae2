#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/widgets/timerLabel.h"

/// Leads to the harvest season while it lasts: a round button over its countdown.
class harvestSeasonButton : public baseView {
public:
    explicit harvestSeasonButton(engine::Body body = "harvestSeasonButton") : baseView(std::move(body)) {}

    engine::Button& btn_bg = child<engine::Button>("btn_bg");
    engine::Node& redIcon = child("redIcon");
    timerLabel& labelTime = VeskDCreateTimerLabel(child<engine::Text>("labelTime"));
};

namespace effectMainUITop {
inline engine::Ref<harvestSeasonButton> harvestSeason() { return engine::create<harvestSeasonButton>(); }
}  // namespace effectMainUITop
