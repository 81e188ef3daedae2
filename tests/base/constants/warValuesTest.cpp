/*
 * Checks the definitions behind maps and wars: object types, kingdom ids, boss limits, and the
 * schedules and pairings of the pyramid and nebula wars. It also covers escort limits, watch
 * towers and buffs. Numbers that vary by edition go through expectValues, while functions are
 * probed at the limits of their input.
 */
#include "editionValues.h"

#include "base/constants/atlantisWarDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/escortDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/nebulaRegionDef.h"
#include "base/constants/newKingRisesDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/constants/remainsWarDef.h"
#include "base/constants/watchTowerDef.h"
#include "base/constants/worldMapDef.h"

TEST(DefinitionsOfWars, HaveTheValuesOfTheRunningEdition) {
    // Equal names do not mean equal numbers: moveLineTypeReturn is 10 in gMapMoveLineServerType
    // and 8 in gMapMoveLineType, so a value of one must not be used as the other. In turn, 47
    // names different things in gMapObjTypeDef and gWorldTypeServerDef.
    expectValues({
        EACH(gMapObjTypeDef::mapTypeMonsterFiesta, 26, none),
        EACH(gMapObjTypeDef::mapObjTypeChristmasTree, none, 26),
        EACH(gWorldMsgType::palatialCeremonyKingdomDecorateUpgrade, 53, none),
        EACH(gWorldMsgType::kingdomBuff, none, 53),
        BOTH(gMapObjTypeDef::mapTypeRamadanFeast, 47),
        BOTH(gWorldTypeServerDef::mapTypeSnowWolfLost, 47),
        BOTH(gMapMoveLineServerType::moveLineTypeReturn, 10),
        BOTH(gMapMoveLineType::moveLineTypeReturn, 8),
        EACH(ATLANTIS_WAR_CASTLE_LEVEL, 110, 90),
        EACH(NEW_YEAR_BBQ_AWARD_BOX, 829201, 825701),
        BOTH(gKingRisesFormType::WORLD_BATTLE, 4106500),
        BOTH(gKingRisesConditionTypeDef::BUILD_UPGRADE_RESOURCE, 27),
    });
}

TEST(DefinitionsOfWars, AKingdomsIdTellsItsKindOfMap) {
    using namespace gKingdomClassType;
    // The kind is read from the id alone, and neighbours can differ: 9997 is normal, 9998 is
    // already legendLord.
    const struct {
        int64_t id;
        int kind;
    } rows[] = {{1, normal},       {9997, normal},    {9998, legendLord}, {10000, remains}, {30000, newTrial}, {50000, pyramid},
                {70000, radiance}, {80000, atlantis}, {90000, nebula},    {99999, nebula},  {20000, ruins}};
    for (auto& row : rows) EXPECT_EQ(kingdomClassOf(row.id), row.kind) << row.id;
    EXPECT_TRUE(GAME_KINGDOM_ID_ASSIGN::RUINS.contains(15000));
    // 15000 belongs to the ruins in both editions, 15001 in Yul only.
    EXPECT_EQ(GAME_KINGDOM_ID_ASSIGN::RUINS.contains(15001), IsArClient());
    EXPECT_EQ(gMapCfg(remains).rect, (MapRect{1, 1, 70, 70}));
    EXPECT_EQ(gMapCfg(newTrial).rect.rbX, 20);
}

TEST(DefinitionsOfWars, BossesShareTheLimitsOfTheirKind) {
    using namespace gBossType;
    EXPECT_EQ(gBossType2LimitType(boss), boss);
    // Variants are counted against one representative of their kind, as endlessTrialBoss8 against
    // endlessTrialBoss1. A type without such a group stands for itself.
    EXPECT_EQ(gBossType2LimitType(manuPlaceSheep), manuPlaceBoss);
    EXPECT_EQ(gBossType2LimitType(endlessTrialBoss8), endlessTrialBoss1);
    EXPECT_EQ(gBossType2LimitType(werewolf), werewolf);
}

TEST(DefinitionsOfWars, ThePyramidWarCountsItsLegionsAndStates) {
    // Indexed by the number of kingdoms. The steps are uneven: the third kingdom adds two places,
    // the fourth adds four, so the result is no plain multiple.
    const int places[] = {0, 2, 4, 6, 10};
    for (int kingdoms = 0; kingdoms < 5; ++kingdoms) EXPECT_EQ(getRegularSeasonApplyMaxAllianceNum(kingdoms), places[kingdoms]) << kingdoms;
    EXPECT_EQ(getRegularSeasonApplyMaxAllianceNum(80), 200);
    EXPECT_EQ(gSignUpSingleBanner(7), gSignUpSingleBanner(1));
    EXPECT_TRUE(pinnacleSeasonRuns(gPinnacleSeasonState::GROUP_LIST_WAITING));
    EXPECT_FALSE(pinnacleSeasonRuns(gPinnacleSeasonState::FINISH));
}

TEST(DefinitionsOfWars, NebulaGroupsMeetEachOther) {
    using Camps = std::map<int, NebulaGroupCamp>;
    using namespace NEBULA_WAR_CAMP;
    // Two groups meet where they have the same key and number but opposite sides. Under key 1,
    // group 1 has {1, SOUTH} and group 5 has {1, NORTH}; under key 2 both have {1, SOUTH}. Group 9
    // faces group 1 only under key 3, and group 16 under key 4. Groups outside 1 to 16 get an
    // empty map.
    EXPECT_EQ(getNebulaGroupCamp(1), (Camps{{1, {1, SOUTH}}, {2, {1, SOUTH}}, {3, {1, SOUTH}}, {4, {1, SOUTH}}}));
    EXPECT_EQ(getNebulaGroupCamp(5), (Camps{{1, {1, NORTH}}, {2, {1, SOUTH}}, {3, {1, SOUTH}}, {4, {1, SOUTH}}}));
    EXPECT_EQ(getNebulaGroupCamp(9), (Camps{{1, {5, SOUTH}}, {2, {3, SOUTH}}, {3, {1, NORTH}}, {4, {1, SOUTH}}}));
    EXPECT_EQ(getNebulaGroupCamp(16), (Camps{{1, {8, NORTH}}, {2, {4, NORTH}}, {3, {2, NORTH}}, {4, {1, NORTH}}}));
    EXPECT_TRUE(getNebulaGroupCamp(0).empty());
    EXPECT_TRUE(getNebulaGroupCamp(17).empty());
}

TEST(DefinitionsOfWars, TheNebulaSeasonGoesForward) {
    using namespace NEBULA_REGION_STATE;
    // Each phase is compared with the one before it, which requires consecutive phase numbers and
    // rules out two phases starting at the same time. The failing phase is named by its event.
    for (int phase = SCREEN_OTHER_KINGDOM; phase <= FINISH; ++phase)
        EXPECT_GT(NEBULA_REGION_TIME(phase), NEBULA_REGION_TIME(phase - 1)) << NEBULA_REGION_FSM_EVENT(phase);
    EXPECT_EQ(NEBULA_REGION_TIME(ROUND1BATTLE), 4208400);
    EXPECT_EQ(NEBULA_REGION_TIME(ROUND4MATCH), NEBULA_REGION_TIME(ROUND3END) + 3600);
    EXPECT_EQ(NEBULA_REGION_TIME(FINISH), 12096000);
    // Events are known by their text, so its spelling is part of the definition.
    EXPECT_EQ(NEBULA_REGION_FSM_EVENT(ROUND2FOMATION), "round2Fomation");
}

TEST(DefinitionsOfWars, OnlyTestersOfADeveloperBuildEscapeTheEscortLimits) {
    const EscortLimits usual{12, 2, 3, 4, 3};
    // Either flag alone leaves the usual limits; only both together raise them.
    EXPECT_EQ(escortLimits(true, false), usual);
    EXPECT_EQ(escortLimits(false, true), usual);
    EXPECT_EQ(escortLimits(true, true).ESCORT_ROB_DAY_MAX, 400);
}

TEST(DefinitionsOfWars, AHigherWatchTowerTellsMore) {
    using namespace gWatchTowerAuthType;
    // The level decides which details are shown: level 8 tells the target and the total army but
    // not yet the types of troops, and even 26 holds back heroAll.
    for (int detail : {target, targetPos, reciveTime, totalArmy}) EXPECT_TRUE(watchTowerReveals(8, detail)) << detail;
    for (int detail : {allLordLevel, armyType, skill}) EXPECT_FALSE(watchTowerReveals(8, detail)) << detail;
    EXPECT_TRUE(watchTowerReveals(26, tech));
    EXPECT_FALSE(watchTowerReveals(26, heroAll));
}

TEST(DefinitionsOfWars, BossesOfAtlantisSwitchEffectsOn) {
    EXPECT_EQ(ATLANTIS_WAR_BOSS_ACTIVE_BUFF(gBuffEffect::APPOINT_DAMAGE_BOOST), gBuffEffect::DAMAGE_BOOST);
    // The lookup does not chain: the effect that was switched on switches on nothing further.
    EXPECT_FALSE(ATLANTIS_WAR_BOSS_ACTIVE_BUFF(gBuffEffect::DAMAGE_BOOST));
}
