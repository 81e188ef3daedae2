#include "base/calcFormula.h"

#include <gtest/gtest.h>

TEST(Formulas, AreFoundByTheirIds) {
    setFormula(-1, [](std::span<const double> x) { return x[0] * 0.9; });
    EXPECT_EQ(calcFormulaI(-1, {3}), 2);
    EXPECT_EQ(calcFormula(-2), 0);
}
