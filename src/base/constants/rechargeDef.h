#pragma once
#include "base/constants/edition.h"

// clang-format off

// --- Offers

/// Model of an offer.
namespace gRechargeActiveModelType {
inline constexpr int
    NORMAL = 1,            SUBSCRIPTION = 2,   KINGDOMGROUPBUY = 3, LUCKYGIFT = 4,         WEEKLY_GIFT = 5,      REDPACKAGE = 6,
    ICEBREAK = 7,          SEVEN_DAY_GIFT = 8, MONTHLYGIFT = 9,     PRIVILEGE_GIFT = 10,   RUIRUILADDER = 11,    DAILYDISCOUNT = 12,
    CLIENTLADDER = 13,     PETRA_GIFT = 15,    LINGLANG_GIFT = 17,  RECHARGE_PRESENT = 18, NEW_PRINCE_GIFT = 19, BIRTHDAY_LADDER = 20,
    NEW_YEAR_PRESENT = 21;
inline constexpr EditionValue HONOR_BACK_GIFT{.yul = 14}, WEEKLYDISCOUNT{.wib = 14};
}

namespace gRechargeActivityType {
inline constexpr int
    NORMAL = 1, ALLIANCE = 2, WEEK_GIFT = 3, SUBSCRIPTION = 4, MONTH_GIFT = 5, ANNIVERSARY = 6, LIMIT_GIFT = 7, THIRD_RECHARGE = 8;
}

namespace gRechargeActivityBuyType { inline constexpr int NORMAL = 1, LIMIT = 2, LADDER = 3, LIMIT_DAILY = 4; }
namespace gRechargeType { inline constexpr int NORMAL = 0, DAY_BUY = 1, ONLY_ONE = 2; }
namespace gRechargeGiftType { inline constexpr int SEVEN_DAY_GIFT = 7; }
namespace gRechargeGiftFrom { inline constexpr int PRIVILEGE = 1, ACTIVITY = 2; }
namespace gRechargeGiftCondType { inline constexpr int CASTLE_LEVEL = 1; }
namespace gLuckyPackageType { inline constexpr int LUCKY_PACKAGE_CHOICE = 29, LUCKY_PACKAGE_BIRTHDAY = 30; }
/// Colour of an offer, and how its discount is shown.
namespace gRechargeClassEffect { inline constexpr int GREEN = 1, BLUE = 2, PURPLES = 3, ORANGE = 4; }
namespace gRechargeDiscountStyle { inline constexpr int NUMBER = 1, IMAGE = 2; }

/// Where an offer is recommended.
namespace gRechargeRecommendType {
inline constexpr int
    BACK = 1,            MAIL = 2,   ALLIANCE = 3,      QUEST = 4,     BUILD = 5,     TECH = 6,      TRAP_BUILD = 7,   ARMY_TRAIN = 8,
    WOUND_ARMY_CURE = 9, EQUIP = 10, RESURRECTION = 11, WOOD_BUY = 12, FOOD_BUY = 13, IRON_BUY = 14, MITHRIL_BUY = 15, LIFE_SPRING = 16;
}

/// Ids of gifts that come with a purchase.
namespace gExtraGiftIDDef {
inline constexpr EditionValue
    LADDER_GIFT_BEGIN{.yul = 30000000, .wib = 30600000}, LADDER_GIFT_END{.yul = 30199999, .wib = 30699999},
    NORMAL_GIFT_BEGIN{.yul = 30200000, .wib = 30700000}, NORMAL_GIFT_END{.yul = 30399999, .wib = 30799999},
    LUCKY_GIFT_BEGIN{.yul = 30400000, .wib = 30800000},  LUCKY_GIFT_END{.yul = 30599999, .wib = 30899999};
}

// --- Purchases

/// What a purchase buys.
namespace gBuyType {
inline constexpr int
    RECHARGE = 1,         RECHARGE_ACTIVITY = 2, LUCKY_BAG = 3,      KINGDOM_GROUPBUY = 4,  RED_ENVELOPES = 5,
    ICE_BREAK_GIFT = 6,   SEVEN_DAY_GIFT = 7,    PRIVILEGE_GIFT = 8, RUIRUILADDER_GIFT = 9, DAILY_DISCOUNT_GIFT = 10,
    HONOR_BACK_GIFT = 11, AMAZING_FORTUNE = 12,  WEEKLY_GIFT = 13,   OPTIONAL_PACKAGE = 15, UMLOCK_CAT = 16,
    RAMADAN_PARTY = 19,   LUXURY_GIFT = 20,      SERICA = 22,        NEW_PRINCE_GIFT = 24,  ATLANTIS_SKILL = 25,
    EARTH_TREASURE = 26;
}

/// The store it is made in.
namespace gRechargeChannel {
inline constexpr int
    APPLE = 1, GOOGLE_PLAY = 2, BAZAAR = 3, KO_ONESTORE = 8, AMAZON = 9, KO_IOS = 11, KO_ANDROID = 12, HUAWEI = 16;
}

namespace gRechargePlatform { inline constexpr int IOS = 1, ANDROID = 2; }

/// How far its proof has been checked.
namespace gRechargeVerifyState {
inline constexpr int
    DEFAULT = 0,                           SUCCESS = 1,                          REQ_FAILED = 2,
    VERIFY_FAILED = 3,                     MANUAL_REPLACEMENT_ORDER = 4,         IAP_SUCCESS_BUT_NO_CHECKID = 5,
    IAP_SUCCESS_ORDERID_RID_NOT_MATCH = 6, IAP_SUCCESS_ORDERID_NOT_GENERATE = 7;
}

namespace gRechargePHPVerifyState { inline constexpr int FAILED = 0, SUCCESS = 1; }

// --- Screens

/// Tabs of the recharge centre.
namespace gRechargeCenterCategory {
inline constexpr int
    HOTGIFT = 1, GOLD = 2, LIMITGIFT = 3, MONTH = 4, DAILYADISCOUNT = 5, RECHARGE_PRESENT = 6, NEW_YEAR_PRESENT = 7;
}

/// Ways by which a player reaches a purchase page. The code goes with the purchase and ends the ids of its analytics events.
namespace gRechargeActiveFromEnum {
inline constexpr TextValue
    ROAD01 = "01", ROAD02 = "02", ROAD03 = "03", ROAD04 = "04", ROAD05 = "05", ROAD06 = "06", ROAD07 = "07", ROAD08 = "08",
    ROAD09 = "09", ROAD10 = "10", ROAD11 = "11", ROAD12 = "12", ROAD13 = "13", ROAD14 = "14", ROAD15 = "15", ROAD16 = "16",
    ROAD17 = "17", ROAD18 = "18", ROAD19 = "19", ROAD20 = "20", ROAD21 = "21", ROAD22 = "22", ROAD23 = "23", ROAD24 = "24",
    ROAD25 = "25", ROAD26 = "26", ROAD27 = "27", ROAD28 = "28", ROAD29 = "29", ROAD30 = "30", ROAD31 = "31", ROAD32 = "32",
    ROAD33 = "33", ROAD34 = "34", ROAD35 = "35", ROAD36 = "36", ROAD37 = "37", ROAD38 = "38", ROAD39 = "39", ROAD40 = "40";
}

/// The strip with adverts: a panel that shows it is so much lower, and places it there.
inline constexpr int RECHARGE_AD_HEIGHT = 120, RECHARGE_AD_OFFSET_Y = -78;
// clang-format on
