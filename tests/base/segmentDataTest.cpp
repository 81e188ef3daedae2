#include "base/segmentData.h"

#include <gtest/gtest.h>

TEST(Segments, GoOnWhereTheyWereAlsoWhenValuesGo) {
    segmentDataLinkList<int, int> store;
    store.setCompare([](int a, int b) { return a > b; });
    for (int id = 2; id <= 18; ++id) EXPECT_TRUE(store.insert(id, id));
    EXPECT_FALSE(store.insert(5, 99));
    struct Agent : segmentRequireAgent<int, int> {
        explicit Agent(segmentDataLinkList<int, int>& store) : store(store) {}
        Segment<int> getSegmentData(const std::optional<int>& after, size_t count, std::optional<int>& last) override {
            return store.getDataForward(after, count, &last);
        }
        segmentDataLinkList<int, int>& store;
    } agent(store);
    using Ids = std::vector<int>;
    EXPECT_EQ(agent.getMoreData(5).values, (Ids{18, 17, 16, 15, 14}));
    agent.updateFlag(14, store.remove(14));
    EXPECT_EQ(agent.getMoreData(4).values, (Ids{13, 12, 11, 10}));
    for (const int id : {6, 7}) store.remove(id);
    const auto last = agent.getMoreData(9);
    EXPECT_EQ(last.values, (Ids{9, 8, 5, 4, 3, 2}));
    EXPECT_FALSE(last.more);
    EXPECT_EQ(agent.getMoreData(5).err, gErrDef::Err_No_More_Data);
}
