#include "state/items/purchases.h"

int64_t Purchases::count(int64_t good, int64_t period) const {
    const auto found = bought_.find(good);
    return found != bought_.end() && found->second.period == period ? found->second.count : 0;
}

void Purchases::add(int64_t good, int64_t count, int64_t period) { bought_[good] = {this->count(good, period) + count, period}; }
