#include "state/items/purchases.h"

void Purchases::read(const engine::Value& record) {
    for (const auto& [good, bought] : record.fields())
        bought_[std::strtoll(good.c_str(), nullptr, 10)] = {bought.value("count", int64_t{0}), bought.value("period", int64_t{0})};
}

engine::Value Purchases::write() const {
    engine::Value record;
    for (const auto& [good, bought] : bought_)
        record.set(std::to_string(good), engine::Value{{"count", bought.count}, {"period", bought.period}});
    return record;
}

int64_t Purchases::count(int64_t good, int64_t period) const {
    const auto found = bought_.find(good);
    return found != bought_.end() && found->second.period == period ? found->second.count : 0;
}

void Purchases::add(int64_t good, int64_t count, int64_t period) { bought_[good] = {this->count(good, period) + count, period}; }
