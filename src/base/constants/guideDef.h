/*
 * Holds the tutorial's vocabulary as compile-time texts: module numbers, step codes built on them,
 * and plain numbers for progress. A step's code carries its module in front, so the module can be
 * had from the step alone: without its last four digits "20400" gives "2" and "620102" gives "62".
 * The two lists are written out separately and nothing here ties them, so a module renumbered in
 * one has to be renumbered in the other. The module is not padded with zeros, which makes codes
 * five digits long up to module 9 and six from module 10 on.
 */
#pragma once
#include "base/constants/edition.h"

// clang-format off

/// The tutorial's modules. It knows them and their steps as texts.
namespace gGuideModule {
// The numbers have gaps: 32, 33, 37, 49, 50 and 60 name no module here, so a count from 1 to 80
// meets numbers without a name. As texts they sort by character, "10" before "2"; an order by
// number needs a conversion first. Similar names are modules of their own: AUCTION is "23" and
// AUCTION_INSIDE "29", REVIVE_TREE "22" and NEW_REVIVE_TREE "30", and the three arena modules are
// "45" to "47". A module need not have a step named below: EXCLUSIVE_VIP, "69", has none. Two
// modules with one number would also share their step codes, so each number must stay unique.
inline constexpr TextValue
    CG = "1",                    MAIN_CITY_GUIDE = "2",        WORLD_GUIDE = "3",            USE_ITEM_GUIDE = "4",
    TECH_GUIDE = "5",            GENERAL_QUEST_GUIDE = "6",    LORD_SKILL_GUIDE = "7",       WORLD_LAYOUT = "8",
    ONLINE_REWARD = "9",         DISCOUNT_STORE_GUIDE = "10",  LOGIN_REWARD = "11",          BUILD_BUILDING = "12",
    SMITHY = "13",               FORGE_EQUIPMENT = "14",       WEAR_EQUIPMENT = "15",        LOTTERY = "16",
    MATERIAL_FACTORY = "17",     SIEGE_COMBAT = "18",          PET_UNLOCK = "19",            PET_FEED = "20",
    PET_ADVANCED = "21",         REVIVE_TREE = "22",           AUCTION = "23",               MP_OPT = "24",
    MP_REWARD = "25",            ELITE_PALACE = "26",          PYRAMID_WAR_ENTRANCE = "27",  PYRAMID_WAR = "28",
    AUCTION_INSIDE = "29",       NEW_REVIVE_TREE = "30",       FORCED = "31",                SEARCH_MONSTER = "34",
    AREA_UNLOCK = "35",          BUILD_SPEED_UP = "36",        WISH = "38",                  MIRACLE_BUILDING = "39",
    WAR_TECH = "40",             WAR_GEM = "41",               CRYSTAL_MINE = "42",          KINGDOM_LEVEL = "43",
    KINGDOM_LEVEL_SLIDE = "44",  ARENA = "45",                 ARENA_INNER = "46",           ARENA_INNER_2 = "47",
    ATTACK_MONSTER = "48",       HERO = "51",                  DEVIL_VALLEY = "52",          BUILD_MASTERY = "53",
    MASTERY_DRAW = "54",         ACTIVITY_CENTER = "55",       FRIEND = "56",                MAIL = "57",
    HERO_DETAIL = "58",          HERO_DISPATCH = "59",         CITY_STAR_LV = "61",          RADIANCE_WAR = "62",
    VIP = "63",                  OVERVIEW = "64",              FIRST_ATTACK_MONSTER = "65",  ALLIANCE = "66",
    ESCORT = "67",               ARMY_TRAIN = "68",            EXCLUSIVE_VIP = "69",         ICE_SNOW_WONDER = "70",
    GLORIOUS_STATUE = "71",      NEW_EPIC_WAR = "72",          NEW_EPIC_WAR_BOSS = "73",     MILITARY_FORTESS = "74",
    SHEEP_RUN_ACTIVITY = "75",   SHEEP_RUN_ACTIVITY_2 = "76",  ATLANTIS_WAR_SKILL = "77",    ATLANTIS_WAR_BATTLE = "78",
    WAR_GEM_HOLE = "79",         NEBULA_WAR = "80";
}
/// Steps: module, two digits for the step, two for a part of it.
namespace gGuideStep {
// Read a code from the right: in "780101" the last 01 is the part, the 01 before it the step, and
// 78 the module. The number in a name does not tell which pair counts: RADIANCE_WAR_STEP_2 is
// "620101", a part of step 1, while NEW_EPIC_WAR_STEP_2 is "720200", a step of its own. Nor does
// COMPLETE always mark a module's end: TRIAN_CAVALRY_COMPLETE is "20500", and four more steps of
// module 2 follow it. HERO_STEP belongs to HERO, "51", but HERO_STEP_1 to HERO_DETAIL, "58".
// Compared as text, "100100" comes before "20100", though its module number is higher.
inline constexpr TextValue
    CG_FINISH = "10100",                       BUILD_SAWMILL = "20100",                       BUILD_STABLES = "20200",
    BUILD_FARM = "20300",                      TRIAN_CAVALRY = "20400",                       TRIAN_CAVALRY_COMPLETE = "20500",
    GET_SOLDIERS = "20600",                    BUILD_CHARIOT_PLANT = "20700",                 GET_QUEST_REWARD = "20800",
    CLICK_GUIDE_QUEST = "20900",               GIVE_TROOP = "30100",                          GATHER = "30200",
    GAIN_FARM = "30300",                       USE_ITME = "40100",                            RESEARCH = "50100",
    GENERAL_QUEST_COMPLETE = "60100",          LORD_SKILL_COMPLETE = "70100",                 WORLD_LAYOUT_COMPLETE = "80100",
    ONLINE_REWARD_COMPLETE = "90100",          REFRESH_DISCOUNT_STORE = "100100",             LOGIN_REWARD_COMPLETE = "110100",
    BUILD_BUILDING_COMPLETE = "120100",        SMITHY_COMPLETE = "130100",                    FORGE_EQUIPMENT_COMPLETE = "140100",
    WEAR_EQUIPMENT_COMPLETE = "150100",        LOTTERY_COMPLETE = "160100",                   MATERIAL_FACTORY_COMPLETE = "170100",
    SIEGE_COMBAT_COMPLETE = "180100",          PET_UNLOCK_COMPLETE = "190100",                PET_FEED_COMPLETE = "200100",
    PET_ADVANCED_COMPLETE = "210100",          REVIVE_TREE_DEAD = "220100",                   REVIVE_TREE_COMPLETE = "220200",
    AUCTION_COMPLETE = "230100",               MP_OPT_COMPLETE = "240100",                    MP_REWARD_COMPLETE = "250100",
    ELITE_PALACE_COMPLETE = "260100",          PYRAMID_WAR_ENTRANCE_COMPLETE = "270100",      PYRAMID_WAR_STEP_1 = "280100",
    PYRAMID_WAR_STEP_COMPLETE = "280200",      AUCTION_INSIDE_COMPLETE = "290100",            NEW_REVIVE_TREE_DEAD = "300100",
    NEW_REVIVE_TREE_STEP_COMPLETE = "300200",  FORCED_STEP_1 = "310100",                      FORCED_STEP_2 = "310200",
    FORCED_STEP_3 = "310300",                  FORCED_STEP_4 = "310400",                      FORCED_STEP_5 = "310500",
    FORCED_STEP_6 = "310600",                  FORCED_STEP_7 = "310700",                      FORCED_STEP_8 = "310800",
    FORCED_STEP_COMPLETE = "310900",           SEARCH_MONSTER_STEP_COMPLETE = "340100",       AREA_UNLOCK_COMPLETE = "350100",
    BUILD_SPEED_UP_STEP_COMPLETE = "360100",   WISH_STEP_COMPLETE = "380100",                 MIRACLE_BUILDING_STEP_COMPLETE = "390100",
    WAR_TECH_STEP_COMPLETE = "400100",         WAR_GEM_STEP_COMPLETE = "410100",              CRYSTAL_MINE_STEP_COMPLETE = "420100",
    KINGDOM_LEVEL_STEP_COMPLETE = "430100",    KINGDOM_LEVEL_SLIDE_STEP_COMPLETE = "440100",  ARENA_OUT_STEP_1 = "450100",
    ARENA_SET_DEFEND = "460100",               ARENA_CHALLENGE = "470100",                    ATTACK_MONSTER_CONFIRM = "480100",
    HERO_STEP = "510100",                      DEVIL_VALLEY_STEP = "520100",                  BUILD_MASTERY_STEP = "530100",
    MASTERY_DRAW_STEP = "540100",              ACTIVITY_CENTER_STEP = "550100",               FRIEND_COMPLETE = "560100",
    MAIL_STEP_1 = "570100",                    HERO_STEP_1 = "580100",                        HERO_DISPATCH_STEP_1 = "590100",
    CITY_STAR_LV_STEP_1 = "610100",            RADIANCE_WAR_STEP_1 = "620100",                RADIANCE_WAR_STEP_2 = "620101",
    RADIANCE_WAR_STEP_3 = "620102",            VIP_STEP_1 = "630100",                         OVERVIEW_STEP_1 = "640100",
    FIRST_ATTACK_MONSTER_STEP_1 = "650100",    ALLIANCE_STEP_1 = "660100",                    ESCORT_STEP_1 = "670100",
    ESCORT_STEP_2 = "670101",                  ARMY_TRAIN_STEP_1 = "680100",                  ICE_SNOW_WONDER_STEP_1 = "700100",
    GLORIOUS_STATUE_STEP_1 = "710100",         NEW_EPIC_WAR_STEP_1 = "720100",                NEW_EPIC_WAR_STEP_2 = "720200",
    NEW_EPIC_WAR_STEP_3 = "720300",            NEW_EPIC_WAR_STEP_4 = "720400",                NEW_EPIC_WAR_STEP_5 = "720500",
    NEW_EPIC_WAR_STEP_6 = "720600",            NEW_EPIC_WAR_STEP_7 = "720700",                NEW_EPIC_WAR_BOSS_STEP_1 = "730100",
    MILITARY_FORTESS_STEP_1 = "740100",        SHEEP_RUN_ACTIVITY_STEP_1 = "750100",          SHEEP_RUN_ACTIVITY_2_STEP_1 = "760100",
    ATLANTIS_WAR_SKILL_STEP_1 = "770100",      ATLANTIS_WAR_BATTLE_STEP_1 = "780100",         ATLANTIS_WAR_BATTLE_STEP_2 = "780101",
    WAR_GEM_HOLE_STEP_1 = "790100",            NEBULA_WAR_STEP_1 = "800100";
}
/// How far a tutorial has come.
namespace gGuideStepStatus { inline constexpr int CLOSE = 0, OPEN = 1, COMPLETE = 2; }
// clang-format on
