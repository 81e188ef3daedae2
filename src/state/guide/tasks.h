#pragma once
#include <set>

#include "state/realm/realm.h"

/// How far a player is with his tasks.
struct Tasks {
    static constexpr std::string_view name = "tasks";
    std::set<int64_t> rewarded;  // tasks and chapters
    std::set<int64_t> done;      // of his chapter, still to be rewarded
    KEPT(rewarded, done)
};
