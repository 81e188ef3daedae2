#pragma once
#include <map>
#include <set>

#include "state/realm/realm.h"

/// What counts for tasks and can't be seen from what a player has.
namespace gDeed {
inline constexpr int COLLECT = 1;
}

/// How far a player is with his tasks.
struct Tasks {
    static constexpr std::string_view name = "tasks";
    void read(const engine::Value& record);
    engine::Value write() const;

    std::map<std::pair<int, int64_t>, int64_t> deeds;  // gDeed and what it was about: how much in all
    std::set<int64_t> rewarded;                        // tasks and chapters
};

void countDeed(Realm& realm, Uid lord, int deed, int64_t about, int64_t count);
