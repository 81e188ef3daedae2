#include "app/common/links.h"

#include <gtest/gtest.h>

#include "app/constdef/edition.h"
#include "app/testClient.h"
#include "engine/phone/phone.h"
#include "state/player/lord.h"

TEST(LinksDefinitions, InvitationsKeepTheirParametersApart) {
    TestClient client("en");
    client.realm()->player<Lord>().nickName = "A&B =";
    engine::provide("accountExtCtrl", [](std::string_view, const engine::Value&) { return "a1"; });
    engine::provide("gameInviteltCtrl", [](std::string_view, const engine::Value&) { return engine::Value{{"platform", "COPY"}}; });
    const std::string channel = IsArClient() ? "ar" : "en";
    EXPECT_EQ(VeskGetGameShareUrl("castle", 3, {{"lv", "5&x=1"}}),
              "https://example.com/INVITATION?type=castle&code=a1&name=A%26B%20%3D&from=COPY&lang=en&channel=" + channel + "&lv=5%26x%3D1");
    for (const char* name : {"accountExtCtrl", "gameInviteltCtrl"}) engine::provide(name, nullptr);
    EXPECT_TRUE(VeskDGetNoticeURL().ends_with(IsArClient() ? "/yulnotice/index.php" : "/wibnotice/index.php"));
}

TEST(LinksDefinitions, ARatingIsAskedForWhereThePhoneCan) {
    std::vector<std::string> opened;
    std::string version = "10.3.1";
    engine::provide("browser", [&](std::string_view, const engine::Value& about) { return opened.push_back(about.value("url", "")), true; });
    engine::provide("native", [&](std::string_view operation, const engine::Value&) {
        if (operation == "UserSDKManager.showStoreReview") opened.push_back("rating");
        return version;
    });
    const std::string store = "https://example.com/" + std::string(IsArClient() ? "YUL" : "WIB");
    const auto rate = [&](engine::Platform platform) {
        engine::setPlatform(platform);
        VeskDGoToAppStore();
        return opened.back();
    };
    EXPECT_EQ(rate(engine::Platform::Ios), "rating");
    for (const char* old : {"9.3", "10.2.9", ""}) {
        version = old;
        EXPECT_EQ(rate(engine::Platform::Ios), store + "_IOS") << old;
    }
    EXPECT_EQ(rate(engine::Platform::Android), store + "_ANDROID");
    EXPECT_EQ(rate(engine::Platform::Desktop), "https://example.com/BETA");
    EXPECT_EQ(VeskDGetInAppPlatformName(), "none");
    EXPECT_FALSE(VeskDJumpToBuyGift());
    engine::provide("native", nullptr);
    engine::provide("browser", nullptr);
}
