#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/itemStack.h"
#include "state/ctrl.h"
#include "state/worldMap/mapObject.h"

class AllianceLand;
class QueueRoot;
class WatchTower;
struct CityData;
struct CityRaid;
struct ClientData;
struct DispatchOrder;
struct MapBuilding;
struct March;
struct MarchOrder;
struct MarchPlan;
struct MarchRecord;
struct Prospect;

/// What the client asks about the maps. Tiles count from 0, unless a comment says otherwise.
class kingdomMapCtrl : public Ctrl {
public:
    // --- What stands there

    std::vector<MapObject> getObjects(int64_t mapId, TileArea area) const;
    std::optional<MapObject> getObjectAt(int64_t mapId, Tile tile) const;
    std::optional<MapObject> getObject(int64_t id) const;
    /// The nearest to the player's city on its map.
    std::optional<MapObject> getClosestObject(const std::function<bool(const MapObject&)>& fits) const;
    /// The city of his nearest ally on that map whom he doesn't reinforce yet, however far away.
    std::optional<MapObject> getAllyToReinforce() const;
    MapObject getOwnCity() const;
    CityData getCityData(Uid lord) const;
    int getKingdomClass() const;  // of the map on which his city stands

    // --- Whose it is

    AllianceLand getLand(int64_t mapId, TileArea area) const;
    /// A gMapAllianceRelationType: SELF for the player's alliance, NORMAL for none.
    int getRelationTo(int64_t aid) const;
    /// Which of allianceDesRead::landcolor its leader has chosen.
    std::optional<int> getTerritoryColorId(int64_t aid) const;
    enum class Side { Nobody, Own, Allied, Hostile, Other };
    /// What its owner or holder is to the player.
    Side getSideOf(const MapObject& object) const;
    std::string getAllianceAbbr(int64_t aid) const;
    int64_t getOwnAid() const;
    bool canBuildOn(const MapObject& building, Tile tile) const;
    bool canBuild(const MapObject& building) const;

    // --- What he may do

    /// His city is under a shield; answered at once, despite its name.
    bool reqIsSafe() const;
    int getMaxCanKillLevel() const;
    int getEasyPreyLevel() const;  // the highest that one march from his city surely beats
    bool canGetBossAttackRewards(int bossType) const;
    bool canGetBossKillRewards(int bossType) const;

    // --- Marches (kingdomMapCtrlMarches.cpp). A record is for reading at once: keep its id.

    const MarchRecord* getMarch(int64_t id) const;
    std::vector<const MarchRecord*> getOwnMarches() const;
    const MarchRecord* getOwnMarchAt(int64_t objectId) const;  // at work there
    std::vector<const MarchRecord*> getRallyMembers(int64_t leaderId) const;
    /// Marches whose line crosses the area.
    std::vector<const MarchRecord*> getMovingMarches(int64_t mapId, TileArea area) const;
    /// Hostile is also a stranger's attack on the player or his allies.
    Side getSideOf(const MarchRecord& march) const;
    std::optional<March> getQueue(int64_t id) const;
    std::vector<March> getSlaveQueueMap(int64_t leaderId) const;

    int isHasQueue() const;       // how many of his are out
    bool isHasMassQueue() const;  // he leads a rally
    bool hasQueue2AllianceBuild(int64_t iid) const;
    bool hasArmyHelpQueue2Player(Uid lord) const;
    bool hasArmyHelpQueue2Object(int64_t instanceID) const;

    std::vector<CityRaid> getUnreadRaids() const;
    void markRaidsRead();

    /// The war hall of the map on which he fights, or with `isWar` that of the radiance war.
    QueueRoot& getQueueRootByWar(bool isWar = false) const;
    WatchTower& getWatchTowerQueue() const;
    bool isHasWarHallQueues(int64_t id) const;
    int getHallWarCount() const;  // on the badges of the war list's entries

    /// Still without troops.
    MarchOrder getOrderFor(const DispatchOrder& order) const;
    MarchPlan getMarchPlan(const MarchOrder& order) const;
    struct MarchFigures {
        int64_t capacity = 0, load = 0, seconds = 0;
        ItemStack yield;   // of its work there, as far as one knows it,
        int64_t work = 0;  // and the seconds that it takes
    };
    MarchFigures getMarchFigures(const MarchOrder& order, const MapObject& goal) const;
    Prospect getProspect(const MarchOrder& order) const;
    /// Seconds; without troops a caravan's.
    int64_t getArmyMoveTime(int objType, int dispatchType, const std::map<ItemId, int64_t>& army, Tile point) const;
    struct Collected {
        int64_t speed = 0, num = 0;  // an hour; so far
    };
    /// By his march at that resource building of his alliance.
    Collected getSuperResCollInfo(int64_t iid, int x, int y) const;
    ErrCode checkRecall(const MarchRecord& march) const;
    ErrCode checkMarchItem(const MarchRecord& march, ItemId item) const;

    /// MESSAGE_WORLD_MAP_MARCH_SENT.
    void reqDispatch(const MarchOrder& order);
    /// MESSAGE_SERVER_WORLD_MAP_MOVELINE_REMOVE for each.
    void reqBackQueueById(int64_t id);
    void reqBackAllQueue(const std::vector<int64_t>& ids);
    /// MESSAGE_WORLD_MAP_MARCH_ITEM_USED.
    void reqUseMarchItem(int64_t id, ItemId item, bool buys);
    void reqSetQueueForbidSpeed(int64_t id, bool forbid);
    /// MESSAGE_SERVER_WATCHTOWER_DETAILBACK for each.
    void reqQueueWatchTowerData(const std::vector<int64_t>& ids);
    /// MESSAGE_WORLD_MAP_ARMYHELP_REQDATA: the room in that object, or else in the lord's city.
    void reqArmyHelpNum(Uid lord, int64_t instanceID);
    /// MESSAGE_REINFORCEMENTS_ADD.
    void reqArmyHelpList();
    /// What stands there on his side: who builds or guards it, and how far it is.
    std::optional<MapBuilding> getMapBuilding(int64_t id) const;
    /// MESSAGE_SERVER_WORLD_MAP_REQUEST_OBJECT_INFO, with the same.
    void reqMapObjInfo(int x, int y, int64_t id, int64_t kingdomId);
    /// MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE: those of the marches at a resource building; without ids all ids and the first page.
    void reqSuperResQueuesByIds(int x, int y, int64_t iid, const std::vector<int64_t>& ids);

    // --- Other requests

    /// MESSAGE_MARKET_GETUSERINFO.
    void reqGetCastleMapInfo(Uid lord);
    /// MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK: who holds the place of that class; the one on a tile of the shown map.
    void reqPlaceOwnerInfo(int64_t mapId, int64_t siteClassID);
    void getPlaceOwnerInfo(int x, int y);
    /// MESSAGE_SERVER_WORLD_RESOURCE_MAP_MEMBERS: allies or comrades on his map, their tiles counted from 1.
    void reqAllianceMember(ClientData clientData);
    bool mayMoveCity() const;  // nobody moves in a war
    std::optional<Tile> getCitySiteNear(Tile tapped) const;
    /// Takes a `chosenMove` (cityMoves.h), or with `buys` its price. MESSAGE_WORLD_MAP_CITY_MOVED.
    void reqMoveCity(Tile tile, bool buys);
    /// MESSAGE_WORLD_MAP_OBJECTS_CHANGED.
    void reqPlaceAllianceResource(int64_t bid, int64_t iid, Tile tile);
};

/// For the map's own screens, which ask at every turn.
inline kingdomMapCtrl& mapCtrl() { return VeskDGetCtrl<kingdomMapCtrl>(); }
