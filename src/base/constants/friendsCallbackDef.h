#pragma once
#include "base/constants/gameIDDef.h"

// clang-format off

// Players call back friends who have left the game.

inline constexpr int
    CALL_BACK_ACTIVITY_LAST_TIME = 2592000,     // seconds
    gFriendMaxReturnGold = 50000,
    gFriendMaxShareTaskNum = 100;
inline constexpr ItemId FRIEND_GOLD = 712901;
namespace gFriendCallbackTaskStatus { inline constexpr int TASK_STATUS_DOING = 1, TASK_STATUS_COMPLETE = 2, TASK_STATUS_COMPLETE_DONE = 3; }
/// What a task asks for.
namespace gCallbackConditionType {
inline constexpr int
    CASTLE_UPGRADE = 1,          ATTACK_MONSTER_TIMES = 2,  TRAIN_SOLDIER = 3,           WISH_RESOURCE = 4,           USE_SPEED_UP = 5,
    COLLECT_RESOURCE_TIMES = 6,  ALLIANCE_HELP = 7,         EPIC_WAR_EXPLORE_POINT = 8,  OPEN_ALLIANCE_TREASURE = 9,  DISCOUNT_STORE = 10,
    ESCORT_TIMES = 11,           USE_GOLD = 12,             LOGIN_DAY = 13,              CALL_BACK_NUM = 14,          USE_HERO_BOX = 15;
}
/// What awaits the player who came back.
namespace gHonorBackType {
inline constexpr int
    HonorGift = 1,     LoginGift = 2,  BackTask = 3,  BenefitStore = 4,  WelfareGift = 5,
    AdvancedTask = 6,  FriendPet = 7,  KingGift = 8,  NewVersion = 9;
}
// clang-format on
