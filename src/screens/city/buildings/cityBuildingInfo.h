#pragma once
#include <cstdint>
#include <string_view>
#include <utility>

// Names that the city and the ring of operations over its buildings share.

// clang-format off
/// One button of the ring. The tables of the ring's buttons (ringOperations.csv, ringButtons.csv) use the same names.
namespace BOP_NAME {
inline constexpr std::string_view
    BOP_BOOST = "OpBoost",  BOP_BOOST_BY_TOOL = "OpBoostByTool",  BOP_DETAIL = "OpDetails",  BOP_SPEED_UP_BY_GOLD = "OpSpeedUpByGold",
    BOP_SPEED_UP_BY_TOOL = "OpSpeedUpByTool",  BOP_UPGRADE = "OpUpgrade",  BOP_TRADE = "OpTrade",  BOP_RESEARCH = "OpResearch",
    BOP_BUILD = "OpBuild",  BOP_TRAIN = "OpTrain",  BOP_HELP = "OpHelp",  BOP_REINFORCEMENTS = "OpReinforcements",
    BOP_WISH = "OpWish",  BOP_ALLIANCEBATTLE = "OpAllianceBattle",  BOP_DEFEND = "OpDefend",  BOP_MILITARYINFO = "OpMilitaryInfo",
    BOP_CITY_INFO = "OpCityInfo",  BOP_CITY_GIFT = "OpCityGift",  BOP_CITY_BUFF = "OpCityBuff",  BOP_HEAL = "OpHeal",
    BOP_COLLECT = "OpCollect",  BOP_FORGING = "OpForging",  BOP_STORAGEBOX = "OpStoragebox",  BOP_PYRAMID = "OpPyramid",
    BOP_CITY_DECORATE = "OpCityDecorate",  BOP_BADGEBOURSE = "OpBadgeBourse",  BOP_FRIEND = "OpFriend",  BOP_WAR = "OpWar",
    BOP_FACEBOOKTREASURE = "OpFaceBookTreasure",  BOP_MILITARY_POINT = "OpMilitaryPoint",  BOP_MONTH_GIFT = "OpMonthGift",
    BOP_DAILYSIGN = "OpDaylySign",  BOP_RESUSCITATE = "OpResuscitate",  BOP_DAILYREWARD = "OpDailyReward",  BOP_AUCTION = "OpAuction",
    BOP_PET = "OpPet",  BOP_PET_MAP = "OpPetMap",  BOP_STRING_OF_LIFE = "OpSpringOfLife",  BOP_PREMIUM_VIP_MALL = "OpPremiumVipMall",
    BOP_PET_EXCHANGE = "OpPetExchange",  BOP_WAR_GEM = "OpWarGem",  BOP_WAR_TECHNOLOGY = "OpWarTechnology",
    BOP_GOD_EQUIPMENT = "OpGodEquipment",  BOP_ARTIFACT = "OpArtifact",  BOP_ALLIANCE_TREASURE = "OpAllianceTreasure",
    BOP_ARENA = "OpArena",  BOP_DISCUSS = "OpDiscuss",  BOP_SUPPORT = "OpSupport",  BOP_INFOCENTER = "OpInfoCenter",
    BOP_FACTION = "OpFaction",  BOP_MONUMENT = "OpMonument",  BOP_TRAINHALL = "OpTrainHall",  BOP_PRISON = "OpPrison",
    BOP_MASTERY = "OpMastery",  BOP_MAINMASTERY = "OpMainMastery",  BOP_DRAWING = "OpDrawing",
    BOP_MONUMENT_LEGEND = "OpMonumentLegend",  BOP_INTETIOR = "OpIntetior",  BOP_COUNTER_SYS = "OpCounterSys",
    BOP_EXCLUSIVE_VIP = "OpExclusiveVip",  BOP_STARUPGRADE = "OpStarUpgrade",  BOP_STARSPEEDUP = "OpStarSpeedUp",
    BOP_ENDLESSTREASURE = "OpEndlessTreasure",  BOP_PROCESSSTUDY = "OpProcessStudy",  BOP_WARFRAMEFORG = "OpWarframeForg",
    BOP_WARFRAMESTOREROOM = "OpWarframeStoreroom",  BOP_STATUEBRAVE = "OpstatueBrave",  BOP_MILITARY_FORTRESS = "OpMilitaryFortress",
    BOP_CITY_LEVEL_GIFT = "OpCityLevelGift",  BOP_FOREIGN_PAVILION = "OpForeignPavilion",  BOP_METEOR_MAGIC = "OpMeteorMagic",
    BOP_NEBULA_TECHNOLOGY = "OpNebulaTechnology",  BOP_NEBULA_TECHNOLOGY_REWARD = "OpNebulaTechnologyReward";
// clang-format on
}  // namespace BOP_NAME

/// What a building is doing, as the ring's tables tell it apart.
enum EnumCityBuildingStates {
    eCBS_Normal = 1,
    eCBS_Upgrading_No_Alliance_Help = 2,
    eCBS_Upgrading_With_Alliance_Help = 3,
    eCBS_Cooling = 4
};

/// Free sites of the outer city by the castle level that opens them.
inline constexpr std::pair<int, int> OuterCityLockAreaList[] = {{2, 5}, {5, 5}, {10, 5}, {15, 5}};

/// Never the same number twice in a run.
inline int64_t CBGetNewUniqueId() {
    static int64_t baseUid = 100000000;
    return ++baseUid;
}
