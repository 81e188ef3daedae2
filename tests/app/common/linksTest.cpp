#include "app/common/links.h"

#include <gtest/gtest.h>

#include "app/constdef/edition.h"
#include "engine/phone/phone.h"

TEST(LinksDefinitions, InvitationsKeepTheirParametersApart) {
    const std::string url = VeskGetGameShareUrl("castle", "COPY & MORE", {{"lv", "5&x=1"}});
    EXPECT_NE(url.find("?type=castle&"), url.npos) << url;
    EXPECT_NE(url.find("&from=COPY%20%26%20MORE&"), url.npos) << url;
    EXPECT_TRUE(url.ends_with(IsArClient() ? "&channel=ar&lv=5%26x%3D1" : "&channel=en&lv=5%26x%3D1")) << url;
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
