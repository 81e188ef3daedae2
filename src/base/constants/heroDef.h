#pragma once
#include "base/constants/edition.h"
#include "base/constants/gameIDDef.h"

// clang-format off

// Heroes: their states, screens and limits. Times in seconds.

namespace gHeroState {
inline constexpr int
    HERO_STATE_NORMAL = 1,  HERO_STATE_DEAD = 2,    HERO_STATE_CAPTURED = 3,  HERO_STATE_BATTLE = 4,
    HERO_STATE_DEFEND = 5,  HERO_STATE_ESCAPE = 6,  HERO_STATE_GARRISON = 7;
}
namespace gHeroStateChangeReason {
inline constexpr int
    CHANGE_SETDEFEND = 1,  CHANGE_CANCLEDEFEND = 2,  CHANGE_BATTLE = 3,      CHANGE_CAPTURED = 4,  CHANGE_KILL = 5,      CHANGE_RETURN = 6,
    CHANGE_RANSOM = 7,     CHANGE_PRISON_BREAK = 8,  CHANGE_RESURGENCE = 9,  CHANGE_RELEASE = 10,  CHANGE_EASCAPE = 11;
}
namespace gHeroDefendOpType { inline constexpr int CANCEL_DEFEND = 0, START_DEFEND = 1; }
/// How a captured hero comes home.
namespace gHeroReturnQueueTyep { inline constexpr int ESCAPE = 1, RELEASE = 2; }
/// A prisoner of the player's.
namespace gHeroJailState { inline constexpr int waiting = 0, execute = 1, escape = 3; }
namespace gHeroPrisonQueueType { inline constexpr TextValue CAPTURE_QUE = "CAPTURE_QUE", EXECUTE_QUE = "EXECUTE_QUE"; }
/// What the hero controller reports.
namespace gHeroCtrlNoticeType { inline constexpr TextValue autoDefend = "autoDefend", statusChange = "statusChange"; }

namespace gHeroQuality { inline constexpr int WHITE = 1, GREEN = 2, BLUE = 3, PURPLE = 4, ORANGE = 5, MAXRANK = 5; }
namespace gHeroRarity { inline constexpr int WHITE = 1, GREEN = 2, BLUE = 3, PURPLE = 4, ORANGE = 5; }
namespace gSkillActiveType { inline constexpr int PASSIVE_SKILL = 1, BATTLE_SKILL = 2, INITIATIVE_SKILL = 3; }

// --- Screens

namespace gHeroStoryUnLockType { inline constexpr int LOCK = 1, UNLOCK = 2, ACTIVED = 3; }
namespace gHeroStorySkillStage { inline constexpr int UNLOCK = 1, LEVELUP = 2, UPGRADE = 3, AWAKE = 4; }
namespace gHeroSysUpType { inline constexpr int UPGRADE = 1, AWAKE = 2; }
/// Dividers of a list: the heroes that the player has, the others.
namespace gListViewUIDivide { inline constexpr int none = 0, have = 1, noHave = 2; }
inline constexpr int gHeroListViewAllClass = 0;         // the filter that lets every class through
/// A hero's card in a list.
namespace gHeroNormalItemStyle { inline constexpr int noHaveAndNoCon = 0, noHaveAndHaveCon = 1, haveAndFree = 2, haveAndJail = 3; }
/// A place for a hero: empty, taken, locked.
namespace gHeroItemLockStyle { inline constexpr int none = 0, have = 1, lock = 2; }
/// What a hero is chosen for.
namespace gHeroSelectBannerStyle {
inline constexpr int inner = 1, dispatch = 2, defend = 3, setteam = 4, epicDispatch = 5, arena = 6, walldefteam = 7;
}
/// A place of the training hall.
namespace gHeroTrainSingleStyle { inline constexpr int idle = 0, lock = 1, trainning = 2, done = 3, again = 4; }
namespace gHeroSortType { inline constexpr int quality = 1, level = 2, rarity = 3; }
/// Tabs of a hero's page.
namespace gHeroBtnStyleType { inline constexpr int story = 0, dress = 1, share = 2, task = 3, biography = 4, uskill = 5, tactics = 6; }
/// What the main button of that page says.
namespace gHeroButtonType {
inline constexpr int
    NONE = 0,       GAINCHIP = 1,  GAINHERO = 2,  UPGRADE = 3,  SPEEDUP = 4,  LIMITLV = 5,
    LIMITCHIP = 6,  WAKEUP = 7,    WAKING = 8,    WAKED = 9,    MAXLV = 10;
}
namespace gHeroSpeedUpType { inline constexpr int ITEM = 1, GOLD = 2; }
namespace gHeroUpgradeType { inline constexpr int NORMAL = 1, IMMEDIATE = 2; }

// --- Limits

inline constexpr int gHeroSysUnlockLevel = 8;           // castle level
inline constexpr EditionValue gHeroMaxLevel{.yul = 60, .wib = 80};
inline constexpr int
    gHeroAwakeMaxLevel = 120,
    gHeroExecuteTime = 21600,
    gDefaultHeroDefendPosition = 1,
    gDefaultHeroBattlePosition = 1,
    gHeroDispatchSite = 5,
    gHeroTrainSite = 5,
    HERO_SHARE_CD_TIME = 21600,
    HERO_SHARE_GOLD = 50;

/// Ransom for a hero, and the most of each resource.
struct HeroRansom {
    ItemId resource;
    int64_t gHeroRewardRansomMaxMoney;
};
inline constexpr HeroRansom gHeroRansomRes[] = {
    {gIDDef::FOOD, 15000000}, {gIDDef::WOOD, 15000000}, {gIDDef::IRON, 2500000}, {gIDDef::MITHRIL, 600000},
};
inline constexpr int gHeroRewardRansomMinMoney = 1000;
inline constexpr double gHeroRansomTax = 0.4;

namespace gHeroSpecialItems { inline constexpr ItemId resurgencefruit = 310401, breakKey = 310501; }
inline constexpr ItemId gHeroBreakJailGiftID = 12920, gHeroLadderBreakJailMaxGiftID = 12887;
inline constexpr int64_t gHeroBerserkerID = 1710;
/// Whether a hero is closed for now.
constexpr bool gHeroTmpClose(int64_t heroID) { return heroID == 1735; }

// --- Trial

namespace gTrialArea { inline constexpr int ONE = 1, TWO = 2, THREE = 3, FOUR = 4, FIVE = 5, SIX = 6, SEVEN = 7; }
namespace gTrialLogType {
inline constexpr int
    OPEN_AUTO_TRIAL = 1,  STOP_AUTO_TRIAL = 2,  ATTACK_STAGE_SUCCESS = 3,  ATTACK_STAGE_FAILED = 4,
    TRIAL_SUCCESS = 5,    TRIAL_FAILED = 6,     QUIT_TRIAL = 7;
}
// clang-format on
