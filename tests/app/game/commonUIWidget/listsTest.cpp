#include <gtest/gtest.h>

#include "app/game/commonUIWidget/commonAutoScrollList.h"
#include "app/testClient.h"

using namespace engine;

class AutoScrollList : public testing::Test {
protected:
    AutoScrollList() {
        place.setSize({640, 500});
        list.setSingleCreate([] { return create<Text>(); });
    }
    void fill(int count, const commonAutoScrollList::Look& look = {}, Size size = {640, 100}) {
        std::vector<int> items;
        for (int i = 0; i < count; ++i) items.push_back(i);
        list.updateScrollView(size, items, [](Node& cell, int item) { static_cast<Text&>(cell).setText(std::to_string(item)); }, look);
    }
    float left(int index) { return list.getChildByIndex(index)->box().x; }
    TestClient client;
    VirtualList& place = scene().add(create<VirtualList>());
    commonAutoScrollList& list = place.attach<commonAutoScrollList>();
};

TEST_F(AutoScrollList, OnlyRowsNearTheViewHaveCells) {
    fill(1000);
    for (int step = 0; step < 200; ++step) place.setOffset({0, place.offset().y + 130});
    EXPECT_LE(place.content().children().size(), 11u);
    EXPECT_EQ(static_cast<Text*>(list.getChildByIndex(list.getTopIndex()))->text(), "260");
    fill(0);
    EXPECT_EQ(place.contentSize(), place.size());
    EXPECT_TRUE(list.getAllChildren().empty());
}

TEST_F(AutoScrollList, JumpsWithinItsRange) {
    fill(20);
    EXPECT_EQ(list.getScrolledPercentVertical(), 0);
    list.jumpIndexToBottom(19);
    EXPECT_EQ(place.offset().y, 0);
    EXPECT_EQ(list.getScrolledPercentVertical(), 100);
    list.jumpIndexToCenter(10);
    EXPECT_EQ(place.offset().y, -700);
    list.jumpIndexToTop();
    EXPECT_EQ(place.offset().y, -1500);
}

TEST_F(AutoScrollList, ColumnsAndRoomBelow) {
    fill(4, {.widthNum = 3, .customHeight = 800}, {200, 115});
    EXPECT_EQ(place.contentSize().h, 800);
    EXPECT_LT(left(0), left(1));
    EXPECT_NEAR(left(3), left(0), 0.01f);
}

TEST_F(AutoScrollList, RowsSlideInTheLowerTheLater) {
    fill(5, {.actType = 1});
    client.frames(1);
    EXPECT_LT(left(0), left(4) + 640);
    EXPECT_LT(left(4), -400);
    client.wait(0.3f);
    EXPECT_NEAR(left(4), left(0), 1);
}
