#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/playerCard.h"
#include "base/records/tile.h"
#include "base/records/troops.h"

class QueueRoot;

/// Where a march comes from or goes to: a player's city or anything else that stands on a tile.
struct MapEnd {
    Uid uid = 0;
    int64_t id = 0;
    std::string name;
    int64_t headid = 1;
    std::string avatar;
    int64_t totalFc = 0;
    std::string allianceAbb;
    int64_t allianceFlag = 0;
    std::optional<int> allianceRank;
    int64_t aid = 0;
    int64_t objType = 0, objId = 0, mapObjId = 0, subMapType = 0, bossType = 0;
    int lv = 0, castleLv = 0;
    bool isKing = false, isManuPlace = false;
    int x = 0, y = 0;
    int helpCount = 0;
};

/// One troop on its way or at its goal.
struct March {
    struct Span { double distancePrecent = 0; int64_t time = 0; };

    int64_t id = 0;
    Uid uid = 0;                             // its owner
    MapEnd from, to;
    std::vector<TroopCount> army;
    HeroList heroInfo;
    ArmsInfo armsInfo;
    int status = 0;                          // gathering 0, moving 1, working 2, finished 3
    int64_t statusStartTime = 0, statusEndTime = 0, initMoveTime = 0;
    std::optional<int64_t> guardBeginTime;
    int64_t totalNum = 0;                    // troops
    int queueType = 0, moveLineType = 0, matrixType = 0;
    bool isMainQueue = false;
    bool isFilter = false;                   // hidden by the filters of the war list
    bool isForbidSpeed = false;              // members of the rally may not speed up
    int64_t maxMassNum = 0, maxHelpNum = 0;  // room for members of a rally, for reinforcements at the goal
    std::map<int64_t, double> attr;
    std::vector<Span> moveTimeSpan;
    std::set<int> forbidArmyClass;           // classes 1 to 4 that may not join
    double armyMinLv = 0;                    // lowest level that may; x.5: glory tier x
    int64_t aid = 0, toAid = 0, mapId = 0;
    bool targetCaptured = false, canSpeedUp = true;
};

/// What the player's watch tower reveals of a march. What its level hides is absent.
struct WatchView {
    struct Skill { int64_t id = 0; int level = 0; };

    int64_t id = 0;
    MapEnd from;                             // name and head; the place stands in fromTile
    std::optional<int> level;                // of the sender
    std::optional<Tile> fromTile;
    std::optional<MapEnd> to;
    int queueType = 0, status = 0, armyFromType = 0;
    std::optional<int64_t> statusEndTime;
    int64_t statusTotalTime = 0, moveTotalTime = 0;  // s
    std::optional<int64_t> totalNum;
    std::optional<std::vector<TroopCount>> army;
    HeroList heroInfo;
    ArmsInfo armsInfo;
    std::optional<std::vector<Skill>> technology, ability;
    std::vector<ItemStack> resources;
    int cartLv = 0, taxRate = 0;             // taxRate in thousandths
    bool isFilter = false, isRedFrmIgnore = false;
};

/// One line of the alliance's war list.
struct WarHall {
    int newClassType = 1;                    // pvp 1, pve 2, pvp_def 3, pve_moving 4
    bool isMass = false, isFilter = false;   // a rally; hidden by the filters
    std::vector<March> queues;               // the first march first
};

/// An alliance's building under construction.
struct MapBuilding {
    int64_t id = 0;
    int64_t totalPoint = 0, surplusPoint = 0;  // in all, still missing
    double buildSpeed = 0;                     // points each second
    int64_t buildFinishTime = 0;
    int64_t guardArmyTotalNum = 0, guardArmyCapacity = 0;  // capacity 0: no limit
    std::vector<March> guards;
};

/// Who holds a place in a war.
struct Occupant {
    Uid uid = 0;  // 0: nobody
    std::string name, abbr;
    int64_t fromKid = 0;
    int64_t iconID = 1;
    std::string avatar;
    int64_t flag = 0;
    std::string kingdomName;
    int camp = 0;
    int64_t maxNum = 0;
};

// --- War list. A listener takes only its own root's messages, and those without a root ---

/// A line came; changed; was filtered anew.
struct MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW { QueueRoot* queueRoot = nullptr; int64_t indexID = 0; WarHall data; int64_t queueID = 0; };
struct MESSAGE_ALLIACNE_WAR_UPDATE_STATUS_NEW { QueueRoot* queueRoot = nullptr; int64_t indexID = 0; WarHall data; };
struct MESSAGE_ALLIACNE_WAR_MAIN_FILER_STATUS { QueueRoot* queueRoot = nullptr; int64_t indexID = 0; WarHall data; };
/// A march of a line went; without data the line too.
struct MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW {
    QueueRoot* queueRoot = nullptr;
    int64_t indexID = 0;
    int newClassType = 1;
    std::optional<WarHall> data;
    int64_t queueID = 0;
};
/// The whole list must be read again; other filters were chosen.
struct MESSAGE_ALLIACNE_WAR_MAIN_REFRESH { QueueRoot* queueRoot = nullptr; std::optional<int64_t> indexID; };
struct MESSAGE_ALLIACNE_WAR_SETTING { QueueRoot* queueRoot = nullptr; };
/// A rally got a member, lost one, or its troops changed.
struct MESSAGE_ALLIACNE_WAR_RALLY_ADD_NEW { QueueRoot* queueRoot = nullptr; int64_t indexID = 0; };
struct MESSAGE_ALLIACNE_WAR_RALLY_DELETE_NEW { QueueRoot* queueRoot = nullptr; int64_t indexID = 0; };
struct MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE_NEW { QueueRoot* queueRoot = nullptr; int64_t indexID = 0; };
/// Troops in the shown rally or building, and the most that it takes.
struct MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE { std::optional<int64_t> massNum, maxMassNum; };

// --- Watch tower ---

/// A march against the player came, changed, went; all must be read again.
struct MESSAGE_SERVER_WATCHTOWER_ADDINFO { int64_t indexID = 0; March data; };
struct MESSAGE_SERVER_WATCHTOWER_EDITINFO { int64_t indexID = 0; March data; };
struct MESSAGE_SERVER_WATCHTOWER_REMOVEINFO { int64_t indexID = 0; };
struct MESSAGE_SERVER_WATCHTOWER_REFRESHALL {};
/// The march that was asked for, if it is still there.
struct MESSAGE_SERVER_WATCHTOWER_DETAILBACK { std::optional<March> data; };
/// The same for the marches of Roman souls.
struct MESSAGE_SERVER_WATCHSOULTOWER_ADDINFO { int64_t indexID = 0; March data; };
struct MESSAGE_SERVER_WATCHSOULTOWER_EDITINFO { int64_t indexID = 0; March data; };
struct MESSAGE_SERVER_WATCHSOULTOWER_REMOVEINFO { int64_t indexID = 0; };
enum class IgnoreMark { add, sub };
/// The player ignores the warning of one march, or no longer; any such marks changed.
struct MESSAGE_CLIENT_WATCHTOWER_INGORECONTROLONE { IgnoreMark controlType = IgnoreMark::add; int64_t qid = 0; };
struct MESSAGE_CLIENT_WATCHTOWER_INGORECONTROL {};
/// A player accepted help for his escort.
struct MESSAGE_SERVER_ESCORT_WATCHTOWER_INVITE_ACCEPTED { Uid uid = 0; };

// --- Reinforcements and troops at buildings ---

/// Troops that help the player, as they stand there now; troops that left.
struct MESSAGE_REINFORCEMENTS_ADD { std::vector<March> data; };
struct MESSAGE_REINFORCEMENTS_SUB { std::vector<int64_t> data; };
/// How many troops a player still takes; `uid` is the one who was asked about.
struct HelpRoom { int64_t curNum = 0, maxNum = 0; int x = 0, y = 0; int64_t id = 0; };
struct MESSAGE_WORLD_MAP_ARMYHELP_REQDATA { ErrCode err = 0; std::optional<HelpRoom> data; Uid uid = 0; };
/// Troops at an alliance's building: a page of them (the first with the ids of all), one that came, one that left.
struct MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE { std::optional<std::vector<int64_t>> allQueueIds; std::vector<March> queues; };
struct MESSAGE_ALLIANCE_BUILD_INFOLIST_ADD { March data; };
struct MESSAGE_ALLIANCE_BUILD_INFOLIST_DEL { int64_t data = 0; };
/// Ask again; the building is gone.
struct MESSAGE_ALLIANCE_BUILD_INFOLIST_REFRESH {};
struct MESSAGE_ALLIANCE_BUILD_INFOLIST_DEMOLISH { int64_t bid = 0, iid = 0; };

// --- The map ---

/// A march as a line on the map: from which queue, to what.
struct MoveLine { int64_t orgQueueId = 0; MapEnd to; };
struct MESSAGE_SERVER_WORLD_MAP_MOVELINE_ADD { std::vector<MoveLine> data; };
struct MESSAGE_SERVER_WORLD_MAP_MOVELINE_REMOVE { std::vector<MoveLine> data; };
/// The player's own list of marches changed.
struct MESSAGE_SERVER_WORLD_MAP_EVENT_LSIT_INFO_NEW {};
/// What stands on the tile that was asked for.
struct MESSAGE_SERVER_WORLD_MAP_REQUEST_OBJECT_INFO { std::optional<MapBuilding> build; };
/// Where the members of the alliance are.
struct MESSAGE_SERVER_WORLD_RESOURCE_MAP_MEMBERS { ClientData clientData; std::optional<std::map<Uid, Tile>> data; };
/// Moves there.
struct MESSAGE_WORLD_MAP_GOTO_TILEPOINT {
    std::optional<int64_t> kingdomID;
    std::optional<Tile> tilePoint;
    bool isSelected = false, isShowHand = false;
    int layInstance = 0;
    MapTarget::Lay layInstanceData;
};
/// Follows a march and shows its tip.
struct MESSAGE_WORLD_MAP_SHOW_TROOPTIP { int64_t moveLineID = 0; bool isHideMenu = false; std::optional<March> queueData; };
/// Closes the menu of the selected tile; the tip of a march.
struct MESSAGE_WORLD_MAP_REMOVE_SELECTSHOWPANEL {};
struct MESSAGE_WORLD_MAP_ARMY_INFO_CLOSE {};
/// What a city on the map shows was switched: itself, its office, its prison mark, its war level.
struct MESSAGE_WORLD_MAP_CASTLE_SHOW {};
struct MESSAGE_WORLD_MAP_CASTLE_OFFICEICON {};
struct MESSAGE_WORLD_MAP_CASTLE_PRISIONICON {};
struct MESSAGE_WORLD_MAP_CASTLE_WAR_LV_EFFECT {};
/// Developers: coordinates; the tilted map.
struct MESSAGE_WORLD_MAP_TOGGLE_DEBUG {};
struct MESSAGE_WORLD_MAP_TOGGLE_3D {};

// --- Wars between kingdoms ---

/// Who holds the place that was asked for, and its class.
struct MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK { Occupant retdata; int64_t siteClassID = 0; };
/// A place changed hands; a war's state changed; so did the king or his proxy.
struct MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEONWERCHANGED {};
struct MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_STATECHANGED {};
struct MESSAGE_SERVER_KINGDOMWAR_KINGDOMUSR_CHANGED {};
