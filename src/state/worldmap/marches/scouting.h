#pragma once
#include "state/battle/battle.h"
#include "state/worldmap/marches/marches.h"

// What is known of those whom one will fight, and of what they have.

/// The soldiers and traps at home, as scouts see them: their lord may hide or double them.
battle::Troops troopsSeenAt(const Realm& realm, Uid lord);
int64_t soldiersSeenAt(const Realm& realm, Uid lord);
/// What raiders can take from his stores. On a battlefield nobody plunders.
std::vector<ItemStack> unprotectedStockOf(const Realm& realm, Uid lord);
/// Where defenders of a city leave the stores to whoever has beaten so many of them, so that nobody wakes up without an army.
constexpr double cityYieldsAt = 0.33;

/// Others may come and fight whoever works or stands guard there.
bool isOpenToAttack(const MapObject& place);

/// Hospital beds for some soldiers of his. Whoever falls and finds none dies.
struct BedsForFallen {
    int64_t free = 0;     // that his other marches leave to them
    int64_t mayFall = 0;  // luck takes a few more than are foreseen; where nothing can be foreseen, all who can
    bool areEnough() const { return mayFall <= free; }
};

/// Those that he needs for nobody whom he has sent to fight by now. Simulated lords never lack any.
int64_t bedsLeftOf(const Realm& realm, Uid lord);

/// What awaits those whom he sends somewhere.
struct Prospect {
    bool isFight = false;     // they go to fight; others may be attacked
    bool isAttacked = false;  // where they will stay: enemies are on their way there, or gather for it
    bool wins = true;
    bool isPoor = false;           // a city from which he would bring nothing home
    int64_t foes = 0, losses = 0;  // soldiers who wait there, and his own who would fall
    int64_t dead = 0;              // of those who would fall: for want of a bed, or by the enemy's deadliness
    BedsForFallen beds;
    bool meetsEnemies() const { return isFight || isAttacked; }
};
/// How such a march would end with all who are in its rally by now, if the soldiers there are as many as scouts see.
Prospect prospectOf(const Realm& realm, Uid lord, const MarchOrder& order);
/// For all of his together who are where these attackers go: in his city, on guard or at work.
BedsForFallen bedsForAttacked(const Realm& realm, Uid lord, const Marches& attackers);
