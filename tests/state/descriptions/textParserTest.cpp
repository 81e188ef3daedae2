#include "state/descriptions/textParser.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/textParserDef.h"

using engine::Value;

TEST(TextParser, AValuesKindSaysHowItIsWritten) {
    TestClient client;
    using namespace gTextAttrType;
    const auto named = [](int kind, int64_t id) { return Value{{"trtype", kind}, {"trid", id}}; };
    const auto shown = [](int kind, Value value) { return Value{{"trtype", kind}, {"trvalue", std::move(value)}}; };
    const std::pair<Value, std::string> cases[] = {
        {shown(plain, 5), "5"},
        {shown(textkey, "common_text_839"), "King's Castle"},
        {shown(numbert, 1234567), "1,234,567"},
        {shown(numberu, 1234567), "1.2M"},
        {named(item, 300103), "100,000 Food"},
        {{{"trtype", itemcount_t}, {"trid", 300103}, {"trvalue", 2000}}, "100,000 Food ×2,000"},
        {shown(timesec, 3661), "01:01:01"},
        {shown(timesys, 1767225600), "2026-01-01 00:00:00 (UTC)"},
        {named(petid, 1), "Oasis Falcon"},
        {shown(playername, "\xff"), "???"},
        {{{"trtype", equipid_with_quality}, {"trid", 6000101}, {"trvalue", 3}}, "Commander's Sword (Epic)"},
        {shown(99, "as it is"), "as it is"},
        {{}, ""},
    };
    for (const auto& [value, words] : cases) EXPECT_EQ(textParser::parseValue(value), words) << value.json();
}
