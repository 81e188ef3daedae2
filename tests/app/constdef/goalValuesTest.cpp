#include "editionValues.h"

#include "app/constdef/activityDef.h"
#include "app/constdef/allianceDef.h"
#include "app/constdef/allianceMobilizationDef.h"
#include "app/constdef/dailyResLimitDef.h"
#include "app/constdef/dressDef.h"
#include "app/constdef/equipDef.h"
#include "app/constdef/eventRushTaskDef.h"
#include "app/constdef/exaltedPrivilegeDef.h"
#include "app/constdef/guideDef.h"
#include "app/constdef/heroDef.h"
#include "app/constdef/lordDef.h"
#include "app/constdef/petDef.h"
#include "app/constdef/spiceFeastDef.h"
#include "app/constdef/wholeDefineEvent.h"

TEST(DefinitionsOfGoals, HaveTheValuesOfTheRunningEdition) {
    expectValues({
        EACH(gHeroMaxLevel, 60, 80),
        BOTH(gHeroAwakeMaxLevel, 120),
        BOTH(gHeroJailState::escape, 3),
        EACH(gDressSubType::MARCH_EFFECT_PANTHER, 140, 144),
        EACH(gDressSubType::MARCH_EFFECT_INCOMPARABLE, 263, 266),
        BOTH(gEquipmentProperty::SOLDIER_LOAD, 32),
        BOTH(gEquipmentProperty::SIEGE_VEHICLES_TRAIN_BOOST, 96),
        BOTH(gPetAttributeType::RUINS_WAR_MARCH_VALUE_LIMIT_BOOST, 47),
        BOTH(gAPermission::ALLIANCE_DEL_MSG, 43),
        BOTH(gALogType::ALLIANCE_BEAST_CALL, 21),
        BOTH(gMobiMissionTypeDef::RESOURCE_HELP_NUM, 42),
        EACH(gActivityTimeActivityID::KNIGHTS_CHARGE, 9001126, 9001524),
        BOTH(gActivityShowActivityID::EASTER_DAY, 9000037),
        BOTH(gActivityShowActivityID::TOVREL_2_YEAR, 9000059),
        BOTH(gActivityShowActivityID::EASTER_DAY_NEW, 9000083),
        BOTH(gActivityCenterUIEnum::NEWSERVERBACK_ACTIVITY, 8001023),
        BOTH(gActivityCenterUIEnum::SURPRISED_DROP, gActivityTimeActivityID::SURPRISED_DROP),  // the later source wins
        BOTH(gActivityType::GLOBAL_LIMIT, 26),
        BOTH(gGroupBuyActivityState::OPEN, 1),
        BOTH(gSnatchActivityState::OPEN, 2),
        BOTH(gExaltedPrivilegeType::EXTRA_STAR_UPGRADE_QUEUENUM, 17),
        EACH(SPICE_ITEM, 816301, 813701),
        BOTH(gLosRuinsStatus::GIVE_UP, 2),
        BOTH(gWindTowerStatus::RECIEVED, 2),
        BOTH(gResSourceEnum::MIN, 1),
    });
    EXPECT_STREQ(gResSourceEnum::OTHER, "1");
    EXPECT_STREQ(gGuideStep::TRIAN_CAVALRY, "20400");
    EXPECT_STREQ(gGuideStep::RADIANCE_WAR_STEP_2, "620101");
    EXPECT_FALSE(gNebulaPalaceItemID == 0);
}

TEST(DefinitionsOfGoals, StagesOfPointsPayByTheCastle) {
    EXPECT_EQ(GetPointRewardGold(3, 100, gActivityID::KILL_ENEMY), 160);
    EXPECT_EQ(GetPointRewardGold(3, 100, gActivityID::COLLECT_RESOURCE), 130);
    EXPECT_EQ(GetPointRewardNeedPoint(3, 100), 300);
}

TEST(DefinitionsOfGoals, EachEditionHasItsExchangeMalls) {
    using namespace gActivityTimeActivityID;
    EXPECT_TRUE(exchangeMallActivityID(EXCHANGE_MALL_NEBULA));
    EXPECT_EQ(exchangeMallActivityID(EXCHANGE_MALL_ICE), IsArClient());
    EXPECT_EQ(exchangeMallActivityID(EXCHANGE_MALL_HALLOWEEN), !IsArClient());
    EXPECT_FALSE(exchangeMallActivityID(EXCHANGE_MALL_ARENA));
}

TEST(DefinitionsOfGoals, RushActivitiesHaveTasksOfTheirOwn) {
    EXPECT_EQ(gEventRushTaskType(gEventRushActivityID::fullStrengthRush), 1);
    EXPECT_EQ(gEventRushTaskType(gEventRushActivityID::trainRush), 4);
    EXPECT_EQ(gEventRushTaskType(gActivityTimeActivityID::SUNSET_WELFARE_ACTIVITY), 0);
}

TEST(DefinitionsOfGoals, PropertiesOfEquipmentComeFromItsKindForgeAndSet) {
    const struct {
        int property;
        bool base, extra, suit;
    } rows[] = {{6, true, false, false},  {11, false, true, true},  {32, true, true, true},   {34, false, true, false},
                {67, false, false, true}, {75, false, false, true}, {78, true, false, false}, {52, false, false, false}};
    for (auto& row : rows) {
        EXPECT_EQ(gEquipmentBaseProperty(row.property), row.base) << row.property;
        EXPECT_EQ(gEquipmentExtraProperty(row.property), row.extra) << row.property;
        EXPECT_EQ(isSuitProperty(row.property), row.suit) << row.property;
    }
}

TEST(DefinitionsOfGoals, TheLordsTitlesAndRankings) {
    EXPECT_STREQ(RANK_TITLE_CONFIG(lordRankingsDef::lordCastleStarLamp)->title, "Glory_text_34");
    EXPECT_FALSE(RANK_TITLE_CONFIG(lordRankingsDef::allianceLegionPower));
    EXPECT_EQ(gShowOfficialTypeWeight(gShowOfficialType::NEBULA, gShowOfficialRank::BAD), 2010);
    EXPECT_GT(gShowOfficialTypeWeight(gShowOfficialType::KING, gShowOfficialRank::BIG),
              gShowOfficialTypeWeight(gShowOfficialType::LEGEND, gShowOfficialRank::BAD));
}
