#pragma once
#include <map>
#include <vector>

#include "app/records/alliance.h"
#include "state/realm/realm.h"

/// The alliances of the kingdom that take members: res/tables/alliances.csv.
const std::vector<Alliance>& openAlliances();
const Alliance* allianceOf(int64_t aid);  // null for none

/// The player's place in an alliance, and what he asked its members to help with.
struct Membership {
    static constexpr std::string_view name = "membership";
    void read(const engine::Value& record);
    engine::Value write() const;

    /// One ally after the other shortens the queue.
    struct Help { int64_t totaltime = 0, next = 0; int left = 0; };
    int64_t aid = 0;                 // 0: he has none
    std::map<int64_t, Help> asked;   // by queue type
    int64_t helpedAllies = 0;        // when he last did
};
