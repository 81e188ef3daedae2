/*
 * Shows that a lone reward stands in the middle of its row in an Arabic client, and that a hundred
 * rewards fill the row's width with fewer than 12 cells, because the list recycles them.
 */
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "ui/widgets/lists/commonRewardRow.h"

TEST(RewardRow, CentresAFewAndRecyclesMany) {
    constexpr ItemId eightHours = 510105;
    TestClient client("ar");
    auto& row = engine::scene().add(engine::create<commonRewardRow>());
    auto& list = *row.node().find<engine::VirtualList>("VirtualList_rewards");
    row.initData({{eightHours, 5}});
    engine::Node& tile = *list.cell(0)->find("tile");
    // Both middles are compared in the row's own coordinates.
    EXPECT_NEAR(row.node().toLocal(tile.toWorld({tile.size().w / 2, 0})).x, row.node().size().w / 2, 0.5f);
    EXPECT_EQ(tile.find<engine::Text>("Text_figure")->text(), "8 س");
    EXPECT_EQ(tile.find<engine::Text>("Text_num")->text(), "5");

    row.initData(std::vector<ItemStack>(100, {eightHours, 1}));
    EXPECT_EQ(list.size().w, row.node().size().w);
    EXPECT_LT(list.cells().size(), 12u);
}
