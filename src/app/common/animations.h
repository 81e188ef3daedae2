#pragma once
#include <optional>
#include <string_view>

#include "engine/layout/layout.h"

/// How the motion that a layout holds is played: from frame to frame, at so many times its speed.
struct LayoutMotion {
    bool loop = true;
    float speed = 1;
    int startIndex = 0, endIndex = -1;      // -1: the last frame
    engine::Ref<engine::Clock> clock;       // of a screen that pauses or slows its play; default: the game's
};
/// Loads a layout and plays its motion; null when there is none of that name.
engine::Ref<engine::Node> VeskDCreatAnimation(std::string_view layout, const LayoutMotion& motion = {});
/// Plays it on a node that stands already: its children are found by their names.
engine::Ref<engine::Timeline> VeskDCreatAnimation(std::string_view layout, engine::Node& node, const LayoutMotion& motion = {});
/// Puts the node into the state of one frame.
void VeskDResetCsbAnimation(std::string_view layout, engine::Node& node, int frame = 1);
