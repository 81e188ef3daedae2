#pragma once
#include <string_view>

// clang-format off

// The pyramid war: legions of alliances fight in a regular season and in a pinnacle season. Times in seconds.

namespace gSeasonType { inline constexpr int NONE = 0, REGULAR_SEASON = 1, PINNACLE_SEASON = 2; }
namespace gPyramidWarOpenState { inline constexpr int NOT_OPEN = 0, OPEN = 1; }
namespace gPyramidWarMatchTimeType { inline constexpr int REGULAR_TIME = 1, PINNACLE_TIME = 2; }
/// What a lord may do for his alliance's legions: nothing, everything for the one that he leads, everything for each.
namespace gLegionRights { inline constexpr int NONE = 0, CAPTAIN = 1, LEADER = 2; }
/// What the server reports.
namespace gPyramidWarNotifyType {
inline constexpr int WAR_DATA = 1, WAR_PERSONAL_RESULT = 2, WAR_WATCH_KINGDOM_CHANGE = 3, PYRAMID_PBL_POINT = 4;
}

// --- Regular season

/// WAIT_APPLY_NEXT: between two rounds of signing up.
namespace gRegularSeasonState { inline constexpr int NOT_OPEN = 1, APPLY_ING = 2, WAIT_APPLY_NEXT = 3, FINISH = 4; }
/// A legion's part in it. NOT_MATCH: signed up, but no opponent was found.
namespace gRegularSeasonAllianceState {
inline constexpr int NOT_APPLY = 21, APPLY_ED = 22, NOT_MATCH = 23, PREPARE = 24, RUNNING = 25, FINISH = 26;
}
/// Which ranks are asked for.
namespace gRegularSeasonRankReqType { inline constexpr int RANGE = 1, SEARCH = 2, SELF_KINGDOM = 3; }
inline constexpr int
    PW_REGULAR_SEASON_MATCH_GROUP_NUM = 80,
    REGULAR_SEASON_MIN_ROUND = 15,
    ALLIANCE_CREATETIME_MIN = 1209600,          // younger alliances (14 days) cannot sign up
    REGULAR_SEASON_APPLIING_TIME = 216000,
    REGULAR_SEASON_WOUNDARMY_MAX = 999999999;
/// How many legions can sign up for one time, by the number of open kingdoms.
constexpr int getRegularSeasonApplyMaxAllianceNum(int openKidNum) { return openKidNum * 5 / 4 * 2; }
/// Picture of a time to sign up for (1 to 6).
constexpr std::string_view gSignUpSingleBanner(int time) {
    if (time == 3 || time == 4) return "bg_JZT_zcxuanzhe02.png";
    if (time == 5 || time == 6) return "bg_JZT_zcxuanzhe03.png";
    return "bg_JZT_zcxuanzhe01.png";
}

// --- Pinnacle season

/// In the order of time, but for the last three, which belong between signing up and the draws. Both NOT_OPEN mean: no season.
namespace gPinnacleSeasonState {
inline constexpr int
    NOT_OPEN_OLD = 1,       NOT_OPEN = 11,              WAIT_OPEN = 12,               APPLY_ING_A = 13,
    WAIT_AREA_SELECT = 14,  WAIT_MATCH_A = 15,          WAIT_MATCH_B = 16,            WAIT_APPLY_NEXT = 17,
    WAIT_LOT = 18,          CHAMPION_LOT = 19,          WAIT_MATCH_COMPETITION = 20,  WAIT_APPLY_COMPETITION = 21,
    FINISH = 22,            GROUP_LIST_WILL_SHOW = 23,  GROUP_LIST_WAITING = 24,      SYSTEM_LOT = 25;
}
/// Whether signing up has begun and the season isn't over.
constexpr bool pinnacleSeasonRuns(int state) {
    return state >= gPinnacleSeasonState::APPLY_ING_A && state != gPinnacleSeasonState::FINISH;
}
/// A legion's part in it.
namespace gPinnacleSeasonAllianceState {
inline constexpr int
    NOT_APPLY = 31,          APPLY_ED = 32,          AREA_SELECT = 33,               NOT_MATCH = 34,
    PREPARE = 35,            RUNNING = 36,           FINISH = 37,                    WAIT_COMPETITION_LOT = 38,
    COMPETITION_LOTED = 39,  PINNACLE_SIGN_UP = 40,  PINNACLE_WAIT_GROUP_AREA = 41,  PINNACLE_GROUP_AREA_OK = 42;
}
namespace gPinnacleAreaDef {
inline constexpr int AREA_1 = 1, AREA_2 = 2, AREA_3 = 3, AREA_4 = 4, AREA_5 = 5, AREA_6 = 6, AREA_7 = 7, AREA_8 = 8;
}
namespace gPinnacleGroupDef { inline constexpr int GROUP_A = 1, GROUP_B = 2, GROUP_C = 3; }
/// The round being played.
namespace gPinnacleMatchType { inline constexpr int NONE = 0, GROUP_MATCH = 1, BREAKOUT_MATCH = 2, CHAMPION_MATCH = 3; }
namespace gPinnacleGroupMatchType { inline constexpr int MATCH_ABC = 1, MATCH_B = 2; }
inline constexpr int gMaxPinnacleSeasonMemberNum = 512, gPinnacleApplyTime = 345600, gSetPinnacleSeasonTimeAhead = 864000;

namespace gPostSeasonAllianceReward { inline constexpr int ALLIANCE_RANK = 1, ALLIANCE_GIFTBAG = 2; }
/// Whether a match may be watched, from its start to its end.
namespace gPostSeasonWatchState { inline constexpr int OPEN = 0, CLOSE = 1; }
inline constexpr int
    POSTSEASON_TOTAL_ROUND = 5,
    POST_SEASON_APPLIING_TIME = 216000,
    POST_SEASON_APPLY_TIME_NUMBER = 3,
    POST_SEASON_TOP_ALLIANCE_GIFT_TOTAL_NUM = 20,
    POST_SEASON_NONE_MATCH_ID = 99999999,       // no match
    POST_SEASON_TOP_GIFT_TIME_LIMIT = 86400;

// --- Members and ranks

/// ENTER_BATTLE counts as appointed too.
namespace gMemberState { inline constexpr int NO_APPOINT = 1, CANNOT_APPOINT = 2, APPOINT_ED = 3, ENTER_BATTLE = 4; }
inline constexpr int
    APPOINT_MAX = 30,
    PYRAMID_LEGION_MAX_MEMBER = 30,
    ALLIANCE_GROUP_MEMBER_MAX = PYRAMID_LEGION_MAX_MEMBER,
    APPOINT_MEM_CITYLV_MIN = 15,                // castle level
    APPOINT_MEM_JOIN_ALLIANCE_TIME_MIN = 172800;
namespace gPersonalRewardType { inline constexpr int WIN = 1, LOSE = 2, NOT_MATCH = 3; }
namespace gGloryRankTypeDef {
inline constexpr int DARK_HORSE_RANK = 1, NEWBIE_LEGION = 2, ALSTAR_PLAYER = 3, ADVANCE_16_LEGION = 4, POWER_TOP_4_LEGION = 5;
}
inline constexpr int
    PYRAMIDWAR_ALLIANCE_BATTLE_TIME = 3600,
    PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME = 180,
    PYRAMIDWAR_ENTER_BATTLEGROUND_CDTIME = 900,     // before entering again
    gLegionRankRefreshCD = 1800,
    KINGDOM_OPEN_TIME = 7776000;
// clang-format on
