/*
 * Gives names to the numbers and texts that stand for kinds, states and limits in the timed
 * events, so that screens and message handling compare against one spelling. The groups are
 * namespaces of plain constants, not enums: the compiler will not notice a value from one group
 * being tested against another, and most small numbers recur with another meaning. Integers and
 * TextValue constants are kept apart as the data arrives, so a group's type matters as much as its
 * values. The single function turns a chapter of the legends' history into its name.
 */
#pragma once
#include "base/constants/edition.h"

// clang-format off

// Timed events and features of one screen. What the server sends as text stands here as text.

// --- Miraculous weapon, endless treasure, pyramid, hero training

inline constexpr int gWeaponChipNum = 10;       // of each weapon
/// A chip without a state is LOCKED; UNLOCKACT: it is just being unlocked.
namespace gWeaponChipStatus { inline constexpr int UNLOCKED = 1, UNLOCKING = 2, BEUNLOCK = 3, LOCKED = 4, UNLOCKACT = 5; }
namespace gWeaponStatus { inline constexpr int UNMERGED = 1, MERGED = 2; }
namespace gUnlockOpType { inline constexpr int NORMAL = 1, GOLD = 2; }
namespace gAwakeOpType { inline constexpr int NORMAL = 1, SENIOR = 2; }
namespace gWeaponTaskType { inline constexpr int arms = 1, trousers = 2, armor = 3, shoes = 4, helmet = 5, glove = 6; }
/// A dig.
namespace gEndlessTreasureStatus { inline constexpr int NONE = 0, READY = 1, DIG = 2, QUEUE = 3, REWARD = 4; }
namespace gPyramidState { inline constexpr int NOT_BEGIN = 0, BE_CONTINUE = 1, AWARD_WITH_CANNOT_THROW = 2, AWARD_WITH_CAN_THROW = 3; }
namespace gPyramidReceiveState { inline constexpr int ONLY_RECEIVE = 0, RECEIVE_SHARE_IN_ALLIANCE = 1, RECEIVE_SHARE_IN_WORLD = 2; }
/// What earns points for the pyramid war's shop.
namespace gPyramidwarShopPointAddType { inline constexpr int OCCUPY_BUILDING = 1, KILL_SOLDIER = 2, SOLDIER_HURTED = 3, SOLDIER_DIE = 4; }
namespace gHeroTrainGroundStatus { inline constexpr TextValue NO_TRAIN = "0", TRAINING = "1", STOP_TRAIN = "2", TRAIN_FINISH = "3"; }

// --- Items

namespace gTreasureCrystalTaskType {
// Gathering is a task of its own for each resource. The numbers are not those of the daily tasks:
// COLL_FOOD is 3 here, while COLLECT_FOOD in gEverydayTaskType is 1.
inline constexpr int KILL_MONSTER = 1, RELICS_EXPLOR = 2, COLL_FOOD = 3, COLL_WOOD = 4, COLL_GOLD = 5;
}
namespace gPandoraBoxUseEffect { inline constexpr int GET_TREASURE_CRYSTAL = 1, GET_REWARD = 2; }

// --- Lucky days and the like

namespace gLuckyDayActivityEffectType { inline constexpr int NONE = 0, BUILD_UPGRADE = 1, TECHNOLOGY_RESEARCH = 2, TRAIN_SOLDIERS = 3; }
/// What the blessing makes cheaper or stronger.
namespace gLuckyBlessActivityEffectType {
// Values 0 to 3 mean the same as in gLuckyDayActivityEffectType; 4 exists for the blessing alone.
inline constexpr int NONE = 0, BUILD_UPGRADE = 1, TECHNOLOGY_RESEARCH = 2, TRAIN_SOLDIERS = 3, BUILD_STRENGTH = 4;
}
namespace gPersonLimitedTimeType {
// Numbered differently from the two effect groups above: TRAIN_SOLDIERS is 1 here and 3 there.
// There is no NONE, so 0 matches nothing.
inline constexpr int TRAIN_SOLDIERS = 1, TECHNOLOGY_POWER = 2, BUILDDING_POWER = 3, COLLECT_RESOURCE = 4, EVERY_LOGIN = 5;
}
namespace gLuckyRechargeStatus { inline constexpr TextValue CAN_NOT_RECEIVE = "1", CAN_RECEIVE = "2", ALREADY_RECEIVE = "3"; }
namespace gLuckyNumberType { inline constexpr int STANDARD = 1, SPECIAL = 2, NORMAL = 3; }
namespace gLuckySpecialType {
// One value out of a list, not a set of flags: LUCKY_NUM and DIGITS combined as bits, 1 | 2, would
// give 3, which is HUNDREDS_DIGITS.
inline constexpr int
    NONE = 0,              LUCKY_NUM = 1,  DIGITS = 2,          HUNDREDS_DIGITS = 3,
    TEN_AND_HUNDREDS = 4,  TEN_AFTER = 5,  HUNDREDS_AFTER = 6,  THOUSANDS_AFTER = 7;
}
namespace gCommonDailyLimitType { inline constexpr TextValue MONSTER_FIESTA = "1"; }
inline constexpr int gMaxBlessingRewardNum = 60;

// --- Auctions

namespace gSalesRoomType { inline constexpr int LOCAL_SERVER = 1, OTHERS_SERVER = 2; }
namespace gSalesRoomStatus { inline constexpr TextValue WILL_BEGIN_STATUS = "WILL_BEGIN_STATUS", WILL_END_STATUS = "WILL_END_STATUS"; }
namespace gSalesRoomLogType {
// Digits as text, unlike gSalesRoomStatus above, whose texts repeat the constants' own names.
// SELF_GET_ITEM and OTHER_GET_ITEM differ in who got the item, so a log row needs the right one of
// the two.
inline constexpr TextValue
    SELF_FIRST_PRICE = "1",  MORE_THAN_MY_PRICE = "2",  MORE_THAN_OTHER_PRICE = "3",  SELF_GET_ITEM = "4",  OTHER_GET_ITEM = "5";
}

// --- Signing in, buying together, flowers

namespace gSignRewardType { inline constexpr TextValue NO_SIGN = "0", NORMAL_SIGN = "1", USE_GOLD_SIGN = "2"; }
namespace gSignRewardStatus { inline constexpr TextValue NO_REWARD = "0", ALREADY_RECEIVE = "1", CAN_NOT_RECEIVE = "2", CAN_RECEIVE = "3"; }
namespace gCrazyScoreRankType { inline constexpr TextValue UID_RANK_TYPE = "0", AID_RANK_TYPE = "1", KID_RANK_TYPE = "2"; }
namespace gKingGroupBuyStatus { inline constexpr TextValue RECHARGE_CLOSING = "0", RECHARGE_OPEN = "1", CLEARING = "2"; }
namespace gKingGroupBuyPlayerStatus {
// A state of the player, separate from that of the event in gKingGroupBuyStatus. The same text
// differs between them: "1" is RECHARGE_OPEN there but IN_ENEMY_STATE here.
inline constexpr TextValue IN_ENEMY_STATE = "1", TODAY_REACH_MAX = "2", BEFORE_KID_NOT_END = "3", CAN_RECHARGE = "4";
}
namespace gFlowerActivityRankType { inline constexpr int SEND_FLOWER_RANK = 1, RECEIVE_FLOWER_RANK = 2; }
namespace gFlowerActivityAwardStatus { inline constexpr int NOT_AWARDED = 0, AWARD_COMPLETE = 1; }
inline constexpr int FLOWERACTIVITY_SHOW_MAXRANK = 150, FLOWER_ACTIVITY_MAX_RECORD = 10000;
namespace RED_PACKAGE_TASK_TYPE { inline constexpr int RECHARGE_RED_PACKAGE = 1, GET_BIG_RED_PACKAGE = 2, GET_RED_PACKAGE_COUNT = 3; }
namespace gCollectSalaryRankType { inline constexpr int PERSONAL_RANK_TYPE = 1, ALLIANCE_RANK_TYPE = 2, ALLIANCE_MEMBER_RANK_TYPE = 3; }
/// The devil valley's ranking of points, and of times by group.
namespace gDV_RANK_TYPE {
// The number of a group is also its ranking type: group 3 has GROUP_FINISH_TIME_3, which is 3.
// This holds for 1 to 7; a 0 passed as a group would select the personal ranking by points.
inline constexpr int
    PERSON_FINISH_POINT = 0,  GROUP_FINISH_TIME_1 = 1,  GROUP_FINISH_TIME_2 = 2,  GROUP_FINISH_TIME_3 = 3,
    GROUP_FINISH_TIME_4 = 4,  GROUP_FINISH_TIME_5 = 5,  GROUP_FINISH_TIME_6 = 6,  GROUP_FINISH_TIME_7 = 7;
}

// --- World cup

namespace gWorldCupGuessStatus { inline constexpr TextValue UNKNOWN_TEAM = "1", CAN_GUESS = "2", END_GUESS = "3", SEND_GUESS_REWARD = "4"; }
namespace gWorldCupCheerStatus {
// Agrees with gWorldCupGuessStatus from "2" on, but not before: an unknown team is "1" for
// guessing and "0" for cheering, where "1" means that cheering has not begun.
inline constexpr TextValue UNKNOWN_TEAM = "0", NOT_BEGIN_CHEER = "1", CAN_CHEER = "2", END_CHEER = "3", SEND_CHEER_REWARD = "4";
}
namespace gWorldCupNotifyType { inline constexpr TextValue ADD_ONE = "1", UPDATE_ONE = "2", DEL_ONE = "3", DEL_ALL = "4"; }
namespace gWorldCupMatchType { inline constexpr int GROUPMATCH = 1, KNOCKOUT = 2, FINALS = 3; }
namespace gWorldCupColor { inline constexpr int GREEN = 1, REDBLACK = 2, REDGREEN = 3, REDWHITE = 4; }

// --- Chronicles of the kingdom, history of the legends

namespace gKingBiographyType {
// A hegemon's type is his number plus 2: hegemon4 is 6. The six fill 3 to 8 and starking follows
// at 9, so the rule has no room for a seventh.
inline constexpr int king = 1, legend = 2, hegemon1 = 3, hegemon2 = 4, hegemon3 = 5, hegemon4 = 6, hegemon5 = 7, hegemon6 = 8, starking = 9;
}
namespace gKingBiographyStatus { inline constexpr int STATUS_NONE = 0, STATUS_WATING = 1, STATUS_FAILED = 2; }
namespace gChroniclesReportType { inline constexpr int CIVIL_WAR = 1, COUNTRY_WAR = 2, CIVIL_RESULT = 3, COUNTRY_RESULT = 4; }
namespace gCivilWarType { inline constexpr int PALACE_BATTLE = 1, KINGWAR_RESULT = 2, USER_BATTLE_WIN = 3, USER_BATTLE_LOSE = 4; }
namespace gCountryWarType {
// Battles and results are not in separate ranges: palace battles are 1, 2 and 8, results 5, 6, 7
// and 9. Test for the single values, not for a range. USER_BATTLE_WIN and USER_BATTLE_LOSE match
// gCivilWarType, but 2 is a result there and a palace battle here.
inline constexpr int
    LORD_PALACE_BATTLE = 1,  HEGEMON_PALACE_BATTLE = 2,  USER_BATTLE_WIN = 3,          USER_BATTLE_LOSE = 4,  LEGEND_RESULT = 5,
    HEGEMON_RESULT = 6,      CONQUEST_RESULT = 7,        STAR_KING_PALACE_BATTLE = 8,  STAR_KING_RESULT = 9;
}
namespace gKingChroniclesAchieveStatus { inline constexpr int ACTIVED = 1, LOCKED = 2, COMPLETED = 3; }
// One limit for each kind in gChroniclesReportType. They are equal but separate, so one list can
// be resized without the others; with all four full that makes 200 entries.
inline constexpr int gMaxCivilReportNum = 50, gMaxCountryReportNum = 50, gMaxCivilResultNum = 50, gMaxCountryResultNum = 50;
/// Chapters, also by name.
namespace gLegendHistoryCoverType {
// The numbers must stay 1 to 7 without a gap, because gLegendHistoryCoverTypeToStr uses them as
// positions in its table. A further chapter needs a constant here, a name at the same position
// there and a higher upper bound in its check.
inline constexpr int STORY = 1, BIOGRAPHY = 2, CIVIL_WAR = 3, COUNTRY_WAR = 4, KING_ACHIEVE = 5, ALLIANCE_ACHIEVE = 6, MILESTONE = 7;
}
// Looks the chapter up by position in a fixed table. Any number that is not a chapter gives the
// empty text instead of an error, so a caller that builds something from the name has to expect
// it. Being constexpr, it also works in constant expressions.
constexpr TextValue gLegendHistoryCoverTypeToStr(int chapter) {
    // The order is that of gLegendHistoryCoverType. The empty text at position 0 shifts STORY to 1
    // and doubles as the answer for unknown chapters; without it each name would belong to the
    // chapter before.
    constexpr TextValue names[] = {"", "story", "biography", "civilWar", "countryWar", "kingAchieve", "allianceAchieve", "milestone"};
    // The range is checked before the table is read, so no number reaches past its ends. Chapter 3
    // gives names[3], "civilWar", and 7 gives "milestone"; 0, -1 and 8 all become position 0 and
    // give "".
    return names[1 <= chapter && chapter <= 7 ? chapter : 0];
}

// --- Board games: the uncharted land, the treasure hunt

namespace gUnchartedGridType { inline constexpr int BEGIN = 0, TASK = 1, TRADER = 2, SURPRICE = 3, BOX = 4, NORMAL = 5, FINISH = 6; }
namespace gUnchartedFreeType { inline constexpr int WISH = 1, COSTPW = 2, COSTPHYSICAL = 3, CHEST = 4; }
namespace gUnchartedSurpriseType { inline constexpr int COIN_RATE = 1, ADD_THROW = 2, DICE_RATE = 3, TRANSMIT = 4; }
namespace gUnchartedThrowDiceType { inline constexpr int FREE = 0, PAY = 1; }
namespace gUnchartedTaskJumpType {
// There is no 9 between ALLIANCE_DONATE and GET_REWARD, so counting from 1 to 10 meets a number
// without a name. These are not the soft guide's numbers: PYRAMID is 5 here and 19 in
// gNewPLayerTaskType.
inline constexpr int
    RESOURCE = 1,        KILL_MONSTER = 2,     FEED_PET = 3,         WISH = 4,         PYRAMID = 5,
    TRAIN_SOLDIERS = 6,  SENDING_FLOWERS = 7,  ALLIANCE_DONATE = 8,  GET_REWARD = 10;
}
namespace gAchievementTaskType { inline constexpr int TOTAL_THROW_DICE_TIME = 1, TOTAL_STEP_COUNT = 2, TOTAL_ROUND_COUNT = 3; }
namespace gTHMapBlockType { inline constexpr int SPACE = 0, BEGIN = 1, SMALL_PRIZE = 2, ADVENTURE = 3, GIFT_MERCHANT = 4, TOP_PRIZE = 5; }
namespace gTHAmazingEvent { inline constexpr int NONE = 0, MUTIPLE_DICE = 1, FORWARD = 2, BACK = 3, MERCHANT = 4; }
namespace gTreasurePackageType { inline constexpr int LOCKED = 1, UNLOCK = 2, CLAIMED = 3; }

// --- Events of a season

namespace gSpecialEventType {
// 1 to 3 are the events themselves, 4 to 8 what became of them: material leads to 4 or 5, a bandit
// to 6, 7 or 8. EVENT_TIRED has no outcome of its own.
inline constexpr int
    NO_EVENT = 0,         EVENT_MATERIAL = 1,  EVENT_BANDIT = 2,  EVENT_TIRED = 3,  REJECT_MATERIAL = 4,
    FINISH_MATERIAL = 5,  REJECT_BANDIT = 6,   LOSE_BANDIT = 7,   WIN_BANDIT = 8;
}
namespace gDinnerShareType { inline constexpr int SHARE = 1, HAPPINESS = 2; }
namespace gPartyShareType { inline constexpr int SHARE_ALLIANCE_CHAT = 1, SHARE_KINGDOM_CHAT = 2, SHARE_ALL_CHAT = 3; }
namespace gAnnivasaryActStatus { inline constexpr int CLOSE = 1, PREPARE = 2, OPEN = 3, CALCULATE = 4; }
namespace gAnnivasaryTaskStatus {
// Completion has two stages, 2 and 3. A test for "at least TASK_STATUS_COMPLETE" would also take
// in TASK_STATUS_TIME_OUT, which is 4.
inline constexpr int TASK_STATUS_DOING = 1, TASK_STATUS_COMPLETE = 2, TASK_STATUS_COMPLETE_DONE = 3, TASK_STATUS_TIME_OUT = 4;
}
namespace gLampLightStatusType { inline constexpr int GOTASK = 1, CANNOT = 2, CANLIGHT = 3, LIGHT = 4; }
namespace gEidalAdhaFeastStatusType { inline constexpr int EXPLORING = 1, CANEXPLORE = 2, FINISH = 3; }
namespace gRaidersLostArkChestStatus { inline constexpr int UNSNATCH = 1, SNATCH = 2, CANOPEN = 3; }
namespace gRaidersLostArkChestType {
inline constexpr int MARTIAL_OLD = 1, MARTIAL_ANCIENT = 2, MARTIAL_PRECIOUS = 3, MARTIAL_GLORY = 4, MARTIAL_BRILLIANT = 5;
}
namespace gRaidersLostArkKeyDropProbability { inline constexpr int HIGH = 1, NORMAL = 2, LOW = 3; }
namespace gCanyonTreasureHuntType { inline constexpr int NORMAL = 1, HIGH = 2; }
namespace gcanyonTreasureRewardType { inline constexpr int FIXED = 1, OPTIONAL = 2; }
namespace gIceCrazyNightStatus { inline constexpr int RECEIVE = 1, RECEIVED = 2, UNREACH = 3; }

// --- Teams

/// What the server reports.
namespace gActivityTeamMsgType {
// 1 to 5 concern who is in the team, 6 to 11 the game played together. These number messages, not
// states: receiving a task is message 7, but RECEIVE in gTogetherTeamTaskStatus is 2.
inline constexpr int
    DISMISS = 1,                     INVITE_JOIN = 2,               AGREE_INVITE = 3,                    QUIT_TEAM = 4,
    KICK_TEAM = 5,                   TOGETHER_TEAM_START_GAME = 6,  TOGETHER_TEAM_RECEIVE_TASK = 7,      TOGETHER_TEAM_TASK_PHASE_OPE = 8,
    TOGETHER_TEAM_RELAY_CHANGE = 9,  TOGETHER_TEAM_GAME_OVER = 10,  TOGETHER_TEAM_RESET_TASK_DATA = 11;
}
namespace gTogetherTeamTaskStatus { inline constexpr int IDLE = 1, RECEIVE = 2, FINISH = 3, OVERDUE = 4, GIVEUP = 5, SKIP = 6; }
namespace gTogetherTeamTeamStatus { inline constexpr int IDLE = 1, START = 2, OVER = 3; }

// --- Quests on the world map: the same states, numbered apart

namespace gLosRuinsStatus {
// Shares just 0 and 1 with gWindTowerStatus; from 2 on every state has another number. A 2 is
// GIVE_UP here and RECIEVED there, so a status must be read with the group of its own quest. 0 is
// a real state, SURVEY, and does not mean that there is no quest.
inline constexpr int SURVEY = 0, NOT_RECIEVE = 1, GIVE_UP = 2, RECIEVED = 3, COMPLETE = 4, RECIEVED_REWARD = 5, OVERDUE = 6, CANCEL = 7;
}
namespace gWindTowerStatus {
// A higher number is not further progress: COMPLETE is 7, but RECIEVED_REWARD is 4 and OVERDUE 3.
// Compare for equality, not by order.
inline constexpr int SURVEY = 0, NOT_RECIEVE = 1, RECIEVED = 2, OVERDUE = 3, RECIEVED_REWARD = 4, CANCEL = 5, GIVE_UP = 6, COMPLETE = 7;
}

// --- Nebula war

namespace gNebulaMileStoneTaskType {
// The prefix tells whether a task speaks of the team or the area; the number does not, as both are
// mixed: 102 is the team's, 103 and 104 the area's, 105 the team's again.
inline constexpr int
    TEAM_NUMBER = 101,      TEAM_POWER = 102,        AREA_TOWER = 103,         AREA_PALACE_LEVEL = 104,  TEAM_PALACE_LEVEL = 105,
    AREA_KILL_COINT = 106,  TEAM_PALACE_TECH = 107,  AREA_METEOR_MAGIC = 108,  TEAM_METEOR_MAGIC = 109,  TEAM_WIN = 110;
}
namespace gNebulaMileStoneUnlockType {
// Reuses 101 to 106 from the tasks above: 103 is AREA_TOWER as a task and NEBULA_TOWER_LEVEL_MAX
// as an unlock. A milestone's number says nothing without knowing which of the two it is.
inline constexpr int
    GLORIOUS_STATUE_LEVEL_MAX = 101,  LORD_LEVEL_MAX = 102,            NEBULA_TOWER_LEVEL_MAX = 103,
    UNLOCK_WAR_LINE_SYS = 104,        UNLOCK_NEBULA_BLUE_PRINT = 105,  ADD_WAR_LINE_HOLE_COUNT = 106;
}
namespace gNebulaPrivilegeType { inline constexpr int TZZ = 1, HWZ = 2, ZZZ = 3; }
// Empty braces name no value for either edition. Once there is one, .yul has to stand before .wib,
// as C++ wants designated members in the order of their declaration.
inline constexpr EditionValue gNebulaPalaceItemID{};       // the palace has no item of its own yet
// clang-format on
