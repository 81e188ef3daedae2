#pragma once
#include <optional>

#include "base/records/tile.h"
#include "engine/scene/node.h"

/// The way from the alliance's buildings to the map, where the next one is placed.
namespace buildPlacement {
/// The point at which it is to stand, as long as the screen of the buildings is open.
struct Param {
    std::optional<Tile> buildMovePos;
};
Param& getParam();

/// That point, else what the shown map has in its middle, else the leader's city. Nothing when his place isn't known.
std::optional<Tile> nextPlace();
std::optional<Tile> leaderPlace();

/// To the map, which places that there. All screens close.
void lay(std::optional<Tile> place, int layInstance, const MapTarget::Lay& what);
/// The same at the set point or beside the leader, who has to be known either way.
void layBesideLeader(int layInstance, const MapTarget::Lay& what);
/// To what stands there.
void goTo(Tile place);

/// The player's rank may build that kind.
bool isOfMyRank(int64_t bid);
std::string rankNotice(int64_t bid);  // which rank may
/// His rank may, and only what it costs can keep the alliance from one more.
bool canBuild(int64_t bid);
/// The same; else a tip names the rank that may, or says what the alliance lacks.
bool mayCreate(int64_t bid, engine::Node& button);
/// The alliance can't pay: a box, and from it the way to donate.
void tellOfMissingPoints();
}  // namespace buildPlacement
