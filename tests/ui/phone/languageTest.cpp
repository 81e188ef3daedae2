#include "ui/phone/language.h"

#include <gtest/gtest.h>

#include "base/constants/edition.h"
#include "base/text/i18n.h"
#include "engine/text/language.h"

TEST(Language, FollowsChannelChoiceAndDevice) {
    const struct {
        const char* channel;
        std::optional<std::string> chosen;
        const char *device, *expected;
    } rows[] = {
        {"ar", "default", "de", "ar"},       {"ar", "default", "en", "en"}, {"ar", "en", "de", "en"},      {"ar", "fr", "en", "ar"},
        {"en", "default", "zh-TW", "zh-TW"}, {"en", "default", "nl", "en"}, {"fa", "default", "en", "fa"}, {"fa", "en", "fa", "en"},
        {"ko_ios", "default", "ja", "ko"},   {"en", {}, "de", "en"},        {"steppe", "fr", "nl", "nl"},
    };
    for (auto& row : rows) EXPECT_EQ(chooseLanguage(row.channel, row.chosen, row.device), row.expected) << row.channel << ' ' << row.device;
}

TEST(LanguageDefinitions, TheGameIsNamedAfterItsEdition) { EXPECT_EQ(VeskDGetGameName(), IsArClient() ? "YUL" : "WIB"); }

TEST(Language, TextsMayBeAnotherOnesForAWhile) {
    engine::setLanguage("en");
    VeskDSetGameLanguage("arab");
    EXPECT_EQ(i18n("common_text_018"), "تسريع");
    VeskDSetDefaultLanguage();
    EXPECT_EQ(i18n("common_text_018"), "Speed Up");
}

TEST(Language, TheDeviceTellsWhatItIs) {
    const DeviceInfo device = VeskDGetDeviceInfo();
    EXPECT_EQ(device.platform, "mac");
    EXPECT_EQ(device.packageName, "dur_idadodi");
    EXPECT_FALSE(device.model.empty() || device.systemVersion.empty());
    EXPECT_GT(std::atoi(VeskDGetSystemFreeMem().c_str()), 0);
}
