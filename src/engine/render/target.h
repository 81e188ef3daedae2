#pragma once
#include "engine/render/batch.h"
#include "engine/scene/node.h"

namespace engine {
/// Where the running frame goes: the window, or without one a layer of its size.
Target frameTarget();
/// Clears and draws a tree, with all that is lifted in it.
void drawTree(Node& root, const Target& target, Vec4 background);
/// Rows from the top down.
std::vector<uint8_t> readPixels(uint32_t framebuffer, const PixelRect& area);
}  // namespace engine
