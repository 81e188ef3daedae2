#include "state/alliance/activeness/activeness.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "state/alliance/activeness/activePoints.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "ui/guide/mildGuideManager.h"

namespace {
using gErrDef::Err_None;

struct Activeness : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();

    Activeness() {
        client.command("cheat city 10");
        client.command("cheat alliance OAS 5");
        client.command("give 1001 10000");
    }
    int64_t aid() const { return allianceIdOf(realm, player); }
    ErrCode perform(ErrCode (*rule)(Realm&, Uid, int), int index) {
        return realm.perform("test", [&](Realm& realm) { return rule(realm, player, index); });
    }
    int publish(int task) {
        client.command("cheat activeTasks " + std::to_string(task));
        return activeBoardOf(realm, aid()).published.back().index;
    }
    void deed(Deed deed, int64_t about, int64_t count) {
        realm.perform("test", [&](Realm& realm) { return countDeed(realm, player, deed, about, count), 0; });
    }
    int64_t done(int index) const { return std::as_const(realm).read<ActiveMember>(player).today.at(realm.now()).accepted.at(index).done; }
};
}  // namespace

TEST_F(Activeness, ATaskIsDoneByDeedsAndPaysOnce) {
    constexpr int collectFood = 1, collectWood = 2;
    const int food = publish(collectFood), wood = publish(collectWood);
    ASSERT_EQ(perform(acceptActiveTask, food), Err_None);
    EXPECT_EQ(perform(acceptActiveTask, wood), allianceErrors::activeBusy);
    EXPECT_EQ(perform(claimActiveTask, food), gErrDef::Err_PRECOND_NOT_REACH);
    deed(gDeed::COLLECT, gIDDef::WOOD, 9000);
    EXPECT_EQ(done(food), 0);
    deed(gDeed::COLLECT, gIDDef::FOOD, 9000);
    EXPECT_EQ(done(food), allianceActiveltCtrl::task(collectFood).aim);

    const int64_t before = activePointsOf(realm, aid(), Period::Day);
    EXPECT_EQ(perform(claimActiveTask, food), Err_None);
    EXPECT_EQ(perform(claimActiveTask, food), Err_None);
    EXPECT_EQ(activePointsOf(realm, aid(), Period::Day), before + allianceActiveltCtrl::task(collectFood).points());
    EXPECT_EQ(perform(acceptActiveTask, wood), Err_None);
}

TEST_F(Activeness, FourTasksADayAreAcceptedAndEachOnce) {
    constexpr int collectFood = 1, most = 4;
    for (int time = 1; time <= most; ++time) {
        const int index = publish(collectFood);
        EXPECT_EQ(perform(acceptActiveTask, index), Err_None) << time;
        EXPECT_EQ(perform(acceptActiveTask, index), time < most ? allianceErrors::activeAccepted : allianceErrors::activeEnoughToday);
        client.command("cheat activeTask");
    }
    const int fifth = publish(collectFood);
    EXPECT_EQ(perform(acceptActiveTask, fifth), allianceErrors::activeEnoughToday);
    client.command("clock 86400");
    EXPECT_EQ(perform(acceptActiveTask, fifth), allianceErrors::taskIsGone);
    EXPECT_EQ(perform(acceptActiveTask, publish(collectFood)), Err_None);
}

TEST_F(Activeness, TwoTapsOnRefreshOrPublishCountAsOne) {
    const auto offer = activeBoardOf(realm, aid()).offers.front();
    const size_t published = activeBoardOf(realm, aid()).published.size();
    const int64_t gold = ownCount(gIDDef::GOLD);
    for (int tap = 0; tap < 2; ++tap) EXPECT_EQ(perform(refreshActiveTask, offer.index), Err_None);
    EXPECT_EQ(ownCount(gIDDef::GOLD), gold - allianceActiveltCtrl::getActiveGold(1));
    const auto better = activeBoardOf(realm, aid()).offers.front();
    EXPECT_NE(better.task, offer.task);
    EXPECT_GE(allianceActiveltCtrl::task(better.task).quality, allianceActiveltCtrl::task(offer.task).quality);
    EXPECT_EQ(perform(refreshActiveTask, activeBoardOf(realm, aid()).offers.back().index), Err_None);
    EXPECT_EQ(ownCount(gIDDef::GOLD), gold - 10 - 20);
    for (int tap = 0; tap < 2; ++tap) EXPECT_EQ(perform(publishActiveTask, better.index), Err_None);
    EXPECT_EQ(activeBoardOf(realm, aid()).published.size(), published + 1);

    client.command("clock 43200");
    while (!perform(publishActiveTask, activeBoardOf(realm, aid()).offers.front().index)) {
    }
    EXPECT_EQ(std::as_const(realm).read<ActiveBoard>(aid()).today.at(realm.now()).published.size(), ALLIANCE_ACTIVE_MAX_PUBLISH_NUM)
        << "nobody else finds room later";
    const int next = activeBoardOf(realm, aid()).offers.front().index;
    EXPECT_EQ(perform(publishActiveTask, next), allianceErrors::activeBoardFull);
    EXPECT_EQ(perform(refreshActiveTask, next), allianceErrors::activeBoardFull);
    client.command("cheat rank 4");
    EXPECT_EQ(perform(publishActiveTask, next), gErrDef::ERR_NO_PERMISSION);
    client.command("cheat post 2");
    EXPECT_EQ(perform(publishActiveTask, next), allianceErrors::activeBoardFull);
}

TEST_F(Activeness, BoxesAndLevelsArePaidWhenTheyAreReached) {
    const BoxesOfDay day = activeBoxesOf(realm, player);
    const int64_t goal = day.all.activeNums.at(size_t(day.open));
    client.command("cheat activePoints " + std::to_string(goal - activePointsOf(realm, aid(), Period::Day)));
    EXPECT_EQ(activeBoxesOf(realm, player).open, day.open + 1);

    const int64_t honour = ownCount(gIDDef::ALLIANCE_HONOR);
    const int level = activeLevelOf(realm, aid());
    const int64_t missing = allianceActiveltCtrl::getActiveLvPoint(level + 1) - activePointsOf(realm, aid(), Period::Ever);
    client.command("cheat activePoints " + std::to_string(missing));
    EXPECT_EQ(activeLevelOf(realm, aid()), level + 1);
    const int64_t paid = ownCount(gIDDef::ALLIANCE_HONOR);
    EXPECT_GT(paid, honour);
    client.command("cheat activePoints 1");
    EXPECT_EQ(ownCount(gIDDef::ALLIANCE_HONOR), paid);
}

TEST_F(Activeness, ADaysBoxesAreForWhoeverHasDoneATaskThatDay) {
    const auto [boxes, goals] = allianceActiveltCtrl::getActiveBoxesInfo(activeLevelOf(realm, aid()));
    ASSERT_GT(activePointsOf(realm, aid(), Period::Day), goals.front()) << "others have opened it before";
    const ItemStack gift = boxes.front().reward.front();
    const int64_t before = ownCount(gift.id);
    client.command("cheat activePoints 1");
    EXPECT_GE(ownCount(gift.id), before + gift.count);
}

TEST_F(Activeness, WhatADaysBoxesHeldStaysWhoeverLeavesAndHoweverHighItRises) {
    client.command("cheat activePoints 1");
    const BoxesOfDay before = activeBoxesOf(realm, player);
    ASSERT_GT(before.paid, 0);
    client.command("cheat members 1");
    const int level = activeLevelOf(realm, aid());
    client.command("cheat activePoints " + std::to_string(allianceActiveltCtrl::getActiveLvPoint(level + 1)));
    ASSERT_GT(activeLevelOf(realm, aid()), level);
    const BoxesOfDay after = activeBoxesOf(realm, player);
    EXPECT_EQ(after.all.activeNums, before.all.activeNums);
    EXPECT_GE(after.open, before.open);
    EXPECT_EQ(after.paid, after.open);
    client.command("clock 86400");
    EXPECT_NE(activeBoxesOf(realm, player).all.activeNums, before.all.activeNums);
}

TEST_F(Activeness, ABoxIsHisAlsoWhenItOpensAfterHeHasLeft) {
    client.command("cheat activePoints 1");
    const auto boxes = [&] { return std::as_const(realm).read<ActiveMember>(player).paidBoxes.value; };
    const int seen = boxes();
    for (const char* command : {"logout", "clock 86400", "login"}) client.command(command);
    EXPECT_GT(boxes(), seen);
}

/// In the same minute, but only to who has worked for it.
TEST_F(Activeness, WhatOthersOpenIsPaidAtOnce) {
    for (const bool works : {false, true}) {
        client.command("clock " + std::to_string(nextTurn(Period::Day, realm.now()) - realm.now() - span::minute));
        const int64_t next = allianceActiveltCtrl::getActiveLvPoint(activeLevelOf(realm, aid()) + 1);
        const int64_t missing = next - activePointsOf(realm, aid(), Period::Ever);
        realm.perform("test", [&](Realm& realm) { return realm.of<ActiveBoard>(aid()).points += missing - 100, 0; });
        client.command("clock 60");
        const int level = activeLevelOf(realm, aid());
        if (works) client.command("cheat activePoints 1");
        const int64_t honour = ownCount(gIDDef::ALLIANCE_HONOR);
        for (int quarter = 0; quarter < 95; ++quarter) {
            client.command("clock 900");
            const int64_t today = activePointsOf(realm, aid(), Period::Day);
            const BoxesOfDay boxes = activeBoxesOf(realm, player);
            EXPECT_EQ(boxes.open, std::ranges::count_if(boxes.all.activeNums, [&](int64_t goal) { return goal <= today; }));
            EXPECT_EQ(boxes.paid, works ? boxes.open : 0);
            EXPECT_EQ(std::as_const(realm).read<ActiveMember>(player).paidLevel, activeLevelOf(realm, aid()));
        }
        EXPECT_GT(activeLevelOf(realm, aid()), level);
        EXPECT_EQ(ownCount(gIDDef::ALLIANCE_HONOR) > honour, works);
    }
}

TEST_F(Activeness, ItGrowsEachDayAlsoOnSundays) {
    int64_t points = activePointsOf(realm, aid(), Period::Ever);
    for (int day = 0; day < 16; ++day) {
        client.command("clock 86400");
        const int64_t now = activePointsOf(realm, aid(), Period::Ever);
        EXPECT_GT(now, points) << "day " << day;
        points = now;
    }
}

/// As long as nobody has left: the page tells what its list adds up to, and the level grows by the same points.
TEST_F(Activeness, ADayAndAWeekAreWhatItsMembersHaveEarned) {
    const auto membersTogether = [&](Period period) {
        int64_t points = 0;
        for (const ActiveRank& member : rankActiveMembers(realm, player, period).rankInfo) points += member.point;
        return points;
    };
    for (const char* change : {"cheat activePoints 30", "cheat members 40", "cheat members 70", "cheat alliance LEO 5", "clock 86400"}) {
        client.command(change);
        client.command("clock 14400");
        for (const Period period : {Period::Day, Period::Week})
            EXPECT_EQ(activePointsOf(realm, aid(), period), membersTogether(period)) << change;
        const int64_t today = activePointsOf(realm, aid(), Period::Day), ever = activePointsOf(realm, aid(), Period::Ever);
        client.command("clock 3600");
        EXPECT_EQ(activePointsOf(realm, aid(), Period::Ever) - ever, activePointsOf(realm, aid(), Period::Day) - today) << change;
    }
}

TEST_F(Activeness, WhoJoinsBringsNothingAndWhoLeavesTakesNothing) {
    const int64_t alliance = aid();
    client.command("cheat activePoints 500");
    client.command("clock 14400");
    const auto earned = [&] {
        std::vector<int64_t> points;
        for (const Period period : {Period::Day, Period::Week, Period::Ever}) points.push_back(activePointsOf(realm, alliance, period));
        return points;
    };
    const auto before = earned();
    for (const char* change : {"cheat members 60", "cheat members 20", "cheat members 60", "cheat alliance LEO"}) {
        client.command(change);
        EXPECT_EQ(earned(), before) << change;
    }
}

TEST_F(Activeness, ADaysBoardStaysWhoeverComesOrGoes) {
    client.command("cheat post 2");
    const auto told = [&] {
        std::vector<std::tuple<int, Uid, int64_t>> tasks;
        for (const auto& task : activeBoardOf(realm, aid()).published) tasks.emplace_back(task.task, task.publisher, task.time);
        return tasks;
    };
    const auto before = told();
    ASSERT_FALSE(before.empty());
    for (const char* change : {"cheat members 5", "cheat members 60"}) {
        client.command(change);
        EXPECT_EQ(told(), before) << change;
    }
    const int64_t now = realm.now();
    client.command("clock 28800");
    for (const auto& [task, publisher, time] : told())
        if (time > now) EXPECT_EQ(allianceIdOf(realm, publisher), aid()) << "who has left publishes nothing";
}

TEST_F(Activeness, WhatItsMembersDoCountsForAFoundedAlliance) {
    realm.perform("test", [&](Realm& realm) { return foundAlliance(realm, player, "NEW", "Newcomers"), 0; });
    EXPECT_EQ(activePointsOf(realm, aid(), Period::Ever), 0);
    client.command("cheat members 20");
    client.command("cheat post 2");
    const auto& published = activeBoardOf(realm, aid()).published;
    for (const auto& task : published) EXPECT_EQ(membersWhoAccepted(realm, aid(), task), 0) << "they have only just joined";
    client.command("clock 86400");
    client.command("clock 21600");
    EXPECT_GT(activePointsOf(realm, aid(), Period::Day), 0);

    int64_t points = activePointsOf(realm, aid(), Period::Ever);
    client.command("cheat members 5");
    EXPECT_EQ(activePointsOf(realm, aid(), Period::Ever), points) << "what they did stays when they leave";
    for (int day = 0; day < 9; ++day) {
        client.command("clock 86400");
        const int64_t now = activePointsOf(realm, aid(), Period::Ever);
        EXPECT_GE(now, points) << "day " << day;
        points = now;
    }
}

TEST_F(Activeness, AForgottenRewardComesAtMidnight) {
    constexpr int donate = 6;
    const int index = publish(donate);
    ASSERT_EQ(perform(acceptActiveTask, index), Err_None);
    client.command("cheat activeTask");
    constexpr ItemId inItsReward = 510103;
    const int64_t before = ownCount(inItsReward);
    client.command("clock 86400");
    EXPECT_GE(ownCount(inItsReward), before + 2);
}

TEST_F(Activeness, EveryTaskLeadsSomewhere) {
    for (const auto& task : allianceActiveltCtrl::tasks()) {
        EXPECT_TRUE(mildGuideManager::starMildByNewPlayerStringParam(task.guideId)) << task.id;
        client.command("wait 0.2");
    }
}
