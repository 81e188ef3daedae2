#pragma once
#include "engine/scene/node.h"
#include "ui/nodes/geometry.h"

/// Areas on the screen, in points.
namespace play {
constexpr float leeway = 2;  // by which an edge may be passed

engine::Rect boxOf(const engine::Node& node);
engine::Rect wholeScreen();
inline engine::Vec2 middleOf(engine::Rect area) { return {area.x + area.w / 2, area.y + area.h / 2}; }
inline bool isLarge(engine::Rect area) { return areaOf(area) > areaOf(wholeScreen()) / 4; }
bool liesIn(engine::Rect inner, engine::Rect outer);

/// What is left of an area of the node in the windows of the lists and clips around it.
engine::Rect inWindows(const engine::Node& node, engine::Rect area);
/// Whether scrolling can bring more of it into view, sideways and upwards.
std::pair<bool, bool> scrollsAround(const engine::Node& node);
/// How much of its width and height an area loses to a window, where no scrolling helps.
engine::Vec2 lossTo(engine::Rect window, const engine::Node& node, engine::Rect area);
}  // namespace play
