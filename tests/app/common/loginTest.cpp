#include "app/common/login.h"

#include <gtest/gtest.h>

#include "../../engine/net/localServer.h"
#include "app/common/loginLog.h"
#include "app/common/phone/simulatedPhone.h"
#include "app/common/settings.h"
#include "app/game/mainScene.h"
#include "app/records/scenes.h"
#include "app/testClient.h"
#include "state/realm/accountService.h"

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
        for (int tries = 0; tries < 500 && loggedIn == before && client.panels().empty(); ++tries) {
            client.frames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return loggedIn > before;
    };
    const std::string fighter = userSDKManager::userid();
    engine::setScopeId(engine::Scope::Account, fighter);
    VeskDConfigSet(Config::pyramidWar_pyramidWarStatus, true);
    EXPECT_TRUE(login(fighter));
    for (int tries = 0; tries < 500 && asked == 0; ++tries) std::this_thread::sleep_for(std::chrono::milliseconds(2));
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

/// Each step of a login may fail. The player always gets on.
TEST(Login, AFailedLoginCanBeTriedAgain) {
    SimulatedPhone& phone = SimulatedPhone::running();
    phone.start(engine::Platform::Android);
    userSDKManager::takeNewAccount();  // another test's guest
    phone.behave("login", SimulatedPhone::Never);
    MyApp::run({.engine = {.language = "en"}, .realm = {.clockByHand = true}, .showsLogin = true});
    const auto waitUntil = [](const std::function<bool()>& done) {
        for (int i = 0; i < 600 && !done(); ++i) engine::finishBackground(), play::wait(0.1f);
        return done();
    };
    const auto fails = [] { return play::command("panels").text == "commonPromptBox"; };
    const auto isIn = [] { return !MainScene::running()->loginView; };
    const auto tap = [](std::string_view node) { EXPECT_TRUE(play::tap(node).ok) << node; };
    ASSERT_TRUE(waitUntil([&] { return phone.count("UserSDKManager.login") == 1; }));

    engine::callFromPhone("userSDKManager_sdkLoginFailCallback", "");
    ASSERT_TRUE(waitUntil(fails));
    tap("Button_yes");
    EXPECT_EQ(phone.count("UserSDKManager.login"), 2);
    for (const char* answer : {"", "{}", R"({"deviceId":"d"})"}) {
        engine::callFromPhone("userSDKManager_sdkLoginCallBack", answer);
        ASSERT_TRUE(waitUntil(fails)) << "answered: " << answer;
        play::command("back");  // asks nothing more, but the view stays a way in
        const int before = phone.count("UserSDKManager.login");
        tap("loginView");
        EXPECT_EQ(phone.count("UserSDKManager.login"), before + 1);
    }
    engine::callFromPhone("userSDKManager_sdkLoginCallBack", R"({"user":"player","deviceId":"d","authId":"guessed"})");
    ASSERT_TRUE(waitUntil(fails)) << "the realm refuses him";
    EXPECT_FALSE(isIn());
    phone.behave("login", SimulatedPhone::Once);
    tap("Button_yes");
    EXPECT_TRUE(waitUntil(isIn)) << "he proved it anew";
    phone.stop();
}
