#pragma once
#include "engine/scene/node.h"

namespace engine {
class Text;
}

/// What the player sees of the scene.
namespace play {
engine::Vec2 middleOf(const engine::Node& node);
bool isOnScreen(engine::Vec2 at);
bool isWithin(const engine::Node& node, const engine::Node& whole);  // or that itself
/// The panel, interface, city or map that it stands in.
const engine::Node& screenOf(const engine::Node& node);
bool isDrawnAfter(const engine::Node& node, const engine::Node& other);
/// A tip, a list that drops down: it says so itself, or what it stands in.
bool isMeantToOverlap(const engine::Node& node);
/// Whether the point is on the screen and in the windows of all lists around the node.
bool isInView(const engine::Node& node, engine::Vec2 at);
/// What keeps a press at that point from going further; null when nothing does.
engine::Node* swallowerAt(engine::Vec2 at);
/// The other screen's part that lies over the node at that point, if any.
engine::Node* coverOf(const engine::Node& node, engine::Vec2 at);

/// The panel on top, else the login view, the city or the map.
std::string topScreenName();
/// Its own name, else that of the nearest node around it that has one.
std::string nameOf(const engine::Node& node);
/// Calls `each` for all that is visible below `root`, in the order of the tree.
void forEachVisible(engine::Node& root, const std::function<void(engine::Node&)>& each);

std::string textOf(const engine::Node& node);  // all that is shown in it
/// Whether it reads as the text of that key does, with anything for its parameters.
bool readsAs(std::string_view shown, std::string_view key);
/// For somebody who has to mend a script: panels, texts and what can be tapped.
std::string describeScreen();
}  // namespace play
