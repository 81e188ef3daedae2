#pragma once
#include <vector>

#include "base/records/itemStack.h"
#include "engine/object/fn.h"
#include "engine/object/object.h"

class buildCreateResBuySingle;
namespace engine {
class Node;
}

/// What something costs: cells side by side in the middle of a node. They are made once, and filled anew whenever the amounts change.
class costRow {
public:
    costRow(engine::Node& place, float pitch);
    ~costRow();
    void begin() { shown_ = 0; }
    /// The next cell; red when so much isn't there. `jump` leads to more of it.
    buildCreateResBuySingle& add(const ItemStack& cost, bool isRed, engine::Fn<ItemId> jump);
    /// Hides those that are left over, and centres the others.
    void end();

private:
    engine::Node& place_;
    const float pitch_;
    size_t shown_ = 0;
    std::vector<engine::Ref<buildCreateResBuySingle>> cells_;
};
