#pragma once
#include <cstdint>
#include <string_view>

#include "base/constants/buildDef.h"

// clang-format off

// Troops and traps. An id modulo 1000 tells what it is: the hundreds give the kind (4 infantry, 5 cavalry, 6 archers, 7 chariots, 8 traps,
// 9 elite), the last two digits the level of a troop.

namespace gSoldierType {
inline constexpr int
    SOLDIER_TYPE_BUBING = 1,        // infantry
    SOLDIER_TYPE_QIBING = 2,        // cavalry
    SOLDIER_TYPE_GONGBING = 3,      // archers
    SOLDIER_TYPE_CHEBING = 4,       // chariots
    TRAP_TYPE_STONE = 5,
    TRAP_TYPE_ARROW = 6,
    TRAP_TYPE_WOOD = 7,
    SOLDIER_TYPE_ELITE = 8;
}

/// First and last id of each gSoldierType.
struct TroopIds {
    int START, ENDID;
};
inline constexpr TroopIds ID_TROOP[] = {
    {0, 0}, {401, 413}, {501, 513}, {601, 613}, {701, 713}, {801, 805}, {811, 815}, {821, 825}, {906, 910},
};

/// Classes of troops. Traps have none.
namespace gArmyClass { inline constexpr int infantry = 1, cavalry = 2, archer = 3, charists = 4, elite = 5; }

/// How troops fight, in the troop table's column armyType.
namespace gArmyType {
inline constexpr int
    infantryDf = 1,     infantryAk = 2,  cavalry = 3,  cavalryArrow = 4,  archer = 5,   crossbow = 6,  charists = 7,
    siegeVehicles = 8,  trap = 9,        tower1 = 10,  tower2 = 11,       tower3 = 12,  elite = 13;
}

/// A class of troops or a line of traps. Battle mails have numbers of their own for the classes; traps have neither number.
struct ArmyClass {
    std::string_view tag;
    int startId, endId;             // both included
    int mailTargetId, armyClassType;
    int armyTypes[2];
};
inline constexpr ArmyClass gArmyClassRefId[] = {
    {"infantry", 401, 413, 1, gArmyClass::infantry, {gArmyType::infantryDf, gArmyType::infantryAk}},
    {"cavalry",  501, 513, 2, gArmyClass::cavalry,  {gArmyType::cavalry,    gArmyType::cavalryArrow}},
    {"archer",   601, 613, 3, gArmyClass::archer,   {gArmyType::archer,     gArmyType::crossbow}},
    {"charists", 701, 713, 4, gArmyClass::charists, {gArmyType::charists,   gArmyType::siegeVehicles}},
    {"elite",    906, 910, 8, gArmyClass::elite,    {gArmyType::elite,      gArmyType::elite}},
    {"rockfall", 801, 805, 0, 0,                    {gArmyType::trap,       gArmyType::trap}},
    {"rockets",  811, 815, 0, 0,                    {gArmyType::trap,       gArmyType::trap}},
    {"bowls",    821, 825, 0, 0,                    {gArmyType::trap,       gArmyType::trap}},
};
/// The record of a gArmyClass; null for any other number.
const ArmyClass* gArmyClassRefArmyClassId(int armyClass);
/// The class or trap line of a troop or trap; null for an id that is neither.
const ArmyClass* armyClassOf(int64_t id);

/// The classes by the hundreds of their ids; warframes are numbered alike.
namespace gTroopType { inline constexpr int infantry = 4, cavalry = 5, archer = 6, charists = 7; }
namespace gArmorClass = gTroopType;

/// The building that trains a gTroopType, 0 for none.
constexpr int gTroopTypeRefBuildID(int troopType) {
    switch (troopType) {
        case gTroopType::infantry: return BUILDID::CHARIOT_PLANT;
        case gTroopType::cavalry: return BUILDID::STABLES;
        case gTroopType::archer: return BUILDID::RANGE;
        case gTroopType::charists: return BUILDID::BARRACKS;
        default: return 0;
    }
}

/// Columns of the troop table.
namespace ARMY_ATTR {
inline constexpr std::string_view
    ARMY_ID = "armyID",
    ARMY_TYPE = "armyType",
    BARRACK_ID = "barrackID",           // the building that trains it,
    BARRACK_LEVEL = "barrackLevel",     // and the level
    STAR_LEVEL = "starlv",              // and star level it needs
    STAR_CHANGE = "starchange",
    TRAINING_TIME = "trainingTime",
    COSTRES = "costRes",
    COST_ELITE_POINT = "UseElitePoint",
    GET_ELITE_POINT = "GetElitePoint",
    ELITE_POINT_MIN = "ElitePointMin",
    ATTACK = "attack",
    DEFENSE = "defense",
    LIFE = "life",
    ATK_INTERVAL = "atkInterval",
    ATK_DISTANCE = "atkDistance",
    STRIKE = "strike",
    SPEED = "speed",
    FREE_WEIGHT = "freeWeight",         // load
    COSTFOOD = "costFood",
    POWER = "power",
    TRAINPOINT = "trainPoint",
    TRIGGER = "trigger",
    SPECIALITY = "speciality",
    ARMORTYPE = "armorType";
}

/// Which troops a count or a dismissal covers: the healthy, the wounded, all.
namespace ARMY_OPTYPE { inline constexpr int NORMAL_ARMY = 1, WOUNDED_ARMY = 2, ALL_ARMY = 3; }

/// What a training building produces.
namespace TRAIN_TYPE { inline constexpr int SOLDIERS = 1, TRAP = 2; }

namespace gBattleItemType { inline constexpr int SOLDIER = 1, TRAP = 2, TOWER = 3; }

/// How a team is filled at a touch.
namespace gSoldierSelectType {
inline constexpr int
    SOLDIER_SELECT_TYPE_BUBING = 1,     // this troop first
    SOLDIER_SELECT_TYPE_QIBING = 2,
    SOLDIER_SELECT_TYPE_GONGBING = 3,
    SOLDIER_SELECT_TYPE_CHEBING = 4,
    SOLDIER_SELECT_TYPE_WEIGHT = 5,     // highest load, then highest level, then lowest id
    SOLDIER_SELECT_TYPE_LEVEL = 6;      // highest level, then lowest id
}

namespace gTroopAttrType {
inline constexpr int
    ATTACK = 1,         DEFENCE = 2,     LIFE = 3,       HURT = 4,         TRAP_ATK = 5,
    MASSACRE = 6,       REDEMPTION = 7,  SIEGEKILL = 8,  LONG_ATTACK = 9,  SHORT_ATTACK = 10,
    KILL_BARRIER = 11,  BASE_ATK = 12,   BASE_DEF = 13,  BASE_HP = 14,     ATK_SPEED_ADD = 15;
}

/// Specialities of troops, in the troop table's column speciality.
namespace gArmySpeciality {
inline constexpr int
    resourceWarAkPlus = 1,  immuneTrap = 2,        charge = 3,     infantryAkRestrain = 4,  cavalryRestrain = 5,  cavalryArrowRestrain = 6,
    archerRestrain = 7,     crossbowRestrain = 8,  dodge = 9,      cityWarAkPlus = 10,      cityWarDfPlus = 11,   priorInfantry = 12,
    priorCavalry = 13,      priorArcher = 14,      immuneDf = 15,  hpPlus = 16,             dfPlus = 17,          akPlus = 18,
    atkInvPlus = 19,        moveSpeed = 20,        blows = 21,     weightPlus = 22,         penetrate = 23,       volley = 24,
    alert = 25,             collide = 26,          crit = 27,      rebound = 28,            spurting = 29;
}

namespace ARMY_COMPILE_RANGE { inline constexpr int MIN_TYPE = 1, MAX_TYPE = 4; }

/// What a lord's talents give his marches, by the number of the effect.
namespace gAttributeEnum { inline constexpr int MASS_SLAVE_ATTACK_RATE = 78; }  // in a rally

/// Star levels of a training building. Below trainStarLv, plain troops of levels 11 and 12 carry a hint to its stars.
namespace gArmyStar { inline constexpr int showStarLv = 48, trainStarLv = 70; }
// clang-format on
