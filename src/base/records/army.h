#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/troops.h"
#include "engine/store/kept.h"

/// What training one unit costs.
struct TrainCost {
    struct Resource { ItemId resid = 0; double rescount = 0; int64_t curcount = 0; };
    struct ElitePoint { int64_t costElitePoint = 0, currentElitePoint = 0; };

    std::vector<Resource> _costRes;
    std::optional<ElitePoint> _costElitePointInfo;
    double _costTime = 0;  // s
};

/// A line-up for marches.
struct Preset {
    std::map<ItemId, int64_t> troops;
    HeroList heroList;
    ArmsInfo armsList;
    KEPT(troops, heroList, armsList)
};

/// A line-up for the defence of the walls.
struct DefencePreset {
    HeroList heroList;
    ArmsInfo armsID;
    KEPT(heroList, armsID)
};

/// How monsters are hunted automatically.
struct AutoHunt {
    bool autoState = false;
    int compileIndex = 0;     // preset, 0: none
    int minLevel = 0, maxLevel = 0;
    int userQueueNum = 1;
    std::map<ItemId, int64_t> itemList;
    bool attackMaxLev = false;  // the highest first
    bool autoUseItem = false;
    std::optional<int> mapType;
    KEPT(autoState, compileIndex, minLevel, maxLevel, userQueueNum, itemList, attackMaxLev, autoUseItem, mapType)
};

/// Where a hero serves in a military fortress, or is to serve: a fortress from 1 to 4, a gMilitaryCampType, a place from 1 on.
struct FortressPlace {
    int fortessType = 0, campType = 0, pos = 0;
    int64_t heroID = 0;
    KEPT(fortessType, campType, pos, heroID)
};
/// By the fortress's own numbers for them.
using FortressBuffs = std::map<int64_t, int64_t>;
struct FortressBuff {
    int64_t attrID = 0, attrValue = 0;
    std::optional<bool> isUp;  // better or worse than the hero with whom it was compared
};

// --- Soldiers and traps ---

/// Counts of troops changed, or a boost that may concern them.
struct MESSAGE_ARMY_INFO_UPDATE {};
/// Troops were dismissed.
struct MESSAGE_ARMY_DISMISSAL {};
/// How many boosted trainings are left changed.
struct MESSAGE_ARMY_TOOL_UPDATE {};
/// A training was finished at once.
struct MESSAGE_ARMY_TRAIN_IMM_BACK { int64_t bid = 0; };
/// The training screen starts anew with the building that it has.
struct MESSAGE_UI_PANDECT_ARMY {};
/// Fills a march with troops in that order.
struct MESSAGE_ARMY_SELECT_TYPE { int selectType = 0; };

// --- Presets ---

/// The preset of that number; without redata it is empty.
struct MESSAGE_ARMY_TEAMORGANIZE_BACKDATA {
    int tid = 0;
    std::optional<std::map<ItemId, int64_t>> redata;
    HeroList heroList;
    ArmsInfo armsList;
};
/// A preset was saved, or refused.
struct MESSAGE_ARMY_TEAMSET_BACK { ErrCode err = 0; int compiletype = 0; };
/// A preset got a new name.
struct TroopName { int tid = 0; std::string tName; };
struct MESSAGE_WALLS_TROOPNAME_CHANGENAME { TroopName redata; };
/// The line-ups on the walls changed.
struct MESSAGE_WALLS_DEFEND_COMPILE_UPDATE {};

// --- Warframes ---

/// Warframes were forged.
struct MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK { int64_t armorId = 0; };
/// Warframes of a kind changed without having been asked for.
struct MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY { int64_t armorId = 0; };
/// Soldiers put them on, and are others now.
struct MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK { std::vector<TroopCount> gained; };
/// Some were exchanged.
struct MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_EXCHANGE_BACK {};

// --- Hunting and fortresses ---

/// Automatic hunting started, stopped or was set up anew.
struct MESSAGE_SERVER_AUTO_KILL_INIT_DATA {};
/// It stopped by itself, for one of the huntErrors.
/// A garrison changed; or, with a buffList, what the fortresses of those in that rally add.
struct MESSAGE_MILITARY_FORTRESS_REFRESH {
    int64_t queueID = 0;
    std::optional<std::map<Uid, FortressBuffs>> buffList;
};
