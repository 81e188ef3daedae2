#pragma once
#include <map>

#include "engine/store/kept.h"

/// How many of each good a player bought, in the period in which he last did.
class Purchases {
public:
    int64_t count(int64_t good, int64_t period) const;
    void add(int64_t good, int64_t count, int64_t period);
    KEPT(bought_)

private:
    struct Bought {
        int64_t count = 0, period = 0;
        KEPT(count, period)
    };
    std::map<int64_t, Bought> bought_;
};
