#pragma once
#include <optional>
#include <vector>

#include "app/records/alliance.h"
#include "state/realm/realm.h"

/// The alliances of the kingdom that take members: res/tables/alliances.csv. The first one takes in every lord who has built an embassy.
std::vector<Alliance> openAlliances();
/// The player's own.
int64_t allianceIdOf(Realm& realm);  // 0: none
std::optional<Alliance> allianceOf(Realm& realm);

struct Membership {
    static constexpr std::string_view name = "membership";
    void read(const engine::Value& record) { aid = record.value("aid", int64_t{0}); }
    engine::Value write() const { return {{"aid", aid}}; }
    int64_t aid = 0;  // that he chose; 0: none
};
