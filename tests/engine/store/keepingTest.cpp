#include "engine/store/keeping.h"

#include <gtest/gtest.h>

namespace {
using engine::Value;

enum class Rank { Low, High = 7 };
struct Member {
    int level = 1;
    std::optional<Rank> rank;
    bool operator==(const Member&) const = default;
    KEPT(level, rank)
};
struct Guild {
    std::string motto = "none";
    double share = 0;
    std::vector<Member> members{{}};
    std::map<int64_t, std::set<std::string>> words;
    std::map<std::pair<int, int64_t>, bool> deeds;
    std::array<uint8_t, 2> colours{};
    Value loose;
    int64_t gold = 0;
    uint64_t secret_ = 0;  // a hash
    bool operator==(const Guild&) const = default;
    KEPT(motto, share, members, words, deeds, colours, loose, gold, secret_)
};

TEST(Keeping, WhatIsWrittenIsReadTheSame) {
    const Guild written{"\"نصر\"\n\\", 0.1, {{3, Rank::High}, {}}, {{-5, {"a", "b"}}}, {{{1, 2}, true}}, {255, 1}, {{"x", 1}}, -5,
                        UINT64_MAX};
    const Value saved = Value::parse(engine::keptJson(written)).value();
    Guild read;
    EXPECT_EQ(engine::readKept(read, saved), std::nullopt);
    EXPECT_TRUE(read == written);
    EXPECT_EQ(saved["secret"].whole(), -1);
}

TEST(Keeping, WhatASaveCannotSayStaysReadable) {
    Guild read;
    EXPECT_EQ(
        engine::readKept(read, Value::parse(engine::keptJson(Guild{.motto = "cut \xd9", .share = INFINITY, .gold = INT64_MAX})).value()),
        std::nullopt);
    EXPECT_GT(read.share, 1e300);
    EXPECT_GT(read.gold, 1e15);
}

TEST(Keeping, AMissingFieldKeepsItsDefaultAndAWrongOneIsNamed) {
    const std::pair<const char*, std::optional<std::string>> cases[] = {
        {R"({"later": 1})", std::nullopt},
        {R"({"members": [{}, {"level": "3"}]})", ".members[1].level is no whole number"},
        {R"({"members": [{"level": 3000000000}]})", ".members[0].level is out of range"},
        {R"({"gold": 9223372036854775807})", ".gold is out of range"},
        {R"({"members": {}})", ".members is no list"},
        {R"({"words": {"one": []}})", ".words[one] is no whole number"},
        {R"({"colours": [1, 2, 3]})", ".colours is too long"},
        {R"({"secret": 18446744073709551615})", ".secret is no whole number"},
        {"[]", " is no record"}};
    for (const auto& [json, fault] : cases) {
        Guild read;
        EXPECT_EQ(engine::readKept(read, Value::parse(json).value()), fault) << json;
        EXPECT_TRUE(fault || read == Guild());
    }
}

TEST(Keeping, ANumberTooGreatForAnyTypeIsAFaultWithItsPlace) {
    EXPECT_FALSE(Value::parse("{\n \"a\": 1e999}"));
    EXPECT_EQ(Value::faultOf("{\n \"a\": 1e999}"), "2:7: the number is too great");
}
}  // namespace
