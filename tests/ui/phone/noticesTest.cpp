#include "ui/phone/notices.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/remainsWarDef.h"
#include "base/settings.h"
#include "engine/phone/phone.h"
#include "engine/time/clock.h"
#include "engine/time/zone.h"
#include "state/city/city.h"
#include "state/heroes/heroJailCtrl.h"
#include "state/heroes/heroTrainGroundCtrl.h"
#include "state/items/storesCtrl.h"
#include "state/purchases/growupFundCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/queues/queues.h"
#include "state/remains/remainsTeamCtrl.h"
#include "state/wars/epicWarCtrl.h"

TEST(Notices, QuietHoursHoldOnEveryDay) {
    const double midnight = 1746835200;
    struct {
        double now, after;
        int begin, end;
        double expected;
    } cases[] = {
        // hours
        {21, 2, 22, 8, 11}, {7, 0.5, 22, 8, 1}, {15, 22, 12, 14, 23}, {10, 37, 22, 8, 46}, {10, 2, 22, 8, 2}, {12, 1, 9, 9, 1},
    };
    for (const auto& each : cases)
        EXPECT_EQ(noticeModule::afterQuietHours(midnight + each.now * 3600, each.after * 3600, each.begin * 60, each.end * 60),
                  each.expected * 3600)
            << "at " << each.now << " in " << each.after << " h";

    liveIn(newYork);
    const double lastEveningOfWinter = 1741492800;  // 23:00; the night has an hour less
    EXPECT_EQ(noticeModule::afterQuietHours(lastEveningOfWinter, 0, 22 * 60, 8 * 60), 8 * 3600);
}

namespace {
/// Seconds until each notice of that name.
std::vector<int64_t> noticesCalled(std::string_view name) {
    std::vector<int64_t> all;
    const engine::Value pending = *engine::ask("notices", "pending");
    for (const engine::Value& notice : pending.items())
        if (notice.value("key", "") == "NOTIFICATION_LOCAL_" + std::string(name))
            all.push_back(std::lround(notice.value("at", 0.0) - engine::wallSeconds()));
    return all;
}
}  // namespace

TEST(Notices, TellWhatComesWhileThePlayerIsAway) {
    constexpr int64_t hour = 3600, day = 24 * hour;
    TestClient client;
    const int64_t now = client.realm()->now();
    client.realm()->player<City>().cells.push_back({.index = 90, .bid = BUILDID::TRAVEL_MERCHANT, .lv = 1});
    client.realm()->kingdom<RemainsWarPlan>().begins = {
        {RUINS_WAR_STATE::MATCH1, now - hour}, {RUINS_WAR_STATE::MATCH2, now + 2 * hour}, {RUINS_WAR_STATE::MATCH3, now + 3 * hour}};
    client.realm()->player<HeroJail>().prisoners = {{1, 2, now - hour}, {2, 2, now + 4 * hour}, {3, 2, now + 9 * hour}};
    client.realm()->player<HeroTraining>().ends = {{1, now - 1}, {2, now + 5 * hour}, {3, now + 6 * hour}};
    client.realm()->player<GrowthFund>().isBought = true;
    client.realm()->player<City>().cells.front().lv = 7;
    client.realm()->player<MonthCards>().ends = {{11485, now + 3 * day + hour}};
    client.realm()->player<Exploration>() = {.points = Exploration::most - 20, .since = now};
    client.realm()->player<Queues>().start(gQueueTypeDef::hostpital_queue, hour, {.bid = BUILDID::HOSTPITAL});
    client.realm()->player<Queues>().start(gQueueTypeDef::war_hospital_queue, 2 * hour, {.bid = BUILDID::HOSTPITAL});
    const auto schedule = [](bool wanted) {
        for (const auto* setting : {&Config::GameMessageView_Event, &Config::GameMessageView_LevelTrain, &Config::heroJail_heroCanExecute,
                                    &Config::heroTrain_heroTrainFinish})
            VeskDConfigSet(*setting, wanted);
        engine::ask("notices", "clear");
        noticeModule::addNotice();
    };
    using Times = std::vector<int64_t>;
    VeskDConfigSet(Config::GameMessageView_LevelTrain, true);
    noticeModule::addNotice();
    EXPECT_EQ(noticesCalled("HERO_CANEXECUTE"), Times{4 * hour}) << "with those of work, until he has switched it himself";
    schedule(true);
    EXPECT_EQ(noticesCalled("MERCHANTE"), Times{VeskDGetCtrl<storesCtrl>().getRefreshRemainTime()});
    EXPECT_EQ(noticesCalled("EPIC_WAR"), Times{20 * RECOVER_ONE_EXPLORE_POINT_TIME}) << "until the last point is back";
    EXPECT_EQ(noticesCalled("REMAINS_WAR_ACTIVIEY_MATCH1"), Times{});
    EXPECT_EQ(noticesCalled("REMAINS_WAR_ACTIVIEY_MATCH2"), Times{2 * hour});
    EXPECT_EQ(noticesCalled("REMAINS_WAR_ACTIVIEY_MATCH3"), Times{3 * hour});
    EXPECT_EQ(noticesCalled("HOSPITAL"), Times{hour}) << "that of a battle doesn't take its place";
    EXPECT_EQ(noticesCalled("HERO_CANEXECUTE"), Times{4 * hour});
    EXPECT_EQ(noticesCalled("HERO_TRAINFINISH"), (Times{5 * hour, 6 * hour})) << "neither takes the other's place";
    EXPECT_EQ(noticesCalled("RECHARGEWEEKLY_NOTICE"), Times{hour + noticeModule::reFutureDayTheTime(2)}) << "on the last day but one";
    ASSERT_EQ(noticesCalled("GROWUPFUND").size(), 1u);
    EXPECT_LE(noticesCalled("GROWUPFUND")[0], day) << "the next half past ten";

    client.realm()->player<MonthCards>().ends = {{11485, now + day}};
    schedule(true);
    EXPECT_EQ(noticesCalled("RECHARGEWEEKLY_NOTICE"), Times{day}) << "when exactly one day is left";

    for (const char* command : {"cheat city 120", "cheat season battle", "cheat warClass 2", "cheat seasonalEnter"})
        client.command(command);
    for (const int64_t lasts : {hour, 2 * hour}) {
        client.realm()->player<Queues>().running = {
            {.qtype = gQueueTypeDef::atlantis_war_hostpital_queue, .totaltime = lasts, .endTime = client.realm()->now() + lasts}};
        schedule(true);
        EXPECT_EQ(noticesCalled("HOSPITAL_ATLANTIS"), lasts == hour ? Times{hour} : Times{}) << "the battle's end heals them before";
    }

    schedule(false);
    for (const char* name : {"MERCHANTE", "HERO_CANEXECUTE", "HERO_TRAINFINISH"}) EXPECT_EQ(noticesCalled(name), Times{}) << name;
    engine::ask("notices", "clear");
}

TEST(Notices, StandFromTheEndOfTheGameUntilHeIsBack) {
    constexpr int64_t hour = 3600;
    TestClient client;
    VeskDConfigSet(Config::GameMessageView_LevelTrain, true);
    client.realm()->player<Queues>().start(gQueueTypeDef::hostpital_queue, hour, {.bid = BUILDID::HOSTPITAL});
    client.command("back");
    client.tap("Button_yes");
    EXPECT_EQ(noticesCalled("HOSPITAL").size(), 1u) << "he has left the game";
    client.command("logout");
    for (const bool inFront : {false, true}) engine::setInFront(inFront);
    EXPECT_EQ(noticesCalled("HOSPITAL").size(), 1u) << "he has put it away while it loads";
    client.command("login");
    EXPECT_EQ(noticesCalled("HOSPITAL").size(), 0u) << "he sees the hospital himself";
}
