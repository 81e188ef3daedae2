#pragma once
#include "engine/action/action.h"
#include "engine/scene/node.h"
#include "screens/city/buildings/cityBuildViewDef.h"

/// Makes the pieces of buildings and bubbles, and the motions that repeat for ever.
namespace cityBuildNodeCreator {
/// Null for an unknown type, with a line in the log, and for "ownAction", which is a motion of its owner.
engine::Ref<engine::Node> createNode(const ViewItem& item);
void applyBaseAttributeToNode(engine::Node& node, const ViewItem& item);

std::optional<engine::Action> createAction(std::string_view actionKey);
engine::Action createAction_zAction(engine::Vec2 origin);  // three puffs that rise from a resting building
engine::Action createAction_topTipEffect();                // wobbles and pauses
engine::Action createAction_Glow();
}  // namespace cityBuildNodeCreator
