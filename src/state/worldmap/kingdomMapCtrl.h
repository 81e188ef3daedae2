#pragma once
#include <optional>
#include <vector>

#include "app/records/worldmap.h"
#include "state/ctrl.h"
#include "state/worldmap/allianceLand.h"
#include "state/worldmap/cityLook.h"
#include "state/worldmap/mapObjects.h"

/// What the client asks about the maps. Tiles count from 0, unless a comment says otherwise.
class kingdomMapCtrl : public Ctrl {
public:
    // --- What stands there

    std::vector<MapObject> getObjects(int64_t mapId, TileArea area) const { return objectsIn(realm(), mapId, area); }
    std::optional<MapObject> getObjectAt(int64_t mapId, Tile tile) const { return objectAt(realm(), mapId, tile); }
    std::optional<MapObject> getObject(int64_t id) const { return findObject(realm(), id); }
    /// The nearest to the player's city on its map.
    std::optional<MapObject> getClosestObject(const ObjectTest& fits) const;
    MapObject getOwnCity() const { return cityObjectOf(realm(), realm().uid()); }
    CityData getCityData(Uid lord) const;
    int getKingdomClass() const;  // of the map on which his city stands

    // --- Whose it is

    AllianceLand getLand(int64_t mapId, TileArea area) const { return {realm(), mapId, area}; }
    /// A gMapAllianceRelationType: SELF for the player's alliance, NORMAL for none.
    int getRelationTo(int64_t aid) const;
    enum class Side { Nobody, Own, Allied, Hostile, Other };
    /// What its owner or holder is to the player.
    Side getSideOf(const MapObject& object) const;
    std::string getAllianceAbbr(int64_t aid) const;
    int64_t getOwnAid() const;
    bool canBuildOn(const MapObject& building, Tile tile) const { return mayBuildOn(realm(), building, tile); }
    bool canBuild(const MapObject& building) const { return mayBuild(realm(), building); }

    // --- What he may do

    /// His city is under a shield; answered at once, despite its name.
    bool reqIsSafe() const;
    int getMaxCanKillLevel() const;
    bool canGetBossAttackRewards(int bossType) const;
    bool canGetBossKillRewards(int bossType) const;

    // --- Requests

    /// MESSAGE_MARKET_GETUSERINFO.
    void reqGetCastleMapInfo(Uid lord);
    /// MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK: who holds the place of that class; the one on a tile of the shown map.
    void reqPlaceOwnerInfo(int64_t mapId, int64_t siteClassID);
    void getPlaceOwnerInfo(int x, int y);
    /// MESSAGE_SERVER_WORLD_RESOURCE_MAP_MEMBERS: the allies on his map, their tiles counted from 1.
    void reqAllianceMember(ClientData clientData);
    /// MESSAGE_WORLD_MAP_OBJECTS_CHANGED.
    void reqPlaceAllianceResource(int64_t bid, int64_t iid, Tile tile);
};

/// For the map's own screens, which ask at every turn.
inline kingdomMapCtrl& mapCtrl() { return VeskDGetCtrl<kingdomMapCtrl>(); }
