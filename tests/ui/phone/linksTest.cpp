#include "ui/phone/links.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/edition.h"
#include "base/constants/wholeDefineInterface.h"
#include "engine/phone/phone.h"
#include "state/player/accountExtCtrl.h"
#include "state/player/lord.h"
#include "ui/phone/sideServices.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"

TEST(LinksDefinitions, InvitationsKeepTheirParametersApart) {
    TestClient client("en");
    client.realm()->player<Lord>().nickName = "A&B =";
    const std::string code = VeskDGetCtrl<accountExtCtrl>().getAccountInviteCode();
    EXPECT_FALSE(code.empty());
    const std::string channel = IsArClient() ? "ar" : "en";
    EXPECT_EQ(VeskGetGameShareUrl("castle", gGameInvitePlatform::WHATSAPP, {{"lv", "5&x=1"}}),
              "https://example.com/INVITATION?type=castle&code=" + code + "&name=A%26B%20%3D&from=WHATSAPP&lang=en&channel=" + channel +
                  "&lv=5%26x%3D1");
    EXPECT_TRUE(VeskDGetNoticeURL().ends_with(IsArClient() ? "/yulnotice/index.php" : "/wibnotice/index.php"));
}

TEST(LinksDefinitions, ARatingIsAskedForWhereThePhoneCan) {
    std::vector<std::string> opened;
    std::string version = "10.3.1";
    userSDKManager::forgetConstants();
    engine::provide("browser",
                    [&](std::string_view, const engine::Value& about) { return opened.push_back(about.value("url", "")), true; });
    engine::provide("native", [&](std::string_view operation, const engine::Value&) {
        if (operation == "UserSDKManager.showStoreReview") opened.push_back("rating");
        return operation == "TargetConfigure.getChannel" ? std::string(gGameDefaultChannel()) : version;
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
    userSDKManager::forgetConstants();
}

TEST(LinksDefinitions, FollowTheStoreThatSoldTheClient) {
    using enum engine::Platform;
    const struct {
        const char* channel;
        engine::Platform platform;
        const char* shop;
        bool isBeta;
        std::string share, store, notice;
    } clients[] = {
        {"ar", Android, "", false, "YUL_SHARE_ANDROID", "YUL_ANDROID", "NOTICE_yul"},
        {"ar", Ios, "", true, "YUL_SHARE_IOS", "YUL_IOS", "TEST_NOTICE/yulnotice/index.php"},
        {"ar", Android, "huawei", false, "YUL_SHARE_ANDROID", "HUAWEI", "NOTICE_yul"},
        {"fa", Android, "", true, "FA_ANDROID", "FA_ANDROID", "TEST_NOTICE/wibnotice/index.php"},
        {"fa", Ios, "", false, "", "", "NOTICE_wib"},
        {"en", Android, "", false, "WIB_ANDROID", "WIB_ANDROID", "NOTICE_wib"},
        {"ko_ios", Ios, "", false, "WIB_IOS", "WIB_IOS", "NOTICE_wib"},
    };
    SimulatedPhone& phone = SimulatedPhone::running();
    for (const auto& client : clients) {
        phone.start(client.platform);
        phone.answer("getChannel", client.channel);
        phone.answer("getPlatformChannel", client.shop);
        phone.answer("isBeta", client.isBeta);
        const auto link = [](const std::string& name) { return name.empty() ? "" : "https://example.com/" + name; };
        EXPECT_EQ(VeskDGetShareURL(), link(client.share)) << client.channel;
        EXPECT_EQ(VeskDGetDownLoadURL(), link(client.store)) << client.channel;
        EXPECT_EQ(VeskDGetNoticeURL(), link(client.notice)) << client.channel;
        VeskDGoToAppStore();
        const bool isBazaar = client.channel == std::string("fa") && client.platform == Android;
        EXPECT_EQ(phone.count("UserSDKManager.ir_bazzer_goto_reviewPage"), isBazaar);
        const std::string page = VeskDGetWebMaintainURL(17, "ar");
        EXPECT_EQ(page.find("notice/?appid=") != page.npos, client.channel == std::string("ar") && !client.isBeta) << page;
    }
    phone.stop();
    EXPECT_EQ(VeskDGetShareURL(), "https://example.com/WEBSITE");
}
