#pragma once
#include <map>
#include <optional>

#include "base/records/itemStack.h"
#include "state/realm/realm.h"

/// What a player has researched.
struct Technologies {
    static constexpr std::string_view name = "technologies";

    int level(int64_t tid) const;  // 0 before the first research

    std::map<int64_t, int> levels;
    struct Waiting {
        int64_t technologyId = 0;
        std::vector<ItemStack> paid;  // comes back when it leaves the line
        std::vector<ItemStack> due;   // its price then, for the queue
        KEPT(technologyId, paid, due)
    };
    std::map<int64_t, Waiting> waiting;  // what follows, by queue type
    KEPT(levels, waiting)
};

int64_t technologyPower(const Realm& realm, Uid lord);

/// Effects that research alone gives, numbered on from gBuffEffect's own.
namespace researchEffect {
inline constexpr int TRAP_CAPACITY_BOOST = 5102, TRAP_SPEED_BOOST = 5103;
}
