#include <fmt/format.h>
#include <gtest/gtest.h>

#include <set>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/braveStatue/technologyLocalData.h"
#include "state/city/buildLogic.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/items/possessions.h"
#include "state/queues/queueCtrl.h"
#include "state/research/offerCtrls.h"
#include "state/research/researchRules.h"
#include "state/research/technologyCtrl.h"
#include "state/worldMap/marches/limits.h"
#include "ui/guide/mildGuideManager.h"

namespace {
struct ResearchRules : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    technologyCtrl& research = VeskDGetCtrl<technologyCtrl>();

    void cheat(const std::string& words) {
        client.command("cheat " + words);
        client.frames(2);
    }
    ErrCode begin(int64_t tid) {
        return realm.perform("begin", [&](Realm&) { return beginResearch(realm, tid, ResearchPay::MissingWithGold); });
    }
    ErrCode putInLine(int64_t tid) {
        return realm.perform("wait", [&](Realm&) { return putResearchInLine(realm, tid, ResearchPay::MissingWithGold); });
    }
    static std::array<int64_t, 3> purse() { return {ownCount(gIDDef::GOLD), ownCount(gIDDef::WOOD), ownCount(gIDDef::IRON)}; }
};
}  // namespace

TEST_F(ResearchRules, TheWaitingSlotIsCheckedPaidAndRefundedInFull) {
    cheat("city 16");
    cheat("technology 21002 9");
    client.realm().give(gIDDef::GOLD, 100'000);
    ASSERT_EQ(begin(21001), gErrDef::Err_None);
    EXPECT_EQ(putInLine(21002), gErrDef::Err_PRECOND_NOT_REACH) << "no privilege";
    cheat("privilege 4");
    EXPECT_EQ(putInLine(21003), gErrDef::Err_PRECOND_NOT_REACH) << "its prerequisite is missing";
    EXPECT_EQ(putInLine(21001), gErrDef::Err_QUEUE_BUSY) << "it runs";

    const auto before = purse();
    ASSERT_EQ(putInLine(21002), gErrDef::Err_None);
    EXPECT_LT(ownCount(gIDDef::GOLD), before[0]);
    EXPECT_EQ(putInLine(22001), gErrDef::Err_QUEUE_BUSY);
    EXPECT_EQ(realm.perform("now", [&](Realm&) { return researchAtOnce(realm, 21002); }), gErrDef::Err_QUEUE_BUSY) << "it is paid for";
    research.delWaitQueue(gQueueTypeDef::technology_upgrade_queue);
    client.frames(2);
    EXPECT_EQ(purse(), before);
}

TEST_F(ResearchRules, WhatWaitsBeginsWhenTheRunningResearchEndsThoughHeIsAway) {
    cheat("city 16");
    cheat("privilege 4");
    cheat("technology 21001 9");
    cheat("technology 21002 9");
    client.realm().give(gIDDef::GOLD, 100'000);
    ASSERT_EQ(begin(21001), gErrDef::Err_None);
    ASSERT_EQ(putInLine(21002), gErrDef::Err_None);

    const auto running = [] { return VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::technology_upgrade_queue).value(); };
    constexpr int64_t late = 1000;
    realm.moveClock(running().remaining() + late);
    client.frames(2);
    EXPECT_EQ(running().data.technologyID, 21002);
    EXPECT_EQ(running().remaining(), running().totaltime - late);
}

TEST_F(ResearchRules, HalfOfWhatWasPaidInLineComesBackThoughTheOfferEndedBeforeItBegan) {
    cheat("city 16");
    cheat("privilege 4");
    for (const ItemId id : {gIDDef::GOLD, gIDDef::WOOD, gIDDef::FOOD, gIDDef::IRON, gIDDef::MITHRIL}) client.realm().give(id, 50'000'000);
    ASSERT_EQ(begin(21001), gErrDef::Err_None);
    cheat("technology 21002 9");
    cheat("blessing 2");
    const int64_t before = ownCount(gIDDef::WOOD);
    ASSERT_EQ(putInLine(21002), gErrDef::Err_None);
    const int64_t left = ownCount(gIDDef::WOOD);
    ASSERT_LT(left, before);
    cheat("blessing 0");
    auto& queues = VeskDGetCtrl<queueCtrl>();
    realm.moveClock(queues.queryQueue(gQueueTypeDef::technology_upgrade_queue)->remaining() + 1);
    client.frames(2);
    ASSERT_EQ(queues.queryQueue(gQueueTypeDef::technology_upgrade_queue)->data.technologyID, 21002);
    queues.cancelQueueReq(gQueueTypeDef::technology_upgrade_queue);
    client.frames(2);
    EXPECT_EQ(ownCount(gIDDef::WOOD), left + (before - left) / 2);
}

TEST_F(ResearchRules, ATechnologyChangesTheRuleThatItNames) {
    cheat("city 16");
    const std::pair<int64_t, double (*)()> rules[] = {
        {23004, [] { return double(armyLogic::getTotalTrapCapacity().total); }},
        {23005, [] { return 1 / armyLogic::getTrainResCast(BUILDID::FORTRESS, 803)._costTime; }},
        {23006, [] { return armyLogic::getArmyShowADH(803).attack; }},
        {23007, [] { return double(armyLogic::getHostpitalMaxCapacity().total); }},
        {23008, [] { return double(embassyRoomOf(Realm::seen(), Realm::seen().uid())); }},
        {22004, [] { return double(armyLogic::getHostpitalMaxCapacity().total); }},
        {22006, [] { return 1 / VeskDGetCtrl<stuffWorkshopCtrl>().getDiscount(); }},
        {22002, [] { return 1. / double(researchTime(Realm::seen(), 100'000)); }},
        {22008, [] { return double(protectedStockOf(Realm::seen(), Realm::seen().uid())); }},
        {24002, [] { return armyLogic::getArmyShowADH(405).attack; }}};
    const double ofCavalry = armyLogic::getArmyShowADH(505).attack;
    for (const auto& [tid, measure] : rules) {
        const double before = measure();
        cheat("technology " + std::to_string(tid) + " 5");
        EXPECT_GT(measure(), before) << tid;
    }
    EXPECT_EQ(armyLogic::getArmyShowADH(505).attack, ofCavalry);
}

TEST_F(ResearchRules, TheBlessingTakesTurnsAmongItsKinds) {
    cheat("city 10");
    std::set<int> kinds;
    for (int day = 0; day < 28; ++day) {
        realm.moveClock(86400);
        client.frames(1);
        kinds.insert(VeskDGetCtrl<luckyBlessCtrl>().getLuckyData().curEffectType);
    }
    EXPECT_EQ(kinds, (std::set{0, 1, 2, 3, 4}));
}

TEST_F(ResearchRules, OnlyTheBlessingOfTrainingMakesSoldiersCheaper) {
    cheat("city 10");
    client.realm().give(gIDDef::GOLD, 10'000);
    const auto foodFor = [&](const std::string& blessing) {
        cheat("blessing " + blessing);
        const int64_t before = ownCount(gIDDef::FOOD);
        VeskDGetCtrl<armyCtrl>().trainArmyReq(BUILDID::CHARIOT_PLANT, 401, 20, OPERATE_MODE::IMMEDIATELY);
        client.frames(2);
        return before - ownCount(gIDDef::FOOD);
    };
    const int64_t full = foodFor("2");
    ASSERT_GT(full, 0);
    EXPECT_EQ(foodFor("3"), full * 9 / 10);
}

TEST_F(ResearchRules, TheBlessingLowersWhatThriftHasLeft) {
    constexpr int64_t thrift = 22010;
    cheat("city 16");
    const auto due = [&] { return billFor(realm, *technologyltCtrl::level(21001, 10)).lines.front().due; };
    const auto full = double(due());
    cheat("technology " + std::to_string(thrift) + " 10");
    EXPECT_NEAR(double(due()), full * 0.85, 1);
    cheat("blessing 2");
    EXPECT_NEAR(double(due()), full * 0.85 * 0.9, 1);
}

TEST_F(ResearchRules, GoldBuysBadgesButNeverAmber) {
    cheat("city 130 60");
    cheat("college");
    cheat("technology 173007 0");
    cheat("technology 170001 4");
    client.realm().give(gIDDef::GOLD, 1'000'000'000);
    EXPECT_EQ(begin(173007), gErrDef::Err_ITEM_IS_NOT_ENOUGH);

    const auto leftToday = [] { return VeskDGetCtrl<badgeExchangeCtrl>().getLeftCanBuyNum(gBadgeExchangeType::COMMON_BADGE_TYPE); };
    client.realm().give(gBadgeItemID::COMMON_BADGE_ID, 2);  // of 5
    const int64_t left = leftToday(), gold = ownCount(gIDDef::GOLD), shown = research.getTechnologyDetails(170001, 4).cost;
    ASSERT_EQ(realm.perform("now", [&](Realm&) { return researchAtOnce(realm, 170001); }), gErrDef::Err_None);
    EXPECT_EQ(leftToday(), left - 3);
    EXPECT_EQ(ownCount(gBadgeItemID::COMMON_BADGE_ID), 0);
    EXPECT_EQ(ownCount(gIDDef::GOLD), gold - shown);

    exchangeBadges(realm, realm.uid(), {gBadgeItemID::COMMON_BADGE_ID, leftToday()});
    EXPECT_EQ(begin(170001), gErrDef::Err_ITEM_IS_NOT_ENOUGH) << "the day's limit is reached";
}

TEST_F(ResearchRules, TheWorkshopAllowsThreeSpeedUpsADayAndNoneFree) {
    cheat("city 10");
    client.realm().give(gIDDef::GOLD, 10'000);
    auto& workshop = VeskDGetCtrl<stuffWorkshopCtrl>();
    constexpr ItemId leather = 200101;
    const auto refineAndSpeedUp = [&](int kind) {
        workshop.sendRefinery(leather);
        VeskDGetCtrl<queueCtrl>().speedUpQueueReq(gQueueTypeDef::stuff_workshop, kind);
        workshop.sendGetStuff();
        client.frames(2);
    };
    for (int time = 0; time < 4; ++time) refineAndSpeedUp(SPEEDUP_TYPE::GOLD);
    EXPECT_EQ(ownCount(leather), 3);
    realm.moveClock(VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::stuff_workshop)->remaining() - 30);
    refineAndSpeedUp(SPEEDUP_TYPE::FREE);
    EXPECT_EQ(ownCount(leather), 3);
}

TEST_F(ResearchRules, TheGuideFindsTheWorkshopAndTheWarResearch) {
    cheat("city 45");
    cheat("chapters");
    cheat("tutorials");
    client.wait(3);
    client.command("back");
    for (const auto& [task, panel] : {std::pair{20, "materialFactoryView"}, {28, "warTechView"}}) {
        ASSERT_TRUE(mildGuideManager::starMildByNewPlayerQuestID(task));
        client.command(std::string("until ") + panel + " tap hand");
        client.command("back");
    }
}

TEST_F(ResearchRules, TellWhatALevelBringsAndNeeds) {
    cheat("city 16");
    cheat("blessing 2");  // a tenth less
    client.realm().give(gIDDef::FOOD, 7400 - ownCount(gIDDef::FOOD));
    client.realm().give(gIDDef::WOOD, 6660 - ownCount(gIDDef::WOOD));
    const auto told = [&](int64_t tid, int level) {
        const TechnologyDetails details = research.getTechnologyDetails(tid, level);
        std::string all = fmt::format("{}, then {}; {} s or {} gold", details.currentLevelEffect, details.nextLevelEffect,
                                      details.technologyTime, details.cost);
        const auto word = [](bool isMet) { return isMet ? "" : " missing"; };
        for (const auto* goods : {&details.resources, &details.wartool})
            for (const auto& each : *goods)
                all += fmt::format("; {} of {}{}{}", each.consumeResource, each.rid, word(each.isContentmented),
                                   word(each.isLuckyContentmented));
        for (const auto* needs : {&details.build, &details.starbuild})
            for (const auto& need : *needs) all += fmt::format("; {} at {}{}", need.bid, need.consumeLevel, word(need.isContentmented));
        for (const auto& need : details.tech) all += fmt::format("; {} at {}{}", need.tid, need.consumeLevel, word(need.isContentmented));
        return all;
    };
    const std::tuple<int64_t, int, std::string_view> cases[] = {
        {21001, 5, "+10%, then +12%; 1650 s or 57 gold; 7400 of 1002; 7400 of 1003 missing; 113 at 7"},
        {21001, 10, "+20%, then +20%; 0 s or 0 gold"},
        {22010, 1, "+1.5%, then +3%; 3360 s or 184 gold; 15000 of 1002 missing missing; 15000 of 1003 missing missing; 113 at 8"},
        {21003, 0, "+0%, then +3%; 85 s or 0 gold; 480 of 1002; 480 of 1003; 113 at 2; 21001 at 3 missing"},
        {170046, 0, "+0%, then +5%; 86400 s or 3343 gold; 304 at 57 missing"},
        {170001, 3,
         "+6%, then +8%; 239400 s or 35212 gold; 2800000 of 1002 missing missing; 2800000 of 1003 missing missing; 550000 of 1004 missing "
         "missing; 110000 of 1005 missing missing; 4 of 301101 missing missing; 301 at 35 missing"}};
    for (const auto& [tid, level, text] : cases) EXPECT_EQ(told(tid, level), text);
}

TEST_F(ResearchRules, WhatIsClosedOpensWithWhatItNeeds) {
    cheat("city 5");
    EXPECT_EQ(research.getRecommendTech().size(), 2u);
    EXPECT_TRUE(research.getTechnoDataByID(21001)->isOpened);
    for (const auto& [level, isOpened] : {std::pair{"2", false}, {"3", true}}) {
        cheat(std::string("technology 21001 ") + level);
        EXPECT_EQ(research.getTechnoDataByID(21003)->isOpened, isOpened) << level;
    }
}

TEST_F(ResearchRules, TheFirstRecommendationLeadsToTheNextMarch) {
    cheat("city 10");
    int studies = 0;
    for (; buildLogic::getExpQueueCount().total == 1 && studies < 100; ++studies) {
        const auto [technology, level] = research.getRecommendTech().front();
        cheat(fmt::format("technology {} {}", technology, level + 1));
    }
    EXPECT_EQ(studies, 31);
}

TEST_F(ResearchRules, ACraftOpensWithTheStatuesStars) {
    cheat("city 100 56");
    const auto told = [&](int64_t tid) {
        const auto craft = technologyLocalData::processOf(tid);
        return fmt::format("{}{} for {}", craft.isUnlock ? "open" : "closed", craft.isStudying ? " studied" : "", craft.lv);
    };
    EXPECT_EQ(technologyLocalData::reachableQualities().size(), 13u);
    cheat("building 304 1 9");
    EXPECT_EQ(told(180201), "open for 9");
    EXPECT_EQ(told(180301), "closed for 17");
    ASSERT_EQ(begin(180201), gErrDef::Err_None);
    EXPECT_EQ(told(180201), "open studied for 9");
    EXPECT_EQ(told(180202), "closed for 11");
}
