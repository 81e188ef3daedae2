#pragma once
#include "base/records/ids.h"
#include "engine/input/phase.h"
#include "ui/baseView.h"
#include "ui/widgets/commonItemTips.h"

class itemSingleView;

/// What a trial yields, in two rows of four. A cell that is held down tells what it is.
class BeastRewards {
public:
    struct Place {
        float firstRow = 0;   // in the holder
        float tipsAbove = 0;  // the middle of the screen
    };
    BeastRewards(baseView& screen, engine::Node& holder, Place place) : screen_(screen), holder_(holder), place_(place) {}
    /// Only even numbers of them. Gives how many there are.
    int show(int64_t petType, int lv);

private:
    itemSingleView& cell(size_t index);
    void touched(ItemId id, engine::Phase phase);
    void showTips(ItemId id);

    baseView& screen_;
    engine::Node& holder_;
    Place place_;
    std::vector<itemSingleView*> itemList;
    engine::Ref<commonItemTips> tips;
    std::optional<uint64_t> waiting_;
};
