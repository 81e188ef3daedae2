#pragma once
#include "app/records/marches.h"

/// The attacks on a player's city of which he has not read yet, the oldest first.
struct CityRaids {
    static constexpr std::string_view name = "cityRaids";
    static constexpr size_t most = 20;
    std::vector<CityRaid> unread;
    KEPT(unread)
};
