#include "state/heroes/heroJailCtrl.h"

std::optional<int64_t> heroJailCtrl::isAnyCanExecute() const {
    std::optional<int64_t> first;
    for (const auto& each : player<HeroJail>().prisoners)
        if (const int64_t left = each.executeFrom - serverTime(); left > 0) first = std::min(left, first.value_or(left));
    return first;
}
