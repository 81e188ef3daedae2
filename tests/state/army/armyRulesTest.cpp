#include <gtest/gtest.h>

#include <cmath>

#include "app/testClient.h"
#include "base/constants/armyDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/prices.h"
#include "base/records/scenes.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/army/braveStatue/statueWork.h"
#include "state/items/backpackCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/queues/queueCtrl.h"

namespace {
struct ArmyRules : testing::Test {
    ArmyRules() {
        VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(engine::ownerKey("test"), [this](auto& refusal) { refused.push_back(refusal.err); });
    }
    ~ArmyRules() override { VeskDRemoveMessageByTarget(engine::ownerKey("test")); }

    void cheat(const std::string& words) {
        client.command("cheat " + words);
        client.frames(2);
    }
    void lateGame() {
        cheat("city 130 60");
        cheat("college");
        for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON}) client.realm().give(id, 50'000'000);
    }
    /// What a request was refused with.
    ErrCode answerTo(const engine::Fn<>& request) {
        refused.clear();
        request();
        client.frames(3);
        return refused.empty() ? gErrDef::Err_None : refused.front();
    }
    static int64_t inCity(ItemId id) { return army().getArmyCount(id, ARMY_OPTYPE::NORMAL_ARMY); }
    static armyCtrl& army() { return VeskDGetCtrl<armyCtrl>(); }
    static armorSystemCtrl& armour() { return VeskDGetCtrl<armorSystemCtrl>(); }

    TestClient client;
    std::vector<ErrCode> refused;
};
}  // namespace

TEST_F(ArmyRules, SoldiersArePromotedToTheBestOfTheirArmyTypeAndNeverIntoAWarframe) {
    cheat("city 20");
    const auto levels = armyLogic::getCanTrainList(BUILDID::CHARIOT_PLANT);
    const int best = levels.highest;
    ASSERT_GT(best, 2);
    for (int level = 0; level < best; ++level) {
        const auto target = armyLogic::promotionOf(levels.list[size_t(level)].armyid);
        const int expected = (best - level) % 2 == 0 ? best : best - 1;
        if (expected == level) EXPECT_FALSE(target) << level;
        else EXPECT_EQ(target, levels.list[size_t(expected)].armyid) << level;
    }
    lateGame();
    cheat("warframes 5");
    EXPECT_EQ(armyLogic::promotionOf(411), std::nullopt);
    EXPECT_EQ(armyLogic::promotionOf(410), 412);
}

TEST_F(ArmyRules, AFewSoldiersEatWhatTheirScreenSays) {
    client.realm()->player<Army>().healthy = {{401, 3}};
    client.realm().give(gIDDef::FOOD, 100'000);
    client.command("clock 86400");
    const int64_t before = ownCount(gIDDef::FOOD);
    client.command("clock 86400");
    const double eaten = 24 * army().getTotalArmyCostFood();
    ASSERT_GT(eaten, 1);
    EXPECT_NEAR(double(before - ownCount(gIDDef::FOOD)), eaten, 1);
}

/// A camp shows whole seconds, rounded down, and their price.
TEST_F(ArmyRules, TrainingAtOnceCostsWhatTheCampShows) {
    lateGame();
    const double each = armyLogic::getTrainResCast(BUILDID::CHARIOT_PLANT, 401)._costTime;
    for (int64_t count = 1; count <= 30; ++count) {
        const int64_t gold = client.realm().count(gIDDef::GOLD);
        EXPECT_EQ(answerTo([&] { army().trainArmyReq(BUILDID::CHARIOT_PLANT, 401, count, OPERATE_MODE::IMMEDIATELY); }), gErrDef::Err_None);
        EXPECT_EQ(gold - client.realm().count(gIDDef::GOLD),
                  serviceFunctions::timeConvertToGold(std::floor(double(count) * each), serviceFunctions::GoldWork::Army))
            << count;
    }
}

/// Who is being promoted is still worth what he was.
TEST_F(ArmyRules, PowerOnlyRisesWithAPromotion) {
    lateGame();
    cheat("troops 410 100");
    const auto power = [] { return powerOf(Realm::seen(), Realm::seen().uid()); };
    const int64_t before = power();
    EXPECT_EQ(answerTo([] { army().promoteArmyReq(410, 100, OPERATE_MODE::GOLD_REPLACE); }), gErrDef::Err_None);
    EXPECT_EQ(inCity(410), 0);
    EXPECT_EQ(power(), before);
    VeskDGetCtrl<queueCtrl>().cancelQueueReq(gQueueTypeDef::prompt_army);
    client.frames(3);
    EXPECT_EQ(power(), before);
}

TEST_F(ArmyRules, ABoostIsSpentOnlyByWhatTheCampCouldNotHoldWithoutIt) {
    lateGame();
    const auto room = [] { return armyLogic::getMaxTrainCount(BUILDID::CHARIOT_PLANT); };
    const auto train = [&](int64_t count) {
        return answerTo([=] { army().trainArmyReq(BUILDID::CHARIOT_PLANT, 401, count, OPERATE_MODE::IMMEDIATELY); });
    };
    const int64_t base = room().base;
    EXPECT_EQ(room().total, base);
    EXPECT_EQ(train(base + 1), gErrDef::Err_ILLEGAL_PARAMS);

    client.realm().give(406201, 1);
    VeskDGetCtrl<backpackCtrl>().reqUseItem(406201, 1);
    client.frames(2);
    const int64_t boosts = army().getSingleAddInfo()->itemCount;
    ASSERT_GT(boosts, 0);
    EXPECT_EQ(room().total, base + army().getSingleAddInfo()->addCount);
    EXPECT_EQ(armyLogic::getMaxTrainCount(BUILDID::ELITE_PALACE).add, 0);
    EXPECT_EQ(train(base), gErrDef::Err_None);
    EXPECT_EQ(army().getSingleAddInfo()->itemCount, boosts);
    EXPECT_EQ(train(base + 1), gErrDef::Err_None);
    EXPECT_EQ(army().getSingleAddInfo()->itemCount, boosts - 1);
}

TEST_F(ArmyRules, OnlySoldiersTwoLevelsBelowTheBestAndTrapsAreDismissed) {
    cheat("city 20");
    const auto levels = armyLogic::getCanTrainList(BUILDID::STABLES);
    for (int below = 0; below < 4; ++below) {
        const ItemId id = levels.list[size_t(levels.highest - below)].armyid;
        cheat("troops " + std::to_string(id) + " 10");
        const ErrCode expected = below < 2 ? gErrDef::Err_PRECOND_NOT_REACH : gErrDef::Err_None;
        EXPECT_EQ(answerTo([=] { army().fireArmyReq(id, 4, ARMY_OPTYPE::NORMAL_ARMY); }), expected) << below;
        EXPECT_EQ(inCity(id), expected ? 10 : 6);
    }
    cheat("troops 801 10");
    EXPECT_EQ(answerTo([] { army().fireArmyReq(801, 10, ARMY_OPTYPE::NORMAL_ARMY); }), gErrDef::Err_None);
}

TEST_F(ArmyRules, OnABattlefieldSoldiersStayAsTheyAre) {
    lateGame();
    cheat("warframes 5");
    for (const char* soldiers : {"401 10", "412 10", "801 10"}) cheat("troops " + std::string(soldiers));
    EXPECT_EQ(answerTo([] { army().trainArmyReq(BUILDID::STABLES, 501, 10, OPERATE_MODE::NORMAL); }), gErrDef::Err_None);
    cheat("mapMode pyramid");
    const engine::Fn<> requests[] = {
        [] { army().trainArmyReq(BUILDID::CHARIOT_PLANT, 401, 10, OPERATE_MODE::NORMAL); },
        [] { army().promoteArmyReq(401, 10, OPERATE_MODE::IMMEDIATELY); },
        [] { army().fireArmyReq(401, 10, ARMY_OPTYPE::NORMAL_ARMY); },
        [] { VeskDGetCtrl<queueCtrl>().speedUpQueueReq(gQueueTypeDef::stables_queue, SPEEDUP_TYPE::GOLD); },
        [] { armour().reqArmorSystemForging({.armorId = 10001, .num = 1, .mode = OPERATE_MODE::NORMAL}); },
        [] { armour().reqArmorSystemWearArmor({.num = 1, .armorId = 10001}); },
        [] { armour().reqOneKeyWearArmor(); },
    };
    for (const auto& request : requests) EXPECT_EQ(answerTo(request), gErrDef::Err_PRECOND_NOT_REACH) << &request - requests;
    EXPECT_EQ(answerTo([] { army().fireArmyReq(801, 10, ARMY_OPTYPE::NORMAL_ARMY); }), gErrDef::Err_None) << "traps aren't soldiers";
}

TEST_F(ArmyRules, EachWarframeTurnsOneHealthySoldierOfLevelTwelveIntoAnother) {
    lateGame();
    const auto wear = [&](int64_t count, int64_t armorId = 10001) {
        return answerTo([=] { armour().reqArmorSystemWearArmor({.num = count, .armorId = armorId}); });
    };
    cheat("warframes 30");
    cheat("technology 170046 0");
    cheat("troops 412 20");
    cheat("troops 413 0");
    EXPECT_EQ(wear(10), gErrDef::Err_PRECOND_NOT_REACH) << "unknown yet";
    cheat("technology 170046 1");
    EXPECT_EQ(wear(21), gErrDef::Err_ILLEGAL_PARAMS) << "too few soldiers";
    EXPECT_EQ(wear(15), gErrDef::Err_None);
    EXPECT_EQ((std::array{inCity(412), inCity(413), armour().getArmorNumByID(10001)}), (std::array<int64_t, 3>{5, 15, 15}));

    cheat("troops 412 50");
    EXPECT_EQ(wear(16), gErrDef::Err_ITEM_IS_NOT_ENOUGH);
    cheat("troops 512 7");
    cheat("troops 612 0");
    cheat("troops 712 0");
    EXPECT_EQ(answerTo([] { armour().reqOneKeyWearArmor(); }), gErrDef::Err_None);
    EXPECT_EQ((std::array{inCity(412), inCity(413), inCity(512), armour().getArmorNumByID(10002)}),
              (std::array<int64_t, 4>{35, 30, 0, 23}));
    EXPECT_EQ(answerTo([] { armour().reqOneKeyWearArmor(); }), gErrDef::Err_ITEM_IS_NOT_ENOUGH) << "none fits any more";
}

TEST_F(ArmyRules, TheStatueForgesOneKindAtATime) {
    lateGame();
    cheat("warframes 0");
    const auto forge = [&](int64_t armorId) {
        return answerTo([=] { armour().reqArmorSystemForging({.armorId = armorId, .num = 10, .mode = OPERATE_MODE::NORMAL}); });
    };
    ASSERT_EQ(forge(10001), gErrDef::Err_None);
    ASSERT_NE(statueWorkOf(Realm::running()), nullptr);
    EXPECT_EQ(forge(10002), gErrDef::Err_QUEUE_BUSY);

    client.realm()->moveClock(VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::armor_forging)->remaining());
    client.frames(2);
    EXPECT_EQ(statueWorkOf(Realm::running()), nullptr);
    EXPECT_EQ(armour().getArmorNumByID(10001), 10);
}

TEST_F(ArmyRules, ExchangesAreLimitedUntilMonday) {
    constexpr int64_t line = 5;  // 1 for 9, five times a week
    const auto* offer = armorSystemRead::exchange(line);
    ASSERT_NE(offer, nullptr);
    client.realm().give(offer->exchangeItem.id, offer->exchangeItem.count * 7);
    const auto exchange = [&](int64_t count) { return answerTo([=] { armour().reqArmorExchange({line, count}); }); };
    EXPECT_EQ(exchange(offer->limitNum + 1), gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT);
    EXPECT_EQ(exchange(offer->limitNum), gErrDef::Err_None);
    EXPECT_EQ(exchange(1), gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT);
    client.realm()->moveClock(7 * 86400);
    EXPECT_EQ(armour().getCurExchangeNum(line), 0);
    EXPECT_EQ(exchange(3), gErrDef::Err_ITEM_IS_NOT_ENOUGH) << "there are items for two";
    EXPECT_EQ(exchange(2), gErrDef::Err_None);
}
