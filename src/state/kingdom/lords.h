#pragma once
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "base/records/player.h"
#include "state/realm/realm.h"

// Any lord, the player or one whom the realm plays: every question here has one answer for both, on every screen.
// A simulated lord follows from the seed and the clock. What he spends or loses is missing until midnight, when he has again what
// suits his size. His city stands in cities.h, his alliance in alliances.h, what he can pay in items/possessions.h.

inline constexpr int64_t homeKingdom = 1, kingdomCount = 12;  // numbered from 1

// --- Finding them

bool isLord(const Realm& realm, Uid uid);
bool isSimulated(Uid uid);
/// All who belong to a kingdom, players first, by id.
std::vector<Uid> lordsOf(const Realm& realm, int64_t kid = homeKingdom);
/// In any kingdom. Capitals don't matter, here and below.
std::optional<Uid> lordNamed(const Realm& realm, std::string_view name);
/// Lords of a kingdom whose names hold the text.
std::vector<Uid> searchLords(const Realm& realm, std::string_view text, int64_t kid = homeKingdom);
/// So many simulated lords of a kingdom whose castles are nearest to that level, the nearest first: fair opponents.
std::vector<Uid> lordsOfSize(const Realm& realm, int castleLevel, size_t count, int64_t kid = homeKingdom);

// --- Who he is. Of an id that is no lord's, all is empty or 0.

/// What rows, heads and names draw: name, picture, language, kingdom, alliance, castle, stars, power.
PlayerCard cardOf(const Realm& realm, Uid lord);
/// The same without his power and stars, for which his whole city and army are looked at.
PlayerCard introductionOf(const Realm& realm, Uid lord);
void renameLord(Realm& realm, Uid lord, std::string name);  // the caller has checked it
int64_t kingdomOf(const Realm& realm, Uid lord);            // to which he belongs, wherever his city stands
int lordLevelOf(const Realm& realm, Uid lord);
Vip vipOf(const Realm& realm, Uid lord);
int64_t powerOf(const Realm& realm, Uid lord);  // buildings, research, healthy soldiers
/// Seconds since he was last online; 0: he is here.
int64_t awayFor(const Realm& realm, Uid lord);
inline bool isOnline(const Realm& realm, Uid lord) { return isLord(realm, lord) && awayFor(realm, lord) == 0; }

// --- What he has

int castleLevelOf(const Realm& realm, Uid lord);
int buildingLevelOf(const Realm& realm, Uid lord, int64_t bid);  // his highest of that kind; 0 without one
using LevelsById = std::map<int64_t, int>;
const LevelsById& researchOf(const Realm& realm, Uid lord);
LevelsById talentsOf(const Realm& realm, Uid lord);  // of res/tables/talents.csv: they come with the lord's level

using TroopCounts = std::map<ItemId, int64_t>;
/// The healthy soldiers in his city, a player's traps too.
TroopCounts troopsOf(const Realm& realm, Uid lord);
/// Adds soldiers; a negative count takes some. For the player MESSAGE_ARMY_INFO_UPDATE.
void changeTroops(Realm& realm, Uid lord, const TroopCounts& changes);

/// When his peace shield ends; 0 without one.
int64_t shieldEndOf(const Realm& realm, Uid lord);
inline bool isShielded(const Realm& realm, Uid lord) { return shieldEndOf(realm, lord) != 0; }
/// For so long from now, in place of the one that he has; 0 takes it away.
void setShield(Realm& realm, Uid lord, int64_t seconds);
