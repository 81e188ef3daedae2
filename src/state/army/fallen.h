#pragma once
#include "base/records/itemStack.h"
#include "base/records/serverTime.h"
#include "state/army/army.h"
#include "state/battle/battle.h"

/// A player's soldiers who fell for good, as long as they can be revived: by the tree those of the week, by the springs those of a battle
/// that killed many.
struct Fallen {
    static constexpr std::string_view name = "fallen";

    struct Roll {
        Army::Counts lost, waiting;
        int64_t closes = 0;  // of the running or last opening
        bool isOpen() const { return serverTime() < closes; }
        KEPT(lost, waiting, closes)
    };
    Roll tree, springs;
    Army::Counts onBoth;  // wait on both rolls: nobody is revived twice
    KEPT(tree, springs, onBoth)
};
using FallenRoll = Fallen::Roll Fallen::*;
inline constexpr ItemId treeItem = 301301, springsItem = 301801;

void mournFallen(Realm& realm, Uid lord, const Army::Counts& dead);

/// How many one revival brings back, and what it costs.
struct Revival {
    int64_t base = 0;   // of any who fell,
    double rate = 0;    // and that share of all
    int64_t count = 0;  // together
    int64_t items = 0;
};
Revival singleRevivalOf(const Fallen::Roll& roll);
/// As many single ones as it takes, up to ten. It never counts more than wait.
Revival quickRevivalOf(const Fallen::Roll& roll);
ErrCode reviveFallen(Realm& realm, Uid lord, FallenRoll roll, bool isQuick);
