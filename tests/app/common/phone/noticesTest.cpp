#include "app/common/phone/notices.h"

#include <gtest/gtest.h>

#include <ctime>

#include "app/common/settings.h"
#include "app/testClient.h"
#include "engine/phone/phone.h"
#include "engine/time/clock.h"

TEST(Notices, QuietHoursHoldOnEveryDay) {
    tm day{};
    day.tm_year = 125, day.tm_mon = 4, day.tm_mday = 10, day.tm_isdst = -1;
    const double midnight = double(mktime(&day));
    struct { double now, after; int begin, end; double expected; } cases[] = {  // hours
        {21, 2, 22, 8, 11},  {7, 0.5, 22, 8, 1}, {15, 22, 12, 14, 23}, {10, 37, 22, 8, 46}, {10, 2, 22, 8, 2}, {12, 1, 9, 9, 1},
    };
    for (const auto& each : cases)
        EXPECT_EQ(noticeModule::afterQuietHours(midnight + each.now * 3600, each.after * 3600, each.begin * 60, each.end * 60), each.expected * 3600)
            << "at " << each.now << " in " << each.after << " h";
}

namespace {
/// What controllers answer, until the end of the test.
class Controllers {
public:
    using Answers = std::map<std::string, engine::Value, std::less<>>;
    explicit Controllers(const std::map<std::string, Answers>& all) {
        for (const auto& [name, answers] : all) {
            names_.push_back(name);
            engine::provide(name, [answers](std::string_view question, const engine::Value&) -> std::optional<engine::Value> {
                const auto found = answers.find(question);
                return found == answers.end() ? std::nullopt : std::optional(found->second);
            });
        }
    }
    ~Controllers() {
        for (const std::string& name : names_) engine::provide(name, nullptr);
    }

private:
    std::vector<std::string> names_;
};

/// Seconds until each notice of that name.
std::vector<int64_t> noticesCalled(std::string_view name) {
    std::vector<int64_t> all;
    const engine::Value pending = *engine::ask("notices", "pending");
    for (const engine::Value& notice : pending.items())
        if (notice.value("key", "") == "NOTIFICATION_LOCAL_" + std::string(name)) all.push_back(std::lround(notice.value("at", 0.0) - engine::wallSeconds()));
    return all;
}
}  // namespace

TEST(Notices, TellWhatComesWhileThePlayerIsAway) {
    constexpr int64_t hour = 3600, day = 24 * hour;
    TestClient client;
    const Controllers controllers({
        {"storesCtrl", {{"isStoreOpen", true}, {"getRefreshRemainTime", hour}}},
        {"remainsTeamCtrl", {{"checkActivityMatchTime", {{"2", 0}, {"3", 2 * hour}, {"4", 3 * hour}}}}},
        {"heroJailCtrl", {{"isAnyCanExecute", 4 * hour}}},
        {"heroTrainGroundCtrl", {{"getTrainFinishTime", engine::Value::list({{{"time", 5 * hour}}, {{"time", 6 * hour}}})}}},
        {"activityShowCtrl", {{"isShowGropupFundPage", true}}},
        {"growupFundCtrl", {{"getReceiveStatusAndNum", true}}},
        {"rechargeActivityCtrl", {{"getMonthActivityList", {{"11485", {{"isbuy", true}}}}}, {"getRechargeLeftTime", 3 * day + hour}}},
    });
    const auto schedule = [](bool wanted) {
        for (const auto* setting : {&Config::GameMessageView_Event, &Config::heroJail_heroCanExecute, &Config::heroTrain_heroTrainFinish}) VeskDConfigSet(*setting, wanted);
        engine::ask("notices", "clear");
        noticeModule::addNotice();
    };
    using Times = std::vector<int64_t>;
    schedule(true);
    EXPECT_EQ(noticesCalled("MERCHANTE"), Times{hour});
    EXPECT_EQ(noticesCalled("REMAINS_WAR_ACTIVIEY_MATCH1"), Times{});
    EXPECT_EQ(noticesCalled("REMAINS_WAR_ACTIVIEY_MATCH2"), Times{2 * hour});
    EXPECT_EQ(noticesCalled("REMAINS_WAR_ACTIVIEY_MATCH3"), Times{3 * hour});
    EXPECT_EQ(noticesCalled("HERO_CANEXECUTE"), Times{4 * hour});
    EXPECT_EQ(noticesCalled("HERO_TRAINFINISH"), (Times{5 * hour, 6 * hour})) << "neither takes the other's place";
    EXPECT_EQ(noticesCalled("RECHARGEWEEKLY_NOTICE"), Times{2 * day + hour}) << "a day before the end";
    ASSERT_EQ(noticesCalled("GROWUPFUND").size(), 1u);
    EXPECT_LE(noticesCalled("GROWUPFUND")[0], day) << "the next half past ten";

    schedule(false);
    for (const char* name : {"MERCHANTE", "HERO_CANEXECUTE", "HERO_TRAINFINISH"}) EXPECT_EQ(noticesCalled(name), Times{}) << name;
    engine::ask("notices", "clear");
}
