#pragma once
#include <string>
#include <string_view>

#include "engine/scene/node.h"

class basePanel;

// What the screens of the alliance's beast share.

/// "Power: 1,200".
std::string labelled(std::string_view key, std::string_view value);
/// A burning jet at that place of a frame.
void addJetFire(engine::Node& frame, engine::Vec2 at);
/// The panel leaves, with all above it, when the altar changes or the player is expelled.
void closeWithoutAltar(basePanel& panel);
