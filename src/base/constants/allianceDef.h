#pragma once
#include "base/constants/edition.h"

// clang-format off

// Alliances: ranks, posts, rights, log.

/// Ranks compare as numbers: R4 and above manage, R5 leads. OFFICIAL stands for whoever holds a post.
namespace gAllianceRank { inline constexpr int R0 = 0, R1 = 1, R2 = 2, R3 = 3, R4 = 4, R5 = 5, OFFICIAL = 6; }
/// Posts. The leader's is not given by hand.
namespace gAllianceOfficial { inline constexpr int NONE = 0, LEADER = 1, COMMANDER = 2, DIPLOMATS = 3, PLANNERS = 4, RECRUITER = 5; }
/// Whether players join directly or ask.
namespace gARecruit { inline constexpr TextValue public_ = "public", private_ = "private"; }

/// What a member may do; what he does with another member too.
namespace gAPermission {
inline constexpr int
    MODIFY_RANK_NAME = 1,         MODIFY_FLAG = 2,                 MODIFY_ABBR = 3,                 MODIFY_NAME = 4,
    DISMISS = 5,                  DEMISE = 6,                      REPLACE_LEADER = 7,              EXPEL_MEMBER = 8,
    MODIFY_MANIFESTO = 9,         MODIFY_RECRUIT = 10,             RECRUIT = 11,                    EDIT_NOTICE = 12,
    MODIFY_LANGUAGE = 13,         INPUT_ITEMS = 14,                RESEARCH_TECH = 15,              DEMOTE_MEMBER = 16,
    PROMOTE_MEMBER = 17,          INVITE_MOVE_CITY = 18,           QUIT = 19,                       VIEW_PERMISSION = 20,
    HELP_ALLIANCE = 21,           HELP_RESOURCE = 22,              HELP_SOLDIERS = 23,              VIEW_MEMBERS = 24,
    MAIL_ALL = 25,                MESSAGE_SHIELD = 26,             BWLIST = 27,                     VIEW_MEMBER_ONLINE_INFO = 28,
    SET_BUILDING = 29,            VIEW_MEMBER_POS = 30,            LAUNCH_WAR = 31,                 BANDD_PALACE = 32,
    BANDD_FLAG = 33,              BUILD_FLAG_USE_GOLD = 34,        ALLOCATE_TAXES = 35,             PYRAMID_WAR_APPLY = 36,
    PYRAMID_WAR_MANAGE = 37,      ALLIANCE_MOLIBITION_QUEST = 38,  ASCIENCE_RECOMMEND = 39,         ALLIANCE_RELATION_SHIP = 40,
    ALLIANCE_OFFICIAL_FIRE = 41,  ALLIANCE_OFFICIAL_APPOINT = 42,  ALLIANCE_DEL_MSG = 43,           REJECT = 99,
    APPOINT_KING = 100,           BANDD_ALTAR = 101,               ALLIANCE_PET_CALL = 102,         ALLIANCE_PET_TRIAL = 103,
    LAUNCH_TRIAL = 104,           RADIANCE_BUILD_CANCEL = 105,     ALLIANCE_TERRITORY_COLOR = 106,  ALLIANCE_ESCORT_PREPARE = 107;
}

/// What the log tells.
namespace gALogType {
inline constexpr int
    JOIN_ALLIANCE = 1,                QUIT_ALLIANCE = 2,              CITY_PLUNDER = 3,                RES_POINT_PLUNDER = 4,
    TECHNOLOGY_REACH = 5,             ROME_ACTIVITY = 6,              ADD_ALLIANCE_BWLIST = 7,         DEL_ALLIANE_BWLIST = 8,
    ARMY_POINT_PLUNDER = 9,           NOTICE = 10,                    AGREE_APPLY_JOIN_ALLIANCE = 11,  AGREE_INVITE_JOIN_ALLIANCE = 12,
    SET_BUILDING = 13,                DEMOLISH_BUILDING = 14,         RECYCLING_BUILDING = 15,         MODIFY_PERMISSION = 16,
    ALLIANCE_BUILD_BE_ATTACKED = 17,  ALLIANCE_BUILD_BE_MASSED = 18,  ALLIANCE_PLAYER_GIFT = 19,       ALLIANCE_BEAST_CALL = 21,
    ALLIANCE_TRIAL_BEAST = 22,        ALLIANCE_KILL_BEAST = 23;
}

namespace gAllianceEscortState { inline constexpr int NONE = 0, PREPARE = 1, ESCORT = 2, FINISH = 3; }

// --- Numbered by us; client and realm are the only ones that read them.

/// Lists of alliances and players that may join, or may not.
namespace gAllianceBWListType { inline constexpr int BLACK = 1, WHITE = 2; }
/// What another alliance is to the player's.
namespace gAllianceRelationType { inline constexpr int ALLY = 1, FRIENDLY = 2, ENEMY = 3; }
inline constexpr int
    ALLIANCE_RELATION_ALLY_MAX = 3,
    ALLIANCE_RELATION_ALLY_INVITE_SEND_MAX = 10,        // unanswered at a time
    ALLIANCE_RELATION_TOTAL_ALTER_DAY_MAX = 10;         // friends and enemies named in a day

/// Work that members help with.
namespace gAHelpType {
inline constexpr int BUILD_UPGRADE = 1, CURE_ARMY = 2, TECH_RESEARCH = 3, FORGING_EQUIP = 4, BUILD_STAR_UPGRADE = 5;
}
/// Rankings of donors.
namespace gARankType { inline constexpr int DAY = 1, WEEK = 2, HISTORY = 3; }
/// What the button beside an alliance does.
namespace gAJoinBtnType { inline constexpr int JOIN = 1, APPLY = 2, CANCEL = 3; }
/// Invited to move to a chosen place, or near the alliance.
namespace gInviteMoveCityType { inline constexpr int EXACT = 1, BLUR = 2; }

/// A player's side and part in a war of the war list, and the places of a rally.
namespace gAWarViewMemberType { inline constexpr int NONE = 0, ATTACKER = 1, DEFENDER = 2, HELPER = 3, ALLY = 4; }
namespace gAWarRallyMemberType { inline constexpr int FULL = 1, OPEN = 2, CLOSED = 3, LOCK = 4; }
// clang-format on
