#pragma once
#include "engine/render/renderer.h"
#include "engine/render/target.h"

/// How many pixels of the kept frame differ from the scene drawn afresh, with nothing left out for being hidden or unchanged.
inline int stalePixels() {
    using namespace engine;
    constexpr int unseen = 8;  // of 255: pictures that fall on whole pixels are filtered or not, as their neighbours in a call are
    const Target kept = frameTarget();
    Layer fresh;
    fresh.resize(int(windowPixels().w), int(windowPixels().h));
    Batch batch;
    writeDown(scene(), {fresh.framebuffer(), kept.area, kept.part}, batch);
    for (Batch::Piece& piece : batch.pieces) piece.solid = {}, piece.opaque = false;
    Damage everything;
    everything.compare(batch);
    render(batch, everything, {0, 0, 0, 1});

    const auto is = readPixels(kept.framebuffer, kept.area), should = readPixels(fresh.framebuffer(), kept.area);
    int stale = 0;
    for (size_t i = 0; i < is.size(); i += 4)
        stale += std::max({std::abs(is[i] - should[i]), std::abs(is[i + 1] - should[i + 1]), std::abs(is[i + 2] - should[i + 2])}) > unseen;
    return stale;
}
