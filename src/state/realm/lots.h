#pragma once
#include <algorithm>
#include <functional>

#include "state/realm/dice.h"

/// One of a list that is not empty. Each comes as often as its weight says.
template <class List, class Weight>
const auto& drawLot(Dice& dice, const List& list, Weight weightOf) {
    int64_t weights = 0;
    for (const auto& each : list) weights += std::invoke(weightOf, each);
    int64_t lot = dice.roll(1, std::max<int64_t>(1, weights));
    auto drawn = std::begin(list);
    while ((lot -= std::invoke(weightOf, *drawn)) > 0 && std::next(drawn) != std::end(list)) ++drawn;
    return *drawn;
}
