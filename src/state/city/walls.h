#pragma once
#include "base/records/city.h"
#include "state/realm/realm.h"

/// What a player's city wall has suffered. How long it burns stands in his queues.
struct Walls {
    static constexpr std::string_view name = "walls";
    int64_t lost = 0;   // points, when they were last counted;
    int64_t since = 0;  // a burning wall loses more from then on
    KEPT(lost, since)
};

Wall wallOf(const Realm& realm, Uid lord);
/// For half an hour, or half an hour more. A simulated lord puts it out at once.
void setWallOnFire(Realm& realm, Uid lord);
/// Before his city moves to or from a war's map, where a fire takes more: what it has taken until now stays.
void countWallFire(Realm& realm, Uid lord);

namespace cityWallConfig {
inline constexpr int64_t repairPoints = 80;  // of defence, each time
/// Seconds in which a burning wall loses a point, where the player's city stands.
double getIntervalOfDefence();
}  // namespace cityWallConfig
