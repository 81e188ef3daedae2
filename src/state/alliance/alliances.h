#pragma once
#include <vector>

#include "app/records/alliance.h"
#include "state/realm/realm.h"

/// The alliances of the kingdom that take members: res/tables/alliances.csv. The first one takes in every lord who has built an embassy.
const std::vector<Alliance>& openAlliances();
const Alliance* allianceOf(Realm& realm);  // the player's own; null for none

struct Membership {
    static constexpr std::string_view name = "membership";
    void read(const engine::Value& record) { aid = record.value("aid", int64_t{0}); }
    engine::Value write() const { return {{"aid", aid}}; }
    int64_t aid = 0;  // that he chose; 0: none
};
