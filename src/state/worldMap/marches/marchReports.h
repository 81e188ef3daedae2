#pragma once
#include <optional>

#include "base/records/ids.h"
#include "base/records/marches.h"

class Realm;
struct MapObject;

/// What has befallen a player's troops of which he hasn't read.
struct MarchNews {
    static constexpr std::string_view name = "marchNews";
    /// What weighs most: the dead, else the wounded, else an attack on his troops, else other news of them; of equals the latest.
    MESSAGE_WORLD_MAP_MARCH_REPORT report;
    Losses elsewhere;                // in all other battles
    std::vector<ItemStack> brought;  // by all who are home
    std::vector<ItemStack> given;    // by allies, but for what the report tells
    int64_t points = 0;              // that all of it earned in the seasonal war's battle
    Losses losses() const;
    KEPT(report, elsewhere, brought, given, points)
};
Losses& operator+=(Losses& sum, const Losses& more);

/// The place of a battle, for its report.
BattlePlace battlePlaceOf(const MapObject& object);
/// Tells a lord what happened to his troops. Who isn't there reads of it when he is back.
void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report);
/// Follows the report of what has earned them.
void reportPoints(Realm& realm, Uid lord, int64_t points);
std::optional<MarchNews> unreadMarchNews();
void markMarchNewsRead();
