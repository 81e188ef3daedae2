#include <gtest/gtest.h>

#include <numeric>
#include <set>

#include "app/testClient.h"
#include "state/realm/realm.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/commonScrollView.h"
#include "ui/widgets/lists/ctGridScroll.h"
#include "ui/widgets/lists/GridView.h"
#include "ui/widgets/lists/PageNotice.h"
#include "ui/widgets/lists/scrollNode.h"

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
        list.updateScrollView(
            size, items, [](Node& cell, int item) { static_cast<Text&>(cell).setText(std::to_string(item)); }, look);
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

TEST_F(AutoScrollList, StaysWhereItIsWhenAScreenStatesAllOfItAnew) {
    fill(100);
    list.jumpIndexToTop(50);
    list.setSingleCreate([] { return create<Text>(); });
    fill(100);
    EXPECT_EQ(list.getTopIndex(), 50);
}

TEST_F(AutoScrollList, ColumnsAndRoomBelow) {
    fill(4, {.widthNum = 3, .customHeight = 800}, {200, 115});
    EXPECT_EQ(place.contentSize().h, 800);
    EXPECT_LT(left(0), left(1));
    EXPECT_NEAR(left(3), left(0), 0.01f);
    fill(4, {.widthNum = 2, .customWidth = 1200}, {200, 115});
    EXPECT_EQ(place.contentSize().w, 1200);
    EXPECT_NEAR(std::abs(left(1) - left(0)), 600, 0.01f);
}

TEST_F(AutoScrollList, TheLayoutsRoomAroundTheRowsStays) {
    place.setPadding(6, 20);
    for (int filled = 0; filled < 2; ++filled) fill(20);
    EXPECT_EQ(place.contentSize().h, 2026);
    place.scrollTo(ScrollView::Edge::Bottom);
    list.jumpIndexToTop();
    EXPECT_EQ(place.offset().y, 500 - 2026);
}

TEST_F(AutoScrollList, RowsSlideInTheLowerTheLater) {
    fill(5, {.actType = 1});
    client.frames(1);
    EXPECT_LT(left(0), left(4) + 640);
    EXPECT_LT(left(4), -400);
    client.wait(0.3f);
    EXPECT_NEAR(left(4), left(0), 1);
}

TEST_F(AutoScrollList, RowsThatComeMeanwhileLeaveNoneOutOfPlace) {
    fill(6, {.actType = 1});
    client.frames(1);
    fill(8);
    client.wait(0.5f);
    for (int row = 0; row < 5; ++row) EXPECT_NEAR(list.getChildByIndex(row)->box().y, 700 - 100 * row, 0.01f) << row;
    EXPECT_NEAR(left(4), 0, 0.01f);
}

TEST_F(AutoScrollList, CellsKeepTheirOffsetWhileTheyMove) {
    list.setChildOffset({12, -7});
    fill(20);
    place.setOffset({0, place.offset().y + 130});
    EXPECT_NEAR(list.getChildByIndex(3)->box().x, 12, 0.01f);
    EXPECT_NEAR(list.getChildByIndex(3)->box().y, 2000 - 400 - 7, 0.01f);
}

TEST_F(AutoScrollList, ItemsWithAPlaceStandThereAndComeAndGoWithTheView) {
    struct Stop {
        std::optional<Vec2> pos;
    };
    std::vector<Stop> path;
    for (int i = 0; i < 40; ++i) path.push_back({Vec2(float(i % 2) * 300, float(i) * 100)});  // a path that climbs
    path.push_back({});
    list.updateScrollView({100, 100}, path, [](Node&, const Stop&) {}, {.customHeight = 4000});
    EXPECT_EQ(list.getChildByIndex(0), nullptr);
    EXPECT_EQ(list.getChildByIndex(39)->box().y, 3900);
    place.scrollTo(ScrollView::Edge::Bottom);
    EXPECT_EQ(list.getChildByIndex(39), nullptr);
    for (const auto& [index, corner] : std::map<int, Vec2>{{0, {0, 0}}, {3, {300, 300}}}) {
        const Rect box = list.getChildByIndex(index)->box();
        EXPECT_EQ(Vec2(box.x, box.y), corner);
    }
    EXPECT_LE(list.getAllChildren().size(), 11u);
}

TEST_F(AutoScrollList, CanStandAgainstTheReadingDirection) {
    list.setIsRight(true);
    fill(2, {.widthNum = 2}, {300, 100});
    EXPECT_GT(left(0), left(1));
}

TEST_F(AutoScrollList, ARowThatLiesAlongJumpsSideways) {
    place.setFlow(VirtualList::Flow::Along);
    fill(20, {}, {100, 500});
    list.jumpIndexToCenter_X(10);
    EXPECT_EQ(left(10) + place.offset().x, 270);
    list.jumpIndexToCenter_X(0);
    EXPECT_EQ(list.getTopIndex(), 0);
}

class MeasuredRow : public baseView {
public:
    explicit MeasuredRow(engine::Body body = engine::Body(create<Text>())) : baseView(std::move(body)) {}
    static Size measureSize(int height) { return {400, float(height)}; }
    void initData(int height) { static_cast<Text&>(node()).setText(std::to_string(height)); }
};

TEST(MeasuredList, AsksForTheNextPageUntilThereIsNone) {
    TestClient client;
    auto& place = scene().add(create<VirtualList>(), 1000);  // above the city
    place.setSize({400, 500});
    auto& list = place.attach<commonScrollView>();
    std::vector<int> heights;
    int asked = 0;
    const auto page = [&] {
        for (int i = 0; i < 4; ++i) heights.push_back(100 + 50 * i);
        list.refreshList<MeasuredRow>(heights);
    };
    list.init({.requestHandler = [&] { ++asked, asked < 3 ? page() : list.setHasMore(false); }});
    page();
    EXPECT_EQ(place.contentSize().h, 700);
    for (int pull = 0; pull < 5; ++pull) {
        place.scrollTo(ScrollView::Edge::Bottom);
        play::drag({200, 50}, {200, 450});
        client.wait(1);
    }
    EXPECT_EQ(asked, 3);
    EXPECT_EQ(place.contentSize().h, 2100);
}

TEST(PageNotice, APageThatNeverComesMayBeAskedForAgain) {
    TestClient client;
    auto& place = scene().add(create<VirtualList>(), 1000);  // above the city
    place.setSize({400, 500});
    place.setSource({.count = [] { return 8; }, .measure = [](int) { return Size{400, 100}; }, .make = [](int) { return create<Node>(); }});
    int asked = 0;
    PageNotice pages(place, place.add(create<Text>()), [&] {
        ++asked;
        Realm::running().request("testPage", {}, [](Realm&) { return ErrCode{0}; });
    });
    place.refresh();
    client.command("cheat lose testPage");
    const auto pull = [&] {
        place.scrollTo(ScrollView::Edge::Bottom);
        play::drag({200, 50}, {200, 450});
        client.wait(1);
        return asked;
    };
    EXPECT_EQ(pull(), 1);
    EXPECT_EQ(pull(), 1);
    client.wait(14);
    EXPECT_EQ(pull(), 2);
    pages.answered(false);
    EXPECT_EQ(pull(), 2);
    place.remove();
}

TEST(MeasuredList, AWheelReportsWhatItTurnsTo) {
    TestClient client;
    auto& place = scene().add(create<VirtualList>(), 1000);
    place.setSize({400, 150});
    auto& wheel = place.attach<commonScrollView>();
    std::vector<int> selected;
    wheel.init({.nodeDirection = gScrollViewNodeDirection::left,
                .scrollViewType = gScrollViewType::wheel,
                .selWheelNodeHandler = [&](int index) { selected.push_back(index); }});
    wheel.scrollToWheelIndex(3);
    wheel.refreshList<MeasuredRow>(std::vector<int>(9, 150));
    wheel.scrollToWheelIndex(3);
    EXPECT_EQ(selected, std::vector<int>{3}) << "an empty wheel does nothing";
    EXPECT_EQ(wheel.getNearestIndex(), 3);
}

class Grids : public testing::Test {
protected:
    void SetUp() override {
        showScene(create<Node>());  // nothing above the grids
        client.frames(1);
    }
    GridView& stand(GridView::Params params) {
        params.onCreateItemCell = [this](int, bool) { return ++made, create<Node>(); };
        return scene().add(create<GridView>(std::move(params)), 1000);  // above the city
    }
    TestClient client;
    int made = 0;
};

TEST_F(Grids, SizesFollowFromCellsAndItems) {
    struct Case {
        GridView::Params params;
        int items, columns, rows;
        Size size, cell;
    } cases[] = {
        {{.size = {400, 300}, .cellSize = {100, 100}}, 5, 4, 3, {400, 300}, {100, 100}},
        {{.size = {400, 300}, .column = 4, .row = 2}, 5, 4, 2, {400, 300}, {100, 150}},
        {{.size = {400, 0}, .cellSize = {100, 80}, .sizeMode = GridView::SIZE_MODE_WIDTH_LIMIT}, 10, 4, 3, {400, 240}, {100, 80}},
        {{.size = {0, 100}, .cellSize = {120, 100}, .sizeMode = GridView::SIZE_MODE_HEIGHT_LIMIT}, 7, 7, 1, {840, 100}, {120, 100}},
    };
    for (const auto& each : cases) {
        GridView& grid = stand(each.params);
        grid.setItems(each.items);
        EXPECT_EQ(grid.getColumns(), each.columns);
        EXPECT_EQ(grid.getRows(), each.rows);
        EXPECT_EQ(grid.size(), each.size);
        EXPECT_EQ(grid.getCellSize(), each.cell);
    }
}

TEST_F(Grids, EveryOrderFindsItsItemsAgain) {
    const std::map<GridView::FillOrder, Vec2> sixth = {
        {GridView::FILL_LEFT_RIGHT, {150, 150}}, {GridView::FILL_RIGHT_LEFT, {250, 150}}, {GridView::FILL_TOP_DOWN, {150, 50}}};
    for (const auto& [order, middle] : sixth) {
        GridView& grid = stand({.size = {400, 300}, .cellSize = {100, 100}, .fillOrder = order});
        grid.setItems(7);
        for (int i = 0; i < 7; ++i) EXPECT_EQ(grid.indexAt(grid.middleOf(i)), i);
        EXPECT_EQ(grid.middleOf(5), middle);
        EXPECT_EQ(grid.indexAt(grid.middleOf(7)), -1);
        EXPECT_EQ(grid.indexAt({-1, 50}), -1);
    }
}

TEST_F(Grids, ATapMarksAndReports) {
    std::vector<std::string> told;
    const auto tell = [&](const char* what) { return [&told, what](int index) { told.push_back(what + std::to_string(index)); }; };
    GridView& grid = stand({.size = {400, 300},
                            .cellSize = {100, 100},
                            .highlight = true,
                            .onHighlight = tell("on"),
                            .onUnhighlight = tell("off"),
                            .onClick = tell("tap")});
    grid.setItems(5);
    for (const int index : {2, 2, 4}) input::press(grid.toWorld(grid.middleOf(index))), input::lift(grid.toWorld(grid.middleOf(index)));
    input::press({350, 50}), input::lift({350, 50});  // an empty place
    EXPECT_EQ(told, (std::vector<std::string>{"on2", "tap2", "tap2", "off2", "on4", "tap4"}));
}

TEST_F(Grids, ALazyOneMakesWhatComesIntoView) {
    auto& view = scene().add(create<ScrollView>());
    view.setSize({400, 300});
    view.setContentSize({400, 2000});
    GridView& grid =
        view.content().add(create<GridView>(GridView::Params{.size = {400, 0},
                                                             .cellSize = {100, 100},
                                                             .sizeMode = GridView::SIZE_MODE_WIDTH_LIMIT,
                                                             .lazyLoad = true,
                                                             .onCreateItemCell = [this](int, bool) { return ++made, create<Node>(); }}));
    grid.setContainer(view);
    grid.setItems(80);
    client.frames(2);
    EXPECT_EQ(made, 12);
    view.scrollTo(ScrollView::Edge::Bottom);
    client.frames(2);
    EXPECT_EQ(made, 24);
    grid.addItems(4);  // all move up
    EXPECT_EQ(grid.cellAt(0)->position(), Vec2(50, 2050));
}

TEST_F(Grids, APlaceWithoutAnythingHoldsUpNone) {
    GridView& grid = scene().add(create<GridView>(
        GridView::Params{.size = {400, 300}, .cellSize = {100, 100}, .frameLoad = true, .onCreateItemCell = [this](int index, bool) {
                             return ++made, index < 6 ? Ref<Node>() : Ref<Node>(create<Text>());
                         }}));
    grid.setItems(8);
    client.frames(10);
    EXPECT_EQ(made, 8);
    EXPECT_TRUE(dynamic_cast<Text*>(grid.cellAt(7)));
}

class OwnCells : public testing::Test {
protected:
    OwnCells() {
        place.setSize({640, 400});
        std::iota(numbers.begin(), numbers.end(), 0);
    }
    TestClient client;
    VirtualList& place = scene().add(create<VirtualList>());
    ctGridScroll& rows = place.attach<ctGridScroll>();
    std::vector<int> numbers = std::vector<int>(500);
};

TEST_F(OwnCells, AreMadeForTheirRecordAndFoundByIt) {
    rows.init<int>(numbers,
                   [](const int& number) -> Ref<Node> {
                       if (number % 100 == 0) return create<Button>();
                       auto text = create<Text>();
                       text->setText(std::to_string(number));
                       return text;
                   },
                   {640, 100});
    rows.ctJumpToByRule<int>([](const int& number) { return number == 299; });
    ASSERT_TRUE(place.cell(299) && place.cell(300));
    EXPECT_EQ(static_cast<Text&>(*place.cell(299)->children()[0]).text(), "299");
    EXPECT_TRUE(dynamic_cast<Button*>(place.cell(300)->children()[0].get()));
    rows.ctJumpToByRule<int>([](const int& number) { return number > 1000; });
    EXPECT_TRUE(place.cell(299)) << "none fits: nothing moves";
    rows.setNewTable(std::vector<int>{7});
    EXPECT_EQ(place.cells().size(), 1u);
}

TEST_F(OwnCells, CopiesOfAModelAreFilledAnew) {
    std::set<const Node*> filled;
    const auto fill = [&](Node& cell, const int& number) {
        static_cast<Text&>(cell).setText(std::to_string(number));
        filled.insert(&cell);
    };
    rows.init<int>(numbers, *create<Text>(), fill, {640, 100});
    rows.begin2Run();
    for (int step = 0; step < 300; ++step) place.setOffset({0, place.offset().y + 130});
    client.wait(0.5f);
    EXPECT_LE(filled.size(), 12u);
    ASSERT_TRUE(place.cell(392));
    EXPECT_EQ(static_cast<Text&>(*place.cell(392)->children()[0]).text(), "392");
    EXPECT_EQ(place.cell(392)->opacity(), 255) << "it left while it came in";
}

TEST(ScrollNodes, ATapCountsADragDoesNot) {
    TestClient client;
    auto& list = scene().add(create<ScrollView>(), 1000);
    list.setSize({400, 300});
    list.setContentSize({400, 900});
    Node& row = list.content().add(create<Node>());
    row.setSize({400, 900});
    std::vector<Phase> ends;
    auto& touched = row.attach<scrollNode>();
    touched.setScroll(list);
    touched.addTouchEventListener([&](Node&, Phase phase) {
        if (phase >= Phase::Ended) ends.push_back(phase);
    });
    const auto stroke = [](Vec2 from, Vec2 to) { input::press(from), input::move(to), input::lift(to); };
    stroke({100, 100}, {103, 104});
    stroke({100, 100}, {100, 200});
    stroke({100, 350}, {100, 350});  // scrolled out of the list's window
    EXPECT_EQ(ends, (std::vector<Phase>{Phase::Ended, Phase::Cancelled}));
}
