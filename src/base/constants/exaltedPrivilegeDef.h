#pragma once

// clang-format off
// Exalted privileges, for those who have spent much.

namespace gExaltedPrivilegeType {
inline constexpr int
    CONTACT_NUM_LIMIT = 1,     CONTACT_REMARKS = 2,               ARMY_COMPILE_LIMIT = 3,  TECHNOLOGY_QUEUE = 4,   SIGNATURE = 5,
    HERO_TRIAL_SWEEP = 6,      EMOJI_STAMP = 7,                   WAR_GEM_SET = 8,         EQUIPMENT_SET = 9,      LORD_SKILL_SET = 10,
    ATTR_SET = 11,             WISH_RESOURCE = 12,                ANCHOR_ENTER_ROOM = 13,  ANCHOR_FREE_ITEM = 14,  HONOUR_PIIVILEGE = 15,
    LORD_HEAD_PRIVILEGE = 16,  EXTRA_STAR_UPGRADE_QUEUENUM = 17;
}
namespace gExaltedPrivilegeWelfareReward {
inline constexpr int
    BIRTHDAY = 1,   RAMANDAN = 2,      CORBAN = 3,    ACTIVITY = 4,       ANNIVERSARY = 5,     EASTER = 6,
    HALLOWMAS = 7,  THANKSGIVING = 8,  CHRISMAS = 9,  MAGIC_CARPET = 10,  FLYING_CASTLE = 11,  EXALTED_CALL = 12;
}
namespace gExaltedPrivilegeSwitchType {
inline constexpr int WELFARE = 1, WEEKLY_RECHARGE = 2, PRIVILEGE_PACKAGE = 3, HISTORY_PAY = 4, PRIVILEGE = 5;
}
/// What earns points.
namespace gExaltedScoreType { inline constexpr int LOGIN_DAY = 1, ITEM_SCORE = 2, RECHARGE_VALUE = 3; }
/// Changing the telephone number: once in 30 days, in seconds, for gold.
inline constexpr int PRIVILEGE_PHONE_CD = 2592000, PRIVILEGE_PHONE_CHANGEGOLD = 100;
// clang-format on
