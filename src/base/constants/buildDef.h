#pragma once
#include <array>
#include <cstdint>
#include <string_view>

// clang-format off

// Buildings of the city: what stands in a cell, the cells, the states and operations of a building.
// The numbers travel in build cells and requests.

/// What kind of building stands in a cell (bid). 1xx inside the walls, 2xx outside, 3xx single buildings, 3000x fixed facilities,
/// whose cell index is the same number (cityBuildConstDef.h).
namespace BUILDID {
inline constexpr int
    CASTLE = 101,
    WALLS = 102,
    TURRET = 103,
    WATCH_TOWER = 104,
    DEPOT = 105,
    EVENT_CENTER = 106,
    TRAVEL_MERCHANT = 107,
    HARBOR = 108,
    TROOP_DETAILS = 109,
    HELP = 110,
    EMBASSY = 111,
    MARKET = 112,
    COLLEGE = 113,
    WISHING_WELL = 114,
    BLACK_SMITH = 115,
    STABLES = 116,              // trains cavalry
    RANGE = 117,                // trains archers
    CHARIOT_PLANT = 118,        // trains infantry, whatever its name says
    BARRACKS = 119,             // trains chariots
    FORTRESS = 120,             // builds traps
    DRILL_GROUDS = 121,
    HALL_OF_WAR = 122,
    HERO_TRAIN_GROUND = 123,
    HERO_PRISON = 125,
    FARM = 201,
    SAWMILL = 202,
    IRON_MINE = 203,
    STEEL = 204,                // yields mithril
    MILITARY_TENT = 205,
    HOSTPITAL = 206,
    CRYSTAL_MINE = 207,
    MATERIAL_WORKSHOP = 210,
    MIRACLE = 301,
    ELITE_PALACE = 302,
    MONUMENT = 303,
    STAR_BRAVE_STATUE = 304,
    NEBULA_PALACE = 305,
    LESURE_CENTER = 30001,
    CARGO_SHIP = 30002,
    PETCENTER = 30003;
}

/// Whether the produce of all buildings of a kind can be collected at once.
constexpr bool gCanHarvestBatchRes(int bid) {
    using namespace BUILDID;
    return bid == FARM || bid == SAWMILL || bid == IRON_MINE || bid == STEEL || bid == CRYSTAL_MINE;
}

/// The camps of the four kinds of soldiers.
inline constexpr int gSoldierCamps[] = {BUILDID::CHARIOT_PLANT, BUILDID::STABLES, BUILDID::RANGE, BUILDID::BARRACKS};
/// Whether soldiers, the elite's too, or traps are trained there.
constexpr bool gTrainsTroops(int64_t bid) {
    using namespace BUILDID;
    return bid == STABLES || bid == RANGE || bid == CHARIOT_PLANT || bid == BARRACKS || bid == FORTRESS || bid == ELITE_PALACE;
}

/// The ordinary cells in order: 1050 to 1067 inside the walls, 1100 to 1134 outside.
inline constexpr std::array<int, 53> BUILD_INDEX = [] {
    std::array<int, 53> cells{};
    for (int i = 0; i < 53; ++i) cells[i] = i < 18 ? 1050 + i : 1100 + i - 18;
    return cells;
}();

/// The two halves of the city. Cells 1100 to 1199 are outer ones.
namespace BUILD_TYPE { inline constexpr int INNER = 0, OUTER = 1; }

/// Columns of the building table, one row for each building.
namespace BUILD_ATTR {
inline constexpr std::string_view
    BID = "bid",
    BTYPE = "btype",
    BMAXCOUNT = "bmaxcount",        // how many of a kind may be built
    ISDEMOLISH = "isdemolish",      // 0: cannot be demolished
    ISEXCHANGE = "isexchange",
    ISBUILD = "isbuild",
    ISUPGRADE = "isupgrade",
    INITLV = "initlv",
    MAXLV = "maxlv",
    OPENWL = "openwl",
    OPENSTAR = "openstar",
    MAXSTARLV = "maxstarlv",
    ADDMAXSTARLV = "addmaxstarlv";  // cap when milestones raise it
}

/// Columns of the building table, one row for each level or star level.
namespace BUILD_LVINFO {
inline constexpr std::string_view
    BID = "bid",
    BLV = "blv",
    PRECOND = "preCond",
    PRESTAR = "prestart",
    COSTRES = "costRes",
    COSTTIME = "costTime",
    EXP = "exp",
    POWER = "power",
    KINGDOM_LV_EXP = "kingdomPoint",
    KINGDOMLV = "kingdomLv",        // at the castle's star level 1: the kingdom level that opens building stars
    ATTACK = "attack",
    DEFENSE = "defense",
    LIFE = "life",
    BSPEED = "speed",
    TRAINEXPBONUS = "trainExpBonus",
    BUILDTIME = "buildTime",
    BASEEXP = "baseexp",
    NEBULATOWER = "nebulatower";
}

/// State of a build cell. The realm sends the first four and LOCK; the others are set by the building's page on its own copy of the cell
/// while the building's queue runs.
namespace BUILD_STATE {
inline constexpr int
    NORMAL = 0,
    BUILDING = 1,
    UPGRADEING = 2,
    DEMOLISHING = 3,
    TRAINING = 4,
    TRAP_BUILDING = 5,
    TREATING = 6,
    STUDYING = 7,
    LOCK = 8,
    ARMORFORG = 9,
    CRAFT_STUDY = 10;       // the star statue researches
}

/// Star upgrade of a building.
namespace BUILD_STAR_STATE { inline constexpr int NORMAL = 0, UPGRADEING = 1; }

namespace gCityWallStatus { inline constexpr int NORMAL = 1, DAMAGE = 2, DESTRUCTION = 3; }

/// What a building panel is doing.
namespace BUILD_OPERATE_TYPE { inline constexpr int BUILD = 0, DEMOLISH = 1, UPGRADE = 2, EXCHANGE = 3, UNLOCK = 4, UPGRADE_STAR = 5; }

/// How a production boost of a resource building is paid; TOOLS: with an item.
namespace BUILD_EXCHANGE_MODE { inline constexpr int GOLD = 0, TOOLS = 1, FREE = 2; }

/// The queue that the timer tip over a building follows.
namespace BUILD_COOLING_TYPE {
inline constexpr int
    BUILD_ALL = 1,              // the building's own
    PROMPT_ARMY = 2,            // troop promotion, over the troop flag
    BUILD_MASTERY = 3,
    BUILD_STAR = 4,
    DIG_TREASURE = 5,
    BUILD_STAR_SECOND = 6,      // the second star queue
    BUILD_STATUE_BRAVE = 7;
}

/// Looks of the castle. The skin table is keyed by them; a model that it lacks is drawn as the default.
namespace BUILD_CASTLE_MODEL {
inline constexpr int
    BYZANTINE = 0,        CLASSICAL = 1,        RAMADAN = 2,         WARLV = 3,          SUPERVIP = 4,         SECOND = 5,
    THREE = 6,            NEWRAMADAN = 7,       YUL2018RAMADAN = 8,  EGYPT = 9,          PANTHER = 10,         ICESNOW = 11,
    NIGHTDX = 12,         CRAZYSTAR = 13,       EXQUISITE = 14,      STREAM = 15,        OASIS = 16,           WORLDCUP = 17,
    WATCH = 18,           VALENTINE = 19,       KINGCOBRA = 20,      FORT = 21,          CORBAN = 22,          CHRISTMAS = 23,
    HALLOWEEN = 24,       CHRISTMAS2018 = 25,   HALLOWEEN2018 = 26,  NEWYEAR = 27,       YUL2019RAMADAN = 28,  HEGEMON = 29,
    LEGENDARY = 30,       EASTER = 31,          FOURTH = 32,         SMAILWIND = 33,     WARRIOR = 34,         SCORPION = 35,
    DEGULA = 36,          YIJICB = 37,          REDGEM = 38,         KINGLION = 39,      SKYGUARD = 40,        YUL2020RAMADAN = 41,
    CORBAN2020 = 42,      FIFTH = 43,           CONSTRUCTED = 44,    GOLDENCITY = 45,    SOARCASTLE = 46,      ICECASTLE = 47,
    YUL2021RAMADAN = 48,  KING = 49,            SKYGARDEN = 50,      THUNDERCLOUD = 51,  CORBAN2021 = 52,      HOURGLASS = 53,
    ICEWOLF = 54,         YUL2022RAMADAN = 55,  CORBAN2022 = 56;
}
inline constexpr int BUILD_CASTLE_MODEL_DEFAULT = BUILD_CASTLE_MODEL::CLASSICAL;

/// What the cargo ship offers.
namespace BUILD_HUOCHUAN_TYPE { inline constexpr int NONE = 0, SIGN = 1, REWARD = 2, MONTHLY = 3, PREMIUM_VIP_MALL = 4, EXCLUSIVE_VIP = 5; }
inline constexpr int BUILD_HUOCHUAN_TYPE_DEFAULT = BUILD_HUOCHUAN_TYPE::NONE;

/// Art shared by several places of the city.
namespace BUILD_COMMON_LUMP { inline constexpr int COMMON_CASTLE_LUMP = 1, COMMON_NIGHT_LUMP_LOW = 2, COMMON_NIGHT_LUMP_HIGH = 3; }
// clang-format on
