#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "base/records/tile.h"
#include "base/records/worldmap.h"

// clang-format off

// Fixed places and sizes of the world map, and marches that only the client draws.

/// A rectangle of tiles, both corners included.
struct MapRect {
    int ltX, ltY, rbX, rbY;
    constexpr bool contains(Tile tile) const { return ltX <= tile.x && tile.x <= rbX && ltY <= tile.y && tile.y <= rbY; }
    bool operator==(const MapRect&) const = default;
};

/// The map of a kind of kingdom (gKingdomClassType): its tiles, and the steps of its level of detail from near to far.
struct MapCfg {
    MapRect rect;
    std::vector<int> lod;
};
const MapCfg& gMapCfg(int kingdomClass);
inline constexpr int gMapMaxCoordinate = 1200, gAllianceWarMapMaxCoordinate = 149;      // the last tile that a city can stand on

/// Zones of a home kingdom, one within the other: the nearer the middle, the richer.
inline constexpr MapRect gMapResZone[] = {
    {1, 1, 1201, 1201},   {91, 91, 1110, 1110}, {181, 181, 1020, 1020}, {271, 271, 930, 930},
    {361, 361, 840, 840}, {451, 451, 750, 750}, {541, 541, 660, 660},   {576, 576, 625, 625},
};
inline constexpr MapRect gNewPlayerDangerRect = gMapResZone[6];
/// The black land around the kingdom's castle, where marches are slow.
inline constexpr MapRect gBlackLandRect{575, 575, 627, 627}, gMapWarArea = gBlackLandRect;
inline constexpr double gMapWarAreaSpeedRate = 0.1;

/// Serial numbers of what has no number of the server's: two lines of territory, a building shown before it is built.
namespace gManorlineSn { inline constexpr int placePreview = -1, strongHold = -2; }
inline constexpr int gMaxSn = 999999999;

/// The places that the war for the kingdom is fought over.
struct KingdomWarPlace {
    int id, x, y;
    std::string_view dataName;
    int objType;        // gMapObjTypeDef
};
std::span<const KingdomWarPlace> gPlaceSetting();

/// A march that the client draws by itself, around the place where it shows them.
struct LocalMarch {
    March march;
    int plusX, plusY;       // from that place
    int moveLineColor = 0;  // gMapMoveLineColor; 0: by whose it is
    bool isNOClick = false; // a touch doesn't select it
    bool isNotSelf = false, hasJoin = false, isWLCQueue = false;
};
inline constexpr int gGuideQueueTime = 5, gWLCQueueTime = 20;      // seconds on the way
/// Three troops that come home, for the tutorial.
std::vector<LocalMarch> gGuideLocalQueueSetting();
/// Five carts with resources for another player.
std::vector<LocalMarch> gWLCLocalQueueSetting();
// clang-format on
