#pragma once
#include <glm/vec2.hpp>
#include <span>
#include <string_view>

// clang-format off

// Constants that the city scene shares with the screens around it: fixed places, icon bubbles, placement, scenery, the opening battle.
namespace cityBuildConstDef {

/// The cells of fixed buildings. Those of the fixed facilities (30001 and above) are building ids too, the monument's apart.
namespace buildIndexDef {
inline constexpr int
    index_Castle = 1050,
    index_TurretL = 1052,
    index_wall = 1053,                  // wall and gate
    index_TurretR = 1054,
    index_Material_WorkShop = 1151,
    index_Crystal = 1152,
    index_Miracle = 1200,
    index_ElitePalace = 1201,
    index_MonumentWib = 1202,           // the hero cenotaph, abandoned
    index_Prison = 1203,
    index_TrainHall = 1204,
    index_StarBraveStatue = 1205,
    index_NebulaHall = 1206,
    index_lock_area_1 = 1220,
    index_lock_area_2 = 1221,
    index_lock_area_3 = 1222,
    index_lock_area_4 = 1223,
    index_Gangkou = 2000,               // harbour
    index_Merchant = 20005,
    index_TroopFlag = 20009,
    index_LeisureCenter = 30001,
    index_HuoChuang = 30002,            // cargo ship
    index_PetCenter = 30003,
    index_ResurrectionHall = 30004,
    index_ServiceCenter = 30005,
    index_EpicBattle = 30006,
    index_Monument = 30007,             // building id 303
    index_Mastery = 30008;

/// Whether a cell is no longer used.
constexpr bool abandonBuildIndex(int index) { return index == index_MonumentWib; }
}

/// The fixed facilities: cell index and building id in one.
namespace fixedBuildDef {
inline constexpr int
    LeisureCenter = 30001,
    HuoChuang = 30002,                  // cargo ship
    PetCenter = 30003,
    ResurrectionHall = 30004,
    ServiceCenter = 30005,
    EpicBattle = 30006,
    Mastery = 30008;
}

/// Other things in the city that can be touched.
namespace OtherBuildDef {
inline constexpr int
    HuoChuang = 1999,      Gangkou = 2000,         ActivityCenter = 20001,  Wall = 20002,           CommunityCenter = 20003,
    GuardSolider = 20004,  Merchant = 20005,       ConquerGate = 20006,     BulletInBoard = 20007,  PyramidBattle = 20008,
    TroopFlag = 20009,     LeisureCenter = 30001,  StatuBrave = 40001;
}

// Cells to build on, the preferred ones first.
inline constexpr int preferInnerCityBuildIndex[] = {1061, 1062, 1064, 1065, 1058, 1059, 1060};
inline constexpr int preferOuterCityBuildIndex[] = {1107, 1102, 1104, 1106, 1111, 1103, 1101, 1100, 1108, 1109, 1105};

/// Icon bubbles over a building.
namespace topType {
inline constexpr int
    TOP_TYPE_FREE = 1,               TOP_TYPE_HELP_ALL = 2,             TOP_TYPE_REQ_HELP = 3,           TOP_TYPE_TRAIN_FINISH = 4,
    TOP_TYPE_TRAIN_TRAP = 5,         TOP_TYPE_COLLECT_FOOD = 6,         TOP_TYPE_COLLECT_WOOD = 7,       TOP_TYPE_COLLECT_IRON = 8,
    TOP_TYPE_COLLECT_STEEL = 9,      TOP_TYPE_COLLECT_GANGKOU = 10,     TOP_TYPE_COMMUNITY_BBS = 11,     TOP_TYPE_TRAIN_EQUIP = 12,
    TOP_TYPE_ALLIANCE_WAR = 13,      TOP_TYPE_TRAIN_MATERIAL = 14,      TOP_TYPE_HUOCHUANG = 15,         TOP_TYPE_BULLETIN_BOARD = 16,
    TOP_TYPE_ACTIVITY = 17,          TOP_TYPE_PROMPT = 18,              TOP_TYPE_PRIMIUM_VIP_MALL = 19,  TOP_TYPE_NPC_TIP = 20,
    TOP_TYPE_CRYSTAL = 21,           TOP_TYPE_CASTLE_GIFT = 22,         TOP_TYPE_GOLD = 23,              TOP_TYPE_ARENA = 24,
    TOP_TYPE_ALLIANCETREASURE = 25,  TOP_TYPE_COMMUNITY_SERVICE = 26,   TOP_TYPE_PET_UNLOCK = 27,        TOP_TYPE_PET_SKILL_SEND = 28,
    TOP_TYPE_EPICWAR_FULL = 29,      TOP_TYPE_HAS_PRISONER = 30,        TOP_TYPE_HERO_REWARD = 31,       TOP_TYPE_DEFEND_EMPTYSITE = 32,
    TOP_TYPE_PROMOTE_ARMY = 33,      TOP_TYPE_GOD_EQUIP_PROMPT = 34,    TOP_TYPE_MONUMENT = 35,          TOP_TYPE_PYRAMID_ACTIVITY = 36,
    TOP_TYPE_MASTERY_UNLOCK = 37,    TOP_TYPE_FRIEND_APPLY = 38,        TOP_TYPE_GOD_UNLOCK = 39,        TOP_TYPE_EXCLUSIVE_VIP = 40,
    TOP_TYPE_ENDLESS_TREASURE = 41,  TOP_TYPE_NEBULA_TECH_REWARD = 42,  TOP_TYPE_MASTERY_RECEIVE = 43,   TOP_TYPE_PAVILION_ACTIVITY = 44;
}

/// The bubbles of the bulletin board.
namespace topTypName {
inline constexpr std::string_view
    BulletInBoard_Activity = "bulletin_board_activity",
    BulletInBoard_Notice = "bulletin_board_notice",
    BulletInBoard_Other = "bulletin_board_other";
}

/// What the bulletin board announces.
namespace eventTypeNoticeBoard {
inline constexpr int
    eventType_none = 0,  eventType_activity = 1,  eventType_notice = 2,  eventType_other = 3;
}

/// The box with a tip over a building: an icon, one line, or text wrapped to the box's width.
namespace TipBoxType { inline constexpr int IMG = 1, TEXT_TYPE_1 = 2, TEXT_TYPE_2 = 3; }

/// Whether a building draws nodes of its own or into nodes that its parent gives it (soldier formations).
namespace uiType { inline constexpr int UI_TYPE_ALONE = 1, UI_TYPE_RELYON = 2; }

/// Art of a building for its band of levels.
namespace VIEWMODEL {
inline constexpr int
    VIEWMODEL_1 = 1,  VIEWMODEL_2 = 2,  VIEWMODEL_3 = 3,  VIEWMODEL_4 = 4,
    VIEWMODEL_5 = 5,  VIEWMODEL_6 = 6,  VIEWMODEL_7 = 7,  VIEWMODEL_8 = 8;
}

namespace weatherType { inline constexpr int sunshine = 1, heat = 2, rain = 3, sandstorm = 4; }

/// How dark the night covers the city.
namespace opacityType { inline constexpr int opacityLightNight = 155, opacityDeepNight = 255; }

namespace visibleType { inline constexpr int single = 1, block = 2; }

/// Scenery of the city, by the names of its layout nodes.
namespace blockArea {
inline constexpr std::string_view
    blockAreaOuter1 = "blockAreaOuter1",  blockAreaOuter2 = "blockAreaOuter2",  blockAreaOuter3 = "blockAreaOuter3",
    blockAreaOuter4 = "blockAreaOuter4",  blockAreaOuter5 = "blockAreaOuter5",  blockAreaOuter6 = "blockAreaOuter6",
    blockAreaInner1 = "blockAreaInner1",  blockAreaInner2 = "blockAreaInner2",  blockAreaInner3 = "blockAreaInner3",
    blockAreaInner4 = "blockAreaInner4",  blockAreaWall1 = "blockAreaWall1";
}

/// The city guards, as bits.
namespace guardMaskValue { inline constexpr int normal = 1, activity_rome = 2, not_rome = 4, king_order = 8; }

/// Tags of the city view's actions.
namespace ActionTag {
inline constexpr int
    Tag_delayUpdateMainCityPos = 1000,    Tag_ContainerViewMove = 1001,       Tag_ContainerViewScale = 1002,
    Tag_Play_Click_Default_Sound = 1003,  Tag_Play_Click_Build_Sound = 1004;
}

/// Where collected items fly: to the lower middle of the screen, or to the bag button.
namespace itemActType { inline constexpr int default_ = 1, actBag = 2; }

/// Soldier formations before the training buildings.
namespace matrixType { inline constexpr int normal = 1, elite = 2; }

// The opening battle.

/// Troops; the first four are the world map's soldier types too.
inline constexpr int
    soldierType_BuBing = 1,         // infantry
    soldierType_QiBing = 2,         // cavalry
    soldierType_GongjianBing = 3,   // archers
    soldierType_ZhanChe = 4,        // chariots
    soldierType_EnemyChief = 5,
    soldierType_Scout = 6,
    soldierType_Lord = 7;
inline constexpr int soldierType_SubType1 = 1, soldierType_SubType2 = 2, soldierType_SubType3 = 3;

/// How the name of a unit's layout node begins.
inline constexpr std::string_view
    stateType_Static = "s",         // a standing soldier
    stateType_Dynamic = "d",        // a moving one
    stateType_Build = "b",
    stateType_Effect = "e";

inline constexpr int ACTION_ATK = 1, ACTION_DEAD = 2, MOVE = 3;
inline constexpr int
    effect_Type1 = 1,               // fire and fog
    effect_Type2 = 2,               // explosion
    effect_Type3 = 3;               // burning stones

/// Frame of a standing soldier, whatever his troop and facing.
inline constexpr int soldierTypeSWIndex = 8;

/// From an attacker to what he hits, by attackOffset_Type.
inline constexpr int
    attackOffset_Type1 = 1,  attackOffset_Type2 = 2,  attackOffset_Type3 = 3,  attackOffset_Type4 = 4,
    attackOffset_Type5 = 5,  attackOffset_Type6 = 6,  attackOffset_Type7 = 7,  attackOffset_Type8 = 8;
glm::vec2 attackOffset(int type);

/// A moving soldier's way: from where he stands past the points of his move type, each moved by a whole number between the amplitudes,
/// and from the last one on by vecTarget. Type 4 has no points.
inline constexpr int moveType1 = 1, moveType2 = 2, moveType3 = 3, moveType4 = 4;
std::span<const glm::vec2> movePoints(int moveType);
inline constexpr int movePointAmplitudeXL = -40, movePointAmplitudeXR = 40, movePointAmplitudeYL = -25, movePointAmplitudeYR = 25;
inline constexpr glm::vec2 vecTarget{-351, 188};
inline constexpr int moveSpeed = 160;   // points a second, for who has no speed of his own
}

/// How much produce a resource building holds.
namespace CITYBUILD_HARVESTSTATE {
inline constexpr int
    CITYBUILD_HARVESTSTATE_UNDEFINED = 0,   // not yet bound to its cell
    CITYBUILD_HARVESTSTATE_NONE = 1,
    CITYBUILD_HARVESTSTATE_SOME = 2,
    CITYBUILD_HARVESTSTATE_MUCH = 3;        // above its threshold
}
// clang-format on
