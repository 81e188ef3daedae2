#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/queues.h"
#include "base/records/serverTime.h"
#include "base/records/troops.h"
#include "engine/store/kept.h"

/// A building site of the player's city and what stands there.
struct BuildCell {
    int64_t index = 0;  // of the site
    int64_t bid = 0;    // kind of building
    int64_t iid = 0;    // which of its kind; 0 for a building that stands once
    int lv = 0;         // above 30 it carries war levels
    int state = 0;      // BUILD_STATE
    int stateEx = 0;    // BUILD_STAR_STATE
    int starLv = 0;
    double curres = 0;  // produced and not yet collected
    KEPT(index, bid, iid, lv, state, stateEx, starLv, curres)
};

/// What building, upgrading, demolishing or unlocking something needs at today's prices, and what of it is missing.
struct Requirement {
    /// `original`: before the offers.
    struct Resource { ItemId resid = 0; int64_t rescount = 0, curcount = 0; bool isreach = false; int64_t original = 0; };
    struct Tool { ItemId toolid = 0; int64_t toolcount = 0, curcount = 0; bool isreach = false; int64_t original = 0; };
    struct Building { int64_t bid = 0; int blv = 0; bool isreach = false; };
    struct Star { int64_t bid = 0; int starLv = 0; bool isreach = false; };
    struct NebulaTower { int needlv = 0; bool isreach = false; };

    std::vector<Resource> _retCostRes;
    std::vector<Tool> _retCostTools;
    std::vector<Tool> _retCostWEs;    // war emblems
    std::vector<Tool> _retCostItems;  // amber and star stone
    std::vector<Building> _retPreCond;
    std::vector<Star> _retPreStar;
    std::optional<NebulaTower> _retPreNebulaTower;
    std::vector<Queue> _buildQueueList, _buildStarQueueList, _masteryQueueList;
    int64_t _costtime = 0, _demolishTime = 0;                // s
    int64_t _immediatelyGold = 0;                            // to finish at once
    int64_t _resToGold = 0, _toolToGold = 0, _WEToGold = 0;  // for what is missing
};

/// What a producing building gives in an hour, and where that comes from.
struct Output {
    double baseoutput = 0, totaladd = 0;
    double add_tool = 0;  // multiplier of an item's boost
    double skill_count = 0, tech_count = 0, vip_count = 0, build_count = 0, wargem_count = 0, activity_count = 0;
    double total = 0;
};

/// How far the player masters a kind of building.
struct Mastery {
    int lev = 0;
    int star = 0;                          // stars not yet assigned
    std::map<int64_t, int> assignedStars;  // by buff id
    KEPT(lev, star, assignedStars)
};

/// A run of construction drawings.
struct DrawingRun {
    bool canReceive = false, isCostItem = false;
    std::vector<ItemStack> reward;  // item 852501 holds the number of drawings
    int index = 0;                  // 1 to 4
    KEPT(canReceive, isCostItem, reward, index)
};

struct Wall {
    int64_t defence = 0, maxDefence = 0;
    int64_t burningTime = 0;  // s, 0: no fire
};

/// Something that helps or hinders the whole city, or one building, for a while.
struct Buff {
    int64_t effectType = 0;
    double effect = 1;    // an effect that is only on or off counts as 1
    int64_t time = 0;     // s, from its start to its end
    int64_t endTime = 0;

    int64_t remaining() const { return endTime - serverTime(); }
};

// --- Buildings and their queues ---

/// A building came, or its state or level changed at once, or a queue of it began: whoever shows it binds it anew.
struct MESSAGE_CITY_CELL_CHANGED { int64_t index = 0; };
/// A request to build or upgrade a building of that kind went through.
struct MESSAGE_CHEAT_BUILD_SUCCESS { int64_t bid = 0; };
/// A building's queue ended: done, cancelled or demolished.
struct MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END { int optype = 0; int64_t bid = 0; std::optional<int64_t> iid; };
/// The same, after the buildings themselves have heard it.
struct MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK { int optype = 0; int64_t bid = 0; std::optional<int64_t> iid; };
/// A star upgrade ended.
struct MESSAGE_MAINCITYVIEW_BUILDSTAR_QUEQUE_CALLBACK { int64_t index = 0, bid = 0, iid = 0; };
/// An upgrade of the brave statue ended.
struct MESSAGE_MAINCITYVIEW_STATUEBRAVE_QUEQUE_CALLBACK { int64_t index = 0, bid = 0, iid = 0; };
/// A star upgrade was asked for, in that queue. Without an index every building looks at its stars.
struct MESSAGE_BUILD_STAR_UPGRADE { std::optional<int64_t> index; int64_t bid = 0, iid = 0, queueType = 0; };
/// An upgrade was asked for: the building waits for the answer.
struct MESSAGE_BUILD_UPGRADE { int64_t index = 0, bid = 0, iid = 0; };
/// The second builder was rented.
struct MESSAGE_BUILDER_OPEN {};
/// Levels, holdings or the bag changed, so something may be upgraded now, or no longer.
struct MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE {};
/// A building may have become locked.
struct MESSAGE_BUILD_INFO_UPGRADE {};
/// The castle reached a new level.
struct MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP {};
/// A locked area of the city was opened.
struct MESSAGE_SERVER_MAINCITYVIEW_UNLOCK_AREA_SUCCESS { int64_t areaid = 0; };
/// Trained soldiers are there at once: the building need not wait any longer.
struct MESSAGE_MAINCITYVIEW_TRAIN_ARMY_IMMDIATELY_BACK { int64_t bid = 0; };
/// A training was refused. Without an iid it concerns every building of the kind.
struct MESSAGE_MAINCITYVIEW_BUILD_TRAIN_FAILED { int64_t bid = 0; std::optional<int64_t> iid; };

// --- Holdings and buffs ---

/// The city's resources changed.
struct MESSAGE_RESOURCE_UPDATE {};
/// Goods were gained: they fly to the bag (actTpye 2) or down from the middle.
struct MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS { std::vector<ItemStack> items; int actTpye = 1; };
/// A buff began.
struct MESSAGE_MAINCITYVIEW_CITYBUFF_ADD {};
/// A buff ended.
struct MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR { int64_t buffid = 0; };
/// Strength or end of a buff changed.
struct MESSAGE_MAINCITYVIEW_UPDATE_CITY_BUFF_VIEW {};
/// A buff of new players ended.
struct MESSAGE_MAINCITYVIEW_NEWPLAYER_BUFF_END {};

// --- Masteries, drawings, workshop, walls, revival ---

enum class MasteryChange { Level, Unlock, SetStar, Reset };
/// A mastery changed; a level-up may also only have started or been cancelled.
struct MESSAGE_MASTERY_VIEW_REFRESH { MasteryChange name = MasteryChange::Level; int64_t bid = 0; std::optional<int64_t> mid; };
/// The run of construction drawings changed.
struct MESSAGE_UPDATE_MASTERY_DRAWING_VIEW {};

/// A place in the material workshop.
struct WorkshopSlot {
    int type = 0;  // open 0, locked 1, grey 2
    std::optional<ItemId> mid;
    std::optional<int64_t> gold;  // that opens it
    std::optional<int> vip;       // level that it needs
};
/// The workshop's places changed. Without a list only the other fields count.
struct MESSAGE_SERVER_MATERIAL_FACTORY_UPDATE {
    std::optional<std::vector<WorkshopSlot>> list;
    bool haveNew = false;  // a refined material waits
    int64_t count = 0;     // speed-ups left
};

/// The wall's fire or defence changed; a request that changed it posts both.
struct MESSAGE_WALLS_NOTIFY_UPDATE { Wall data; };
struct MESSAGE_WALLS_NOTIFY_SUCCESS { Wall data; };

/// The revival tree answered a request, with the troops that are back.
struct MESSAGE_RESURGENCE_ARMY {
    ErrCode err = 0;
    std::vector<TroopCount> redata;
};
/// So did the life springs.
struct MESSAGE_SPRINGS_RESURGENCE_ARMY {
    ErrCode err = 0;
    std::vector<TroopCount> redata;
};
/// The revival tree opened or closed.
struct MESSAGE_RESURGENCE_TREE_STATE_CHANGE {};
/// The life springs opened or closed.
struct MESSAGE_SPRINGS_RESURGENCE_STATE_CHANGE {};
