/*
 * Names the kinds of items, the effects of using them and the tabs, conditions and red packets
 * around the bag. An item's kind and its effect are two separate numberings, even where the names
 * are alike, so a number has to be compared with the group it came from. Where the editions agree,
 * a constant is a plain integer; where they differ, it is an EditionValue with a number for each.
 * gItemDef is a second name for gBackpackDef, not a copy, so a change to the one is a change to
 * both.
 */
#pragma once
#include "base/constants/edition.h"
#include "base/constants/gameIDDef.h"

// clang-format off

// Items and the bag.

/// The token that some bundles are paid with.
inline constexpr ItemId TOKEN_ITEM = 846901;

/// What an item is.
namespace gItemType {
// Do not carry a number over to gItemEffectDef: 13 is MARCH_SPEED_UP as a kind but MARCH_BACK as
// an effect. Resources have second kinds beside the first, such as WOOD 2 and SAFE_WOOD 137, so a
// test for WOOD alone misses the other. Some names differ by little and mean different kinds:
// TREASUREMAP is 55 and TREASURE_MAP 181, FIREWORKS 82 and FIREWORK 99. The numbering has gaps;
// before filling one, look at the editions' kinds below, which use some of them, such as 145 and
// 153.
inline constexpr int
    GOLD = 1,                  WOOD = 2,                        FOOD = 3,                      STEEL = 4,
    IRON = 5,                  MITHRIL = 6,                     COPPER = 7,                    DRAGON_COIN = 8,
    NEW_PLAYER_MOVE_CITY = 9,  RANDOM_MOVE_CITY = 10,           HIGH_MOVE_CITY = 11,           MARCH_BACK = 12,
    MARCH_SPEED_UP = 13,       STAMINA = 14,                    GOLDEN_ARROW = 15,             WAR_BUGLE = 16,
    PEACE_SHIELD = 17,         ANTI_SCOUT = 18,                 CAMOUFLAGE = 19,               LURE_ENEMY = 20,
    GATHER_SPEED_BOOST = 21,   MARCH_LIMIT_BOOST = 22,          TROOP_ATTACK_BOOST = 23,       TROOP_DEFENSE_BOOST = 24,
    FOOD_CONSUME_REDUCE = 25,  CHANGE_NAME = 26,                CHANGE_ICON = 27,              GUIDE = 28,
    MOVE_BUILDING = 29,        BUILDING_CONTRACT = 30,          ABBR_GENERAL_SPEED_UP = 31,    ABBR_CURE_SPEED_UP = 32,
    ABBR_TECH_SPEED_UP = 33,   ABBR_TRAIN_TROOP_SPEED_UP = 34,  ABBR_BUILD_TRAP_SPEED_UP = 35, ABBR_BUILD_UPGRADE_SPEED_UP = 36,
    RECRUIT_SOLDIERS = 37,     RESET_LORD_SKILL = 38,           WOOD_OUTPUT_BOOST = 39,        FOOD_OUTPUT_BOOST = 40,
    IRON_OUTPUT_BOOST = 41,    MITHRIL_OUTPUT_BOOST = 42,       LORD_EXP = 43,                 PIGEON = 44,
    MSG_BUGLE = 45,            VIP_TIME = 46,                   VIP_POINT = 47,                GIFT = 48,
    MATERIAL = 49,             HIGH_MARCH_BACK = 50,            ACTIVITY_ITEM = 51,            STRENGTHEN_MATERIAL = 52,
    REMAKE_MATERIAL = 53,      RANDOM_GIFT = 54,                TREASUREMAP = 55,              HT_MEDAL = 56,
    HT_MEDALFRAGMENT = 57,     CASTLE_DRESS_UP = 58,            HIGH_CASTLE_DRESS_UP = 59,     LORD_NAME_DRESS_UP = 60,
    GOLD_GIFT = 61,            REPAIR_WALL = 62,                WAR_BADGE = 63,                HIGH_MOVE_CITY_FRAGMENT = 64,
    CHEST = 65,                CHEST_KEY = 66,                  REEL = 67,                     INK = 68,
    TREASURE_FRAGMENT = 69,    HIGH_DEFENSE_BOOST = 70,         FLOWER = 71,                   ATTACK_CITY_TICKEY = 72,
    DRESS_CHAT_BOX = 73,       DRESS_CASTLE_OUTSIDE = 74,       THANKSGIVING_CARD = 75,        CHRISTMAS_BELL = 76,
    CHRISTMAS_TREE = 77,       DRESS_AVATAR = 78,               DRESS_MARCH = 79,              TIMES = 80,
    REVIVE_WATER = 81,         FIREWORKS = 82,                  COMPOSE = 83,                  LOVE_HEART = 84,
    COCOA_BEAN = 85,           UPGRADE_STONE = 86,              QUALITY_STONE = 87,            COLOR_ZEN = 88,
    SPINNING_GOLD_LINE = 89,   CHOCOLATE = 90,                  BEAUTIFUL_FEATHER = 91,        HP_BONUS = 94,
    CLOWN_BOX = 95,            GOD_LANTERM = 98,                FIREWORK = 99,                 PET_EXP = 100,
    PET_COIN = 101,            ASSAULT_HORN = 102,              PET_FRAGMENT = 103,            MASSACRE = 110,
    SALVATION = 111,           DRESS_HEAD_FRAME = 113,          DRESS_CHAT_BUBBLE = 114,       GAOYANG = 115,
    RECHARGE_GOLD_GIFT = 118,  SINGLE_TRAIN_ADD_COUNT = 119,    RAINBOW_CASTLE = 121,          SEND_WORDS_CARD = 122,
    S_VIP_POINT = 130,         CRYSTAL = 131,                   CRYSTAL_OUTPUT_BOOST = 132,    WAR_GEM = 133,
    NEWYEAR_SEAL = 134,        ICE_CASTLE_PIECE = 135,          MARSHMALLOW = 136,             SAFE_WOOD = 137,
    SAFE_FOOD = 138,           SAFE_IRON = 139,                 SAFE_SECRET = 140,             SAFE_CRYSTAL = 141,
    EMOJI_STAMP = 143,         ROSE = 144,                      GOLD_SANDS = 146,              LEADER_POINT = 147,
    LEADER_POINT_SPEED = 148,  HERO_CHIP = 149,                 RESURRECTION_FRUIT = 150,      PRISON_BREAK_OF_KEY = 151,
    EXPLORE_POINT = 152,       OPTIONAL_BOX = 154,              TREASURE_CRYSTAL = 165,        PANDORABOX = 166,
    SEA_MONSTER = 168,         CAT_EXP = 169,                   GOLDBAR = 176,                 ANCIENT_TREASURE = 177,
    SNOW_MAN = 178,            SNOW_MAN_ITEMS = 179,            TREASURE_MAP_FRAGMENT = 180,   TREASURE_MAP = 181,
    FIREWORK_2020 = 182,       SNOW_ICE_AREA = 183,             EXCLUSIVE_VIP_POINT = 185,     WAR_TREASURE_DRUM = 186,
    WAR_TREASURE_VULN = 187,   ALIBABA_TREASURE_BOX = 188,      SHINING_CASTLE = 190,          ORANGE_EQUIP_MATERIAL_BOX = 192,
    CAT_EYE_GEM = 197,         ENDLESS_TREASURE_SPEED_UP = 200, SALE_MONTH_CARD_ITEM = 203,    ICE_HUNTING_ITEM = 204,
    RECRUIT_ARMY_ITEM = 205,   ICON_CAST_POWER = 207,           METEOR_CRYSTAL = 210,          CRAFT_STUDY = 212,
    EAGLE_HOOK = 213,          ICON_LEGENDMON_POWER = 214,      DROP_BOX = 216,                MIGRATE_POINT = 217,
    SAFE_METEOR_CRYSTAL = 221, HERO_DRESS = 223,                POWERFUL_ESSENCE = 224,        WISETUTOR_UNLOCK = 225,
    ARTISAN_UNLOCK = 229,      METEOR_MAIGC_EXP = 233,          WAR_PARTERN_FRAGMENT = 240;
// The same number can be another item in the other edition: 145 is IRON_HANDCUFFS in Yul and
// LUCKY_COIN in Wib, 153 is TREASURE_BOX in Yul and IRON_HANDCUFFS in Wib, 155 is COMMON_AWAKE in
// Yul and HERO_GIFT in Wib. The number shared with the list above is 154: in Wib it fits both
// OPTIONAL_BOX and HALLOWEEN, so there the order of the tests decides. A kind with one member
// named belongs to that edition; the other member keeps the default of EditionValue and stands for
// no item.
inline constexpr EditionValue       // the editions' own kinds; some share a number with one above
    IRON_HANDCUFFS{.yul = 145, .wib = 153}, TREASURE_BOX{.yul = 153, .wib = 158}, MADELE_KABASHA{.yul = 160, .wib = 167},
    COMMON_AWAKE{.yul = 155},               SENIOR_AWAKE{.yul = 156},             ALLIANCE_HUNT_POINT{.yul = 159},
    LUCKY_COIN{.wib = 145},                 HALLOWEEN{.wib = 154},                HERO_GIFT{.wib = 155};
}

/// What using an item does.
namespace gItemEffectDef {
// The effect is often coarser than the kind: the six ABBR_ kinds of speed-up, 31 to 36 in
// gItemType, face one ABBR_SPEED_UP here, so what is being sped up cannot be read from the effect.
// As with the kinds, TREASUREMAP, 18, and TREASURE_MAP, 58, are two different things. Of the
// numbers skipped here, 38, 44, 45 and 48 are taken by the editions' own effects below, while 39
// and 40 have no name in either group.
inline constexpr int
    NONE = 0,                    BUFF = 1,                   ITEM = 2,                SCR = 3,               RANDOM_MOVE_CITY = 4,
    CHANGE_NAME = 5,             CHANGE_ICON = 6,            MOVE_BUILD = 7,          GIVE_ITEM = 8,         MARCH_SPEED_UP = 9,
    ABBR_SPEED_UP = 10,          ADD_BUILD_QUEUE = 11,       ACTIVATE_VIP = 12,       MARCH_BACK = 13,       HIGH_MOVE_CITY = 14,
    GUIDE = 15,                  HIGH_MARCH_BACK = 16,       RANDOM_GIFT = 17,        TREASUREMAP = 18,      MERGE_FRAGMENG = 19,
    GOLD_GIFT = 20,              REPAIR_WALL = 21,           CHEST = 22,              JOKE = 23,             ANIMATION = 24,
    DRESS = 25,                  LEVEL_REWARD = 26,          THANKSGIVING_CARD = 27,  EFFECT = 28,           LOVE_HEART = 29,
    SEND_FLOWER = 30,            RANDOM_GIFT_OR_EFFECT = 31, SUMMON_BOSS = 32,        TERR_MOVE_CITY = 33,   RECHARGE_GOLD_GIFT = 34,
    SINGLE_TRAIN_ADD_COUNT = 35, SEND_WORDS_CARD = 36,       EXCHANGE = 37,           EMOJI_STAMP = 41,      SEND_ROSE = 42,
    OPTIONAL_BOX = 43,           GROUP_ITEM = 46,            SUMMON_SEA_MONSTER = 47, TREASURE_CRYSTAL = 49, PANDORABOX = 50,
    OPTIONAL_HERO = 51,          ANCIENT_FIRE = 52,          ANCIENT_SHOVEL = 53,     ANCIENT_TREASURE = 54, DJ_GIFT = 55,
    SEND_SNOW_MAN_ITEMS = 56,    TREASURE_MAP_FRAGMENT = 57, TREASURE_MAP = 58,       SNOWMAN = 59,          GUARANTEE = 62,
    RECRUIT_ARMY = 63,           ICEHUNTING = 65,            HERO_LEADER_POINT = 69,  HERO_DRESS = 70;
// Beyond those two pairs, the editions give 44 and 45 different meanings: 44 is KEY_OPEN in Yul
// and OPTIONAL in Wib, 45 is SEND_KABASA in Yul and SOLOMON_KEY in Wib, where SEND_KABASA is 48.
// In Wib, OPTIONAL and OPTIONAL_BOX are two effects, 44 and 43, so code that handles just one of
// them covers Yul but not Wib. WAR_GEM, SOLOMON_KEY and DRAWING name no value for Yul.
inline constexpr EditionValue       // Yul's OPTIONAL is its OPTIONAL_BOX, Wib's DRAWING its GROUP_ITEM
    OPTIONAL{.yul = 43, .wib = 44}, KEY_OPEN{.yul = 44},    SEND_KABASA{.yul = 45, .wib = 48},
    WAR_GEM{.wib = 38},             SOLOMON_KEY{.wib = 45}, DRAWING{.wib = 46};
}

/// The two backpacks.
namespace gBackpackDef { inline constexpr int PROPS = 1, MATERIAL = 2; }
namespace gItemDef = gBackpackDef;
/// Tabs of the bag.
namespace gItemClassifyType { inline constexpr int OTHER = 0, RESOURCE = 1, WAR = 2, BUFF = 3, ALL = 4; }
/// What an item asks of who uses it.
namespace gItemUseCondType { inline constexpr int ITEM = 1, VIP = 2; }
/// Why the item shop is asked to sell.
namespace gShopBuySource { inline constexpr int BUY_AND_USE_IN_BAG = 1; }
/// What happened to a treasure map.
namespace TREASUREMAP_ITEM_OP { inline constexpr int ADD = 0, DEL = 1, CHANGE = 2; }

namespace gBadgeExchangeType { inline constexpr int COMMON_BADGE_TYPE = 1, ADVANCED_BADGE_TYPE = 2, CRYSTAL_TYPE = 3; }
/// Badges and amber that upgrades and research may cost.
namespace gBadgeItemID { inline constexpr ItemId COMMON_BADGE_ID = 301101, ADVANCED_BADGE_ID = 301901, AMBER_ID = 311001; }

/// Kinds of red packet.
namespace gRedEnvelopesType {
// A third numbering beside kinds and effects: GOLD_GIFT is 1 as a red packet, 61 as an item kind
// and 20 as an effect, and RECHARGE_GOLD_GIFT is 2, 118 and 34. Going from an item to its red
// packet therefore takes an explicit mapping. What the player can still do with the packet is told
// by gUserRedEnvelopesStatus, not by this type.
inline constexpr int
    GOLD_GIFT = 1,         RECHARGE_GOLD_GIFT = 2, RED_PACKAGE_ACTIVITY = 3, GIFT_PACKAGE_ACTIVIT = 4, ICE_CRAZY_ACTIVITY = 5,
    DROP_BOX_ACTIVITY = 6;
}

/// What a red packet still has for the player.
namespace gUserRedEnvelopesStatus { inline constexpr int NONE = 0, CANNOT_GET = 1, NOT_GET = 2, ALREADY_GET = 3; }
namespace gResourceSetType { inline constexpr int NormalRes = 1, AllianceRes = 2, WarTreasureRes = 3; }
// clang-format on
