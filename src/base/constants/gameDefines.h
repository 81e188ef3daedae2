#pragma once
#include <optional>
#include <string>

#include "base/constants/edition.h"
#include "engine/phone/phone.h"

// clang-format off

// --- Boxes and panels

/// Power of boxes that must not be covered. A panel weaker than the top one is refused, a stronger one clears the stack; others have 1.
inline constexpr int
    POP_WINDOW_POWERVALUE_MONSTERSEARCH = 2,
    POP_WINDOW_POWERVALUE_WALLDEFINE = 2,
    POP_WINDOW_POWERVALUE_DISCONNECTUPDATE = 3,
    POP_WINDOW_POWERVALUE_GAME_EXIT = 10;

/// Pages of the buy panel.
inline constexpr int
    BUYPAGE_SHOWTYPE_COIN = 1, BUYPAGE_SHOWTYPE_PROP = 2, BUYPAGE_SHOWTYPE_VIP = 3, BUYPAGE_SHOWTYPE_RECALL = 4,
    BUYPAGE_SHOWTYPE_SPEEDUP = 5, BUYPAGE_SHOWTYPE_STONE = 6, BUYPAGE_SHOWTYPE_HEROTRAIL_SPEEDUP = 7;
/// Pages of the scrolling item panel.
inline constexpr int SCROLL_SHOWTYPE_RESOURCE = 1, SCROLL_SHOWTYPE_SPEEDUP = 2, SCROLL_SHOWTYPE_RECALL = 3, SCROLL_SHOWTYPE_VIP = 4;

/// Panels with many pictures: when one leaves the screen, unused textures are looked for.
inline constexpr TextValue commonMemCheckPanel[] = {
    "newHeroListView", "EventCenterView", "MailView", "allianceMainView", "epicWarChapterView",
};
/// Sprite sheets that every screen may use.
inline constexpr TextValue commonArrayImagesPath[] = {
    "newAndRepair/newAndRepair", "CommonUI/CommonUI0", "CommonUI/CommonUI1", "Resident/frameMainUI", "Resident/switcher",
    "NormalUI/NormalUI0", "NormalUI/NormalUI1", "NormalUI/NormalUI2", "NormalUI/NormalUI3", "NormalUI/NormalUI4",
};

// --- Touch and scene

/// A press that moved further than this from where it began is a drag, not a tap.
inline constexpr int TOUCH_MOVED_ERROR_VALUE = 8;

/// What the main scene shows.
inline constexpr int VIEW_TYPE_NONE = 0, VIEW_TYPE_CITY = 1, VIEW_TYPE_MAP = 2;

/// Moves of the city's camera.
inline constexpr int
    MAINCITYVIEW_OFFSET_TYPE_BUILD = 1,             // centre on a building
    MAINCITYVIEW_OFFSET_TYPE_RECOVER = 2,           // back to where it was
    MAINCITYVIEW_OFFSET_TYPE_BUILD_TIP = 3,
    MAINCITYVIEW_OFFSET_TYPE_BUILD_TIP_HAND = 4,    // to a building, with a hand that points at it
    MAINCITYVIEW_OFFSET_TYPE_BUILD_NO_HAND = 5,
    MAINCITYVIEW_OFFSET_TYPE_LOCK_AREA = 6;         // to a locked area

namespace gSwitchWorldMapTypeDef { inline constexpr int switchWorldMapType_in = 1, switchWorldMapType_out = 2; }

// --- Notices

/// What a green point stands for.
namespace GREEN_POINT_NOTICE_TYPE {
inline constexpr int
    QUEST = 1, ITEMS = 2, MAIL = 3,         ALLIANCE = 4, ALLIANCE_HELP = 5, ALLIANCE_WAR = 6, ALLIANCE_BUILD = 7, ALLIANCE_TASK = 8,
    HERO = 9,  HUNT = 10, COUNTER_SYS = 11;
}

inline constexpr int REDPOINT_VANISH = 1, REDPOINT_CANCEL = 2;
namespace gCommonScoreType { inline constexpr int ACTIVE = 1, NOT_ENOUGH = 2, RECEIVED = 3; }
namespace gRechargeVipDef { inline constexpr int normalItem = 1, resource = 2, equipment = 3, war_stone = 4; }

// --- Network, login, versions

inline constexpr int gCCNetworkStatusNotReachable = 0, gCCNetworkStatusReachableViaWiFi = 1, gCCNetworkStatusReachableViaWWAN = 2;
/// Carriers (country and network code) that know IPv6 only.
inline constexpr TextValue gCarrierOnlySupportIpv6[] = {
    "310026", "310160", "310200", "310210", "310220", "310230", "310240", "310250", "310260",
    "310270", "310280", "310290", "310310", "310330", "310580", "310660", "310800",
};
/// Phases of the login's progress bar.
namespace gLoginRangeTbl { inline constexpr int gameUpdate = 1, loadImages = 2, connectServer = 3, obbUpdate = 4, obbValidate = 5; }

/// Why a login failed.
namespace gLoginFailTypeDef {
inline constexpr int
    loginFailType_client = 1,      loginFailType_server = 2,        loginFailType_version = 3, loginFailType_startLogin = 4,
    loginFailType_getUserInfo = 5, loginFailType_sdkTokenError = 6;
}

/// Why an update of the game's files failed.
namespace gUpdateFailTypeDef {
inline constexpr int
    updateFailType_none = 0, updateFailType_checkVersion = 1, updateFailType_freeUpdate = 2, updateFailType_download = 3,
    updateFailType_md5 = 4;
}

/// Why the server ends the connection.
namespace gUserKickOutTypeDef {
inline constexpr int
    userKickOutType_serverRepair = 1, userKickOutType_otherDeviceLogin = 2, userKickOutType_accountBeClosed = 3;
}

/// A version compared with another.
namespace VERSION_RESULT { inline constexpr int SMALLER = -1, EQUAL = 0, BIGGER = 1; }
/// The application came back to the foreground, or left it.
inline constexpr int GOTO_FOREG_GROUD = 1, GOTO_BACK_GROUD = 2;
/// What the developer console fetches.
namespace gReplaceType { inline constexpr TextValue persional = "updatePersion", version = "updateTest"; }

// --- What changes while the client runs. It lasts until the program ends, also over a new login.

inline bool gIsGameInFrontOrBack() { return engine::inFront(); }
inline bool gIsGameSoundEffectMuted = false;
inline int GAME_LOGIN_FAIL_COUNT = 0;               // failure boxes shown; from the third on they offer the feedback button
inline bool Global_isLoginNeedLoading = false;      // the login covers the screen while it waits
inline std::optional<int> GLOBAL_BUILD_PRE_BID;     // building that the construction panel is to choose when it opens
inline bool GLOBAL_SEND_GIFT_NOTICE = true;         // a paid gift in the live room asks first; the first one confirmed ends that
extern int GLOBAL_MAINUI_STYLE;                     // festival look of the main interface, a gMainUIStype

inline bool
    gIsResourceBuySort = true, GAME_DLE_GUIDE_SHOW = true, GAME_HERO_SAVE_SHOW = true, GAME_HERO_REMAKE_SHOW = true,
    RAMADAN_SWITCH = false, GAME_RUNE_NOTIFY_GROWUP = false, GAME_RUNE_NOTIFY_ORANGE = false, GAME_RUNE_NOTIFY_CLASS = false;
inline std::string gSoundEffectPath, gSoundEffectDownloadPath;
inline int GLOBAL_EXPOSTULATION_INDEX = 0, GLOBAL_TEST_INDEX = 0;
inline int64_t GLOBAL_EXPOSTULATION_TIME = 0;
// clang-format on
