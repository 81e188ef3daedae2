#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefineTask.h"
#include "base/records/scenes.h"
#include "screens/daily/login/dailyLoginView.h"
#include "screens/daily/tasks/dailyAwardNode.h"
#include "state/daily/dailyLoginRead.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/daily/everydayTaskRead.h"
#include "state/daily/loginRewardCtrl.h"
#include "state/daily/timeRewardCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/queues/queueCtrl.h"

namespace {
/// Why the realm refuses what is sent; Err_None when it accepts.
ErrCode answerTo(TestClient& client, const std::function<void()>& send) {
    const auto err = std::make_shared<ErrCode>(gErrDef::Err_None);
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(engine::ownerKey("test"), [err](auto& refusal) { *err = refusal.err; });
    send();
    client.frames(2);
    return *err;
}
}  // namespace

TEST(DailyTasks, FillTheBarFromMarkToMark) {
    const std::vector<int64_t> goals{10, 20, 30, 40, 50, 60, 70, 80};
    const std::pair<int64_t, float> cases[] = {{0, 0}, {5, 2.15f}, {10, 4.3f}, {15, 10.829f}, {79, 94.394f}, {80, 100}, {500, 100}};
    for (const auto& [points, percent] : cases) EXPECT_NEAR(dailyAwardNode::percentOf(points, goals), percent, 0.001) << points;
}

TEST(DailyTasks, ReachEveryBoxFromCastleTenWithoutGoldOrAllies) {
    TestClient client;
    int64_t points = 0;
    for (const auto& task : everydayTaskRead::tasks())
        if (task.hidden <= 10 && task.deed != "spend" && task.deed != "allianceHelp" && task.deed != "reinforce")
            points += task.point * task.limitTime;
    EXPECT_GE(points, everydayTaskRead::boxes().back().goal);
}

TEST(DailyTasks, CountOnlyTheirOwnTroopsOnceTheyAreListed) {
    using namespace gEverydayTaskType;
    TestClient client;
    const auto train = [&](ItemId id) {
        client.realm()->perform("train", [=](Realm& realm) { return countDeed(realm, realm.uid(), gDeed::TRAIN, id, 25), ErrCode{}; });
    };
    const auto counts = [] {
        std::vector<int> all;
        for (const int type : {TRAIN_ARMY_INFANTRY, TRAIN_ARMY_CAVALRY, TRAIN_ARMY_ARCHER, TRAIN_ARMY_CHARISTS, BUILD_TRAP})
            all.push_back(VeskDGetCtrl<everydayTaskCtrl>().getEventInfoByTaskID(type).count);
        return all;
    };
    train(801);
    EXPECT_THAT(counts(), testing::Each(0));
    client.command("cheat city 10");
    train(401);
    EXPECT_THAT(counts(), testing::ElementsAre(1, 0, 0, 0, 0));
    for (const ItemId id : {501, 601, 701, 801}) train(id);
    EXPECT_THAT(counts(), testing::ElementsAre(1, 1, 1, 1, 2));
}

TEST(DailyTasks, AreCheckedByTheRealm) {
    using namespace gErrDef;
    using namespace gEverydayTaskType;
    TestClient client;
    auto& ctrl = VeskDGetCtrl<everydayTaskCtrl>();
    EXPECT_EQ(answerTo(client, [&] { ctrl.sendReceiveNormalMsg(1); }), Err_PRECOND_NOT_REACH);
    EXPECT_EQ(answerTo(client, [&] { ctrl.sendReceiveNormalMsg(9); }), Err_ILLEGAL_PARAMS);
    EXPECT_EQ(answerTo(client, [&] { ctrl.sendRefreshMsg(1); }), Err_PRECOND_NOT_REACH);
    EXPECT_EQ(answerTo(client, [&] { ctrl.sendUseFastPassMsg(COLLECT_FOOD); }), Err_ITEM_IS_NOT_ENOUGH);
    EXPECT_EQ(answerTo(client, [&] { ctrl.sendUseFastPassMsg(LOGIN_REWARD); }), Err_ILLEGAL_PARAMS);
    EXPECT_EQ(answerTo(client, [&] { ctrl.sendUseFastPassMsg(COLLECT_IRON); }), ERR_CASTLE_LV_NOT_ENOUGH);

    for (const char* type : {"1", "2", "6"}) client.command(std::string("cheat dailyTask ") + type);
    client.realm().give(gIDDef::GOLD, 1000);
    for (const ErrCode expected : {Err_None, ERR_AWARD_HAVE_GET}) {
        EXPECT_EQ(answerTo(client, [&] { ctrl.sendReceiveNormalMsg(1); }), expected);
        EXPECT_EQ(answerTo(client, [&] { ctrl.sendReceiveChestMsg(1, ctrl.getChestRewardByIndex(1)); }), expected);
    }
    client.command("clock 86400");
    EXPECT_EQ(answerTo(client, [&] { ctrl.sendReceiveNormalMsg(2); }), Err_PRECOND_NOT_REACH) << "yesterday's box has lapsed";
}

TEST(DailyTasks, PlayNoTurnForARefusedRefresh) {
    TestClient client;
    client.open("dailyAwardTreasureDetail");
    client.wait(0.5f);
    client.tap("Button_refresh");  // the chest is still locked
    client.wait(0.2f);
    EXPECT_EQ(play::find("Panel_item")->scale().x, 1);
    EXPECT_FALSE(client.sees("commonLoading"));
}

TEST(LoginCards, ShowTodayInTheMiddleButAtTheEnds) {
    for (const auto& [day, first] : {std::pair{1, 1}, {3, 1}, {4, 2}, {10, 8}, {28, 26}, {30, 26}})
        EXPECT_EQ(dailyLoginView::firstDayShown(day, 30), first) << day;
}

TEST(LoginCards, DealWholeDecksThroughACycleThatWaits) {
    TestClient client;
    auto& ctrl = VeskDGetCtrl<loginRewardCtrl>();
    std::vector<int> deck;
    EXPECT_EQ(ctrl.getRewardType(), 0);
    for (int day = 1; day <= 30; ++day) {
        const int location = (day - 1) % 5 + 1;
        ASSERT_EQ(ctrl.getCurDay(), day);
        EXPECT_EQ(std::ranges::count(ctrl.getCardList(), true, &LoginCard::get), location - 1);
        if (location > 1) {
            EXPECT_EQ(answerTo(client, [&] { ctrl.receiveReward(1); }), gErrDef::Err_ILLEGAL_PARAMS) << "it is turned already";
        }
        const ItemStack reward = ctrl.getReward(*dailyLoginRead::getLoginAwardByDay(day));
        const int64_t before = ownCount(reward.id);
        ASSERT_EQ(answerTo(client, [&] { ctrl.receiveReward(location); }), gErrDef::Err_None);
        deck.push_back(ctrl.getRecord(day).value_or(0));
        EXPECT_EQ(ownCount(reward.id) - before, reward.count * deck.back());
        EXPECT_EQ(answerTo(client, [&] { ctrl.receiveReward(5); }), gErrDef::ERR_AWARD_HAVE_GET);
        if (location == 5) {
            EXPECT_THAT(std::exchange(deck, {}), testing::UnorderedElementsAre(1, 1, 2, 3, 5));
        }
        client.command(day == 2 ? "clock 259200" : "clock 86400");
    }
    EXPECT_EQ(ctrl.getCurDay(), 1);
    EXPECT_EQ(ctrl.getRewardType(), 1) << "the second cycle";
    EXPECT_FALSE(ctrl.getRecord(1));
}

TEST(TimedReward, TakesLongerEachTimeAndBeginsAnewEachDay) {
    TestClient client;
    auto& ctrl = VeskDGetCtrl<timeRewardCtrl>();
    const auto minutes = [] { return VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::time_reward).value().totaltime / 60; };
    client.command("clock " + std::to_string(VeskDGetCtrl<everydayTaskCtrl>().getLeftTime() + 60));
    for (const int expected : {1, 3, 5, 10, 20, 30, 60, 60}) {
        const auto cargo = ctrl.getTimeRewardData().value();
        const int64_t before = ownCount(cargo.itemID);
        ASSERT_EQ(answerTo(client, [&] { ctrl.receiveReward(); }), gErrDef::Err_None);
        EXPECT_EQ(ownCount(cargo.itemID), before + cargo.num);
        EXPECT_EQ(minutes(), expected);
        EXPECT_EQ(answerTo(client, [&] { ctrl.receiveReward(); }), gErrDef::Err_PRECOND_NOT_REACH);
        client.command("clock 7200");
    }
}

TEST(ANewDay, IsToldOnceAfterAnAbsenceToo) {
    TestClient client;
    int told = 0;
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(engine::ownerKey("test"), [&](auto&) { ++told; });
    const auto pass = [&](int64_t seconds) {
        told = 0;
        client.command("clock " + std::to_string(seconds));
        client.frames(2);
        return told;
    };
    const int64_t untilMidnight = 86400 - client.realm()->now() % 86400;
    EXPECT_EQ(pass(untilMidnight - 10), 0);
    EXPECT_EQ(pass(20), 1);
    EXPECT_EQ(pass(5 * 86400), 1);
}
