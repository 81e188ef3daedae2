#pragma once
#include "base/constants/edition.h"

/// The player's timed queues: building, training, research, healing, skills, marches, boosts and more.
namespace gQueueTypeDef {
inline constexpr int
    free_build_queue = 1200,
    charge_build_queue = 1201,                  // the rented second builder
    hostpital_queue = 1202,
    chariot_plant_queue = 1203,                 // infantry
    stables_queue = 1204,
    range_queue = 1205,
    barracks_queue = 1206,                      // chariots
    frotress_queue = 1207,                      // traps
    elite_queue = 1208,
    technology_upgrade_queue = 1212,
    skill_immediatelt_return = 1213,
    skill_help = 1214,
    skill_bumper = 1215,
    skill_resorrce_protection = 1216,
    skill_alliance_march = 1217,
    skill_dap = 1218,
    vip_time = 1219,
    moveline_embassy = 1220,
    moveline_map = 1221,
    moveline_hall_or_war = 1222,
    moveline_wacth_tower = 1223,
    walls_burn = 1224,
    walls_defence = 1225,
    physical_recovery = 1226,
    time_reward = 1227,
    world_resource_cool = 1228,
    forge_equipment = 1229,
    change_resource_rate = 1230,
    trial_march = 1231,
    auto_trial_prepare = 1232,
    general_mibilization = 1233,
    crazy_gather = 1234,
    gather_protect = 1235,
    rapid_march = 1236,
    physical_abundant = 1237,
    stuff_workshop = 1238,
    find_monster_free = 1239,
    escort_assist_invite_send = 1240,
    escort_assist_wait_self_escort = 1241,
    escort_assist_wait_other_escort = 1242,
    king_war_rank_pack = 1244,
    hostpital_pyramidwar_cd_queue = 1245,
    skill_mass_num = 1247,
    skill_resource_up = 1248,
    skill_sneak_into = 1249,
    war_tech_research = 1250,
    build_mastery = 1255,
    construction_drawing = 1256,
    build_star_queue = 1257,
    radiance_war_hostpital_queue = 1261,
    endless_treasure_queue = 1262,
    build_star_queue_privilege = 1263,          // the second star queue
    craft_study = 1264,                         // research of the star statue
    armor_forging = 1265,                       // warframes
    glorious_upgrade = 1266,                    // the star statue itself
    atlantis_war_hostpital_queue = 1267,
    nebula_war_hostpital_queue = 1268,
    nebula_palace_technology = 1269;
inline constexpr int starQueues[] = {build_star_queue, build_star_queue_privilege};

/// Numbered by us: the hospital of any other war. That of the city goes on beside it.
inline constexpr int war_hospital_queue = 1270;

inline constexpr EditionValue
    hero_cenotaph{.yul = 1251, .wib = 1252},
    hero_upgrade{.yul = 1252, .wib = 1253},
    prompt_army{.yul = 1253, .wib = 1254},      // troop promotion
    miraculous_weapon_unlock{.yul = 1254},
    luckyday_activity_tempinfo{.wib = 1251};
}

// Ids of the queues that exist once.
inline constexpr int
    gWorldResourceCoolQueueId = 1,  gChangeResourceRateQueueId = 2,  gAllianceWarCoolQueueId = 3,  gKingWarRankPackQueueId = 4;

/// Helpers that are no players.
namespace gNPCHelperTypeDef { inline constexpr int troops = 1, college = 2, army = 3, build = 4, stuff = 5; }
