#pragma once
#include <map>

#include "engine/object/value.h"

/// How many of each good a player bought, in the period in which he last did.
class Purchases {
public:
    void read(const engine::Value& record);
    engine::Value write() const;
    int64_t count(int64_t good, int64_t period) const;
    void add(int64_t good, int64_t count, int64_t period);

private:
    struct Bought {
        int64_t count = 0, period = 0;
    };
    std::map<int64_t, Bought> bought_;
};
