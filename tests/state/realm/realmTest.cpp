#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <random>

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/scenes.h"
#include "engine/time/clock.h"
#include "state/city/cityCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/realm/answers.h"
#include "state/realm/existing.h"
#include "state/realm/mishaps.h"
#include "state/realm/savedRealm.h"

namespace {
using testing::ElementsAre;
using RealmKeeps = SavedRealm;

struct Diary {
    static constexpr std::string_view name = "testDiary";
    std::vector<std::string> lines;
    KEPT(lines)
};
void note(Realm& realm, const std::string& what) {
    realm.kingdom<Diary>().lines.push_back(what + "@" + std::to_string(realm.now() - realm.founded()));
}

const Event attack("testAttack", [](Realm& realm, int64_t) { note(realm, "attack"); });
const LordEvent home("testHome", [](Realm& realm, Uid, int64_t) { note(realm, "home"); });
const LordEvent arrival("testArrival", [](Realm& realm, Uid lord, int64_t) { home.at(realm, realm.now() + 100, lord); });
const Event signal("testSignal", [](Realm& realm, int64_t) { note(realm, "signal"), std::raise(SIGTERM); });
const Event circle("testCircle", [](Realm& realm, int64_t) { circle.at(realm, realm.now()); });

TEST_F(RealmKeeps, RowsIdsAndOnlyWhatChanged) {
    perform([&] {
        for (int i = 0; i < 3; ++i) realm.of<Diary>(realm.newId("diaries")).lines = {"first"};
    });
    const int64_t written = realm.statistics().rowsWritten;
    perform([&] {
        realm.of<Diary>(1).lines = {"first"};
        realm.of<Diary>(3).lines = {"second"};
        realm.drop<Diary>(2);
        realm.read<Diary>(9);
    });
    EXPECT_EQ(realm.statistics().rowsWritten - written, 2);
    reopen();
    EXPECT_THAT(realm.owners<Diary>(), ElementsAre(1, 3));
    EXPECT_THAT(realm.read<Diary>(3).lines, ElementsAre("second"));
    EXPECT_EQ(realm.newId("diaries"), 4);
}

TEST_F(RealmKeeps, NothingOfARefusedRequest) {
    perform([&] { realm.of<Diary>(2).lines = {"kept"}; });
    const Diary& held = realm.read<Diary>(2);
    realm.perform("reqSloppy", [](Realm& realm) {
        realm.of<Diary>(2).lines.clear();
        realm.drop<Diary>(2);
        realm.of<Diary>(3);
        attack.at(realm, 1);
        return gErrDef::ERR_NO_PERMISSION;
    });
    realm.step();
    EXPECT_EQ(&held, realm.find<Diary>(2));
    EXPECT_THAT(held.lines, ElementsAre("kept"));
    EXPECT_THAT(realm.owners<Diary>(), ElementsAre(2));
    EXPECT_TRUE(logged("reqSloppy was refused, but had changed testDiary of 2"));
    engine::forgetLog();  // which no other test may have
}

TEST_F(RealmKeeps, EventsOfAnAbsenceInTheOrderOfTheirTimes) {
    const int64_t begin = realm.founded();
    perform([&] {
        attack.at(realm, begin + 50);
        attack.at(realm, begin + 300);
        attack.at(realm, begin + 20, 2);
        attack.cancel(realm, 2);
        arrival.at(realm, begin + 100, realm.uid());
    });
    reopen();
    realm.moveClock(30 * 86400);
    realm.step();
    EXPECT_THAT(realm.kingdom<Diary>().lines, ElementsAre("home@200", "attack@300"));
}

const Event slowly("testSlowly", [](Realm& realm, int64_t) {
    usleep(30'000);
    note(realm, "event");
});

TEST_F(RealmKeeps, TheWindowAliveWhileALongAbsenceIsCaughtUp) {
    ASSERT_EQ(realm.start({}), Realm::Opening::Opened);
    realm.login("player");
    realm.step();
    perform([&] {
        for (int day = 1; day <= 50; ++day) slowly.at(realm, realm.now() + day * 86400, day);
    });
    realm.moveClock(51 * 86400);
    realm.request("reqAfterwards", {}, [](Realm& realm) { return note(realm, "request"), ErrCode{0}; });
    const auto& lines = std::as_const(realm).kingdom<Diary>().lines;
    realm.step();
    EXPECT_TRUE(realm.isCatchingUp());
    for (size_t before = lines.size(); realm.step(), realm.isCatchingUp(); before = lines.size()) ASSERT_LE(lines.size(), before + 2);
    ASSERT_EQ(lines.size(), 51u);
    EXPECT_THAT(lines.back(), testing::StartsWith("request"));
}

TEST_F(RealmKeeps, AnAccountsEventsForItsLogin) {
    perform([&] { home.at(realm, realm.founded() + 10, realm.uid()); });
    realm.login("another");
    realm.moveClock(60);
    realm.step();
    EXPECT_FALSE(realm.has<Diary>(Realm::wholeKingdom));
    realm.login("player");
    realm.step();
    EXPECT_THAT(realm.kingdom<Diary>().lines, ElementsAre("home@10"));
}

TEST_F(RealmKeeps, GoingWhenAnEventSetsItselfInACircle) {
    perform([&] { circle.at(realm, realm.now()); });
    realm.step();
    EXPECT_TRUE(logged("testCircle sets itself again and again"));
}

const Event broken("testBroken", [](Realm& realm, int64_t) {
    note(realm, "broken");
    existing(realm.find<Diary>(99));
});

TEST_F(RealmKeeps, AllButTheEventThatMissesSomethingAndTriesItAgainADayLater) {
    const int64_t begin = realm.founded();
    perform([&] {
        attack.at(realm, begin + 50);
        broken.at(realm, begin + 60);
        attack.at(realm, begin + 70, 2);
    });
    realm.moveClock(100);
    realm.step(), realm.step();
    EXPECT_THAT(realm.kingdom<Diary>().lines, ElementsAre("attack@50", "attack@70"));
    EXPECT_TRUE(logged("testBroken of 0 is left out: there is no"));
    perform([&] { realm.of<Diary>(99); });
    realm.moveClock(86400);
    realm.step();
    EXPECT_THAT(realm.kingdom<Diary>().lines, ElementsAre("attack@50", "attack@70", "broken@86460"));
}

TEST_F(RealmKeeps, NothingOfARequestThatMissesSomething) {
    const ErrCode err = realm.perform("reqBroken", [](Realm& realm) {
        note(realm, "request");
        return existing(realm.find<Diary>(99)).lines.empty() ? ErrCode{1} : gErrDef::Err_None;
    });
    EXPECT_EQ(err, gErrDef::Err_SERVICE_EXCEPTION);
    EXPECT_FALSE(realm.has<Diary>(Realm::wholeKingdom));
    EXPECT_TRUE(existing(std::as_const(realm).find<Diary>(99)).lines.empty()) << "who only looks sees an empty one";
}

const Event deadly("testDeadly", [](Realm&, int64_t) { std::abort(); });

TEST_F(RealmKeeps, OutOfTheNextStartWhatHasEndedTheLastOne) {
    perform([&] {
        attack.at(realm, realm.founded() + 50);
        deadly.at(realm, realm.founded() + 60);
        attack.at(realm, realm.founded() + 70, 2);
        deadly.at(realm, realm.founded() + 80, 3);
    });
    const auto startLater = [&] {
        reopen();
        realm.moveClock(100);
        realm.step();
    };
    realm.stop();
    engine::finishBackground();
    const pid_t client = fork();
    if (!client) startLater(), _exit(0);
    int status = 0;
    waitpid(client, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
    startLater();
    for (const std::string each : {"0", "3"}) EXPECT_TRUE(logged("testDeadly of " + each + " has ended the last start, and is dropped"));
    EXPECT_THAT(realm.kingdom<Diary>().lines, ElementsAre("attack@50", "attack@70"));
}

const LordEvent errand("testErrand", [](Realm& realm, Uid lord, int64_t) { realm.player<Diary>().lines = {std::to_string(lord)}; });

TEST_F(RealmKeeps, EventsToTheirLordsWhoeverIsLoggedIn) {
    constexpr Uid stranger = 1000;
    perform([&] { errand.at(realm, realm.now(), stranger); });
    realm.step();
    EXPECT_THAT(realm.read<Diary>(stranger).lines, ElementsAre("1000"));
    EXPECT_FALSE(realm.has<Diary>(realm.uid()));
}

TEST_F(RealmKeeps, DiceThatNeitherOtherRequestsNorARestartDisturb) {
    const auto roll = [&](std::string_view request) {
        int64_t thrown = 0;
        realm.perform(request, [&](Realm&) { return thrown = realm.roll(1, INT64_MAX), ErrCode{0}; });
        return thrown;
    };
    const int64_t first = roll("reqChest"), second = roll("reqChest");
    EXPECT_NE(first, second);
    realm.stop();
    std::filesystem::remove_all(folder + "/realm");
    reopen();
    EXPECT_NE(roll("reqWheel"), first);
    EXPECT_EQ(roll("reqChest"), first);
    reopen();
    EXPECT_EQ(roll("reqChest"), second);
}

TEST_F(RealmKeeps, ALateRequestUntilItsTimeAndRefusesWhatNobodyAnswers) {
    std::vector<std::string> answers;
    const auto listener = engine::ownerKey("realmTest");
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(listener, [&](auto& refusal) { answers.push_back(refusal.request + " refused"); });
    realm.befallNextRequest({.request = "a", .delay = 10});
    realm.befallNextRequest({.request = "b", .isLost = true});
    realm.befallNextRequest({.request = "c", .refusal = gErrDef::ERR_NO_PERMISSION});
    realm.befallNextRequest({.request = "d", .delay = 20});
    realm.befallNextRequest({.request = "purchase", .delay = 20});
    const auto request = [&](const char* name) {
        realm.request(name, {}, [&, name](Realm&) { return answers.push_back(name), ErrCode{0}; });
    };
    for (const char* name : {"a", "b", "c", "c", "d"}) request(name);
    requestPatiently([&] { request("purchase"); });
    realm.step();
    EXPECT_THAT(answers, ElementsAre("c refused", "c"));
    realm.moveClock(10);
    realm.step();
    EXPECT_THAT(answers, ElementsAre("c refused", "c", "a"));
    answers.clear();
    realm.moveClock(10);
    realm.step();
    EXPECT_THAT(answers, ElementsAre("b refused", "d refused", "purchase"));
    VeskDRemoveMessageByTarget(listener);
}

TEST_F(RealmKeeps, NothingOfACopyInWhichAnAnswerGetsLost) {
    const auto lines = [&] { return realm.kingdom<Diary>().lines; };
    int copyEnded = -1;
    onRequests([&](std::string_view request) {
        if (request != "reqNote") return false;  // the city asks for translations
        const pid_t copy = fork();
        if (copy) waitpid(copy, &copyEnded, 0);
        return copy == 0;
    });
    perform([&] { note(realm, "before"); });
    realm.request("reqNote", {}, [](Realm& realm) { return note(realm, "answered"), ErrCode{0}; });
    realm.step();
    if (copyEnded == -1) {
        perform([&] { note(realm, "copy"); });
        _exit(lines() == std::vector<std::string>{"before@0", "copy@0"} ? 0 : 1);
    }
    onRequests([](std::string_view) { return false; });
    EXPECT_EQ(copyEnded, 0);
    reopen();
    EXPECT_THAT(lines(), ElementsAre("before@0", "answered@0"));
}

TEST_F(RealmKeeps, WhoeverAskedToldOnceAndBeforeAllOthers) {
    std::vector<std::string> heard;
    const auto hear = [&](const std::string& who) {
        return [&heard, who](bool accepted) { heard.push_back(who + (accepted ? " accepted" : " refused")); };
    };
    const auto request = [&](const char* name, ErrCode err) {
        realm.request(name, {}, [&heard, name, err](Realm& realm) {
            realm.afterSaving([&heard, name] { heard.push_back(name); });
            return err;
        });
    };
    EXPECT_FALSE(requestAndHear([] {}, hear("nobody")));
    requestAndHear(
        [&] {
            request("a", gErrDef::Err_None);
            requestAndHear([&] { request("b", gErrDef::ERR_NO_PERMISSION); }, hear("inner"));
        },
        hear("outer"));
    EXPECT_TRUE(isAnswerAwaited());
    realm.step();
    EXPECT_FALSE(isAnswerAwaited());
    EXPECT_THAT(heard, ElementsAre("a", "inner refused", "outer refused", "b"));

    heard.clear();
    requestAndHear([&] { request("c", gErrDef::Err_None); }, hear("who logged out"));
    realm.logout();
    realm.step();
    EXPECT_THAT(heard, ElementsAre("who logged out refused"));
}

TEST_F(RealmKeeps, TheMarksOfWhatIsNew) {
    constexpr ItemId food = 300101;
    perform([&] { gain(realm, realm.uid(), {{food, 1}}); });
    reopen();
    EXPECT_TRUE(VeskDGetCtrl<backpackCtrl>().getNewItemInfo(food));
    VeskDGetCtrl<backpackCtrl>().clickNewItem(food);
    reopen();
    EXPECT_FALSE(VeskDGetCtrl<backpackCtrl>().getNewItemInfo(food));
}

TEST_F(RealmKeeps, QuietWhileNothingIsDueThoughTheFieldsGrow) {
    const auto harvest = [] { return VeskDGetCtrl<cityCtrl>().getBuildCell(201, 1)->curres; };
    for (int i = 0; i < 120; ++i) engine::step();
    const double before = harvest();
    int quietSteps = 0;
    for (int i = 0; i < 600; ++i) {
        const Realm::Statistics last = realm.statistics();
        engine::step();
        if (realm.statistics().events != last.events) continue;
        ++quietSteps;
        ASSERT_EQ(realm.statistics().transactions, last.transactions);
    }
    EXPECT_GT(quietSteps, 595);
    EXPECT_GT(harvest(), before);
}

TEST_F(RealmKeeps, TheTimeOfTheDeviceOnWhichItIsPlayedByHand) {
    const auto present = [] { return int64_t(engine::wallSeconds()); };
    EXPECT_EQ(realm.now(), present());
    realm.moveClock(100000);
    EXPECT_EQ(realm.now(), present());
    const int64_t before = realm.now();
    realm.step();
    reopen();
    EXPECT_EQ(realm.now(), before);
    EXPECT_EQ(present(), before);
}

/// Each request turns a piece of gold into an item and a line of the diary, and its answer goes down the pipe.
[[noreturn]] void tradeUntilKilled(Realm& realm, int answers) {
    realm.start({.clockByHand = true});
    realm.login("player");
    for (;; realm.step()) {
        realm.request("reqTrade", {}, [=](Realm& realm) {
            spend(realm, realm.uid(), {{gIDDef::GOLD, 1}});
            gain(realm, realm.uid(), {{300101, 1}});
            realm.of<Diary>(realm.newId("trades")).lines = {std::string(3000, 'x')};
            realm.afterSaving([=] { std::ignore = write(answers, "!", 1); });
            return gErrDef::Err_None;
        });
    }
}

TEST_F(RealmKeeps, AllThatWasAnsweredWhenItIsKilledAndNothingByHalf) {
    perform([&] { gain(realm, realm.uid(), {{gIDDef::GOLD, 1000000}}); });
    const int64_t gold = countOf(realm, realm.uid(), gIDDef::GOLD), items = countOf(realm, realm.uid(), 300101);
    engine::finishBackground();
    std::mt19937 random(std::random_device{}());
    int64_t trades = 0;
    for (int round = 0; round < 25; ++round) {
        realm.stop();
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t client = fork();
        if (!client) VesDRemoveAllMessage(), tradeUntilKilled(realm, ends[1]);
        close(ends[1]);
        char answer;
        int64_t answered = round % 5 ? read(ends[0], &answer, 1) : 0;  // now and then it dies while it starts
        usleep(random() % 20000);
        kill(client, SIGKILL);
        waitpid(client, nullptr, 0);
        while (read(ends[0], &answer, 1) == 1) ++answered;
        close(ends[0]);

        reopen();
        const int64_t saved = std::ssize(realm.owners<Diary>());
        ASSERT_THAT(saved - trades, testing::AnyOf(answered, answered + 1));
        ASSERT_EQ(countOf(realm, realm.uid(), gIDDef::GOLD), gold - saved);
        ASSERT_EQ(countOf(realm, realm.uid(), 300101), items + saved);
        trades = saved;
    }
    EXPECT_GE(trades, 20);
}

TEST_F(RealmKeeps, WhatACatchUpHadReachedWhenItWasToldToEnd) {
    perform([&] {
        for (const int64_t soon : {100, 300}) attack.at(realm, realm.founded() + soon, soon);
        signal.at(realm, realm.founded() + 200);
    });
    const auto catchUp = [&] {
        realm.moveClock(1000);
        realm.step();
        return realm.kingdom<Diary>().lines;
    };
    realm.stop();
    const pid_t client = fork();
    if (!client) {
        VesDRemoveAllMessage();
        engine::endOnSignals();
        reopen();
        _exit(int(catchUp().size()));
    }
    int status = -1;
    waitpid(client, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 2);
    reopen();
    EXPECT_THAT(catchUp(), ElementsAre("attack@100", "signal@200", "attack@300"));
}
}  // namespace
