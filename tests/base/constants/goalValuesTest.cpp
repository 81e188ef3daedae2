/*
 * Checks the definitions behind goals and rewards: points and gold of activity stages, exchange
 * malls, rush tasks, equipment properties and the lord's titles. The functions are called
 * directly, and IsArClient() enters only where the editions have different malls.
 */
#include "editionValues.h"

#include "base/constants/activityDef.h"
#include "base/constants/equipDef.h"
#include "base/constants/eventRushTaskDef.h"
#include "base/constants/lordDef.h"
#include "base/constants/wholeDefineEvent.h"

TEST(DefinitionsOfGoals, StagesOfPointsPayByTheCastle) {
    // Only the activity differs between the first two calls, and it moves the gold from 160 to
    // 130. The points needed do not depend on it.
    EXPECT_EQ(GetPointRewardGold(3, 100, gActivityID::KILL_ENEMY), 160);
    EXPECT_EQ(GetPointRewardGold(3, 100, gActivityID::COLLECT_RESOURCE), 130);
    EXPECT_EQ(GetPointRewardNeedPoint(3, 100), 300);
}

TEST(DefinitionsOfGoals, EachEditionHasItsExchangeMalls) {
    using namespace gActivityTimeActivityID;
    EXPECT_TRUE(exchangeMallActivityID(EXCHANGE_MALL_NEBULA));
    // Ice belongs to Yul and Halloween to Wib.
    EXPECT_EQ(exchangeMallActivityID(EXCHANGE_MALL_ICE), IsArClient());
    EXPECT_EQ(exchangeMallActivityID(EXCHANGE_MALL_HALLOWEEN), !IsArClient());
    EXPECT_FALSE(exchangeMallActivityID(EXCHANGE_MALL_ARENA));
}

TEST(DefinitionsOfGoals, RushActivitiesHaveTasksOfTheirOwn) {
    EXPECT_EQ(gEventRushTaskType(gEventRushActivityID::fullStrengthRush), 1);
    EXPECT_EQ(gEventRushTaskType(gEventRushActivityID::trainRush), 4);
    // 0 is the answer for an activity without a rush task.
    EXPECT_EQ(gEventRushTaskType(gActivityTimeActivityID::SUNSET_WELFARE_ACTIVITY), 0);
}

TEST(DefinitionsOfGoals, PropertiesOfEquipmentComeFromItsKindForgeAndSet) {
    // The three origins do not exclude each other: 32 comes from all of them, 11 from two, 52 from
    // none.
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

TEST(DefinitionsOfGoals, TheLordsTitles) {
    EXPECT_EQ(gShowOfficialTypeWeight(gShowOfficialType::NEBULA, gShowOfficialRank::BAD), 2010);
    // The kind of title outweighs the rank here, so only the order is checked.
    EXPECT_GT(gShowOfficialTypeWeight(gShowOfficialType::KING, gShowOfficialRank::BIG),
              gShowOfficialTypeWeight(gShowOfficialType::LEGEND, gShowOfficialRank::BAD));
}
