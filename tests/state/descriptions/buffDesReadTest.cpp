#include "state/descriptions/buffDesRead.h"

#include <gtest/gtest.h>

#include "base/constants/buffDef.h"
#include "engine/text/language.h"

TEST(BuffTexts, ValuesAreWrittenAsTheirEffectIsRead) {
    using namespace gBuffEffect;
    const std::string before = engine::language();
    engine::setLanguage("en");
    const std::tuple<int64_t, int64_t, std::string_view> cases[] = {{TROOP_ATTACK_BOOST, 25, "+2.5%"},
                                                                    {FOOD_CONSUME_REDUCE, 500, "-50%"},
                                                                    {MARCH_TROOP_TOTAL_BOOST, 1500, "+1,500"},
                                                                    {INSTANT_BUILD_SPEED_BOOST, 60, "+60s"},
                                                                    {TROOP_ATTACK_BOOST, -100, "-10%"}};
    for (const auto& [effect, value, text] : cases) EXPECT_EQ(buffDesRead::getTitleValueWithValue(effect, value), text);
    engine::setLanguage(before);
    EXPECT_EQ(buffDesRead::checkColon("Attack"), "Attack:");
    EXPECT_EQ(buffDesRead::checkColon("Attack:"), "Attack:");
}
