/*
 * Numbers the things a player can be sent to do: destinations of the soft guide, daily tasks,
 * places to find what is missing, grounds for privilege gifts and sources of hero chips. Each
 * group counts for itself, so the same activity has several numbers: the pyramid is 19 for the
 * guide, 26 as a daily task and 5, as PYRAMID_BATTLE, among the sources. HERO_TRIAL is 25 in the
 * first two but 3 in the third, so a match between two groups is no rule to build on.
 */
#pragma once

// clang-format off

/// What the soft guide leads a player to; where it goes with a building, level or key, the caller names it.
namespace gNewPLayerTaskType {
// The numbers jump from 74 to 98, from 112 to 120 and from 122 to 130, so the highest one, 133, is
// not the count. The QUICK_TO_WORLD_GUIDE_ targets are not one range either: five lie at 70 to 74,
// but the stronghold is 133. Similar names are separate targets: COLLECT_RESOURCE_START is 3 and
// COLLECT_RESOURCE 26.
inline constexpr int
    BUILD_UPGRADE = 1,                    TRAIN_SOLDIERS = 2,                     COLLECT_RESOURCE_START = 3,
    RESEARCH_TECHNOLOGY = 4,              KILL_MONSTER = 5,                       TIME_REWARD = 6,
    LORD_SKILL = 7,                       EVERYDAY_REWARD = 8,                    ACTIVITY_VIP = 9,
    UNLOCK_PET = 10,                      HARVEST_RESOURCE = 11,                  UNLOCK_AREA = 12,
    OPEN_BUILD_QUEUE = 13,                JOIN_ALLIANCE = 14,                     HELP_PLAYER = 15,
    MAKE_A_WISH = 16,                     MYSTICAL_STORE = 17,                    ALLIANCE_DONATE = 18,
    PYRAMID = 19,                         STUFFWORKSHOP = 20,                     EQUIP = 21,
    ESCORT = 22,                          POWRE = 23,                             ALLIANCE_DONATE_POINT = 24,
    HERO_TRIAL = 25,                      COLLECT_RESOURCE = 26,                  PET_RELATION = 27,
    WAR_TECHNOLOGY = 28,                  DRILL_ARENA = 29,                       QUICK_TO_WORLD = 30,
    RECHARGE_GOLD = 31,                   ALLIANCE_HELP = 32,                     COMMON_ACTIVITY_CENTER = 33,
    BAG_SHOP_CENTER = 34,                 ALLIANCE_STORE_HOUSE = 35,              ARENA = 36,
    BUILD_CAN_UPGRADE = 37,               ESCORT_WORLD = 38,                      EPIC_WAR = 39,
    HERO_TRAIN = 40,                      TROOP_FLAG = 41,                        HARVEST_FARM = 42,
    EPIC_WAR_VERIFY = 43,                 EVIL_PALACE = 44,                       ALLIANCE_HUNT = 45,
    TREAT = 46,                           RESURGENCE = 47,                        OPEN_CHAT = 48,
    POP_TIP = 49,                         MAIL = 50,                              ANNALS = 51,
    PREMIUM_VIP_MALL = 52,                DRESS_SHOP = 53,                        ACHIEVE_SYSTEM = 54,
    HERO_PRISON = 55,                     QUENCHING = 56,                         UNLOCK_HERO = 57,
    UPGRADE_HERO = 58,                    FEED_HERO = 59,                         EQUIP_RESET = 60,
    ADD_FRIENDS = 61,                     BUILDSTAR_UPGRADE = 62,                 RADIANCE_TREAT = 63,
    RADIANCE_RES = 64,                    RADIANCE_BUILDINGS = 65,                COMPLETE_ACHIEVEMENT = 66,
    UNLOCK_QUENCHING = 67,                ENDLESS_TREASURE = 68,                  ANNIVERSARY_FLAME = 69,
    QUICK_TO_WORLD_GUIDE_MONSTER = 70,    QUICK_TO_WORLD_GUIDE_RESOURCE = 71,     QUICK_TO_WORLD_GUIDE_LOSTRUINS = 72,
    QUICK_TO_WORLD_GUIDE_WINDTOWER = 73,  QUICK_TO_WORLD_GUIDE_SNOWWOLFLOST = 74, MASTERY_DRAW = 98,
    BUILD_MASTERY = 99,                   WEAR_EQUIPMENT = 100,                   LUCKY_CARD = 101,
    DIG_ENDLESS_TREASURE = 102,           LEVELUP_RESOURCE_ANY = 103,             BUILD_ALLIANCE_BUILDING = 104,
    TO_BUILD_CASTLE_LV2 = 105,            TO_GET_CASTLE_LV2 = 106,                TO_BUILD_MILITARY_TENT = 107,
    TO_BUILD_EXCHANGE_LORDMILITARY = 108, TO_BUILD_STATUE_BRAVE = 109,            TO_GOD_ARMS = 110,
    TO_WAR_GEM = 111,                     TO_FOREIGN_PAVILION = 112,              TO_RECHARGE_MONTH_WEEK = 120,
    TO_FLOWER_VIEW = 121,                 TO_SUPER_VIP = 122,                     TO_NEBULA_TECH = 130,
    TO_METEORITEMAGIC = 131,              TO_ENCHAT_BATTLE = 132,                 QUICK_TO_WORLD_GUIDE_STRONGHOLD = 133;
}

/// Daily tasks.
namespace gEverydayTaskType {
// Runs from 1 to 32 and then goes on at 100, so a table indexed by type would be mostly empty.
// Gathering is split by this: 1 to 4 cover food, wood, iron and mithril, but crystal is 101 and
// falls outside such a range. Training has a task for each troop type, 12 to 15.
inline constexpr int
    COLLECT_FOOD = 1,     COLLECT_WOOD = 2,         COLLECT_IRON = 3,       COLLECT_MITHRIL = 4,     ATTACK_MONSTER = 5,
    UPGRADE_BUILD = 6,    RESEARCH_TECHNOLOGY = 7,  GIVE_FLOWER = 8,        FORGING_EQUIP = 9,       MERGE_MATERIAL = 10,
    CURE_SOLDIER = 11,    TRAIN_ARMY_INFANTRY = 12, TRAIN_ARMY_ARCHER = 13, TRAIN_ARMY_CAVALRY = 14, TRAIN_ARMY_CHARISTS = 15,
    BUILD_TRAP = 16,      LOGIN_REWARD = 17,        ALLIANCE_HELP = 18,     ARMY_HELP = 19,          RESOURCE_HELP = 20,
    ALLIANCE_DONATE = 21, TIME_REWARD = 22,         WISH_RESOURCE = 23,     DISCOUNT_STORE = 24,     HERO_TRIAL = 25,
    PYRAMID = 26,         BADGEEXCHANGE = 27,       FEED_PET = 28,          COST_GOLD = 29,          CHALLENGE_ARENA = 30,
    EPIC_WAR = 31,        UPGRADESTAR_BUILD = 32,   ELITE_PALACE = 100,     COLLECT_CRYSTAL = 101;
}

/// Where a player is sent for something he lacks.
namespace gSourceGuide {
// 6 is not used, so the values are not a gapless index.
inline constexpr int
    ACTIVITY_NOOPEN = 1, ACTIVITY_NORMAL = 2, HERO_TRIAL = 3,    KINGDOM_BATTLE = 4, PYRAMID_BATTLE = 5, MONSTERPALACE_ACTIVITY = 7,
    PET_EXCHANGE = 8,    ALLIANCE_TASK = 9,   CONQUEST_WAR = 10, ARENA_WAR = 11,     RELIC_BATTLE = 12,  NEWTRIAL_BATTLE = 13;
}

/// What grants a privilege gift.
namespace gPrivilegeType {
// The grounds that are levels do not stand together: castle and VIP are 1 and 2, star and wall 5
// and 6, with an activity and PRIVILEGE_GIFT_TOVREL_BACK between them. A check for a level has to
// name all four.
inline constexpr int
    PRIVILEGE_GIFT_CASTLE_LV = 1, PRIVILEGE_GIFT_VIP_LV = 2,  PRIVILEGE_GIFT_ACTIVITY = 3, PRIVILEGE_GIFT_TOVREL_BACK = 4,
    PRIVILEGE_GIFT_STAR_LV = 5,   PRIVILEGE_GIFT_WALL_LV = 6;
}

/// Where hero chips come from.
namespace gHeroChipMethodType {
// Not interchangeable with gSourceGuide, though both tell where to get something: 5 is activity
// here and PYRAMID_BATTLE there.
inline constexpr int rechargeEvent = 1, epicWar = 2, hegemon = 3, daily = 4, activity = 5, annals = 6, exchange = 7, dress = 8;
}
// clang-format on
