#pragma once
#include <functional>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/scene/node.h"

namespace engine {
class ScrollView;
}
class commonItemTips;

/// What an item is, above the finger that holds it. A list of prizes has one.
class leaguePrizeTip {
public:
    /// Its upper edge is so far above the held item's middle.
    leaguePrizeTip(engine::ScrollView& list, float above);
    void setAbove(float above) { above_ = above; }
    void listen(engine::Node& button);  // whose tag is the item

private:
    void show(const engine::Node& button);
    engine::ScrollView& list_;
    float above_;
    engine::Ref<commonItemTips> tip_;
};

struct PrizeItemsLook {
    std::function<engine::Vec2(int index)> place;  // beside the template, from 0
    leaguePrizeTip* tip = nullptr;                 // none: a finger learns nothing
};
/// Shows items as copies of the row's template, which itself stays hidden. The copies stay with the row for its next prizes.
void showPrizeItems(engine::Node& single, const std::vector<ItemStack>& items, const PrizeItemsLook& look);
