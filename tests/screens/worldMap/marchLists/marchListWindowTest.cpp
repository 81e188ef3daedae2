#include "screens/worldMap/marchLists/marchListWindow.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "screens/worldMap/marchLists/allianceWarData.h"

namespace {
struct WarListWindow : testing::Test {
    TestClient client;
    allianceWarData rows{gAllianceQueueClassType::pvp, 800};
    engine::Ref<engine::ScrollView> scroll = engine::create<engine::ScrollView>();
    int made = 0, filled = 0;
    std::optional<MarchListWindow> window;

    WarListWindow() {
        scroll->setSize({640, 800});
        for (int64_t id = 1; id <= 100; ++id) rows.dataLinkAdd(id, {}, true);
        window.emplace(*scroll, MarchListWindow::Look{},
                       MarchListWindow::Rows{.kind = [](int64_t) { return "row"; },
                                             .make = [this](std::string_view) { return ++made, engine::create<engine::Node>(); },
                                             .fill = [this](engine::Node&, int64_t) { ++filled; }});
        rows.listen(
            {[this](const auto* row, bool isDelete) { window->rowsChanged(row && isDelete ? std::optional(row->indexID) : std::nullopt); },
             {}});
        window->setData(rows);
        window->refresh(true);
    }
    bool coversView() const {
        for (float height = -scroll->offset().y + 1; height < -scroll->offset().y + 800; height += 100) {
            const int index = rows.getQueueIndexByPos(height, true);
            if (!window->getRow(index + 1)) return false;
        }
        return true;
    }
};
}  // namespace

TEST_F(WarListWindow, AlwaysCoversTheViewWithAFewNodes) {
    for (int step = 0; step < 250; ++step) {
        EXPECT_TRUE(coversView()) << scroll->offset().y;
        scroll->setOffset({0, scroll->offset().y + 99});
    }
    EXPECT_EQ(scroll->offset().y, 0);
    EXPECT_LE(made, 8);
}

TEST_F(WarListWindow, IsLaidOutOnceForABurstOfChanges) {
    const int before = filled;
    for (int64_t id = 1; id <= 3; ++id) rows.dataLinkDelete(id);
    EXPECT_EQ(filled, before);
    EXPECT_EQ(scroll->contentSize().h, 24000);
    window->openTimeUp(1);
    EXPECT_EQ(scroll->contentSize().h, 24000);
    window->openTimeUp(1);
    EXPECT_EQ(scroll->contentSize().h, 97 * 240);
    EXPECT_TRUE(window->getRow(4));
    EXPECT_FALSE(window->getRow(1));
}
