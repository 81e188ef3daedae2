#pragma once
#include "base/records/worldmap.h"
#include "engine/scene/node.h"

/// What a row shows of a march when it unfolds: its heroes, with its artifacts beside them where all fit, and below them its troops in
/// two columns.
struct MarchBands {
    float banner = 140;  // of heroes and artifacts; more than fit beside each other need more
    float scale = 1;

    float heightOf(const March& march) const;
    /// Hangs them into a node, from that height on down, around its middle.
    void hang(engine::Node& place, const March& march, float top) const;
};
