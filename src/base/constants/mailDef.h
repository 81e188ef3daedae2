/*
 * Sorts mail by several separate numberings: its kind, the category it is listed in, the tab of
 * the screen, and the event it tells of. These are plain ints that overlap, so a number means
 * something only together with its namespace. The two constexpr tests at gMailSetTypeFunc
 * recognise scouting and battle sources by ranges, which makes the order of the numbers in
 * gMailSource part of the logic.
 */
#pragma once
#include "base/constants/edition.h"

// clang-format off

/// Kind of a mail. A private chat is one too: its key is "5@" and the other player's id.
namespace gMailType {
// The same name can bear another number in gMailSetType: MONSTER_REPORT is 13 here and 7 there,
// SCOUT_REPORT 20 and 11. A kind must be translated before it serves as a category.
inline constexpr int
    BATTLE_REPORT = 1,        SYSTEM_NOTICE = 2,              ACTIVITY_NOTICE = 3,     RESOURCE_GATHER_REPORT = 4, CHAT = 5,
    EXPLORE = 6,              GUIDE = 7,                      ALLIANCE_GROUP_MAIL = 8, RESOURCE_HELP_REPORT = 9,   ALLIANCE_INVITATION = 10,
    QUIT_ALLIANCE = 11,       ALLIANCE_APPLICATION = 12,      MONSTER_REPORT = 13,     INVITE_MOVE_CITY = 14,      GIVE_ITEM = 15,
    ROMAN_SOUL_REPORT = 16,   ALLIANCE = 17,                  ACTIVITY = 18,           PYRAMID_BATTLE_REPORT = 19, SCOUT_REPORT = 20,
    RUINS_BATTLE_REPORT = 21, DEVILVALLEY_BATTLE_REPORT = 22, BOSS_REPORT = 23,        ALLIANCE_REWARD = 24,       COMMUNITY_CENTER = 25;
}

/// Categories in which mails are listed, loaded and removed. Private chats are category 1, though their kind is 5.
namespace gMailSetType {
// ALLIANCE is 2 here and in gMailTabType but 17 in gMailType, so an equal number in two of the
// lists is no sign that they can be exchanged.
inline constexpr int
    CHAT = 1,          ALLIANCE = 2,             BATTLE = 3,                     ACT = 4,               NOTICE = 5,
    SYS = 6,           MONSTER_REPORT = 7,       RESOURCE_GATHER_REPORT = 8,     ROMAN_SOUL_REPORT = 9, PYRAMID_BATTLE_REPORT = 10,
    SCOUT_REPORT = 11, RUINS_BATTLE_REPORT = 12, DEVILVALLEY_BATTLE_REPORT = 13, BOSS_REPORT = 14,      COMMUNITY_CENTER = 15,
    COLLECT = 16,      NEW_SYS = 17,             NEW_BATTLE = 18,                INFO_MAIL = 19;
}

/// Tabs of the mail screen.
namespace gMailTabType { inline constexpr int Info = 1, Alliance = 2, Battle = 3, Scout_report = 4, Report = 5, Sys = 6, Collect = 7; }
namespace gBattleMailType { inline constexpr int NORMAL = 1, ALLIANCE = 2, PALACE = 3, ESCORT = 4, PLAYING = 5, EXPLORE = 6, OTHER = 7; }
namespace gMailReportType { inline constexpr int NORMAL = 1, ARENA = 2; }
namespace gMailParseType { inline constexpr int NORMAL = 1, AUTO = 2; }

/// What a mail or report tells of.
namespace gMailSource {
// The order counts: 1 to 8 are fights and 9 to 16 are scouting, and the tests below compare only
// with the ends of these runs.
inline constexpr int
    ATTACT_CITY_VICTORY = 1,               ATTACT_CITY_LOSE = 2,        ATTACT_TROOP_VICTORY = 3,        ATTACT_TROOP_LOSE = 4,
    DEFENSE_CITY_VICTORY = 5,              DEFENSE_CITY_LOSE = 6,       DEFENSE_TROOP_VICTORY = 7,       DEFENSE_TROOP_LOSE = 8,
    SCOUT_CITY_SUCCESS = 9,                SCOUT_CITY_FAILED = 10,      SCOUT_TROOP_SUCCESS = 11,        SCOUT_TROOP_FAILED = 12,
    BE_SCOUTED_CITY_SUCCESS = 13,          BE_SCOUTED_CITY_FAILED = 14, BE_SCOUTED_TROOP_SUCCESS = 15,   BE_SCOUTED_TROOP_FAILED = 16,
    OCCUPY = 17,                           SYSTEM_NOTICE = 18,          SYSTEM_NOTICE_BIND_ACCOUNT = 19, SYSTEM_NOTICE_LOGIN = 20,
    SYSTEM_NOTICE_SERVER_MAINTENANCE = 21, SYSTEM_NOTICE_OFFICIAL = 22, ACTIVITY_NOTICE = 23,            RESOURCE_GATHER_REPORT = 24,
    CHAT = 25,                             EXPLORE = 26,                ALLIANCE_GROUP_MAIL = 27,        RESOURCE_HELP_REPORT = 28;
// These too lie in two runs, 1001 to 1005 for scouting and 1006 to 1013 for attacks. A new
// scouting source put after 1013 would be missed by checkIsScoutMailSource until its range is
// changed.
inline constexpr int        // our own numbers
    SCOUT_FORTRESS_SUCCESS = 1001,       SCOUT_ALLIANCEBUILD_SUCCESS = 1002, SCOUT_PYRAMIDBUILD_SUCCESS = 1003,
    SCOUT_RADIANCE_BUILD_SUCCESS = 1004, SCOUT_LEGENDLORD_SUCCESS = 1005,    ATTACK_ALLIANCEBUILD_SUCCESS = 1006,
    ATTACK_ALLIANCEBUILD_FAILED = 1007,  ATTACK_PYRAMIDBUILD_SUCCESS = 1008, ATTACK_PYRAMIDBUILD_FAILED = 1009,
    ATTACK_LEGENDLORD_SUCCESS = 1010,    ATTACK_LEGENDLORD_FAILED = 1011,    ATTACK_RADIANCE_BUILD_SUCCESS = 1012,
    ATTACK_RADIANCE_BUILD_FAILED = 1013;
}
namespace gMailSetTypeFunc {
constexpr bool checkIsScoutMailSource(int64_t source) {
    using namespace gMailSource;
    // Both ends of each run are included: 16 and 1005 pass, 17 and 1006 do not. Being scouted
    // counts as scouting too.
    return (SCOUT_CITY_SUCCESS <= source && source <= BE_SCOUTED_TROOP_FAILED) ||
           (SCOUT_FORTRESS_SUCCESS <= source && source <= SCOUT_LEGENDLORD_SUCCESS);
}
constexpr bool checkIsBattleMailSource(int64_t source) {
    using namespace gMailSource;
    // Won and lost fights both count, in attack and in defence: 8 and 1013 pass, 9 and 1005 do
    // not. No source passes both tests.
    return (ATTACT_CITY_VICTORY <= source && source <= DEFENSE_TROOP_LOSE) ||
           (ATTACK_ALLIANCEBUILD_SUCCESS <= source && source <= ATTACK_RADIANCE_BUILD_FAILED);
}
}

/// What a system mail contains.
namespace gMailNPCContentType {
// 1025 stands in both names, as the annihilation reward in yul and as the supplement mail in wib,
// so the number alone does not tell the content without the edition.
inline constexpr EditionValue Content_Annihilation_Rank_Reward{.yul = 1025, .wib = 1033}, Content_Activity_Supplement_Mail{.wib = 1025};
inline constexpr int Content_Share_Mail = 10001;        // a shared report; our own number
}

/// Kinds of damage in battle reports.
namespace gDmgType { inline constexpr int normal = 1, charge = 2, combo = 3, strike = 4; }
inline constexpr int gMailDetaiViewWidth = 640;
// clang-format on
