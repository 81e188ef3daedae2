/*
 * Fixed numbers for the ways to unlock and refine god arms, their states and their limits.
 */
#pragma once
// God arms: weapons that are unlocked, refined and awakened.

namespace ARMS_UNLOCK_TYPE { inline constexpr int UNLOCK_CASTLE = 1, UNLOCK_ARMS_LEVEL = 2, UNLOCK_GOLD = 3, UNLOCK_ITEM = 4; }
namespace ARMS_REFINE_TYPE { inline constexpr int NORMAL_REFINE = 1, ADVANCE_REFINE = 2; }
namespace ARMS_AWAKE_STATUS { inline constexpr int STATUS_NORMAL = 0, STATUS_AWAKE = 1; }
namespace gArmsSkillActiveType { inline constexpr int PASSIVE_SKILL = 1, BATTLE_SKILL = 2, INITIATIVE_SKILL = 3; }
namespace gWeapnStatus { inline constexpr int STATE_LOCKING = 1, STATE_ACTIVE = 2; }
// The wait between shares is six hours, 21600 / 3600. Heroes have constants of their own with the
// same wait and price, so a change here leaves theirs alone.
inline constexpr int
    ARMS_MAX_LEVEL_NORMAL = 80,
    ARMS_MAX_LEVEL_ADVANCE = 120,
    ARMS_FREE_REFINE = 10,
    ARMS_SHARE_CD_TIME = 21600,     // seconds
    ARMS_SHARE_GOLD = 50;
