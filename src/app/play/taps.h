#pragma once
#include "engine/widget/widgets.h"

/// Whether what the player sees does what it seems to do when he taps it.
namespace play {
bool looksLikeButton(std::string_view frame);
/// Whether a tap there is for the node, or for something on it or around it: neither for the ground nor for a list as a whole.
bool reaches(engine::Vec2 at, const engine::Node& node);
bool isInTheDark(engine::Vec2 at);  // of a lesson, which takes the touches there
/// The guide's hand, which points at something in that node.
bool leadsTo(const engine::Node& painted, const engine::Node& node);
/// What would answer a tap there, if it isn't the ground.
engine::Node* hearerAt(engine::Vec2 at);
/// The button or box to which the words belong: they stand on it, hang from it as its caption, or begin beside the box. `ink` is where
/// they are on the screen.
const engine::Control* controlOf(const engine::Text& text, engine::Rect ink);
}  // namespace play
