#include "ui/nodes/skyline.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/layout/layout.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"

using namespace engine;

static Image& place(Node& parent, const char* frame, Rect at) {
    auto& image = parent.add(create<Image>());
    image.setFrame(frame);
    image.setAnchor({0, 0});
    image.setPosition({at.x, at.y});
    image.setSize({at.w, at.h});
    return image;
}

TEST(Skyline, StandsOnALargeCardOnlyWhereItsRowsLeaveRoom) {
    for (const int rows : {1, 5}) {
        Stage stage;
        place(stage.root(), "panel_blue", {40, 80, 560, 640});  // what lies under the card says nothing
        Image& card = place(stage.root(), "card", {40, 100, 560, 600});
        addSkyline(card, "desert");
        for (int i = 0; i < rows; ++i) place(stage.root(), "row", {40, 700 - 120 * float(i + 1), 560, 118});  // five reach the foot
        stage.steps(60);
        ASSERT_EQ(card.children().size(), 1u);
        const Node& desert = *card.children().front();
        EXPECT_EQ(desert.opacity() > 0, rows == 1) << rows;
        if (rows == 1) EXPECT_EQ(desert.toWorld({0, 0}), Vec2(44, 104));
    }
}

TEST(Skyline, StandsOnTheFooterWhereTheListEndsEarly) {
    constexpr float footer = 100, row = 120, rim = 12;
    for (const int rows : {1, 7}) {
        Stage stage;
        addSkyline(place(stage.root(), "bg_screen", {0, 0, 640, 960}), "palace");
        auto& list = stage.root().add(create<ScrollView>());
        list.setPosition({0, footer});
        list.setSize({640, 860});
        for (int i = 0; i < rows; ++i) place(list.content(), "row", {0, 860 - row * float(i + 1), 640, row});
        place(stage.root(), "footer", {0, 0, 640, footer});
        stage.steps(60);
        const Node& landscape = *stage.root().children().front()->children().front();
        EXPECT_EQ(landscape.opacity() > 0, rows == 1) << rows;
        if (rows == 1) EXPECT_EQ(landscape.toWorld({0, 0}), Vec2(0, footer - rim));
    }
}

TEST(Skyline, TakesTheRestingPlaceOfAListWithoutRows) {
    Stage stage;
    addSkyline(place(stage.root(), "bg_screen", {0, 0, 640, 960}), "palace");
    const Image& notice = place(stage.root(), "img_empty", {0, 500, 640, 200});
    stage.steps(20);
    EXPECT_EQ(notice.frame(), "img_evening_sky");
    place(stage.root(), "row", {0, 20, 640, 100});  // leaves no room for a landscape
    stage.steps(20);
    EXPECT_EQ(notice.frame(), "img_empty");
}

TEST(Skyline, IsThePlaceThatTheLayoutNames) {
    Stage stage;
    const Node& ground = *stage.root().add(loadLayout("marketView")).find("Image_bg");
    stage.steps(20);
    ASSERT_EQ(ground.children().size(), 1u);
    EXPECT_EQ(dynamic_cast<const Sprite&>(*ground.children().front()).frame(), "bg_harbour");
}
