#pragma once
#include <vector>

#include "state/realm/realm.h"
#include "state/worldMap/mapObject.h"

/// Whose territory the tiles of an area are. It reaches around an alliance's finished buildings (`radioation` in mapObjects.csv);
/// where two meet, the older building keeps its land.
class AllianceLand {
public:
    AllianceLand(const Realm& realm, int64_t mapId, TileArea area);
    /// An aid, or 0.
    int64_t ownerOf(Tile tile) const;
    bool isEmpty() const { return claims_.empty(); }
    /// On either side of the line around its land, and in nobody else's.
    bool isAtEdgeOf(int64_t aid, Tile tile) const;
    bool operator==(const AllianceLand&) const = default;

private:
    struct Claim {
        int64_t aid;
        TileArea area;
        bool operator==(const Claim&) const = default;
    };
    std::vector<Claim> claims_;  // the oldest first
};

/// Whether an alliance may build `building`, which has its tile and aid, as far as one of its tiles goes. The ground must be free.
/// A palace stands on any land but another's, a flag at the edge of the own, all else within it.
bool mayBuildOn(const Realm& realm, const MapObject& building, Tile tile);
bool mayBuild(const Realm& realm, const MapObject& building);  // on all of them

inline constexpr int64_t firstAllianceResourceBid = 3721;  // food; then in the order of gMapAllianceResourceTypeDef
/// An alliance's building that stands nowhere yet: of a gAllianceBuilding kind; a resource building by its bid.
MapObject newAllianceBuilding(int64_t aid, int kind);
MapObject newAllianceResource(int64_t aid, int64_t bid, int64_t iid);
/// Either. An alliance has one resource building of a kind, so its iid is its bid.
inline MapObject newLandObject(int64_t aid, int64_t bid) {
    return bid >= firstAllianceResourceBid ? newAllianceResource(aid, bid, bid) : newAllianceBuilding(aid, int(bid));
}
bool isUnderConstruction(const MapObject& building);
/// As it stands when its construction is over: a resource building is full.
MapObject finishedBuilding(MapObject building);
