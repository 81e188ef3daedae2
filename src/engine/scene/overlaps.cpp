#include "engine/scene/overlaps.h"

#include <unordered_set>

namespace engine {
static std::unordered_set<const Node*>& overlapping() {
    static auto& all = *new std::unordered_set<const Node*>;  // nodes outlive main()
    return all;
}

void setOverlaps(const Node& node, bool overlaps) {
    if (overlaps) overlapping().insert(&node);
    else overlapping().erase(&node);
}

bool overlaps(const Node& node) { return overlapping().contains(&node); }
}  // namespace engine
