#pragma once
#include <string>
#include <vector>

#include "state/kingdom/alliances.h"

// The kingdoms as they were founded: all of it follows from the realm's seed, and none of it is saved. Features ask lords.h,
// cities.h and alliances.h, which know what has changed since.

struct SeededLord {
    Uid uid = 0;
    std::string name, avatar;
    int64_t head = 1;
    int language = 0;
    int64_t kid = 0, sourceKid = 0, aid = 0;
    Tile tile;

    int firstCastle = 1, lastCastle = 1;
    int64_t secondsForALevel = 1;  // once his castle is grown
    int lag = 0;                   // levels by which his other buildings and his research stay behind the castle
    int vip = 0;
    int armyPerMille = 1000;    // of what suits his size
    int64_t favouriteCamp = 0;  // he has twice as many of its soldiers

    int64_t visitEvery = 1, visitLasts = 0, firstVisit = 0;  // s; the first one counts from the founding
    int64_t goneSince = 0;                                   // when he was last seen, if he comes no more

    /// `age`: seconds since the founding.
    int castleAt(int64_t age) const;
};

struct Population {
    static constexpr Uid firstUid = 200001;
    static constexpr int64_t firstAid = 700001;

    std::vector<SeededLord> lords;          // by uid, without a gap; a kingdom's stand together
    std::vector<AllianceRecord> alliances;  // by aid, the same
    std::vector<Tile> playersTiles;         // kept free for accounts, in the order in which they come
    struct FirstCity {
        int64_t kid = 0;
        Tile tile;
        Uid lord = 0;
    };
    std::vector<FirstCity> cities;  // by kingdom and column: who is near is asked all the time

    const SeededLord* lord(Uid uid) const;  // null: none of them
    const AllianceRecord* alliance(int64_t aid) const;
    std::span<const SeededLord> lordsOf(int64_t kid) const;
    std::span<const FirstCity> citiesBetween(int64_t kid, int firstColumn, int lastColumn) const;
};

/// Founded when it is first asked for.
const Population& populationOf(const Realm& realm);
Population foundPopulation(uint64_t seed, int64_t time);
