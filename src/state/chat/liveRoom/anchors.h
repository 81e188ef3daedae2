#pragma once
#include <vector>

#include "state/realm/realm.h"

// Who broadcasts in the live room: six simulated lords, each with hours of his own every day (res/tables/anchors.csv), and players.

struct Anchor {
    static constexpr std::string_view name = "anchor";

    bool isAnchor = false;         // he may go on air
    int row = 0;                   // of the table; 0: a player
    int64_t begins = 0, ends = 0;  // seconds of the day
    int64_t points = 0, followers = 0;
    int64_t leastPoints = 0;  // who gave him fewer is not read while he is on air
    KEPT(isAnchor, row, begins, ends, points, followers, leastPoints)
};

bool isAnchor(const Realm& realm, Uid lord);
/// In the order of their hours.
std::vector<Uid> anchorsOf(const Realm& realm);
std::string sloganOf(const Realm& realm, Uid anchor);
/// Where he is heard.
std::vector<int64_t> kingdomsOf(const Realm& realm, Uid anchor);
/// Simulated lords of these kingdoms, but for himself.
std::vector<Uid> audienceOf(const Realm& realm, Uid anchor);

/// The simulated anchor who has his hours at that time; 0: nobody.
Uid anchorDueAt(const Realm& realm, int64_t time);
/// When somebody's hours begin or end next.
int64_t nextChangeOfHours(const Realm& realm, int64_t time);

/// Once in each kingdom's life.
void engageAnchors(Realm& realm);
