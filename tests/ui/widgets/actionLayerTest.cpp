#include "ui/widgets/ActionLayer.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

using namespace engine;
using Style = ActionLayer::Style;

class Carousel : public testing::Test {
protected:
    Carousel() { carousel.node().setSize({600, 300}); }
    bool init(int dataNum, Style style = Style::cardMove) {
        return carousel.init(
            style, 7, dataNum, [] { return create<Node>(); }, [](Node& cell, int data) { cell.tag = data; });
    }
    /// The data in the places from left to right; 0 where nothing stands.
    std::vector<int64_t> shown() {
        std::map<float, int64_t> found;
        for (const auto& cell : carousel.node().children()) found[cell->position().x] = cell->visible() ? cell->tag : 0;
        std::vector<int64_t> data;
        for (const auto& [x, tag] : found) data.push_back(tag);
        return data;
    }
    void drag(float places, int dataNum) {
        const float way = places / float(dataNum) * 1200;
        input::press({300, 150}), input::move({300 + way, 150}), input::lift({300 + way, 150});
    }
    Stage stage{960, "en"};
    ActionLayer& carousel = stage.root().add(create<ActionLayer>());
};

TEST_F(Carousel, RefusesToShowNothing) { EXPECT_FALSE(init(0)); }

TEST_F(Carousel, AShortRowStopsAtItsEnds) {
    ASSERT_TRUE(init(3));
    carousel.updateNode(5);
    EXPECT_EQ(shown(), (std::vector<int64_t>{1, 2, 3, 0, 0, 0, 0}));
    carousel.bindDataToShow(4);
    carousel.updateNode(0);
    EXPECT_EQ(shown(), (std::vector<int64_t>{0, 0, 0, 1, 2, 3, 0}));
    carousel.updateNode(9);
    EXPECT_EQ(shown(), (std::vector<int64_t>{0, 1, 2, 3, 0, 0, 0}));
}

TEST_F(Carousel, ARingTurnsTheShorterWay) {
    carousel.setDataRound(true);
    ASSERT_TRUE(init(5));
    carousel.jumpToIndex(1, 4);
    EXPECT_EQ(shown()[3], 1);
    const float before = carousel.offset();
    carousel.scrollToIndex(5, 4);
    carousel.scrollToIndex(3, 4);  // dropped
    EXPECT_FALSE(carousel.isActionFinish());
    stage.steps(30);
    EXPECT_EQ(shown()[3], 5);
    EXPECT_NEAR(carousel.offset(), before - 1, 0.01f);
}

TEST_F(Carousel, RestsOnePlaceFurtherAfterALongEnoughDrag) {
    int turned = 0;
    carousel.setCellBounceCb([&] { ++turned; });
    ASSERT_TRUE(init(12));
    carousel.updateNode(2);
    drag(0.25f, 12);
    stage.steps(30);
    EXPECT_NEAR(carousel.offset(), 2.25f, 0.01f) << "it rests wherever it is let go";
    carousel.setCellBounceRatio(0.5f);
    carousel.setCellBounceThreshold(0.3f);
    const std::vector<std::pair<float, float>> drags = {{0.2f, 2}, {0.4f, 3}, {-0.4f, 1}};
    for (const auto& [way, rest] : drags) {
        carousel.updateNode(2);
        drag(way, 12);
        stage.steps(30);
        EXPECT_NEAR(carousel.offset(), rest, 0.01f) << way;
    }
    EXPECT_EQ(turned, 2);
}

TEST_F(Carousel, TurnsAgainAfterItWasTakenAwayInItsTurn) {
    ASSERT_TRUE(init(12));
    const Ref<ActionLayer> kept = &carousel;
    carousel.scrollToIndex(3, 1);
    stage.steps(3);
    carousel.node().remove();
    stage.root().add(kept);
    carousel.scrollToIndex(4, 1);
    stage.steps(30);
    EXPECT_EQ(shown()[0], 4);
}
