#pragma once
#include "engine/scene/node.h"

/// What celebrates a donation whose reward was multiplied.
namespace effectUI {
void addAllianceScienceContributeEffect(engine::Node& view);
/// "x3" flies up over the view.
void addAllianceScienceRunDoubleAnimation(engine::Node& view, int times);
}  // namespace effectUI
