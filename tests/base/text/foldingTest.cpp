#include "base/text/folding.h"

#include <gtest/gtest.h>

TEST(Folding, WhatWritersTakeForEachOtherIsOneLetter) {
    const std::pair<std::string, std::string> cases[] = {
        {"SAMIR", "samir"},
        {"Éloïse", "éloïse"},
        {"أم القصور", "ام القصور"},
        {"الواحة", "الواحه"},
        {"مُحَمَّـــد", "محمد"},
        {"مصطفى", "مصطفي"},
        {"علی", "علي"},
        {"١٢٣", "123"},
        {"İstanbul", "istanbul"},
        {"\xff broken", "\xff broken"},
    };
    for (const auto& [one, other] : cases) EXPECT_EQ(foldedText(one), foldedText(other));
    EXPECT_NE(foldedText("سالم"), foldedText("سليم"));
}
