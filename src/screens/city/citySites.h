#pragma once
#include <optional>
#include <vector>

#include "engine/object/types.h"

namespace engine {
class Cells;
}
namespace cityltCtrl {
struct Area;
}

/// A place of the city on which one building stands: res/tables/citySites.csv.
struct CitySite {
    int64_t index = 0;
    engine::Vec2 at{0};    // of the building's origin, on the ground
    int64_t bid = 0;       // the one building that stands here; 0: what the player builds
    engine::Vec2 sign{0};  // how far its level stands from where the building's views want it, so that other buildings leave it free
    void read(const engine::Cells& cells);

    bool outer() const { return 1100 <= index && index < 1200; }
    /// The middle of the paved ground, from the origin.
    engine::Vec2 middle() const { return outer() ? engine::Vec2(0) : engine::Vec2(-20, 0); }
};

namespace citySites {
const std::vector<CitySite>& all();
const CitySite* find(int64_t index);
/// The locked area that a site belongs to, as long as it is locked.
std::optional<int64_t> lockedArea(int64_t index);
/// For what covers an area: that of its hindmost site.
float depthOf(const cityltCtrl::Area& area);
}  // namespace citySites
