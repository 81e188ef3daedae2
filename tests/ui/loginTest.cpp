#include "ui/login.h"

#include <gtest/gtest.h>

#include "app/MyApp.h"
#include "app/testClient.h"
#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "base/loginLog.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "engine/net/localServer.h"
#include "state/city/cityCtrl.h"
#include "state/items/possessions.h"
#include "state/league/battlefield.h"
#include "state/realm/accountService.h"
#include "ui/chat/chatFunctions.h"
#include "ui/mainScene.h"
#include "ui/panels/loading.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/scenes.h"

TEST(Login, APyramidWarsServerLetsInWhoPlaysIt) {
    std::atomic<int> asked = 0;
    LocalServer server([&](const std::string&) { return ++asked, ""; });
    const std::string address = "127.0.0.1:" + std::to_string(server.port);
    setenv("GAME_HOST_MATCH", address.c_str(), 1);
    TestClient client;
    int loggedIn = 0;
    const engine::OwnerId me = engine::ownerKey("login test");
    const auto login = [&](const std::string& account) {
        userSDKManager::setAccount({account, "desktop", accountService::authorise(account)});
        VeskDAddMessage<MESSAGE_MAINSCEN_LOGINSUCCESS>(me, [&](auto&) { ++loggedIn; });
        const int before = loggedIn;
        VeskDStartLoginServer();
        frameUntil([&] { return loggedIn > before || !client.panels().empty(); }, [&] { client.frames(1); });
        return loggedIn > before;
    };
    const std::string fighter = userSDKManager::userid();
    engine::setScopeId(engine::Scope::Account, fighter);
    VeskDConfigSet(Config::pyramidWar_pyramidWarStatus, true);
    EXPECT_TRUE(login(fighter));
    frameUntil([&] { return asked > 0; }, [] {});
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(login("another"));
    EXPECT_EQ(asked, 1) << "the war is not his";
    setenv("GAME_HOST_MATCH", "127.0.0.1:1", 1);
    EXPECT_FALSE(login(fighter)) << "nobody answers";
    EXPECT_EQ(client.panels(), "commonPromptBox");
    VeskDRemoveMessageByTarget(me);
    unsetenv("GAME_HOST_MATCH");
}

TEST(Login, ItsLogKeepsTheLastLines) {
    for (int i = 0; i < 300; ++i) serviceFunctions::print("line", i);
    const std::string report = serviceFunctions::getLoginFailType("2");
    EXPECT_TRUE(report.starts_with("2: 1 ")) << report.substr(0, 40);
    EXPECT_EQ(std::ranges::count(report, '\n'), 201);
    EXPECT_TRUE(report.ends_with("line299\r\n"));
}

TEST(Login, WhoIsSentAwayBetweenCityAndMapIsTold) {
    for (const int steps : {6, 17}) {  // the curtain closes; the map was made behind it
        TestClient client;
        VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, {}});
        client.frames(steps);
        VesdDShowExitGameBox("Another device");
        client.wait(1);
        EXPECT_EQ(client.panels(), "commonPromptBox") << steps;
        EXPECT_FALSE(VeskDGetCurSwitcherView()) << steps;
    }
}

/// The way in as players go it, from the login view on; a test says what the phone answers.
class LoginView : public testing::Test {
protected:
    LoginView() {
        phone.start(engine::Platform::Android);
        phone.behave("login", SimulatedPhone::Never);
        userSDKManager::takeNewAccount();  // another test's guest
        MyApp::run({.engine = {.language = "en"}, .realm = {.clockByHand = true}, .showsLogin = true});
        waitUntil([&] { return timesAsked() == 1; });
    }
    ~LoginView() override { phone.stop(); }

    static bool waitUntil(const std::function<bool()>& done) {
        for (int i = 0; i < 600 && !done(); ++i) play::wait(0.1f);
        return done();
    }
    int timesAsked() const { return phone.count("UserSDKManager.login"); }
    static void answer(const std::string& account) { engine::callFromPhone("userSDKManager_sdkLoginCallBack", account); }
    static bool logsIn(const std::string& user) {
        answer(engine::Value{{"user", user}, {"deviceId", "d"}, {"authId", accountService::authorise(user)}}.json());
        return waitUntil([] { return !MainScene::running()->loginView; });
    }
    static bool fails() {
        return waitUntil([] { return play::command("panels").text == "commonPromptBox"; });
    }
    static void tap(std::string_view node) { EXPECT_TRUE(play::tap(node).ok) << node; }

    SimulatedPhone& phone = SimulatedPhone::running();
};

TEST_F(LoginView, WhateverFailsCanBeTriedAgain) {
    engine::callFromPhone("userSDKManager_sdkLoginFailCallback", "");
    ASSERT_TRUE(fails());
    tap("Button_yes");
    EXPECT_EQ(timesAsked(), 2);
    for (const char* unusable : {"", "{}", R"({"deviceId":"d"})"}) {
        answer(unusable);
        ASSERT_TRUE(fails()) << unusable;
        play::command("back");  // asks nothing more, but the view stays a way in
        const int before = timesAsked();
        tap("loginView");
        EXPECT_EQ(timesAsked(), before + 1);
    }
    answer(R"({"user":"player","deviceId":"d","authId":"guessed"})");
    ASSERT_TRUE(fails()) << "the realm refuses him";
    const int before = timesAsked();
    tap("Button_yes");
    EXPECT_EQ(timesAsked(), before + 1) << "he has to prove it anew";
    EXPECT_TRUE(logsIn("player"));
}

TEST_F(LoginView, AnotherAccountFindsNothingOfTheFirst) {
    constexpr ItemId food = gIDDef::FOOD;
    const auto held = [] { return VeskDGetCtrl<cityCtrl>().getResCount(food); };
    ASSERT_TRUE(logsIn("first"));
    const int64_t uid = Realm::running().uid(), atFirst = held();
    gain(Realm::running(), Realm::running().uid(), {{food, 777}});
    VeskDConfigSet(Config::chat_castleLv, 5);
    play::command("open bagView");
    VeskDShowLoading();
    VeskDShowSwitcherView();
    engine::callFromPhone("userSDKManager_sdkReloadCallBack", "");  // he chose another account
    ASSERT_TRUE(MainScene::running()->loginView);
    EXPECT_EQ(play::command("panels").text, "");
    EXPECT_FALSE(VeskDGetLoading() || VeskDGetCurSwitcherView()) << "nobody would end them";
    ASSERT_TRUE(logsIn("second"));
    EXPECT_NE(Realm::running().uid(), uid);
    EXPECT_EQ(held(), atFirst);
    EXPECT_FALSE(VeskDConfigGet(Config::chat_castleLv));
    EXPECT_EQ(play::find("bagView"), nullptr);

    VeskDShowLoginView();
    Global_isLoginNeedLoading = true;
    ASSERT_TRUE(logsIn("first"));
    Global_isLoginNeedLoading = false;
    EXPECT_FALSE(VeskDGetLoading());
    EXPECT_EQ(held(), atFirst + 777);
    EXPECT_EQ(VeskDConfigGet(Config::chat_castleLv), 5);
}

TEST(Login, ANewerClientComesFromTheStore) {
    SimulatedPhone& phone = SimulatedPhone::running();
    phone.start(engine::Platform::Ios);
    TestClient client;
    int opened = 0;
    engine::provide("browser", [&](std::string_view, const engine::Value&) { return ++opened, true; });
    const auto reports = [&, before = phone.count("UserSDKManager.logEvent")] { return phone.count("UserSDKManager.logEvent") - before; };
    VeskDUpdateDownload();
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(reports(), 1);
    for (const auto& [button, isOpened] : {std::pair("Button_no", 1), {"Button_yes", 2}}) {
        VeskDUpdateDownload({.showBox = true, .canClose = true});
        client.tap(button);
        EXPECT_EQ(opened, isOpened);
        client.wait(0.5f);
        EXPECT_EQ(client.panels(), "");
    }
    VeskDUpdateDownload({.showBox = true, .content = "This client is too old."});
    client.tap("Button_yes");
    client.tap("Button_no");
    client.command("back");
    EXPECT_EQ(opened, 3);
    EXPECT_EQ(phone.count("UserSDKManager.openFeedback"), 1);
    EXPECT_NE(client.panels(), "") << "there is no way past it";
    EXPECT_EQ(reports(), 2) << "not the answer to a question";
    engine::provide("browser", nullptr);
    phone.stop();
}
