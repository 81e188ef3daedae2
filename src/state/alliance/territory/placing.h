#pragma once
#include "base/records/territory.h"
#include "state/alliance/territory/buildings.h"

// What officers do with their alliance's buildings.

/// Why they can't, beside allianceErrors and mapErrors.
namespace territoryErrors {
inline constexpr ErrCode needsPalace = 51170, standsAlready = 51171, stillClosed = 51172, tooManyFlags = 51173, tooManySites = 51174,
                         locked = 51175, oneAtATime = 51176, tooFewResources = 51177, palaceBurns = 51178, tooNew = 51179, unharmed = 51180,
                         needsMainPalace = 51181, allFlagsStand = 51182;
}

/// That kind of building stands, or is being built.
inline bool hasLandBuilding(const Realm& realm, int64_t aid, int64_t bid) { return landBuildingOf(realm, aid, bid) != nullptr; }
/// A finished one: without it there is no land to build on.
bool hasAnyPalace(const Realm& realm, int64_t aid);
int64_t flagsAllowedTo(const Realm& realm, int64_t aid);  // grows with its members
inline constexpr int64_t mostFlagSites = 4;               // unless the constant MAX_IN_BUILDING_FLAG_COUNT says otherwise

/// Wherever it is to stand, and whatever the alliance can pay.
ErrCode whyNotBuildOnLand(const Realm& realm, int64_t aid, int64_t kind);
/// A main building or a flag. One that was taken down stands again at once.
ErrCode buildOnLand(Realm& realm, Uid officer, int64_t kind, Tile tile);
/// A resource building. Its alliance has one at a time.
ErrCode buildResource(Realm& realm, Uid officer, int64_t bid, Tile tile);
/// What it must reach before it can build that one.
std::vector<BuildCondition> conditionsOf(const Realm& realm, int64_t aid, int64_t bid);
bool meetsConditions(const Realm& realm, int64_t aid, int64_t bid);

/// Where it may stand, as near as possible to the tile that it has. Nothing when there is no room.
std::optional<Tile> nearestPlaceFor(const Realm& realm, const MapObject& building);

ErrCode demolishOnLand(Realm& realm, Uid officer, int64_t id);
/// Paid as gAllianceBuildingRestoreCostType says.
ErrCode restoreOnLand(Realm& realm, Uid member, int64_t id, int costType);
inline constexpr int64_t restoreGold = 500, restorePoints = 2000;

int64_t territoryScoreOf(const Realm& realm, int64_t aid);
