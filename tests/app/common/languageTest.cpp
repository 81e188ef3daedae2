#include "app/common/language.h"

#include <gtest/gtest.h>

#include "app/constdef/edition.h"

TEST(Language, FollowsChannelChoiceAndDevice) {
    const struct {
        const char* channel;
        std::optional<std::string> chosen;
        const char *device, *expected;
    } rows[] = {
        {"ar", "default", "de", "ar"},    {"ar", "default", "en", "en"},       {"ar", "en", "de", "en"},        {"ar", "fr", "en", "ar"},
        {"en", "default", "zh-TW", "zh-TW"}, {"en", "default", "nl", "en"},    {"fa", "default", "en", "fa"},   {"fa", "en", "fa", "en"},
        {"ko_ios", "default", "ja", "ko"}, {"en", {}, "de", "en"},
    };
    for (auto& row : rows) EXPECT_EQ(chooseLanguage(row.channel, row.chosen, row.device), row.expected) << row.channel << ' ' << row.device;
}

TEST(LanguageDefinitions, TheGameIsNamedAfterItsEdition) { EXPECT_EQ(VeskDGetGameName(), IsArClient() ? "YUL" : "WIB"); }
