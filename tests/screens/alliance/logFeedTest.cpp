#include "screens/alliance/logFeed.h"

#include <gtest/gtest.h>

#include "base/constants/allianceDef.h"

namespace {
/// A capital begins a day, "n" is the notice and "." any other entry.
std::vector<AllianceLogDay> logOfLetters(std::string_view letters) {
    std::vector<AllianceLogDay> days;
    for (const char letter : letters)
        if (std::isupper(letter)) days.push_back({.key = {letter}});
        else days.back().data.push_back(std::make_shared<AllianceLog>(0, letter == 'n' ? gALogType::NOTICE : gALogType::JOIN_ALLIANCE));
    return days;
}

std::string lettersOfFeed(LogFeed& feed) {
    std::string letters;
    for (int i = 0; i < feed.loaded(); ++i)
        letters += !feed.at(i).log ? feed.at(i).time : feed.at(i).log->tp == gALogType::NOTICE ? "n" : ".";
    return letters;
}
}  // namespace

TEST(LogFeed, FollowsTheLogEntryByEntry) {
    const std::pair<const char*, const char*> changes[] = {{"A.n", "A..n"},  {"A.n", "B.A.n"}, {"A.n", "An."}, {"B.An", "Bn."},
                                                           {"BnA.", "CnA."}, {"An", "Bn"},     {"An", "An"},   {"C.BnA.", "Cn.A."}};
    for (const auto& [before, after] : changes) {
        LogFeed feed;
        feed.reset(logOfLetters(before));
        feed.mergeNewest(logOfLetters(after));
        EXPECT_EQ(lettersOfFeed(feed), after) << before;
    }
}

TEST(LogFeed, APageHasNineteenAndNeverEndsOnADay) {
    LogFeed feed;
    feed.reset(logOfLetters("B" + std::string(19 + 19 + 18, '.') + "A..."));
    for (const int loaded : {20, 39, 59, 61}) {
        EXPECT_EQ(feed.loaded(), loaded);
        EXPECT_EQ(feed.hasMore(), loaded < 61);
        feed.loadPage();
    }
}
