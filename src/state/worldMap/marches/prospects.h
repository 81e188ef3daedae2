#pragma once
#include "state/worldMap/marches/marches.h"

// What awaits a lord's soldiers: the fights to which he sends them, and enemies who come to where they are. Whoever falls and finds no bed
// in the hospital dies, so whoever risks soldiers asks here first.

/// Enemies of those who hold its goal, on their way there or gathering for it: also scouts and souls.
bool isThreat(const Realm& realm, const MarchRecord& march);
/// Soldiers who are there when it arrives can fall: neither scouts, nor souls, nor enemies who will be turned away.
bool isAttack(const Realm& realm, const MarchRecord& march);

/// Hospital beds for some soldiers of his.
struct BedsForFallen {
    int64_t free = 0;     // that others leave to them
    int64_t mayFall = 0;  // luck takes a few more than are foreseen; where nothing can be foreseen, all who can
    bool areEnough() const { return mayFall <= free; }
};

/// For all of his together whom enemies will find in his city, on guard or at work. Those whom he has sent to fight have theirs first.
/// With `sent` it is as if that march left now: also without the shield that it costs.
BedsForFallen bedsForAttacked(const Realm& realm, Uid lord, const MarchRecord* sent = nullptr);
/// For further fights: beyond what all of those may need. Simulated lords never lack any.
int64_t bedsLeftOf(const Realm& realm, Uid lord, const MarchRecord* sent = nullptr);

/// What awaits those whom he sends somewhere.
struct Prospect {
    bool meetsEnemies = false;  // who wait there, or will arrive while they stay; else some only may come
    bool isTooLate = false;     // enemies will arrive there before them, and leave them nothing to do
    bool wins = true;
    bool isPoor = false;           // a city from which he would bring nothing home
    bool isVain = false;           // a monster that would hardly feel it
    int64_t foes = 0, losses = 0;  // soldiers who wait there, and his own who would fall
    int64_t dead = 0;              // of those who would fall: for want of a bed, or by the enemy's deadliness
    BedsForFallen beds;            // in the greater danger, if they stay where they have fought
};
/// How such a march would end with all who are in its rally by now, if the soldiers there are as many as scouts see.
Prospect prospectOf(const Realm& realm, Uid lord, const MarchOrder& order);
