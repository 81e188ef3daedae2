#include "ui/nodes/scrollers.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/text/text.h"

namespace {
Items texts(int count) {
    Items items;
    for (int i = 0; i < count; ++i) {
        auto text = engine::create<engine::Text>();
        text->setText("Item " + std::to_string(i));
        items.push_back(text);
    }
    return items;
}
/// The middle of an item on the screen.
engine::Vec2 placeOf(const engine::Node& item) { return item.toWorld(engine::Vec2(item.size().w, item.size().h) / 2.f); }
}  // namespace

TEST(Scrollers, TheWheelSelectsWhatStandsInItsMiddle) {
    engine::Stage stage(960, "en");
    auto& wheel = stage.root().add(VeskDCreateWheelScrollView(texts(9), {500, 600}, 130, {.circleR = 450}));
    std::vector<int> chosen;
    wheel.setItemSelectedListener([&](int index) { chosen.push_back(index); });
    wheel.selectedCellIndex(4);
    EXPECT_EQ(chosen, std::vector<int>{4});
    stage.steps();
    EXPECT_NEAR(placeOf(*wheel.itemArray[4]).y, 300, 1);
    EXPECT_GT(placeOf(*wheel.itemArray[4]).x, placeOf(*wheel.itemArray[6]).x) << "the others turn away";
    EXPECT_GT(wheel.itemArray[4]->opacity(), wheel.itemArray[5]->opacity());
    wheel.unfoldAction(0.5f);
    stage.steps(60);
    EXPECT_NEAR(placeOf(*wheel.itemArray[4]).y, 300, 1);
    EXPECT_EQ(chosen, std::vector<int>{4});
}

TEST(Scrollers, ATapTurnsTheWheelToWhatItHits) {
    engine::Stage stage(960, "en");
    auto& wheel = stage.root().add(VeskDCreateWheelScrollView(texts(9), {500, 600}, 130, {.circleR = 450}));
    wheel.setItemSelectedListener([](int) {});
    wheel.selectedCellIndex(4);
    stage.steps();
    stage.tap(*wheel.itemArray[3]);
    EXPECT_EQ(wheel.selected(), 3);
    stage.steps(30);
    EXPECT_NEAR(placeOf(*wheel.itemArray[3]).y, 300, 1);
}

TEST(Scrollers, TheCarouselBeginsInTheMiddle) {
    engine::Stage stage(960, "en");
    auto& carousel = stage.root().add(VeskDCreateTransverseScrollView(texts(5), {400, 200}, 120, {.y = 50}));
    stage.steps();
    EXPECT_EQ(carousel.selected(), 2);
    EXPECT_NEAR(placeOf(*carousel.itemArray[2]).x, 200, 1);
    EXPECT_NEAR(placeOf(*carousel.itemArray[2]).y, 50, 1);
}

TEST(Scrollers, GridsRunAcrossOrDown) {
    engine::Stage stage(960, "en");
    const Items across = texts(4), down = texts(4), grid = texts(4);
    const GridOptions options{.view = {400, 400}, .cellSize = {100, 50}, .column = 2};
    const auto horizontal = VeskDCreateHorizontalScrollGrid(options, across), vertical = VeskDCreateVerticalScrollGrid(options, down),
               both = VeskDCreateScrollGrid(options, grid);
    for (const auto& list : {horizontal, vertical, both}) stage.root().add(list);
    stage.steps();
    EXPECT_EQ(placeOf(*across[0]).y, placeOf(*across[3]).y);
    EXPECT_EQ(placeOf(*down[0]).x, placeOf(*down[3]).x);
    EXPECT_EQ(placeOf(*grid[0]).y, placeOf(*grid[1]).y);
    EXPECT_GT(placeOf(*grid[0]).y, placeOf(*grid[2]).y);
}

TEST(Scrollers, AnOrdinaryFlickTurnsByOneCell) {
    engine::Stage stage(960, "en");
    auto& grid = stage.root().add(VeskDCreateHorizontalScrollGrid(
        {.view = {500, 100}, .cellSize = {100, 100}, .locateMode = LOCATE_MODE_CENTER, .selectedIndex = 4}, texts(12)));
    const auto flick = [&](float perStep) {
        engine::input::press({250, 50});
        for (int i = 1; i <= 3; ++i) engine::input::move({250 + perStep * float(i), 50}), stage.steps();
        engine::input::lift({250 + perStep * 3, 50});
        stage.steps(60);
        return grid.selected();
    };
    EXPECT_EQ(grid.selected(), 4);
    EXPECT_EQ(flick(-25), 5);
    EXPECT_EQ(flick(-25), 6);
    EXPECT_EQ(flick(25), 5);
}

TEST(Scrollers, AtTheEdgeTheNearestCellComesToRest) {
    engine::Stage stage(960, "en");
    auto& grid = stage.root().add(VeskDCreateHorizontalScrollGrid({.view = {500, 100}, .cellSize = {100, 100}}, texts(12)));
    for (const auto& [way, cell] : std::map<float, int>{{-249, 2}, {-251, 3}}) {
        grid.scrollToIndex(0);
        engine::input::press({400, 50});
        engine::input::move({390, 50});  // becomes a drag
        engine::input::move({390 + way, 50});
        stage.steps(10);  // the finger rests before it lifts
        engine::input::lift({390 + way, 50});
        stage.steps(60);
        EXPECT_EQ(grid.selected(), cell);
        EXPECT_EQ(grid.offset().x, -100.f * float(cell));
    }
}

TEST(Scrollers, AGridRestsAtWholeCellsAndAsksForMore) {
    engine::Stage stage(960, "en");
    const Items cells = texts(10);
    auto& grid = stage.root().add(VeskDCreateVerticalScrollGrid(
        {.view = {400, 300}, .cellSize = {400, 100}, .locateMode = LOCATE_MODE_CENTER, .minScrollScale = 0.5f}, cells));
    std::vector<int> selected;
    int asked = 0;
    grid.onItemSelectedCallback([&](int index) { selected.push_back(index); });
    grid.select(3);
    stage.steps(2);
    EXPECT_NEAR(placeOf(*cells[3]).y, 150, 0.1f);
    EXPECT_GT(cells[3]->scale().x, cells[4]->scale().x);
    stage.drag({200, 50}, {200, 50});  // a tap on the row below
    stage.steps(30);
    EXPECT_EQ(selected, (std::vector<int>{3, 4}));

    auto& rows = stage.root().add(VeskDCreateVerticalScrollGrid({.view = {400, 300}, .cellSize = {400, 100}}, texts(10)));
    const auto pullOn = engine::create<engine::Text>(), letGo = engine::create<engine::Text>();
    rows.onRequestMoreCallback([&](UIScrollGrid&) { ++asked; });
    rows.addRequestMoreTipNodes(pullOn, letGo);
    rows.scrollTo(engine::ScrollView::Edge::Bottom);
    engine::input::press({200, 20});
    for (float y = 20; y < 420; y += 20) engine::input::move({200, y}), stage.steps();
    EXPECT_TRUE(letGo->visible() && !pullOn->visible());
    engine::input::lift({200, 400});
    stage.steps(60);
    EXPECT_EQ(asked, 1);
    EXPECT_FALSE(letGo->visible());
}
