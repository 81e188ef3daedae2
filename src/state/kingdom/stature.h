#pragma once
#include <vector>

#include "state/kingdom/lords.h"

inline constexpr int highestCastle = 130;

/// What suits a castle of one level, by the tables that the player builds by. Simulated lords have it, and cheats give it.
struct Stature {
    struct Soldiers {
        ItemId id = 0;
        int64_t camp = 0, count = 0;
        double power = 0;  // of one
    };

    int castle = 1, stars = 0, lordLevel = 1;
    LevelsById research;
    std::vector<Soldiers> army;  // the two best kinds of each camp: four full marches
    int64_t cityPower = 0;       // of buildings and research
    int64_t stock = 0;           // of food and wood, beyond what his depot protects

    int levelOf(int64_t bid) const;  // 0: the castle hasn't opened it
};

const Stature& statureOf(int castleLevel);
