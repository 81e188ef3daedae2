#pragma once
#include "state/battle/battle.h"
#include "state/realm/realm.h"

// What is known of those whom one will fight, and of what they have.

int64_t soldiersAmong(const battle::Troops& troopsAndTraps);
/// The soldiers and traps at home, as scouts see them: their lord may hide or double them.
battle::Troops troopsSeenAt(const Realm& realm, Uid lord);
int64_t soldiersSeenAt(const Realm& realm, Uid lord);
/// What raiders can take from his stores. On a battlefield nobody plunders.
std::vector<ItemStack> unprotectedStockOf(const Realm& realm, Uid lord);
/// Where defenders of a city leave the stores to whoever has beaten so many of them, so that nobody wakes up without an army.
constexpr double cityYieldsAt = 0.33;
