#pragma once
#include <glm/mat3x3.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/object/fn.h"
#include "engine/object/value.h"
#include "engine/scene/node.h"

/// What screens need now and then: nodes beside nodes, bearings, records as text.
namespace util {
/// By the size of its box in the parent, so a scaled node counts as large as it looks.
bool isPointInNode(const engine::Node& node, engine::Vec2 world);
/// Everything that stands in it, in its parent's space. What has no size does not count.
engine::Rect calMaxBox(const engine::Node& node);

/// Puts the node's anchor on that of an area, so far away. In a corner one number is the distance from both edges.
void alignNode(engine::Node& node, engine::Size area, engine::Vec2 anchor = {0.5f, 0.5f}, float offsetX = 0, std::optional<float> offsetY = {});
/// The same with the area of another node, wherever it stands.
void alignRelative(engine::Node& node, const engine::Node& relativeNode, engine::Vec2 anchor = {0.5f, 0.5f}, std::optional<engine::Vec2> relativeAnchor = {},
                   engine::Vec2 offset = {0, 0});

/// Calls fn(isLast, number from 1) every so many seconds for that time; with `atOnce` the first time now. Node::stop(tag) ends it.
void scheduleInDuration(engine::Node& node, engine::Fn<bool, int> fn, float seconds, float interval = 0, bool atOnce = false, int tag = 0);

/// From a to b as on a compass: 0 is up, a quarter turn is right; 0 to 2 pi.
float getRadian(engine::Vec2 a, engine::Vec2 b);
/// Clockwise about another point.
engine::Vec2 rotatePoint(engine::Vec2 point, engine::Vec2 about, float degrees);
/// A place in a ring that is counted from 1: after the last comes the first.
int mod(int place, int count);
/// Turns colours about grey.
glm::mat3 hueMatrix(float radian);

/// A record as text, and back: {["x"]=1,[2]="a"}. Nothing when the text is anything else; reading runs nothing.
std::string serialize(const engine::Value& record);
std::optional<engine::Value> unserialize(std::string_view text);
}  // namespace util
