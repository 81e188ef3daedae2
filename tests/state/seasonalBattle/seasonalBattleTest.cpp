#include <gtest/gtest.h>

#include <algorithm>

#include "app/testClient.h"
#include "base/calendar.h"
#include "base/constants/buffDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/mapChanges.h"
#include "base/records/news.h"
#include "state/army/armyCtrl.h"
#include "state/battle/battle.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/queues/queues.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalBattle/battleErrands.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/battleScores.h"
#include "state/seasonalBattle/skillEffects.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/standings.h"
#include "state/seasonalWar/warSkills.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/scouting.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gAtlantisWarStageType;
using namespace gBuffEffect;
using namespace worldMapDefine;

namespace {
constexpr int dragon = gBossType::atlantisWarWlyn;

/// His castle and army are fit for the war, and the battle has just begun.
struct SeasonalBattleTest : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    atlantisWarCtrl& war = VeskDGetCtrl<atlantisWarCtrl>();
    const Uid player = realm.uid();

    SeasonalBattleTest() {
        for (const char* cheat : {"cheat city 120", "cheat army", "cheat season battle"}) client.command(cheat);
    }
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    ErrCode enter() {
        return perform([&] { return enterSeasonalBattle(realm, player); });
    }
    void reach(int stage) { client.command("cheat seasonalStage " + std::to_string(stage)); }
    std::optional<MapObject> standing(int64_t buildId) const {
        return objectAt(realm, seasonalBattleMap, atlantisMap::tileOf(*atlantisMap::findBuild(buildId)));
    }
    int64_t ownBoss() const { return atlantisMap::bossOf(*war.getSelfCamp(), dragon)->id; }
    ErrCode send(int purpose, int64_t buildId, Uid lord = 0) {
        const MarchOrder order{.purpose = purpose, .goal = standing(buildId).value_or(MapObject{}).id};
        return perform([&] { return sendBestTroops(realm, lord ? lord : player, order); });
    }
    void arrive() {
        client.command("cheat finishMarches");
        client.frames(1);
    }
    PointRank ownPoints() const { return *playerPoints(realm, player, {}).myInfo; }
    Uid comrade(bool isFoe) const {
        for (const Uid lord : lordsIn(realm, seasonalBattleMap, {0, 0}, {399, 399}))
            if (lord != player && (battleCampOf(realm, lord) != battleCampOf(realm, player)) == isFoe) return lord;
        return 0;
    }
};
}  // namespace

TEST_F(SeasonalBattleTest, GoesThroughSevenStagesInTwoHours) {
    const int64_t minutes[] = {5, 15, 5, 15, 10, 60, 10};
    const int64_t battery = 911, crab = 932;
    int64_t left = seasonalBattleLasts;
    for (int stage = wlynReady; stage <= battleEnd; ++stage) {
        EXPECT_EQ(war.getWarStage().stage, stage);
        EXPECT_EQ(war.getWarStage().remain, minutes[stage - 1] * 60);
        EXPECT_EQ(war.getWarStageRemainTime(battleEnd), left);
        EXPECT_EQ(war.getWarStageRemainTime(stage), minutes[stage - 1] * 60);
        left -= minutes[stage - 1] * 60;
        EXPECT_EQ(standing(ownBoss()).has_value(), stage == wlynIng) << stage;
        EXPECT_EQ(standing(crab).has_value(), stage == sdIng) << stage;
        EXPECT_EQ(war.checkInWarStatus(battery), stage == wlynIng) << stage;
        EXPECT_EQ(war.checkInWarStatus(atlantisMap::palace), stage == warAreaIng) << stage;
        client.command("clock " + std::to_string(minutes[stage - 1] * 60));
    }
    EXPECT_FALSE(war.getWarData());
    EXPECT_TRUE(lordsIn(realm, seasonalBattleMap, {0, 0}, {399, 399}).empty());
}

TEST_F(SeasonalBattleTest, ItsNewsNameTheBossesAndTheHourAtWhichItEnds) {
    using enum MESSAGE_WORLD_MAP_WAR_NEWS::Kind;
    constexpr int crab = gBossType::atlantisWarSd;
    client.command("cheat season closed");
    const engine::OwnerId ears = engine::ownerKey("test");
    std::string said;
    std::vector<std::pair<MESSAGE_WORLD_MAP_WAR_NEWS::Kind, int>> news;
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWS>(ears, [&](auto& told) { said += told.take(); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_WAR_NEWS>(ears, [&](auto& told) { news.emplace_back(told.kind, told.bossClassID); });
    client.command("cheat season battle");
    reach(battleEnd);
    client.frames(2);
    VeskDRemoveMessageByTarget(ears);
    EXPECT_NE(said.find(dateText("%H:%M", seasonalBattle(realm).begins + 110 * span::minute)), said.npos) << said;
    EXPECT_EQ(news, (std::vector{std::pair(BossComing, dragon),
                                 {BossHere, dragon},
                                 {BossBeaten, dragon},
                                 {BossComing, crab},
                                 {BossHere, crab},
                                 {BossBeaten, crab},
                                 {AreaOpen, 0}}));
}

TEST_F(SeasonalBattleTest, NobodyPlundersTheStoresOfWhoFights) {
    client.command("give 1003 900000000");
    EXPECT_FALSE(unprotectedStockOf(realm, player).empty());
    ASSERT_EQ(enter(), 0);
    EXPECT_TRUE(unprotectedStockOf(realm, player).empty());
}

TEST_F(SeasonalBattleTest, CampsPlayersTitlesAndTheSeasonAddUpFromTheSamePoints) {
    reach(wlynIng);
    ASSERT_EQ(enter(), 0);
    ASSERT_EQ(send(worldMapTipButtonType_gongji, ownBoss()), 0);
    arrive();
    EXPECT_GT(ownPoints().killBossScore, 0);
    EXPECT_EQ(*playerPoints(realm, player, {.titleType = gAtlantisTitleType::warrior}).myInfo->score, ownPoints().killBossScore);
    client.command("clock 4000");

    const auto sumOf = [](const PointRank& row) { return row.killPlayerScore + row.killBossScore + row.occupyScore; };
    std::map<int64_t, int64_t> ofPlayers;
    for (int64_t index = 1;; index += 20) {
        const auto page = playerPoints(realm, player, {.index = index}).rankList;
        for (const PointRank& row : page) ofPlayers[row.kingdom.kid] += sumOf(row);
        if (page.size() < 20) break;
    }
    const auto kingdoms = war.getKindomPointRank();
    ASSERT_EQ(kingdoms.size(), 6);
    for (const PointRank& row : kingdoms) EXPECT_EQ(sumOf(row), ofPlayers[row.kingdom.kid]) << row.kingdom.kid;

    const SeasonalBattle battle = seasonalBattle(realm);
    std::vector<int64_t> kids;
    for (const auto& camp : battle.camps) kids.push_back(camp.kid);
    const SeasonScores before = realm.read<SeasonScores>(battle.season);
    reach(battleEnd + 1);
    const SeasonScores& after = realm.read<SeasonScores>(seasonalBattle(realm).season);
    const BattleResult result = war.getBattleResult().value();
    EXPECT_EQ(after.players.at(player).total(), sumOf(*result.personalData));
    EXPECT_EQ(result.personalData->rank, ownPoints().rank);
    for (const PointRank& row : result.campRank) {
        EXPECT_EQ(after.kingdoms.at(row.kingdom.kid).total() - valueIn(before.kingdoms, row.kingdom.kid).total(), sumOf(row));
    }
    for (const auto& [lord, score] : unseenBattle(realm, battle.season, battle.round, kids).players)
        if (lord != player)
            EXPECT_EQ(after.players.at(lord).total() - valueIn(before.players, lord).total(), score.total()) << "as if nobody had watched";
    EXPECT_EQ(kingdomOf(realm, player), cityPlaceOf(realm, player).mapId) << "he is home again";
    war.battleResultShown();
    EXPECT_FALSE(war.getBattleResult());
}

TEST_F(SeasonalBattleTest, LordsEarnTheirPartOfEachStageByTheMinute) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    std::vector<int64_t> kids;
    for (const auto& camp : battle.camps) kids.push_back(camp.kid);
    const auto players = unseenBattle(realm, battle.season, battle.round, kids).players;
    const auto& [lord, whole] = *std::ranges::max_element(players, {}, [](const auto& entry) { return entry.second.occupy; });
    const int64_t ofDragon = whole.killBoss / 2, ofCrab = whole.killBoss - ofDragon;
    const struct {
        int64_t minute, soldiers, dragon, crab, places;  // of 110, 15, 15 and 60 minutes in which they are earned
    } cases[] = {{5, 5, 0, 0, 0},      {11, 11, 6, 0, 0},      {25, 25, 15, 0, 0},    {33, 33, 15, 8, 0},
                 {80, 80, 15, 15, 30}, {110, 110, 15, 15, 60}, {119, 110, 15, 15, 60}};
    for (const auto& [minute, soldiers, dragons, crabs, places] : cases)
        for (const int64_t second : {0, 59}) {
            SCOPED_TRACE(minute * 60 + second);
            client.command("clock " + std::to_string(battle.begins + minute * 60 + second - realm.now()));
            const BattleScore score = battleScoreOf(realm, lord);
            EXPECT_EQ(score.killPlayer, whole.killPlayer * soldiers / 110);
            EXPECT_EQ(score.killDragon, ofDragon * dragons / 15);
            EXPECT_EQ(score.killCrab, ofCrab * crabs / 15);
            EXPECT_EQ(score.killBoss, score.killDragon + score.killCrab);
            EXPECT_EQ(score.occupy, whole.occupy * places / 60);
            EXPECT_EQ(score.speedUps, whole.speedUps * soldiers / 110);
            for (int camp = 1; camp <= campCount; ++camp) {
                int64_t inForts = 0;
                for (const auto& [fort, post] : battle.posts) inForts += valueIn(post.scores, camp).points;
                EXPECT_LE(inForts, campScoreOf(realm, camp).occupy) << "camp " << camp;
            }
        }
}

TEST_F(SeasonalBattleTest, RankingsBeginWithWhoeverHasTheMostPointsOfAnyKind) {
    reach(battleEnd);
    constexpr int64_t most = 10'000'000;
    const BattleDeeds deeds[] = {{.soldiers = most * 1000}, {.damage = {{dragon, most * damageForPoint}}}, {.places = most}};
    for (const BattleDeeds& deed : deeds) {
        perform([&] {
            BattleDeeds& own = changeBattleDeeds(realm, player);
            own.soldiers = deed.soldiers, own.damage = deed.damage, own.places = deed.places;
            return 0;
        });
        const auto kingdoms = war.getKindomPointRank();
        EXPECT_EQ(kingdoms.front().kingdom.kid, homeKingdom);
        EXPECT_EQ(kingdoms.back().rank, 6);
        EXPECT_EQ(playerPoints(realm, player, {}).rankList.front().uid, player);
        EXPECT_EQ(ownPoints().rank, 1);
    }
    const PointRanking second = playerPoints(realm, player, {.index = 21});
    ASSERT_EQ(second.rankList.size(), 20);
    EXPECT_EQ(second.rankList.front().rank, 21);
    EXPECT_EQ(second.rankList.front().uid, playerPoints(realm, player, {.index = 20}).rankList[1].uid);
    for (int camp = 0; camp <= 7; ++camp) EXPECT_EQ(war.getCampKid(camp) != 0, 1 <= camp && camp <= 6) << camp;
    EXPECT_EQ(war.getCampKid(*war.getSelfCamp()), homeKingdom);
    const int64_t foes = war.getCampKid(*war.getSelfCamp() % 6 + 1);
    const auto ofFoes = playerPoints(realm, player, {.kid = foes}).rankList;
    EXPECT_FALSE(ofFoes.empty());
    for (const PointRank& row : ofFoes) EXPECT_EQ(row.kingdom.kid, foes);
}

TEST_F(SeasonalBattleTest, WhatHasBroughtNoPointsHasNoTime) {
    for (const int stage : {wlynReady, wlynIng, sdIng, warAreaIng}) {
        if (stage > wlynReady) reach(stage);
        client.command("clock 120");
        client.frames(2);
        for (const WarCamp& camp : war.getCampMap())
            for (const auto& [score, time] : {std::pair(camp.killBossWlynScore, camp.killBossWlynFcTime),
                                              {camp.killBossSdScore, camp.killBossSdFcTime},
                                              {camp.killPlayerScore, camp.killPlayerScoreTime},
                                              {camp.occupyScore, camp.occupyScoreTime}})
                EXPECT_EQ(score > 0, time > 0) << "camp " << camp.camp << " in stage " << stage;
    }
}

TEST_F(SeasonalBattleTest, WhoMarchesAgainstABossFindsTheNextOneWhenItHasFallen) {
    reach(wlynIng);
    ASSERT_EQ(enter(), 0);
    ASSERT_EQ(send(worldMapTipButtonType_gongji, ownBoss()), 0);
    perform([&] {
        woundBoss(realm, *atlantisMap::findBuild(ownBoss()), {{*war.getSelfCamp(), lifeOfSeasonalBoss(dragon)}});
        return 0;
    });
    arrive();
    EXPECT_GT(ownPoints().killBossScore, 0);
}

TEST_F(SeasonalBattleTest, ABatteryHitsItsBossEachMinuteForWhoHoldsIt) {
    client.command("cheat warClass 3");
    reach(wlynIng);
    ASSERT_EQ(enter(), 0);
    const int camp = *war.getSelfCamp();
    const auto* battery = findIf(atlantisMap::builds(), [&](const AtlantisBuild& build) {
        return build.mapType == gMapObjTypeDef::mapTypeAtlantisWarBuilding && build.type == dragon && std::ranges::count(build.camp, camp);
    });
    ASSERT_EQ(send(worldMapTipButtonType_zhanling, battery->id), 0);
    arrive();
    EXPECT_EQ(ownPoints().occupyScore, 500);
    EXPECT_EQ(ownPoints().killBossScore, 0);
    client.command("clock 180");
    EXPECT_EQ(ownPoints().occupyScore, 500 + 3 * 60);
    EXPECT_EQ(ownPoints().killBossScore, 3 * 200);
}

TEST_F(SeasonalBattleTest, TwoCampsFightEachBossAndTheBetterOneGetsItsSkills) {
    reach(wlynIng);
    ASSERT_EQ(enter(), 0);
    client.command("clock 60");
    const int64_t others = ownBoss() == 931 ? 929 : 931;
    EXPECT_EQ(send(worldMapTipButtonType_gongji, others), battleErrors::otherCamps);
    client.command("cheat warClass 2");
    EXPECT_EQ(send(worldMapTipButtonType_jijie, ownBoss()), seasonalErrors::notAllowed);
    // So much that nobody in the other camp did more.
    perform([&] {
        changeBattleDeeds(realm, player).damage[dragon] = 1'000'000 * damageForPoint;
        return 0;
    });
    reach(sdReady);
    const BossFightResult result = war.getBossResult(dragon);
    ASSERT_EQ(result.size(), 3);
    EXPECT_TRUE(result.at(ownBoss()).at(*war.getSelfCamp()).isWinCamp);
    EXPECT_EQ(result.at(ownBoss()).at(*war.getSelfCamp()).topPlayer->uid, player);
    const auto skills = war.getPlayerBuffList();
    ASSERT_EQ(skills.size(), 2);
    for (const AtlantisBoost& skill : skills) EXPECT_TRUE(std::ranges::count(atlantisMap::effectsOf(dragon), skill.effect)) << skill.effect;

    const auto use = [&](int64_t effect, Uid target) { return perform([&] { return useBossSkill(realm, player, effect, target); }); };
    EXPECT_EQ(use(APPOINT_DAMAGE_BOOST, comrade(true)), battleErrors::noTarget);
    EXPECT_EQ(use(RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE, comrade(false)), battleErrors::noTarget);
    EXPECT_EQ(use(APPOINT_DAMAGE_BOOST, player), 0);
    EXPECT_GT(effectOf(realm, player, DAMAGE_BOOST), 0);
    EXPECT_EQ(use(APPOINT_DAMAGE_BOOST, player), battleErrors::noCharge);
    EXPECT_EQ(use(RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE, comrade(true)), 0);
    client.command("clock 301");
    EXPECT_EQ(effectOf(realm, player, DAMAGE_BOOST), 0);
}

TEST_F(SeasonalBattleTest, TheHealingSpringIsKeptForWhoHasWounded) {
    reach(wlynIng);
    ASSERT_EQ(enter(), 0);
    const Uid friendly = comrade(false);
    const auto heal = [&](Uid lord) {
        return perform([&] { return useBossSkill(realm, player, APPOINT_CURE_SOLDIER_SPEED_BOOST, lord); });
    };
    perform([&] { return grantSkill(realm, player, APPOINT_CURE_SOLDIER_SPEED_BOOST, 2), 0; });
    for (const Uid lord : {player, friendly}) EXPECT_EQ(heal(lord), battleErrors::nobodyWounded);
    const ItemId kind = troopsOf(realm, friendly).begin()->first;
    perform([&] { return changeTroops(realm, friendly, {{kind, -100}}), 0; });
    const int64_t before = troopsOf(realm, friendly).at(kind);
    EXPECT_EQ(heal(friendly), 0);
    EXPECT_EQ(troopsOf(realm, friendly).at(kind), before + 50);
    client.command("cheat wound 20");
    EXPECT_EQ(heal(player), 0);
}

TEST_F(SeasonalBattleTest, BoostsOfHealingShortenATreatmentThatRuns) {
    reach(wlynIng);
    ASSERT_EQ(enter(), 0);
    client.command("cheat wound 1000 408");
    VeskDGetCtrl<armyCtrl>().cureWoundedArmyReq({{408, 1000}}, OPERATE_MODE::NORMAL);
    client.frames(2);
    const Queue* treatment = realm.player<Queues>().find(gQueueTypeDef::atlantis_war_hostpital_queue);
    ASSERT_TRUE(treatment);
    const double whole = double(treatment->remaining());
    perform([&] { return grantSkill(realm, player, APPOINT_CURE_SOLDIER_SPEED_BOOST), 0; });
    EXPECT_EQ(perform([&] { return useBossSkill(realm, player, APPOINT_CURE_SOLDIER_SPEED_BOOST, player); }), 0) << "nobody has to wait";
    EXPECT_NEAR(double(treatment->remaining()), whole / 1.5, 2);
    perform([&] { return applyWarSkill(realm, player, *findAtlantisSkill(111)); });  // +40 %, for the whole team
    EXPECT_NEAR(double(treatment->remaining()), whole / 1.5 / 1.4, 2);
}

TEST_F(SeasonalBattleTest, HisNewsTellThePointsOfAllThatHasEarnedThem) {
    reach(warAreaIng);
    client.command("cheat warClass admin");
    ASSERT_EQ(enter(), 0);
    const auto news = [] { return unreadMarchNews().value_or(MarchNews()).points; };
    const Uid foe = comrade(true);
    const MarchOrder raid{.purpose = worldMapTipButtonType_gongji, .goal = cityObjectOf(realm, foe).id};
    ASSERT_EQ(perform([&] {
                  for (const auto& [id, count] : troopsOf(realm, foe)) changeTroops(realm, foe, {{id, -count * 9 / 10}});
                  return sendBestTroops(realm, player, raid);
              }),
              0);
    arrive();
    EXPECT_GT(ownPoints().killPlayerScore, 0);
    EXPECT_EQ(news(), ownPoints().killPlayerScore);
    arrive();  // at home
    ASSERT_EQ(send(worldMapTipButtonType_zhanling, 902), 0);
    arrive();
    EXPECT_GT(ownPoints().occupyScore, 0);
    EXPECT_EQ(news(), ownPoints().killPlayerScore + ownPoints().occupyScore);
}

TEST_F(SeasonalBattleTest, HisNewsTellAsManyPointsOfABossAsTheResult) {
    reach(wlynIng);
    ASSERT_EQ(enter(), 0);
    for (int fight = 0; fight < 3; ++fight) {
        ASSERT_EQ(send(worldMapTipButtonType_gongji, ownBoss()), 0);
        for (int way = 0; way < 2; ++way) arrive();
    }
    EXPECT_GT(ownPoints().killBossScore, 0);
    EXPECT_EQ(unreadMarchNews()->points, ownPoints().killBossScore);
}

TEST_F(SeasonalBattleTest, PlacesObeyStageClassAndTroopLevelAndPayWhoHoldsThem) {
    constexpr int64_t fort = 902;
    ASSERT_EQ(enter(), 0);
    EXPECT_EQ(send(worldMapTipButtonType_zhanling, fort), battleErrors::placeClosed);
    reach(warAreaIng);
    client.command("cheat warClass 1");
    EXPECT_EQ(send(worldMapTipButtonType_zhanling, fort), seasonalErrors::notAllowed);
    client.command("cheat warClass admin");
    perform([&] {
        realm.of<WarTeam>(homeKingdom).lowestTroops = 13;
        return 0;
    });
    EXPECT_NE(send(worldMapTipButtonType_zhanling, fort), 0) << "nobody has such troops";
    EXPECT_EQ(planMarch(realm, realm.uid(), {.purpose = worldMapTipButtonType_zhanling, .goal = standing(fort)->id}).vanishes,
              seasonalBattle(realm).stageEnds);
    perform([&] {
        realm.of<WarTeam>(homeKingdom).lowestTroops = 1;
        return 0;
    });
    ASSERT_EQ(send(worldMapTipButtonType_zhanling, fort), 0);
    arrive();
    EXPECT_EQ(standing(fort)->holder, player);
    const auto takings = war.getTakings(fort);
    ASSERT_FALSE(takings.empty());
    EXPECT_EQ(takings.front().lord.uid, player) << "the latest first";
    EXPECT_EQ(ownPoints().occupyScore, 1500);
    client.command("clock 120");
    EXPECT_EQ(ownPoints().occupyScore, 1500 + 2 * 300);

    perform([&] {
        realm.kingdom<SeasonalBattle>().posts[fort].scores[*war.getSelfCamp()].points = 1'000'000;
        return 0;
    });
    client.command("clock " + std::to_string(war.getMarshalTime()));
    EXPECT_EQ(seasonalBattle(realm).posts.at(fort).owner, *war.getSelfCamp());
    std::map<int64_t, CommandPost> posts;
    VeskDAddMessage<MESSAGE_ATLANTISWAR_FORTCMDPOSTDATA>(engine::ownerKey("test"), [&](auto& answer) { posts = answer.rspdata; });
    war.reqFortCmdPostData();
    client.frames(2);
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
    ASSERT_EQ(posts.size(), 3);
    EXPECT_EQ(posts.at(fort).cmdPostOwner.value().kid, homeKingdom);
    for (const auto& camp : posts.at(fort).campScore) EXPECT_EQ(camp.kingdom.kid, war.getCampKid(camp.camp));
    const auto judge = [&] { return perform([&] { return useJudge(realm, player); }); };
    const auto charges = [&] {
        const auto boosts = war.getPlayerBuffList();
        const auto held = std::ranges::find(boosts, ATLANTIS_WAR_JUDGE, &AtlantisBoost::effect);
        return held == boosts.end() ? -1 : held->value;
    };
    ASSERT_GT(charges(), 0);
    const auto skills = war.getPlayerBuffList();
    const AtlantisBoost& verdict = *std::ranges::find(skills, ATLANTIS_WAR_JUDGE, &AtlantisBoost::effect);
    EXPECT_EQ(verdict.endTime - realm.now(), war.getMarshalTime()) << "he sees it recover until the next one";
    EXPECT_EQ(verdict.endTime - verdict.beginTime, 1200);
    while (charges() > 0) ASSERT_EQ(judge(), 0);
    EXPECT_GT(effectOf(realm, player, ATLANTIS_WAR_PALACE_TROOP_ATTACK_BOOST), 0);
    EXPECT_EQ(judge(), battleErrors::noCharge);
}

TEST_F(SeasonalBattleTest, NobodyFightsOrEarnsPointsOnceItIsCalledOver) {
    ASSERT_EQ(enter(), 0);
    reach(warAreaIng);
    client.command("habits all");
    client.command("clock 60");
    const auto order = [&] {  // whoever is there by now
        return MarchOrder{.purpose = worldMapTipButtonType_gongji, .goal = cityObjectOf(realm, comrade(true)).id};
    };
    const auto attack = [&] { return perform([&] { return sendBestTroops(realm, player, order(), 0.1); }); };
    EXPECT_EQ(planMarch(realm, player, order()).vanishes, seasonalBattle(realm).stageEnds) << "he is asked before he comes too late";
    ASSERT_EQ(attack(), 0);
    const auto speedUp = [&] {
        const MarchRecord& march = *marchesOf(realm, player).front();
        return checkMarchItem(realm, player, march, marchItemsFor(march, gItemType::MARCH_SPEED_UP).front());
    };
    EXPECT_EQ(speedUp(), 0);
    reach(battleEnd);
    EXPECT_EQ(attack(), battleErrors::over);
    EXPECT_NE(speedUp(), 0) << "it will be turned away";
    using namespace ATLANTIS_WAR_SKILL_TYPE;
    for (const auto& [skill, refusal] : {std::pair{BUFF, battleErrors::over},
                                         {QUEUE_IMMEDIATELY_ARRIVE, battleErrors::nothingToDo},
                                         {IMMEDIATELY_CURE_MAX_LV_ARMY, battleErrors::healsForNothing}})
        EXPECT_EQ(perform([&] { return applyWarSkill(realm, player, {.type = skill}); }), refusal) << skill;
    client.command("clock 60");  // all lists agree for a minute
    const std::vector<PointRank> atTheEnd = kingdomPoints(realm);
    arrive();
    client.command("clock 500");
    ASSERT_EQ(seasonalBattle(realm).stage, battleEnd);
    const std::vector<PointRank> later = kingdomPoints(realm);
    for (size_t i = 0; i < later.size(); ++i) {
        EXPECT_EQ(later[i].killPlayerScore, atTheEnd[i].killPlayerScore) << i;
        EXPECT_EQ(later[i].occupyScore, atTheEnd[i].occupyScore) << i;
    }
}

TEST_F(SeasonalBattleTest, AnAnchorHoldsNobodyOnceItIsCalledOver) {
    ASSERT_EQ(enter(), 0);
    reach(warAreaIng);
    client.command("clock 3540");
    const Uid foe = comrade(true);
    perform([&] { return grantSkill(realm, foe, RUINS_WAR_LOCK_PLAYER_MOVE_CITY), 0; });
    ASSERT_EQ(perform([&] { return useBossSkill(realm, foe, RUINS_WAR_LOCK_PLAYER_MOVE_CITY, player); }), 0);
    const auto leave = [&] { return perform([&] { return quitSeasonalBattle(realm, player); }); };
    EXPECT_EQ(leave(), battleErrors::boundHere);
    client.command("clock 60");
    EXPECT_EQ(leave(), 0);
}

TEST_F(SeasonalBattleTest, APlaceIsPaidFromTheMinuteOnInWhichItWasTakenAlsoUnseen) {
    constexpr int64_t fort = 902;
    client.command("cheat warClass 3");
    reach(warAreaIng);
    ASSERT_EQ(enter(), 0);
    client.command("clock 600");
    ASSERT_EQ(send(worldMapTipButtonType_zhanling, fort), 0);
    const int64_t way = marchesOf(realm, player).front()->ends - realm.now();
    perform([&] {
        realm.moveClock(3600);
        return 0;
    });
    realm.step();
    ASSERT_GT(way, 60);
    EXPECT_EQ(battleDeedsOf(realm, player).places, 1500 + (50 - way / 60) * 300);
}

TEST_F(SeasonalBattleTest, SkillsOfTheSlotsActAtOnceOrAreKept) {
    using namespace ATLANTIS_WAR_SKILL_TYPE;
    reach(wlynIng);
    ASSERT_EQ(enter(), 0);
    const auto use = [&](int64_t skill) {
        client.command("cheat warSkill 1 " + std::to_string(skill));
        return perform([&] { return useWarSkill(realm, player, 1); });
    };
    constexpr int64_t attackForAll = 101, arrivesAtOnce = 104, heals = 113, soldiers = 118;
    for (const int64_t skill : {arrivesAtOnce, heals}) EXPECT_EQ(use(skill), battleErrors::nothingToDo) << skill;
    const int64_t before = battle::countOf(troopsOf(realm, player));
    EXPECT_EQ(use(soldiers), 0);
    EXPECT_EQ(battle::countOf(troopsOf(realm, player)), before + 2000);
    client.command("clock 60");
    EXPECT_EQ(use(attackForAll), 0);
    EXPECT_GE(effectOf(realm, comrade(false), TROOP_ATTACK_BOOST), 100) << "his comrades have it too";
    ASSERT_EQ(send(worldMapTipButtonType_gongji, ownBoss()), 0);
    EXPECT_EQ(use(arrivesAtOnce), 0);
    EXPECT_GT(ownPoints().killBossScore, 0);
}

TEST_F(SeasonalBattleTest, GoesOnWithoutHimAndIsToldWhenHeIsBack) {
    ASSERT_EQ(enter(), 0);
    perform([&] {
        realm.moveClock(5 * 3600);
        return 0;
    });
    realm.step();  // alone: the client would show the result at once, and be done with it
    EXPECT_FALSE(seasonalBattle(realm).isRunning());
    EXPECT_EQ(cityPlaceOf(realm, player).mapId, homeKingdom);
    ASSERT_TRUE(war.getBattleResult());
    EXPECT_TRUE(war.getBattleResult()->personalData);
    int kills = 0;
    for (const auto& camp : seasonalBattle(realm).camps) kills += camp.kills.contains(dragon) ? camp.kills.at(dragon) : 0;
    EXPECT_GT(kills, 0) << "bosses fell unseen";
}

TEST_F(SeasonalBattleTest, CampsKillBossesAsTheyHurtThemSeenOrUnseen) {
    constexpr int64_t untilItSinks = 20 * 60;
    for (const int64_t step : {int64_t{60}, untilItSinks}) {
        client.command("cheat season closed");
        client.command("cheat season battle");
        for (int64_t passed = 0; passed < untilItSinks; passed += step) client.command("clock " + std::to_string(step));
        ASSERT_EQ(war.getWarStage().stage, sdReady);
        for (const auto& [boss, fight] : war.getBossResult(dragon)) {
            int ofWinner = 0, ofLoser = 0;
            for (const auto& [camp, result] : fight) (result.isWinCamp ? ofWinner : ofLoser) = result.killBossCount;
            EXPECT_GE(ofWinner, ofLoser) << boss << " by steps of " << step;
            EXPECT_GT(ofLoser, 0) << boss << " by steps of " << step;
        }
    }
}

TEST_F(SeasonalBattleTest, AsManyBossesFallAsTheirLivesWereTaken) {
    for (const auto& [kind, stage] : {std::pair(dragon, sdReady), {int(gBossType::atlantisWarSd), warAreaReady}}) {
        reach(stage - 1);
        client.command("clock " + std::to_string(15 * 60));
        ASSERT_EQ(war.getWarStage().stage, stage);
        for (const auto& [boss, fight] : war.getBossResult(kind)) {
            int64_t fallen = 0, damage = 0;
            for (const auto& [camp, result] : fight) fallen += result.killBossCount, damage += result.killBossFc;
            EXPECT_EQ(fallen, damage / lifeOfSeasonalBoss(kind)) << boss;
        }
    }
}

TEST_F(SeasonalBattleTest, EachBossFallsToTheCampThatHasTakenALifeOfIt) {
    reach(wlynIng);
    const AtlantisBuild& boss = *atlantisMap::findBuild(ownBoss());
    const int64_t life = lifeOfSeasonalBoss(dragon);
    const int own = *war.getSelfCamp(), other = int(boss.camp[0] == own ? boss.camp[1] : boss.camp[0]);
    const Uid foe = fightersOf(realm, other).front();
    perform([&] {
        changeBattleDeeds(realm, player).damage[dragon] = 3 * life;
        changeBattleDeeds(realm, foe).damage[dragon] = life;
        woundBoss(realm, boss, {{own, 3 * life}, {other, life}});
        return 0;
    });
    EXPECT_EQ(war.getBossResult(dragon).at(boss.id).at(own).killBossCount, 3);
    EXPECT_EQ(war.getBossResult(dragon).at(boss.id).at(other).killBossCount, 1);
}

TEST_F(SeasonalBattleTest, WhoIsHeldBackLaterKeepsWhatHeHasEarned) {
    client.command("cheat warClass admin");
    reach(sdReady);
    const Uid lord = playerPoints(realm, player, {}).rankList.front().uid;
    const int64_t kid = kingdomOf(realm, lord);
    const auto points = [&] { return battleScoreOf(realm, lord).total(); };
    const int64_t earned = points();
    ASSERT_GT(earned, 0);
    perform([&] {
        realm.of<WarTeam>(kid).heldBack[lord] = realm.now();
        return 0;
    });
    client.command("clock 120");
    EXPECT_EQ(points(), earned);
    reach(battleEnd + 1);
    perform([&] {
        realm.of<WarTeam>(kid).heldBack.clear();
        return 0;
    });
    EXPECT_EQ(points(), earned) << "the last battle stays as it was";

    for (const int64_t heldBackFrom : {60, 0}) {
        realm.kingdom<SeasonalBattle>().out[lord] = heldBackFrom;
        EXPECT_EQ(std::ranges::count(fightersOf(realm), lord), heldBackFrom > 0) << "who never came is no fighter";
    }
}

TEST_F(SeasonalBattleTest, TheEndOfOneBattleIsNotToldAsThatOfTheNext) {
    ASSERT_EQ(enter(), 0);
    perform([&] { return grantSkill(realm, player, ATLANTIS_WAR_JUDGE), 0; });
    reach(battleEnd + 1);
    const auto ended = war.getBattleResult();
    ASSERT_TRUE(ended);
    EXPECT_TRUE(war.getPlayerBuffList().empty() && war.getAtlentisWarData().empty());
    client.command("clock 60");
    client.command("cheat season closed");
    client.command("cheat season battle");
    reach(battleEnd + 1);
    const auto waiting = war.getBattleResult();  // none if the client has shown it meanwhile
    EXPECT_EQ(waiting.value_or(*ended).campRank.front().killPlayerScore, ended->campRank.front().killPlayerScore)
        << "he missed the later one";
}

TEST_F(SeasonalBattleTest, ALeaderCallsHisCampToATile) {
    const auto call = [&](Tile tile) { return perform([&] { return callCamp(realm, player, tile, seasonalBattleMap); }); };
    EXPECT_EQ(call({200, 200}), seasonalErrors::notOnBattlefield);
    client.tap("Button_map");
    ASSERT_EQ(enter(), 0);
    EXPECT_EQ(call({200, 200}), seasonalErrors::notAllowed);
    client.command("cheat warClass manager");
    EXPECT_EQ(call({400, 200}), gErrDef::Err_ILLEGAL_PARAMS);
    client.wait(2);
    EXPECT_EQ(call({200, 200}), 0);
    client.frames(2);
    EXPECT_TRUE(client.sees("key:map_text_called"));
    EXPECT_EQ(call({201, 200}), battleErrors::calledLately);
    client.command("clock 30");
    EXPECT_EQ(call({201, 200}), 0);
}

TEST_F(SeasonalBattleTest, WhoIsHeldBackOnTheBattlefieldGoesHome) {
    ASSERT_EQ(enter(), 0);
    EXPECT_TRUE(isInAtlantis());
    client.command("cheat warClass 0");
    EXPECT_FALSE(isInAtlantis());
}
