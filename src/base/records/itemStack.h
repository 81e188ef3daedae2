#pragma once
#include <cstdint>
#include <optional>

#include "base/records/ids.h"
#include "engine/store/kept.h"

/// So many of one item or resource.
struct ItemStack {
    ItemId id = 0;
    int64_t count = 0;
    bool operator==(const ItemStack&) const = default;
    KEPT(id, count)
};

/// What a box, a task or a rank gives; with a weight, one of several that are drawn from.
struct Reward {
    ItemId id = 0;
    int64_t count = 0;
    std::optional<int64_t> weight;
};

/// What something costs: gold (1001), a resource or an item.
struct Price {
    ItemId id = 0;
    int64_t count = 0;
    std::optional<int64_t> original;  // before a discount
};
