#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include <glm/vec2.hpp>

class cityBuildBaseEntity;
namespace engine { class Node; enum class Phase; }

// What the city's view is asked for, and what it says. A building is named by the index of its site.

// --- Taps, ring, camera ---

/// A building was touched.
struct MESSAGE_MAINCITYVIEW_BUILD_BTN_EVENT { int64_t index = 0; engine::Node* ref = nullptr; engine::Phase eventType{}; };
/// Closes the ring of operations; with a building only that building's.
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP { std::optional<int64_t> buildIndex; };
/// Moves the camera: to a building (1), back to where it was (2), to a locked area (6).
struct MESSAGE_MAINCITYVIEW_OFFSET_BUILD {
    int offsetType = 1;
    std::optional<int64_t> buildIndex;                     // default: the selected building
    std::optional<float> scale, xOffset, yOffset;          // point of the screen; default: the middle above an open panel
    float yShare = 1;                                      // of a change of the screen's height, by which that point then moves
    bool onLowest = false;                                 // that point is meant for the lowest screen
    bool noScaleDuration = false, noOffsetDuration = false;  // at once
    bool skip = false;                                     // the target becomes the place to go back to
    int64_t areaid = 0;
};
/// Moves to a building and points at it. None stands: to a free site for one.
struct MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND {
    int offsetType = 4;
    int64_t bid = 0;
    std::optional<int64_t> iid;
    bool isRecover = false;
    bool isLockArea = false;                               // iid is a locked area
};
/// After `delay` seconds: moves to a kind of building, opens its ring, points at it.
struct MESSAGE_MAINCITYVIEW_GO_TO_BUILD { int64_t buildID = 0; float delay = 0; bool isSelected = false, isShowHand = false; };
/// Frames a point of the ground within `delay` seconds.
struct MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO { float delay = 0; glm::vec2 targetPos{}; std::optional<float> zoomScale; };
/// While a finger is on the ground, idle buildings show their names.
struct MESSAGE_SHOW_NAME_ON_TOUCH {};
struct MESSAGE_HIDE_NAME_ON_TOUCH {};
/// Buildings of the outer fields can change places.
struct MESSAGE_MAINCITYVIEW_ENTER_MOVE_MODE {};
struct MESSAGE_MAINCITYVIEW_LEAVE_MOVE_MODE {};

// --- Buildings come and go ---

/// Chooses a building in the list of what can be built; with `key` "wheel" shows how the list turns.
struct MESSAGE_MAINCITYVIEW_BUILD_CREATE_POINT { std::optional<int64_t> bid; std::string key; };
/// A translucent building on a free site.
struct MESSAGE_MAINCITYVIEW_ADD_BUILD_PREVIEW { int64_t index = 0, bid = 0; };
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_PREVIEW { int64_t index = 0; };
/// A building was asked for: it stands on site `buildID` at once, and goes if it is refused.
struct MESSAGE_MAINCITYVIEW_CREATE_BUILD { int64_t buildID = 0, buildCfgID = 0; };
/// A demolition was asked for.
struct MESSAGE_MAINCITYVIEW_DEMOLISH_BUILD { int64_t index = 0; };
/// A building is gone: its site is free.
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD { int64_t index = 0; };
/// The countdowns before that building are more or fewer.
struct MESSAGE_MAINCITYVIEW_COUNTDOWNS_ARRANGED { int64_t index = 0; };
/// Collects from all buildings of a kind.
struct MESSAGE_MAINCITYVIEW_COLLECT_BATCH_RES { int64_t bid = 0; };
/// Collects from all buildings that have something.
struct MESSAGE_MAINCITYVIEW_AUTO_COLLECT_RES {};

// --- What is drawn over a building ---

/// The bubble that says what a tap would do. Without a type: the first that applies.
struct MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP {
    int64_t buildIndex = 0;
    cityBuildBaseEntity* buildEntity = nullptr;
    std::optional<int64_t> buildTopTipType;
};
/// With a type, other bubbles stay.
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP {
    int64_t buildIndex = 0;
    cityBuildBaseEntity* buildEntity = nullptr;
    std::optional<int64_t> buildTopTipType;
};
/// The reward of a townsman was taken.
struct MESSAGE_MAINCITYVIEW_REMOVE_NPC_TOP_TIP { int64_t bid = 0, bIndex = 0; };
/// Countdown of the building's own queue.
struct MESSAGE_MAINCITYVIEW_ADD_BUILD_COOLING_PANEL { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_COOLING_PANEL { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
/// Another queue of the building began, changed or ended: the view shows, renews or removes its countdown.
struct MESSAGE_MAINCITYVIEW_UPDATE_BUILDSTAR_COOLING_PANEL { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
struct MESSAGE_MAINCITYVIEW_UPDATE_BUILDSTAR_SECOND_QUEUE_COOLING_PANEL {
    int64_t buildIndex = 0;
    cityBuildBaseEntity* buildEntity = nullptr;
};
struct MESSAGE_MAINCITYVIEW_UPDATE_MASTERY_COOLING_PANEL { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
struct MESSAGE_MAINCITYVIEW_UPDATE_STATUEBRAVE_COOLING_PANEL { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
struct MESSAGE_MAINCITYVIEW_UPDATE_ENDLESSTREASURE_COOLING_PANEL { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
/// A promotion of troops began or ended: countdown and soldiers at the troop flag.
struct MESSAGE_MAINCITYVIEW_UPDATE_FLAG_COOLING_PANEL {};
struct MESSAGE_MAINCITYVIEW_UPDATE_FLAG_ARMY {};
/// A worker at the building.
struct MESSAGE_MAINCITYVIEW_ADD_BUILD_ANIM_WORKER {
    int64_t buildIndex = 0;
    cityBuildBaseEntity* buildEntity = nullptr;
    bool isHideHammer = false;
};
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_ANIM_WORKER { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
/// Its production is boosted.
struct MESSAGE_MAINCITYVIEW_ADD_BUILD_ANIM_BOOST { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_ANIM_BOOST { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
/// Its soldiers are ready.
struct MESSAGE_MAINCITYVIEW_ADD_BUILD_WORK_DONE_EFFECT { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_WORK_DONE_EFFECT { int64_t buildIndex = 0; cityBuildBaseEntity* buildEntity = nullptr; };
/// It is finished: plays once, at that offset.
struct MESSAGE_MAINCITYVIEW_ADD_BUILD_EFFECT_UPGRADE { int64_t buildIndex = 0; glm::vec2 posEtUpgradeOffset{}; };
/// Ends a standing effect of a site.
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_EFFECT { int64_t buildIndex = 0; };
/// Goods fly from the building to the numbers above; isResReturnBack: given back by a cancelled upgrade.
struct MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING {
    int64_t index = 0;
    cityBuildBaseEntity* buildEntity = nullptr;
    std::optional<int64_t> count;
    bool isResReturnBack = false;
};
/// A lock over a building, over a turret.
struct MESSAGE_MAINCITYVIEW_SHOW_BUILD_LOCK { int64_t buildIndex = 0; };
struct MESSAGE_MAINCITYVIEW_HIDE_BUILD_LOCK { int64_t buildIndex = 0; };
struct MESSAEG_MANCITYYVIEW_SHOW_TURRET_LOCK { int64_t buildIndex = 0; };
struct MESSAGE_MAINCITYVIEW_HDIE_TURRET_LOCK { int64_t buildIndex = 0; };
/// Speech boxes: one goes; all are chosen anew.
struct MESSAGE_MAINCITYVIEW_HIDE_BUILD_TIP_BOX { int64_t buildIndex = 0; };
struct MESSAGE_MAINCITYVIEW_UPDATE_BUILD_TIP_BOX {};
/// Bubbles with a message of their own: arena, treasure, harbour.
struct MESSAGE_MAINCITYVIEW_ADD_DRILL_ARENA_TOP_TIP { int iconType = 0; };
struct MESSAGE_MAINCITYVIEW_REMOVE_DRILL_ARENA_TOP_TIP {};
struct MESSAGE_MAINCITYVIEW_ADD_ENDLESSTREASURE_TOP_TIP {};
struct MESSAGE_MAINCITYVIEW_REMOVE_ENDLESSTREASURE_TOP_TIP {};
struct MESSAGE_MAINCITYVIEW_DELETE_MATOU_TIP {};

// --- The city as a whole ---

/// Locked areas follow the castle's level; one waits for its answer; one is open.
struct MESSAGE_MAINCITYVIEW_UPDATE_LOCK_AREA {};
struct MESSAGE_MAINCITYVIEW_SHOW_LOCKAREA_REQ_LOADING { int64_t areaid = 0; };
struct MESSAGE_MAINCITYVIEW_UNLOCK_AREA { int64_t areaid = 0; };
/// Unread messages at the service building, and on the notice board.
struct MESSAGE_MAINCITYVIEW_SHOW_COMMUNITYCENTER_MSG { int64_t msgCount = 0, bbsCount = 0, serviceCount = 0; };
struct MESSAGE_MAINCITYVIEW_SHOW_BULLETINBOARD_MSG { std::optional<int64_t> eventType, count; };
/// Changes between day and night.
struct MESSAGE_MAINCITYVIEW_TOGGLE_DARK {};
/// Day or night began.
struct MESSAGE_MAINCITYVIEW_UPDATE_NIGHT_CFG {};
/// Soldiers of a building reached their place.
struct MESSAGE_MAINCITYVIEW_UPDATE_SOLDIER_MATRIXS { int64_t bid = 0; };
/// The opening battle: its layers are emptied; it is over; the city has taken over.
struct MESSAGE_MAINCITYVIEW_CLEAN_FIRST_FIGHT {};
struct MESSAGE_MAINCITYVIEW_FIRST_FIGHT_END {};
struct MESSAGE_MAINCITYVIEW_CLOSE_FIRST_FIGHT {};
/// Plays a sound if the city is on top.
struct MESSAGE_MAINCITY_PLAY_SOUND { std::string classify; int index = 0; int tag = 0; };

// --- What a building itself shows changed: it reads its state again ---

struct MESSAGE_MAINCITYVIEW_UPDATE_BLACKSMITH_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_BRAVESTATUE_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_COMMUNITY_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_DEFENDWALL_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_DRILL_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_ELITE_PALACE_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_EPICBATTLE_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_HALLOFWAR_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_HISTORY_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_HOSPTIAL_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_LeisureCenter_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_LOCK_TURRET {};
struct MESSAGE_MAINCITYVIEW_UPDATE_MARKET_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_MASTERY_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_MATERIAL_WORKSHOP_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_MIRACLE_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_MONUMENT_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_NEBULA_PALACE {};
struct MESSAGE_MAINCITYVIEW_UPDATE_PET_CENTER_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_PRISON_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_PYRAMID_ACTIVITY {};       // leisure centre
struct MESSAGE_MAINCITYVIEW_UPDATE_RESURRECTION_HALL_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_SERVICECENTER {};
struct MESSAGE_MAINCITYVIEW_UPDATE_TRAIN_HALL_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_TURRET_OFFSET { int64_t viewModel = 0; };  // of the wall
struct MESSAGE_MAINCITYVIEW_UPDATE_WALL_VIEW {};
struct MESSAGE_MAINCITYVIEW_UPDATE_WISHINGWELL_VIEW {};
struct MESSAGE_MAINCITY_UPDATE_CRYSTAL_MINE {};
struct MESSAGE_MAINCITY_UPDATE_HARVEST_EFFECT {};             // crystal mine
struct MESSAGE_MAINCITY_VIEW_UPDATE_MARKET_AUCTION {};        // gold to collect
struct MESSAGE_MARKET_UPDATE_GUIDE {};
struct MESSAGE_SERVER_PAVILION_UPDATE_TIP {};                 // leisure centre

// --- Nothing posts these: they only keep their places in the list of names ---

struct MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP {};
struct MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP_HAND {};
struct MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP_HAND {};
struct MESSAGE_MAINCITYVIEW_ADD_CASTLE_GIFT_TOP_TIP {};
struct MESSAGE_MAINCITYVIEW_REMOVE_CASTLE_GIFT_TOP_TIP {};
struct MESSAGE_MAINCITYVIEW_ADD_TROOP_SOLIDER {};
struct MESSAGE_MAINCITYVIEW_REMOVE_TROOP_SOLIDER {};
struct MESSAGE_MAINCITYVIEW_CANCEL_DEMOLISH_BUILD {};
struct MESSAGE_MAINCITYVIEW_CANCEL_UPGRADE_BUILD {};
struct MESSAGE_MAINCITYVIEW_EXCHANGE_BUILD {};
