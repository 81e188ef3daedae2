#pragma once
#include "base/records/ids.h"
#include "base/records/marches.h"

class Realm;

/// What has befallen a player's city of which he has not read yet, the oldest first.
struct CityRaids {
    static constexpr std::string_view name = "cityRaids";
    static constexpr size_t most = 20;
    std::vector<CityRaid> unread;
    KEPT(unread)
};
/// He reads of it when he is there again. Nobody else does.
void reportRaid(Realm& realm, Uid lord, CityRaid raid);
