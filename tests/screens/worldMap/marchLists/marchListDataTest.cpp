#include <gtest/gtest.h>

#include "screens/worldMap/marchLists/allianceWarData.h"
#include "screens/worldMap/marchLists/watchTowerData.h"

using namespace gAllianceQueueClassType;

namespace {
struct WarListRows : testing::Test {
    struct Told {
        int64_t row;
        bool isDelete;
        bool operator==(const Told&) const = default;
    };
    allianceWarData rows{pvp, 800};
    std::vector<Told> told;

    void listenTo(allianceWarData& data) {
        data.listen({[this](const auto* row, bool isDelete) { told.push_back({row ? row->indexID : 0, isDelete}); }, {}});
    }
    void fill() {
        rows.dataLinkAdd(1, {.isMass = true}, true);
        rows.dataLinkAdd(2, {}, true);
        rows.dataLinkAdd(3, {}, true);
        rows.dataLinkAdd(4, {.isFilter = true}, true);
    }
};
}  // namespace

TEST_F(WarListRows, StandBelowEachOtherAndBelowTheFilterHeader) {
    fill();
    EXPECT_EQ(rows.getScrollMaxHeight().content, 1110);
    EXPECT_EQ(rows.getScrollMaxHeight().filter, 290);
    const float tops[] = {1110, 770, 530, 240};
    for (int64_t id = 1; id <= 4; ++id) EXPECT_EQ(rows.getQueuePosByID(id), tops[id - 1]) << id;

    const struct {
        float pos;
        bool begin;
        int index;
    } cases[] = {{770, true, 1}, {770, false, 0}, {290, true, 2}, {241, false, 2}, {0, true, 3}, {0, false, 3}, {2000, true, 0}};
    for (const auto& [pos, begin, index] : cases) EXPECT_EQ(rows.getQueueIndexByPos(pos, begin), index) << pos << begin;
}

TEST_F(WarListRows, LeaveTheRoomThatIsOverAtTheBottom) {
    allianceWarData one(pvp, 800);
    EXPECT_EQ(one.getScrollMaxHeight().content, 800);
    EXPECT_EQ(one.getQueueIndexByPos(400, true), 0);
    one.dataLinkAdd(7, {.isFilter = true});
    EXPECT_EQ(one.getScrollMaxHeight().filter, 800);
    EXPECT_EQ(one.getQueuePosByID(7), 750);
}

TEST_F(WarListRows, OfMonstersStandInTheOrderInWhichTheyEnd) {
    allianceWarData hunts(pve, 800);
    const auto add = [&](int64_t id, int64_t ends, int64_t began) {
        hunts.dataLinkAdd(id, {.newClassType = pve, .queues = {{.statusEndTime = ends, .initMoveTime = began}}});
    };
    add(1, 100, 5), add(2, 100, 9), add(3, 200, 1);
    add(4, 100, 9), add(5, 100, 10), add(6, 300, 0);
    EXPECT_EQ(hunts.getQueueByType(false, false), (std::vector<int64_t>{1, 4, 2, 5, 3, 6}));
}

TEST_F(WarListRows, MoveWithTheirFilterAndTheirClass) {
    fill();
    listenTo(rows);
    allianceWarData defence(pvp_def, 800);
    listenTo(defence);
    rows.dataLinkUpdate(2, {.isFilter = true});
    EXPECT_EQ(rows.getQueueByType(false, true), (std::vector<int64_t>{4, 2}));
    EXPECT_EQ(rows.getQueuePosByID(3), 770);
    for (allianceWarData* each : {&rows, &defence}) each->dataLinkUpdate(1, {.newClassType = pvp_def, .isMass = true});
    EXPECT_FALSE(rows.getRow(1));
    EXPECT_TRUE(defence.getRow(1));
    rows.dataLinkDelete(99);
    EXPECT_EQ(told, (std::vector<Told>{{2, true}, {1, true}, {1, false}, {0, true}}));
}

TEST(WatchTowerRows, StandBelowEachOtherAndBelowTheFilterHeader) {
    watchTowerData rows(800);
    for (int64_t id = 1; id <= 3; ++id) rows.dataLinkAdd(id, {.id = id, .isFilter = id == 3});
    EXPECT_EQ(rows.getScrollMaxHeight().filter, 460);
    EXPECT_EQ(rows.getQueuePosByID(3), 395);
    EXPECT_EQ(rows.getQueueIndexByPos(460, false), 1);
    EXPECT_TRUE(rows.checkIgnore());
    rows.ignoreAll();
    EXPECT_FALSE(rows.checkIgnore());
    rows.noIgnoreQueue(2);
    EXPECT_TRUE(rows.checkIgnore());
}
