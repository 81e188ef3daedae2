#include "base/text/util_utf8.h"

#include <gtest/gtest.h>

TEST(Letters, AreCutWhole) {
    const std::string_view text = "aسل🏰z";
    EXPECT_EQ(SubStringGetTotalIndex(text), 5u);
    const struct {
        int from, to;
        std::string_view cut;
    } cases[] = {
        {1, 2, "aس"}, {2, -2, "سل🏰"}, {-2, -1, "🏰z"}, {1, 0, ""}, {6, 9, ""}, {0, 1, "a"}, {-99, 1, "a"}, {4, 99, "🏰z"},
    };
    for (const auto& [from, to, cut] : cases) EXPECT_EQ(SubStringUTF8(text, from, to), cut) << from << " to " << to;
    EXPECT_EQ(SubStringGetTotalIndex("\x80\xF0"), 2u) << "broken text ends where it ends";
}

TEST(Letters, ManyLinesBecomeOne) {
    const std::string nine(9, '\n');
    EXPECT_EQ(RemoveStringSpecial("a|b" + nine + "\u2029"), "a|b" + nine);
    EXPECT_EQ(RemoveStringSpecial("a|b\r" + nine + "\n"), "ab");
    EXPECT_EQ(withoutOddSigns(nine + "\n\u2029"), nine + "\n");
}

TEST(Letters, KeepTheMarksOfAnyLanguageButNoPiles) {
    const std::string piled = "a\u0300\u0301\u0302\u0303\u0304b";
    EXPECT_EQ(RemoveStringSpecial(piled), "a\u0300\u0301b");
    for (const char* usual : {"اللَّٰه", "Việt", "👁️‍🗨️", "1️⃣", "น้ำ"}) EXPECT_EQ(RemoveStringSpecial(usual), usual);
}

TEST(Letters, NobodySeesSayNothing) {
    for (const std::string_view nothing : {"", "  \n", "\u200b\u200f", "\u3164\u2800", "\ufe0f\u034f ", "\u00a0"})
        EXPECT_EQ(withoutLeadingBlanks(nothing), "");
    EXPECT_EQ(withoutLeadingBlanks("  \u200fمرحبا "), "\u200fمرحبا ");
    EXPECT_EQ(withoutLeadingBlanks(" 😀"), "😀");
}
