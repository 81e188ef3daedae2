#pragma once
#include "engine/render/batch.h"
#include "engine/scene/node.h"

namespace engine {
/// What it took to draw a frame.
struct FrameReport {
    int calls = 0;
    int pixels = 0;        // that were drawn anew; 0: it looks like the one before
    float movedShare = 0;  // of the screen, in which something moved, came or went
    uint64_t step = 0;     // after which it was drawn
};

/// Where the picture of the scene is kept: a layer of the window's size.
Target frameTarget();
/// Brings that picture up to date. Only what differs from the frame before is drawn, and nothing that is hidden.
FrameReport drawScene(Node& root);
const FrameReport& lastFrame();
void copyFrame(Layer& to);
/// False when the window has that picture already, unless it has `lost` it.
bool copyFrameToWindow(Size window, bool lost);

/// Fills a batch with a tree and all that is lifted in it.
void writeDown(Node& root, const Target& target, Batch& batch);
/// Clears a target and draws all of a tree.
void drawTree(Node& root, const Target& target, Vec4 background);
/// Rows from the top down.
std::vector<uint8_t> readPixels(uint32_t framebuffer, const PixelRect& area);
}  // namespace engine
