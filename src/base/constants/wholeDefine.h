#pragma once
#include <cstdint>
#include <optional>

#include "base/constants/edition.h"

// clang-format off

// What no single feature owns. Beside it: wholeDefineItem.h, wholeDefineTask.h and wholeDefineInterface.h.

/// Quality of items, heroes, equipment.
namespace gQualityDef {
inline constexpr int WHITE = 0, GREEN = 1, BLUE = 2, PURPLE = 3, ORANGE = 4, GOLD = 5, RED = 6, NEBULA = 888, LEGEND = 999;
}

struct TextColour {
    uint8_t r, g, b;
};
/// Colour of a text that names something of that quality; NEBULA and LEGEND have none.
std::optional<TextColour> gQualityTextColorDef(int quality);

/// A switch or choice: CLOSE and OPEN read as NO and YES.
namespace gStatus { inline constexpr int NO = 0, YES = 1, NONE = 2, CLOSE = 0, OPEN = 1; }

// --- Building, training, research

/// What a speed-up item shortens.
namespace gAbbrSpeedUpType {
inline constexpr int
    GENERAL = 1,            CURE = 2,             TECH = 3,     TRAIN_TROOP = 4,       BUILD_TRAP = 5,     BUILD_UPGRADE = 6,
    HERO_TRAIN = 7,         MASTERY_UPGRADE = 8,  CURE_WAR = 9, ENDLESS_TREASURE = 10, WARFRAME_FORG = 11, CRAFT_STUDY = 12,
    ATLANTIS_WAR_CURE = 13, NEBULA_WAR_CURE = 14;
}

namespace QUEUE_OPERATE_TYPE { inline constexpr int SPEED_UP = 10, CANCLE = 11; }
/// How a queue is sped up.
namespace SPEEDUP_TYPE { inline constexpr int FREE = 0, GOLD = 1, TOOLS = 2; }
/// How work is paid: in full, with gold for what is missing, finished at once for gold, free.
namespace OPERATE_MODE { inline constexpr int NORMAL = 0, GOLD_REPLACE = 1, IMMEDIATELY = 2, FREE = 3; }
namespace gTechnologyConfigType {
inline constexpr int
    RESOURCE = 1,       CITYDEVELOP = 2, ANCHOR = 3, MILITARY = 4, SPECIAL = 5, SOLDIER = 6, LEADER = 7, HERO = 8,
    WARTECHNOLOGY = 11;
}

/// Tests that a requirement can make (ITEM is always met).
namespace gConditionType {
inline constexpr int ITEM = 1, VIP_LEVEL_AND_ACTIVE = 2, VIP_ACTIVE = 3, VIP_LEVEL = 4, CASTLE_LEVEL = 5, EXALTED_PRIVILEGE = 6;
}

/// What opens a premium offer.
namespace gPremiumUnlockType { inline constexpr int meetGold = 1, meetVip = 2, meetGoldOrVip = 3, both = 4; }
inline constexpr int gVipToSvipValue = 3;

// --- War

namespace gWarType {
inline constexpr int
    lord = 1,            npc = 2,             camp = 3,                 resource = 4,           mass = 5,    npcAttack = 6, heroTrial = 7,
    massBoss = 8,        escortRob = 9,       attackAllianceBuild = 11, massAllianceBuild = 12, occupy = 13, arena = 14,    epicWar = 15,
    killWrathBeast = 19, massWrathBeast = 20;
inline constexpr EditionValue party{.wib = 16}, occupyNpc{.yul = 16, .wib = 17}, npcOccupy{.yul = 17, .wib = 18};
}

/// Camps of the military fortress.
namespace gMilitaryCampType { inline constexpr int CHARGE_CAMP = 1, ORDER_CAMP = 2; }

// --- Players and servers

/// Languages of alliances and players; ALL asks for every one.
namespace gLanguage {
inline constexpr int ALL = 0, ZH_CN = 1, EN = 2, ARAB = 3, DE = 4, FA = 5, ES = 6, FR = 7, RU = 8, IT = 9, PT = 10, TR = 11;
inline constexpr EditionValue
    PL{.wib = 12}, RO{.wib = 13}, JA{.wib = 14},
    ID{.wib = 15}, NL{.wib = 16}, VI{.wib = 17},
    FI{.wib = 18}, SV{.wib = 19}, ZH_TW{.wib = 20},
    KO{.wib = 21};
}

namespace gServerStatus { inline constexpr int NORMAL = 1, MAINTENANCE = 2; }
namespace gServerFireStatus { inline constexpr int unfire = 1, fire = 2; }

/// Settings that a kingdom has.
namespace gKingdomSettingKey {
inline constexpr int
    NEED_CASTLE_LEVEL_ALLIANCE_CHAT = 1, NEED_CASTLE_LEVEL_WORLD_CHAT = 2, NEED_CASTLE_LEVEL_CHAT_MAIL = 3, AUTO_TRANSLATE_SWITCH = 4;
}

/// Why an account was closed.
namespace gSealAccountType {
inline constexpr int
    DEFAULT = 0, SELL_RESOURCE = 1, TOO_MANY_ACCOUNTS = 2, CURSE = 3, DEL_ACCOUNT = 4, ACCOUNT_ABNORMAL = 5, DEVICE = 99;
}

namespace gPayBackState { inline constexpr int CAN_CLOSE = 1, CANNOT_CLOSE = 2; }

struct NodeRange {
    int START, END;     // both included
};
/// Server nodes by what they do.
namespace GAME_NODE_ID_ASSIGN {
inline constexpr NodeRange
    LOGIN{1, 1},        GAME{2, 9996},         WEB{9997, 9997},     LEGEND{9998, 9998},
    GLOBAL{9999, 9999}, PYRAMID{10000, 19999}, RUINS{20000, 29999}, DEVIL_VALLEY{30000, 39999};
}

// --- Notices

/// Notices that a player can switch.
namespace gNoticeType {
inline constexpr TextValue
    REWARD = "REWARD",
    ACTIVITY_START = "ACTIVITY_START",
    NEW_PERSONAL_MAIL = "NEW_PERSONAL_MAIL",
    ALLIANCE_CHAT = "ALLIANCE_CHAT",
    LEVELUP_AND_TRAIN = "LEVELUP_AND_TRAIN",
    BATTLE_AND_TROOP = "BATTLE_AND_TROOP",
    HARVEST = "HARVEST",
    GOLD_GIFT = "GOLD_GIFT",
    PROTECTION_END = "PROTECTION_END",
    ALLIANCE_ATTACKED = "ALLIANCE_ATTACKED",
    SALES_ROOM = "SALES_ROOM",
    LEGEND_EQUIP = "LEGEND_EQUIP",
    ARENA_RANK = "ARENA_RANK",
    RADIANCE_BUILD_BE_ATTACKED = "RADIANCE_BUILD_BE_ATTACKED",
    ALLIANCE_GROUP_MAIL = "ALLIANCE_GROUP_MAIL",
    VOICE_CHAT_INVITATION = "VOICE_CHAT_INVITATION";
}

namespace gNoticeIconTypeDef {
inline constexpr int
    ICON_BUILD = 0, ICON_ITEM = 1, ICON_SOLIDER = 2, ICON_REOURCE = 3, ICON_TECH = 4, ICON_ARMY = 5, ICON_REWARD = 6, ICON_NORMAL = 7;
}

inline constexpr int gSystemNoticeExpireTime = 1800;    // seconds
// clang-format on
