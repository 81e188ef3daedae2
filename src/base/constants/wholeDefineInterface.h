#pragma once
#include "base/constants/edition.h"

// clang-format off

// What screens and their widgets are told.

/// Festival looks of the main interface; GLOBAL_MAINUI_STYLE holds the one in force.
namespace gMainUIStype { inline constexpr int EASTER = 1, HALLOWEEN = 2, CHRITMAS = 3, QUICKSAND = 4, WIBNORMAL = 5; }
namespace gMainSceneStyle { inline constexpr int DEFAULT = 1, RAMADAN = 2, DESERT = 3, SPRING = 4, AUTUMN = 5; }
/// Time of day.
namespace gDay { inline constexpr int DAY_TIME = 1, DAY_DUSK = 2, DAY_NIGHT = 3, DAY_DAWN = 4; }
namespace gGameImgQuality { inline constexpr int LOW = 0, MEDIUM = 1, HIGH = 2, MAX = 3; }

/// Colours of price buttons.
namespace gBtnColorDef { inline constexpr int GREEN = 0, RED = 1, YELLOW = 2, BLUE = 3, GRAY = 4; }
/// What a reward or target button offers: claim it, go there, already claimed.
namespace gBtnTargetStatusDef { inline constexpr int NONE = 0, GET = 1, GO = 2, GOT = 3; }
/// Why a waiting indicator is shown; only the same reason closes it.
namespace gShowLoadingMark { inline constexpr int chat = 100, mail = 101, catchingUp = 102, page = 103; }

/// Stand-ins for a value that is not known yet.
namespace gDefaultTextDef {
inline constexpr TextValue
    NUMBER_TYPE = "0", TIME_TYPE = "00:00:00", DATE_TYPE = "0000-00-00", LV_TYPE = "LV.0", VERSION_TYPE = "0.00.000",
    CURMAX_TYPE = "0/0", UNKNOW_TYPE = "???", COMMON_TYPE = "NULL", BUTTON_TYPE = "BUTTON";
}

// The common scroll view: size of its nodes, where it hints at more, where it begins, how it moves.
namespace gScrollViewNodeSizeType { inline constexpr int fixed = 1, dynamic = 2; }
namespace gScrollViewDragTipType { inline constexpr int none = 1, top = 2, bottom = 3, left = 4, right = 5; }
namespace gScrollViewNodeDirection { inline constexpr int top = 1, bottom = 2, bottom_only = 3, left = 4, right = 5; }
namespace gScrollViewType { inline constexpr int default_ = 1, wheel = 2; }

/// Why the panel that buys missing resources was opened.
namespace RESBUYVIEW_TYPE {
inline constexpr int
    BUILD = 1,           UPGRADE = 2,      TRAIN_ARMY = 3,   TRAIN_TRAP = 4,     STUDY_SCIENCE = 5,       EQUIP_BAPTIZE = 6,
    EQUIP_INTENSIFY = 7, PROMOTE_ARMY = 8, UPGRADE_STAR = 9, WARFRAME_FORG = 10, BUILD_STATUE_BRAVE = 11, WAR_GEM_REPLACE = 12,
    HEAL_ARMY = 13;
}

/// Sections of the overview.
namespace gPandectType {
inline constexpr EditionValue
    build{.yul = 1, .wib = 1},       army{.yul = 2, .wib = 2},      college{.yul = 3, .wib = 3},
    masteryDraw{.wib = 4},           alchemy{.yul = 4, .wib = 5},   pet{.yul = 5, .wib = 6},
    march{.yul = 6, .wib = 7},       goods{.yul = 7, .wib = 8},     alliance{.yul = 8, .wib = 9},
    pool{.yul = 9, .wib = 10},       car{.yul = 10, .wib = 11},     pyramid{.yul = 11, .wib = 12},
    heroTrial{.yul = 12, .wib = 13}, epicwar{.yul = 13, .wib = 14}, arena{.yul = 14, .wib = 15},
    heroTrain{.yul = 15, .wib = 16};
}

/// Qualities of an appearance item, and the wardrobe's filter for them.
namespace gSkinQuality { inline constexpr int NONE = 0, HOLIDAY = 1, LIMIT = 2, SUPREME = 3, OHTER = 4; }
namespace gSkinFilterType { inline constexpr int ALL = 0, HOLIDAY = 1, LIMIT = 2, SUPREME = 3, NORMAL = 4; }

/// What the dress preview shows.
namespace DRESS_PREVIEW_TYPE {
inline constexpr int NONE = 0, CASTLE = 1, TROOP = 2, CASTLECHIPS = 3, TROOPCHIPS = 4, PALACE = 5, SIGN = 6;
}

/// Answers to the question for a rating.
namespace gEvaluationOfStars { inline constexpr int NOT_GREATE = 1, VERY_GREATE = 2, DIREDCT_CLOSE = 3; }
namespace gGameInviteType { inline constexpr int MYSELF = 1, PEOPLE = 2, PEOPLECASTLE = 3; }
namespace gGameInvitePlatform { inline constexpr int COPY = 0, FACEBOOK = 1, WHATSAPP = 2, TELEGRAM = 3, KAKOOTALK = 4; }

// The world map in three dimensions: off until the developer console switches it on. Angles in degrees.
inline bool gEnableWorldMap3D = false;
inline constexpr int gWorldMapRotation3D_X = -20;
inline constexpr float gWorldMapRotation3D[] = {gWorldMapRotation3D_X, 0, 0}, gWorldMapRotation3DBack[] = {-gWorldMapRotation3D_X, 0, 0},
                       gWorldMapRotation2D[] = {0, 0, 0};

inline bool gIsGameHeighQuality = false;    // pictures in high quality; the developer console's switch
inline bool gShowMsgTip = true;             // while false, floating tips are kept back
// clang-format on
