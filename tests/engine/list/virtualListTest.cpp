#include "engine/list/virtualList.h"

#include <gtest/gtest.h>

#include <numeric>

#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/text/language.h"

using namespace engine;

namespace {
using Hold = ScrollView::Hold;

struct Listing : testing::Test {
    Stage stage{960, "en"};
    VirtualList& list = stage.root().add(create<VirtualList>());
    std::vector<uint64_t> rows;  // an id's height is its own
    int made = 0, filled = 0, released = 0;

    Listing() {
        list.setSize({640, 800});
        list.setSource({
            .count = [this] { return int(rows.size()); },
            .id = [this](int i) { return rows[size_t(i)]; },
            .measure =
                [this](int i) {
                    return Size{640, height(rows[size_t(i)])};
                },
            .make =
                [this](int) {
                    ++made;
                    return create<Node>();
                },
            .fill =
                [this](Node& cell, int i) {
                    ++filled;
                    EXPECT_EQ(cell.tag, i);
                    cell.name = std::to_string(rows[size_t(i)]);
                    cell.setSize({640, height(rows[size_t(i)])});
                },
            .release = [this](Node&) { ++released; },
        });
    }
    static float height(uint64_t id) { return 40 + float(id * 37 % 120); }
    void fillWith(uint64_t first, int count) {
        for (int i = 0; i < count; ++i) rows.push_back(first + uint64_t(i));
        list.refresh();
    }
    /// Where a row stands on the screen, by its lower edge.
    std::map<std::string, float> shown() const {
        std::map<std::string, float> places;
        for (const auto& cell : list.content().children())
            if (cell->visible() && cell->toWorld({0, 0}).y < 800 && cell->toWorld({0, cell->size().h}).y > 0)
                places[cell->name] = cell->toWorld({0, 0}).y;
        return places;
    }
    float cellsHeight() const {
        float sum = 0;
        for (const auto& cell : list.content().children()) sum += cell->visible() ? cell->size().h : 0;
        return sum;
    }
    void settle() {
        for (int i = 0; i < 600 && list.isMoving(); ++i) stage.steps();
    }
};
}  // namespace

TEST_F(Listing, ScrollsThroughTenThousandRowsWithTwoViewsOfCells) {
    fillWith(0, 10000);
    for (float percent = 0; percent <= 100; percent += 0.37f) {
        list.scrollToPercent(percent);
        EXPECT_LE(cellsHeight(), 1600.5f);
        float covered = 0;
        for (const auto& [name, y] : shown()) covered += std::min(800.f, y + height(std::stoull(name))) - std::max(0.f, y);
        EXPECT_NEAR(covered, 800, 0.5f) << "a hole at " << percent;
    }
    EXPECT_LE(made, 42);
    EXPECT_EQ(filled - released, int(std::count_if(list.content().children().begin(), list.content().children().end(),
                                                   [](auto& cell) { return cell->visible(); })));
}

TEST_F(Listing, RowsStandStillWhilePagesArriveAtEitherEnd) {
    for (const auto flow : {VirtualList::Flow::Down, VirtualList::Flow::Up}) {
        rows.clear();
        list.setFlow(flow);
        list.refresh();
        fillWith(1000, 100);
        list.scrollToPercent(40);
        const auto before = shown();
        std::vector<uint64_t> earlier(50);
        std::iota(earlier.begin(), earlier.end(), 500);
        rows.insert(rows.begin(), earlier.begin(), earlier.end());
        list.refresh();
        EXPECT_EQ(shown(), before);
        fillWith(5000, 50);
        EXPECT_EQ(shown(), before);
        rows.erase(rows.begin(), rows.begin() + 30);
        std::swap(rows.front(),
                  *std::find(rows.begin(), rows.end(), std::stoull(before.begin()->first)));  // one row in view is sorted elsewhere
        list.refresh();
        int same = 0;
        for (const auto& [name, y] : shown()) same += before.contains(name) && before.at(name) == y;
        EXPECT_GE(same, int(before.size()) / 2);
    }
}

TEST_F(Listing, ChatStaysAtItsNewestMessageOnlyWhenItIsThere) {
    list.setFlow(VirtualList::Flow::Up);
    fillWith(100, 3);
    EXPECT_EQ(list.cell(2)->toWorld({0, list.cell(2)->size().h}).y, 800) << "a short list stands at the top";
    fillWith(200, 100);
    list.scrollTo(ScrollView::Edge::Bottom);
    const auto message = [&](uint64_t id) {
        rows.insert(rows.begin(), id);
        list.refresh(Hold::End);
    };
    message(1);
    EXPECT_TRUE(shown().contains("1"));
    list.scrollTo(ScrollView::Edge::Top);
    const auto before = shown();
    message(2);
    EXPECT_EQ(shown(), before);
}

TEST_F(Listing, WhileItWaitsForNewRowsNoneIsAskedForThatIsGone) {
    fillWith(0, 100);
    rows.clear();
    filled = 0;
    list.scrollToPercent(60);
    stage.steps(20);
    EXPECT_EQ(filled, 0);
    fillWith(500, 3);
    EXPECT_EQ(shown().size(), 3u);
}

TEST_F(Listing, AskingForMoreOnceForEachPull) {
    fillWith(0, 30);
    int asked = 0;
    std::string armed;
    list.onMore([&] { ++asked; });
    list.onArmed([&](bool on) { armed += on ? '+' : '-'; });
    const auto pull = [&](float way) {
        list.scrollTo(ScrollView::Edge::Bottom);
        stage.drag({300, 200}, {300, 200 + way});
        settle();
    };
    pull(90);
    EXPECT_EQ(asked, 0) << "45 points past the end";
    pull(200);
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(armed, "+-");
    pull(200);
    EXPECT_EQ(asked, 1) << "the first page has not come yet";
    list.setMore(true);
    pull(200);
    EXPECT_EQ(asked, 2);
    list.setMore(false);
    pull(200);
    EXPECT_EQ(asked, 2);
}

TEST_F(Listing, MakesWhatIsInViewFirstAndWhatIsWithinReachAMomentLater) {
    for (uint64_t i = 0; i < 40; ++i) rows.push_back(i * 120);  // all 40 high
    list.refresh();
    EXPECT_EQ(made, 20);
    stage.steps(10);
    EXPECT_EQ(made, 30);
}

TEST_F(Listing, OneRowChangesItsHeightAndTheFirstInViewStays) {
    fillWith(0, 100);
    stage.steps(10);
    list.showItem(50);
    const float top = list.cell(50)->toWorld({0, list.cell(50)->size().h}).y;
    EXPECT_EQ(top, 800);
    rows[49] = 49 + 120 * 5 + 1;
    list.changed(49);
    EXPECT_EQ(list.cell(50)->toWorld({0, list.cell(50)->size().h}).y, 800);
    EXPECT_EQ(list.cell(49)->name, std::to_string(rows[49]));
}

TEST_F(Listing, TheFirstRowInViewStaysWhenTheListGetsAnotherHeight) {
    fillWith(0, 100);
    list.showItem(50);
    for (const float height : {800.f, 600.f, 900.f}) {
        list.setSize({640, height});
        EXPECT_EQ(list.cell(50)->toWorld({0, list.cell(50)->size().h}).y, height);
    }
}

TEST_F(Listing, OpensRoomBelowARowOfAGrid) {
    list.setColumns(4);
    for (uint64_t i = 0; i < 40; ++i) rows.push_back(i * 120);  // all 40 high
    list.refresh();
    const auto panel = create<Node>();
    panel->setSize({640, 230});
    list.setGap(5, 230, panel);
    EXPECT_EQ(panel->toWorld({0, 0}).y, 800 - 80 - 230);
    EXPECT_EQ(list.cell(8)->toWorld({0, 40}).y, 800 - 80 - 230);
    list.setGap(-1, 0, nullptr);
    EXPECT_EQ(list.cell(8)->toWorld({0, 40}).y, 800 - 80);
    EXPECT_FALSE(panel->inScene());
}

TEST_F(Listing, TheHeadOfTheRowsInViewStaysUntilTheNextPushesIt) {
    list.pin(1);
    for (uint64_t i = 0; i < 100; ++i) rows.push_back(i * 120);
    ListSource source{
        .count = [this] { return int(rows.size()); },
        .kind = [](int i) { return i % 10 == 0; },
        .measure =
            [](int) {
                return Size{640, 40};
            },
        .make =
            [](int) {
                const auto cell = create<Node>();
                cell->setSize({640, 40});
                return cell;
            },
    };
    list.setSource(source);
    list.refresh();
    const auto topOf = [&](int i) { return list.cell(i) ? list.cell(i)->toWorld({0, 40}).y : -1; };
    list.setOffset({0, list.offset().y + 1200});  // row 30 at the top
    list.setOffset({0, list.offset().y + 120});
    EXPECT_EQ(topOf(30), 800);
    list.setOffset({0, list.offset().y + 250});
    EXPECT_EQ(topOf(40), 800 + 370 - 400);
    EXPECT_EQ(topOf(30), topOf(40) + 40);
    list.setOffset({0, list.offset().y - 370});
    EXPECT_EQ(topOf(30), 800);
}

TEST_F(Listing, WheelsSelectWhatStandsInTheMiddle) {
    list.setSnap(VirtualList::Snap::Centre);
    for (uint64_t i = 0; i < 20; ++i) rows.push_back(i * 120 + 120);
    list.refresh();
    std::vector<int> chosen;
    list.onSelect([&](int i) { chosen.push_back(i); });
    list.select(0);
    EXPECT_EQ(chosen, std::vector{0}) << "reported before it returns";
    EXPECT_EQ(list.cell(0)->toWorld({0, 20}).y, 400);
    list.select(7, 0.3f);
    settle();
    EXPECT_EQ(chosen, (std::vector{0, 7}));
    stage.drag({300, 400}, {300, 452}, 0.5f);
    settle();
    EXPECT_EQ(list.cell(list.selected())->toWorld({0, 20}).y, 400);
    EXPECT_GT(list.selected(), 7);

    const int before = list.selected();
    input::wheel({300, 400}, {0, -1});
    settle();
    EXPECT_GT(list.selected(), before) << "the mouse selects too";
    EXPECT_EQ(list.cell(list.selected())->toWorld({0, 20}).y, 400);

    list.select(2, 0.5f);
    stage.steps(4);
    input::press({300, 400});
    input::lift({300, 400});
    settle();
    EXPECT_GT(list.selected(), 2);
    EXPECT_EQ(list.cell(list.selected())->toWorld({0, 20}).y, 400) << "a press that stops it leaves nothing between two places";
}

TEST_F(Listing, TheMouseWheelGoesOnSidewaysAsOneReads) {
    for (const char* language : {"ar", "en"}) {
        setLanguage(language);
        list.setFlow(VirtualList::Flow::Along);
        rows.clear();
        fillWith(1, 30);
        list.refresh(Hold::Start);
        for (int i = 0; i < 20; ++i) input::wheel({300, 400}, {0, -1});
        EXPECT_GT(list.firstVisible(), 0) << language;
    }
}

TEST_F(Listing, PagesTurnAtFiftyPoints) {
    list.setFlow(VirtualList::Flow::Along);
    list.setSnap(VirtualList::Snap::Page);
    list.setSource({
        .count = [] { return 5; },
        .measure =
            [](int) {
                return Size{640, 800};
            },
        .make =
            [](int) {
                const auto page = create<Node>();
                page->setSize({640, 800});
                return page;
            },
    });
    list.refresh();
    std::vector<int> chosen;
    list.onSelect([&](int i) { chosen.push_back(i); });
    const auto swipe = [&](float way) {
        stage.drag({320, 400}, {320 + way, 400});
        settle();
    };
    swipe(-60);
    EXPECT_TRUE(chosen.empty());
    swipe(-110);
    EXPECT_EQ(chosen, std::vector{1});
    EXPECT_EQ(list.offset().x, -640);
    swipe(-500);
    swipe(400);
    EXPECT_EQ(chosen, (std::vector{1, 2, 1}));
    list.select(1);
    EXPECT_EQ(chosen.size(), 3u) << "it is there already";

    stage.drag({320, 400}, {120, 400});
    stage.steps(3);
    stage.drag({320, 400}, {220, 400});
    settle();
    EXPECT_EQ(list.selected(), 2) << "a second swipe never takes the first one back";
    input::wheel({300, 400}, {0, -1});
    settle();
    EXPECT_EQ(list.selected(), 3);
}
