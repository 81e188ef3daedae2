#pragma once
#include "engine/scene/node.h"

/// What is painted on the screen.
namespace play {
/// The pixels that `root` paints in that part of the screen; their rows run down.
struct Painted {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // red, green, blue, opacity
};
Painted paint(engine::Node& root, engine::Rect part, engine::Vec4 background = engine::Vec4(0));

/// A thing, a person or a building: neither a plate nor a frame, on which others stand.
bool isPainting(const engine::Sprite& picture);
/// How much of a picture lies under others in that part of the screen. What shines through counts as seen.
float hiddenShare(engine::Node& screen, engine::Sprite& picture, engine::Rect part);
}  // namespace play
