#pragma once
#include <optional>
#include <string_view>

#include "engine/scene/node.h"

/// Where the parts of the city's wall stand for each of its looks. Positions are those of the wall's own drawing, which is larger than the
/// city's ground: times groundScale, from groundOrigin. Sides are "left" and "right" of the gate.
namespace cityBuildWallDef {
/// The look of a wall at that level, as the player's people build it.
int getWallModel(int level);
int getOwnWallModel();
/// How far a turret's picture stands from its usual place.
engine::Vec2 getJiantaOffset(int wallModel, std::string_view dir);
engine::Vec2 getJiantaBasePos(int wallModel, std::string_view dir);
/// Four of them, from the right end of the front wall to its left.
std::optional<engine::Vec2> getChengqiangPos(int wallModel, int index);
/// Gate, wall and towers at night; empty for a look without lights.
engine::Ref<engine::Node> getChengqiangLight(int wallModel);

inline constexpr float groundScale = 0.401f;
inline constexpr engine::Vec2 groundOrigin{320.5f, 304.5f};
}  // namespace cityBuildWallDef
