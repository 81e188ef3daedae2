#pragma once
#include <set>

#include "state/realm/realm.h"

/// How far a player is with his tasks.
struct Tasks {
    static constexpr std::string_view name = "tasks";
    std::set<int64_t> rewarded;  // tasks and chapters
    KEPT(rewarded)
};
