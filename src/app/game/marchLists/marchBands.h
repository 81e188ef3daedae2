#pragma once
#include "app/records/worldmap.h"
#include "engine/scene/node.h"

/// What a row shows of a march when it unfolds: its heroes, its artifacts, each kind of troops, one band below the other.
struct MarchBands {
    float banner = 140;  // of heroes and artifacts; more heroes than fit beside each other need more
    float bannerScale = 1;
    static constexpr float troop = 100;

    float heightOf(const March& march) const;
    /// Hangs them in that order into a node, from that height on down, around its middle. All begin on one line.
    void hang(engine::Node& place, const March& march, float top) const;
};
