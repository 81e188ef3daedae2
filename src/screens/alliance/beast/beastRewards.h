#pragma once
#include "base/records/ids.h"
#include "engine/input/phase.h"
#include "ui/baseView.h"

class itemSingleView;

/// What a trial yields, in two rows of four. A cell that is held down tells what it is.
class BeastRewards {
public:
    BeastRewards(baseView& screen, engine::Node& holder, float firstRow) : screen_(screen), holder_(holder), firstRow_(firstRow) {}
    /// Only even numbers of them. Gives how many there are.
    int show(int64_t petType, int lv);

private:
    itemSingleView& cell(size_t index);
    void touched(const engine::Node& cell, ItemId id, engine::Phase phase);

    baseView& screen_;
    engine::Node& holder_;
    float firstRow_;  // in the holder
    std::vector<itemSingleView*> itemList;
    std::optional<uint64_t> waiting_;
};
