#pragma once
#include <algorithm>
#include <functional>

#include "state/realm/dice.h"
#include "state/realm/existing.h"

/// One of a list. Each comes as often as its weight says.
template <class List, class Weight>
const auto& drawLot(Dice& dice, const List& list, Weight weightOf) {
    int64_t weights = 0;
    for (const auto& each : list) weights += std::invoke(weightOf, each);
    int64_t lot = dice.roll(1, std::max<int64_t>(1, weights));
    for (const auto& each : list)
        if ((lot -= std::invoke(weightOf, each)) <= 0) return each;
    return existing(std::empty(list) ? nullptr : &*std::prev(std::end(list)));
}
