#include "screens/worldMap/autoHunt/autokillSetItemSingle.h"

#include <gtest/gtest.h>

#include "app/testClient.h"

TEST(StaminaItemRow, OpensWithTheSavedCountAndCountsWholeItems) {
    TestClient client;
    const auto row = engine::create<autokillSetItemSingle>();
    row->initData({.resid = 300401, .max = 700, .count = 250});  // no whole percentage
    EXPECT_EQ(row->finalWeight(), 250);

    struct Case {
        int percent;
        int64_t owned, moving, released;
    };
    for (const auto& [percent, owned, moving, released] : {Case{50, 7, 4, 3}, Case{100, 7, 7, 7}, Case{0, 7, 0, 0}, Case{50, 0, 0, 0}}) {
        EXPECT_EQ(autokillSetItemSingle::countAt(percent, owned, false), moving) << percent;
        EXPECT_EQ(autokillSetItemSingle::countAt(percent, owned, true), released) << percent;
    }
}
