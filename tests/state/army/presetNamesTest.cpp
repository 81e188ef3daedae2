#include "state/army/presetNames.h"

#include <gtest/gtest.h>

TEST(PresetNames, AreJudgedByTheFirstRuleTheyBreak) {
    using enum PresetNameFault;
    const std::string taken[] = {"", "Home", "صيد"};
    const std::pair<std::string_view, PresetNameFault> cases[] = {
        {"", TooShort},    {"Raid12", TooLong}, {"(ab)", Bracket}, {"a b", Illegal}, {"a-b", Illegal},
        {"Home", Illegal}, {"صيد", Illegal},    {"غزو12", None},   {"Raid1", None},  {"\xff\xfe", Illegal},
    };
    for (const auto& [name, fault] : cases) EXPECT_EQ(judgePresetName(name, taken), fault) << name;
}
