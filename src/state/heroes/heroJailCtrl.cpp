#include "state/heroes/heroJailCtrl.h"

using engine::Value;

void HeroJail::read(const Value& record) {
    for (const Value& each : record.items()) prisoners.push_back({each.value("hero", ItemId{0}), each.value("owner", Uid{0}), each.value("executeFrom", int64_t{0})});
}
Value HeroJail::write() const {
    std::vector<Value> list;
    for (const Prisoner& each : prisoners) list.push_back({{"hero", each.hero}, {"owner", each.owner}, {"executeFrom", each.executeFrom}});
    return Value::list(std::move(list));
}

std::optional<int64_t> heroJailCtrl::isAnyCanExecute() const {
    std::optional<int64_t> first;
    for (const auto& each : player<HeroJail>().prisoners)
        if (const int64_t left = each.executeFrom - serverTime(); left > 0) first = std::min(left, first.value_or(left));
    return first;
}
