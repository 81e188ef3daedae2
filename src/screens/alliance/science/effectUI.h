#pragma once
#include "engine/scene/node.h"

/// Small effects that several of the alliance's screens show.
namespace effectUI {
/// Around a reward that stands out: the first lies behind it, the second in front.
std::pair<engine::Ref<engine::Node>, engine::Ref<engine::Node>> getItemEffect();

// What celebrates a donation whose reward was multiplied.

void addAllianceScienceContributeEffect(engine::Node& view);
/// "x3" flies up over the view.
void addAllianceScienceRunDoubleAnimation(engine::Node& view, int times);
}  // namespace effectUI
