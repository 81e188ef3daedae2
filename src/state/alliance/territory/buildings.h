#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/constants/allianceTerritoryDef.h"
#include "engine/store/kept.h"
#include "state/realm/realm.h"
#include "state/worldMap/mapObject.h"

// The alliances' buildings: main buildings, flags and resource buildings. Each stands on the map as the MapObject with its id.

/// An amount that changes evenly with the time.
struct Course {
    double value = 0, perSecond = 0;
    int64_t since = 0;
    KEPT(value, perSecond, since)

    double at(int64_t now) const { return value + perSecond * double(now - since); }
    /// From now on at another pace.
    void turn(int64_t now, double pace) { *this = {at(now), pace, now}; }
    /// When it gets there; never at rest or on the way elsewhere.
    std::optional<int64_t> reaches(double goal) const;
};

struct LandBuilding {
    static constexpr std::string_view name = "landBuilding";

    int64_t id = 0, aid = 0;
    int64_t bid = 0;  // gAllianceBuilding, or of a resource building 3721 to 3725
    int status = 0;   // gAllianceBuildingStatus
    int64_t mapId = 0;
    Tile tile;
    int64_t created = 0;
    Course work;  // points of its construction that are done
    Course durability;
    int64_t ends = 0;  // the fire, or a resource building's life
    KEPT(id, aid, bid, status, mapId, tile.x, tile.y, created, work, durability, ends)

    bool isFlag() const { return bid == gAllianceBuilding::FLAG; }
    bool isResource() const { return bid > gAllianceBuilding::PRIMARY_PALACE; }
    bool isUnderConstruction() const { return status == gAllianceBuildingStatus::BUILDING || status == gAllianceBuildingStatus::BUILD; }
};

/// What an alliance has of land, beside its buildings. By its aid.
struct Territory {
    static constexpr std::string_view name = "territory";
    std::vector<int64_t> buildings;          // ids, the oldest first
    std::map<int64_t, int64_t> unique;       // by kind: the ids of all but flags
    std::map<int64_t, int64_t> closedUntil;  // main buildings that were destroyed: when they may be built again
    std::map<int64_t, int64_t> takenDown;    // how many of a kind lost their land and wait for a new place
    std::map<int64_t, int64_t> mines;        // on its land, by their ids
    std::map<Uid, int64_t> flagsBuilt;       // at how many a member has worked
    bool isFounded = false;
    KEPT(buildings, unique, closedUntil, takenDown, mines, flagsBuilt, isFounded)
};

// --- Looking. A pointer holds until the building changes.

using LandBuildings = std::vector<const LandBuilding*>;
const LandBuilding* findLandBuilding(const Realm& realm, int64_t id);  // null: it is gone, or none
LandBuildings landBuildingsOf(const Realm& realm, int64_t aid);        // the oldest first
/// The one of that kind, of flags the oldest, whatever its state.
const LandBuilding* landBuildingOf(const Realm& realm, int64_t aid, int64_t bid);
/// Flags too that are still being built.
int64_t flagCountOf(const Realm& realm, int64_t aid);
MapObject objectOfBuilding(const LandBuilding& building);
int64_t durabilityOf(int64_t bid);  // of an unharmed one
int64_t constructionPointsOf(int64_t bid);
/// When it is built, if as many keep working; 0: nobody does, or it stands.
int64_t constructionEndOf(const LandBuilding& building);
/// When it will be gone, and all who are there go home: a resource building's time is over, or another has burnt down. 0: it stays.
int64_t closingTimeOf(const LandBuilding& building);
/// For soldiers: builders while it is built, then guards. Nothing: there is no limit.
std::optional<int64_t> roomAtBuilding(const LandBuilding& building);

// --- What befalls them. The members of its alliance hear MESSAGE_ALLIANCE_BUILDING_CHANGE, at the end ..._DESTROY.

/// The caller has checked and paid. Null when something else stands there.
const LandBuilding* beginBuilding(Realm& realm, int64_t aid, int64_t bid, int64_t mapId, Tile tile);
/// One that is complete from the beginning. Who puts some counts the mines after the last (land.h).
const LandBuilding* standBuilding(Realm& realm, int64_t aid, int64_t bid, int64_t mapId, Tile tile);
void finishBuilding(Realm& realm, int64_t id);
/// Builders fell. Those who come and go are heard of without it.
void followCrew(Realm& realm, int64_t id);
/// Its guards were beaten: it burns, and recovers if it outlasts the fire.
void setOnFire(Realm& realm, int64_t id);
void restoreBuilding(Realm& realm, int64_t id);
/// By fire or by its own officers. A main building can't be built again for four hours.
void destroyBuilding(Realm& realm, int64_t id);
/// It is gone, as if it had never stood there.
void removeBuilding(Realm& realm, int64_t id);
/// For cheats: into another alliance's hands; into a state that it could be in.
void cedeBuilding(Realm& realm, int64_t id, int64_t aid);
bool bringBuildingTo(Realm& realm, int64_t id, int status);
