#pragma once
#include <map>
#include <optional>

#include "state/realm/realm.h"

/// What a player has researched.
struct Technologies {
    static constexpr std::string_view name = "technologies";

    int level(int64_t tid) const;  // 0 before the first research

    std::map<int64_t, int> levels;
    struct Waiting {
        int64_t technologyId = 0;
        bool withGold = false;
        KEPT(technologyId, withGold)
    };
    std::map<int64_t, Waiting> waiting;  // what follows, by queue type
    KEPT(levels, waiting)
};

int64_t technologyPower(const Realm& realm, Uid lord);
