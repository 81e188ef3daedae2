#pragma once
#include "base/constants/edition.h"
#include "base/records/ids.h"

// clang-format off

/// Currencies, resources and points. A _SAFE id is the protected share of the resource of that name.
namespace gIDDef {
inline constexpr ItemId
    GOLD = 1001,                      FOOD = 1002,                        WOOD = 1003,                  IRON = 1004,
    MITHRIL = 1005,                   STEEL = 1006,                       STAMINA = 1007,               EXP = 1008,
    VIP_POINT = 1009,                 FREE_WISH_TIMES = 1010,             ALLIANCE_SCORE = 1011,        ALLIANCE_HONOR = 1012,
    COPPER = 1013,                    DRAGON_COIN = 1014,                 TIME = 1015,                  HT_POINT = 1016,
    VIP_30_DAY = 1017,                MILITARY_POINT = 1018,              MILITARY_EXPLOIT = 1019,      ELITE_POINT = 1020,
    PET_POINT = 1021,                 FOOD_SAFE = 1022,                   WOOD_SAFE = 1023,             IRON_SAFE = 1024,
    MITHRIL_SAFE = 1025,              S_VIP_POINT = 1026,                 CRYSTAL = 1027,               CRYSTAL_SAFE = 1028,
    DECORATE_POINT = 1039,            ALLIANCE_HUNTING_POINT = 1040,      ICE_POINT = 1041,             ALLIANCE_CRYSTAL_MINE = 1042,
    GODBEAST_GEM = 1044,              BORE = 1045,                        SIEVE = 1046,                 CAT_EXP = 1048,
    GIFT_ROLL = 1049,                 GOLDBAR = 1600,                     JADE_STONE = 1601,            ARENA_VOUCHER = 1603,
    EXCLUSIVE_VIP_INTEGRAL = 1604,    ALIBABA_TREASURES_SCORE = 1605,     STRONG_ESSENCE = 1606,        RADIANCE_WAR_AMBER_POINT = 1611,
    ANCIENT_REEL_LV_EXP_POINT = 1612, ANCIENT_REEL_UNLOCK_POINT = 1613,   ANCIENT_REEL_EXCHANGE = 1614, PYRAMID_RAFFLE_TICKET = 1616,
    PYRAMID_RARE_TREASURE_KEY = 1617, PYRAMID_UNLOCKED_LUCKY_COIN = 1618, RECHARGE_PRESENT_GOLD = 1619, METEOR_CRYSTAL = 1620,
    METEOR_CRYSTAL_SAFE = 1621,       LEGEND_HEGEMON_POINTS = 1622,       EPIC_WAR_MITHRIL = 1623,      PYRAMID_REGULAR_SCORE = 1624,
    PYRAMID_PEAK_SCORE = 1625,        CAVALRY_RISE_EXP = 1628,            PURPLE_AGATE = 1629,          CAVALRY_RISE_UNLOCK = 1630,
    MAGIC_HERB_NOURISHMENT = 1632,    LEGEND_CRYSTAL = 1639,              NEW_YEAR_PRESENT_GOLD = 1640, INHERIT_POINT = 1646,
    GOLD_SOUK = 1648,                 METEOR_EXP = 1649,                  HERO_DIARY_POINT = 1651,      REDIANT_MARK = 1652,
    DECREE_EXP = 1653;

/// Tells these ids from those of items. The numbers between them are kinds or not in use.
bool contains(ItemId id);
}

/// Kinds of ids.
namespace gIDType {
inline constexpr int
    BUILD = 1,              TROOP = 2,     INEER_CITY = 4,     OUTER_CITY = 5,          QUEUE = 6,              TROOP_PROPERTY = 7,
    HERO = 8,               HEROINE = 9,   TOWER_EFFECT = 10,  ITEM = 11,               LORD_SKILL_BATTLE = 12, LORD_SKILL_DEVELOP = 13,
    LORD_SKILL_ASSIST = 14, NPC = 15,      PACKAGE = 16,       ACT_STRONGEST_LORD = 17, DRESS = 18,             SAFE_RES = 19,
    EQUIPMENT = 20,         WARFRAME = 21, GOD_ARMS_RUNE = 22;
inline constexpr int EQUIPMENT_WITH_QUALITY = 900;      // our own number, clear of the server's

// Currencies that are a kind of their own are numbered like their id. Some have no name in gIDDef and serve as ids too.
inline constexpr int
    GOLD = 1001,                      CITYRES = 1002,                   STAMINA = 1007,                EXP = 1008,
    VIP_POINT = 1009,                 FREE_WISH_TIMES = 1010,           ALLIANCE_SCORE = 1011,         ALLIANCE_HONOR = 1012,
    COPPER = 1013,                    DRAGON_COIN = 1014,               TIME = 1015,                   HT_POINT = 1016,
    VIP_30_DAY = 1017,                MILITARY_POINT = 1018,            MILITARY_EXPLOIT = 1019,       ELITE_POINT = 1020,
    S_VIP_POINT = 1026,               WAR_STONE = 1027,                 EXPLORE_COIN = 1029,           LEADER_POINT = 1030,
    EPIC_WAR_EXPLORE_POINT = 1031,    DEVIL_VALLEY_POINT = 1032,        PETRA_RAFFLE_TICKET = 1038,    ICE_POINT = 1041,
    BORE = 1045,                      CAT_EXP = 1048,                   GOLDBAR = 1600,                JADE_STONE = 1601,
    ALLIANCE_ACTIVE_POINT = 1602,     ARENA_HONOR = 1603,               ITEM_EXALTED_VIP_SCORE = 1604, ALIBABA_TREASURES_SCORE = 1605,
    STRONG_ESSENCE = 1606,            ENCHANTMENT_SCROLL = 1607,        RADIANCE_WAR_EXPLOT = 1608,    RADIANCE_WAR_STARLIGHT = 1609,
    ANCIENT_REEL_LV_EXP_POINT = 1612, ANCIENT_REEL_UNLOCK_POINT = 1613, ANCIENT_REEL_EXCHANGE = 1614,  LEGEND_LORD_POINTS = 1615;
inline constexpr EditionValue
    ROYAL_SUMMONS_EXP{.yul = 1033, .wib = 1035},
    ROYAL_SUMMONS_GOLD{.yul = 1034, .wib = 1036},
    ROYAL_SUMMONS_EXCHANGE{.yul = 1035, .wib = 1037},
    PETRA_RARE_TREASURE_KEY{.yul = 1036, .wib = 1043},
    PETRA_UNLOCKED_LUCKY_COIN{.yul = 1037, .wib = 1043};      // in Wib the key and the coin are one
}

/// Which kind the ids from START to END (both included) are of: ascending, and no two ranges overlap.
struct IdRange {
    int IDTYPE;
    ItemId START, END;
};
inline constexpr IdRange ID_RANGE[] = {
    {gIDType::BUILD, 101, 301},                        {gIDType::TROOP, 401, 999},
    {gIDType::GOLD, 1001, 1001},                       {gIDType::CITYRES, 1002, 1006},
    {gIDType::STAMINA, 1007, 1007},                    {gIDType::EXP, 1008, 1008},
    {gIDType::VIP_POINT, 1009, 1009},                  {gIDType::FREE_WISH_TIMES, 1010, 1010},
    {gIDType::ALLIANCE_SCORE, 1011, 1011},             {gIDType::ALLIANCE_HONOR, 1012, 1012},
    {gIDType::COPPER, 1013, 1013},                     {gIDType::DRAGON_COIN, 1014, 1014},
    {gIDType::HT_POINT, 1016, 1016},                   {gIDType::VIP_30_DAY, 1017, 1017},
    {gIDType::MILITARY_POINT, 1018, 1018},             {gIDType::MILITARY_EXPLOIT, 1019, 1019},
    {gIDType::ELITE_POINT, 1020, 1020},                {gIDType::SAFE_RES, 1022, 1025},
    {gIDType::CITYRES, 1027, 1027},                    {gIDType::SAFE_RES, 1028, 1028},
    {gIDType::INEER_CITY, 1050, 1099},                 {gIDType::OUTER_CITY, 1100, 1199},
    {gIDType::QUEUE, 1200, 1220},                      {gIDType::TROOP_PROPERTY, 1301, 1324},
    {gIDType::HERO, 1400, 1499},                       {gIDType::HEROINE, 1500, 1599},
    {gIDType::TOWER_EFFECT, 2000, 2999},               {gIDType::NPC, 3001, 3030},
    {gIDType::ACT_STRONGEST_LORD, 7001, 7010},         {gIDType::WARFRAME, 10001, 10004},
    {gIDType::ITEM, 100000, 999999},                   {gIDType::LORD_SKILL_BATTLE, 1100000, 1199999},
    {gIDType::LORD_SKILL_DEVELOP, 1200000, 1299999},   {gIDType::LORD_SKILL_ASSIST, 1300000, 1399999},
    {gIDType::PACKAGE, 1400000, 1499999},              {gIDType::EQUIPMENT, 6000000, 6999999},
    {gIDType::GOD_ARMS_RUNE, 7000000, 7999999},        {gIDType::DRESS, 9002100, 9007999},
    {gIDType::TROOP, 10000401, 10009999},              {gIDType::WAR_STONE, 12000000, 12099999},
    {gIDType::ENCHANTMENT_SCROLL, 13000000, 13099999}, {gIDType::EQUIPMENT_WITH_QUALITY, 40000000, 49999999},
    {gIDType::TROOP, 1710000401, 7010009999},
};

/// The kind of an id, or 0 where it has none (TIME, PET_POINT and many currencies).
int idTypeOf(ItemId id);

/// The place of a currency among others; 0 for what has none.
int gIDSortMap(ItemId id);

/// Pictures shown where the one asked for is missing.
namespace gDefaultPNG {
inline constexpr TextValue
    NONE = "icon_item_common.png",
    ITEM = "icon_item_common.png",
    ITEM_BG = "frame_item_base_01.png",
    RECHARGE_POPBG = "bg_recharge_content_06.png",
    RECHARGE_PAGEBG = "bg_recharge_content_06.png",
    RECHARGE_TINYPAGE = "bg_recharge_tiny_06.png",
    RECHARGE_MONTHLY_PAGE = "bg_goods.png",
    ACTIVITY_ICON = "icon_activity_match.png",
    ACTIVITY_BG = "bg_activity_03.png",
    MAIL_INFOBG = "bg_mailinfo_attacksuccess.png";
}

/// What a shop can price in.
namespace gShopCurrency { inline constexpr int NONE = 0, GOLD = 1001, FOOD = 1002, WOOD = 1003, IRON = 1004, MITHRIL = 1005; }
/// How often a shop sells a row to one player: as often as he likes, so often a day, so often in all.
namespace gShopLimitType { inline constexpr int None = 0, Day = 1, All = 2; }
// clang-format on
