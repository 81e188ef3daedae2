/*
 * Checks that definitions holding a value for each edition read as the running edition's, and how
 * one without a value there behaves.
 */
#include <gtest/gtest.h>

#include <map>

#include "base/constants/edition.h"

TEST(DefinitionsEdition, ValueReadsAsTheRunningEditionsAndAnAbsentOneEqualsNothing) {
    constexpr EditionValue differs{.yul = 1251, .wib = 1252}, onlyWib{.wib = 7};
    const bool yul = edition() == Edition::Yul;
    EXPECT_EQ(differs, yul ? 1251 : 1252);
    EXPECT_EQ(onlyWib == 7, !yul);
    // In Yul an absent value is unequal even to itself, so comparing two definitions cannot show
    // that both are missing.
    EXPECT_EQ(onlyWib == onlyWib, !yul);
    EXPECT_EQ((std::map<int64_t, int>{{7, 1}}.count(onlyWib)), yul ? 0u : 1u);
}

TEST(DefinitionsEdition, TextAndChannelFollowTheEdition) {
    constexpr EditionText differs{.yul = "Amb_desert", .wib = "city_click"};
    const bool yul = IsArClient();
    EXPECT_EQ(differs, yul ? "Amb_desert" : "city_click");
    EXPECT_EQ(std::string(differs), yul ? "Amb_desert" : "city_click");
    EXPECT_EQ(gGameDefaultChannel(), yul ? "ar" : "en");
}
