#include "app/common/nodes/skyline.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/widget/widgets.h"

using namespace engine;

TEST(Skyline, StandsOnALargeCardOnlyWhereItsRowsLeaveRoom) {
    for (const int rows : {1, 5}) {
        Stage stage;
        const auto place = [&](const char* frame, float y, float height) -> Image& {
            auto& image = stage.root().add(create<Image>());
            image.setFrame(frame);
            image.setAnchor({0, 0});
            image.setPosition({40, y});
            image.setSize({560, height});
            return image;
        };
        place("panel_blue", 80, 640);  // what lies under the card says nothing
        const Image& card = place("card", 100, 600);
        for (int i = 0; i < rows; ++i) place("row", 100 + 600 - 120 * float(i + 1), 118);  // five reach the card's foot
        addSkyline(stage.root(), "gameSettingView");
        stage.steps(60);
        ASSERT_EQ(card.children().size(), 1u);
        const Node& desert = *card.children().front();
        EXPECT_EQ(desert.opacity() > 0, rows == 1) << rows;
        if (rows == 1) EXPECT_EQ(desert.toWorld({0, 0}), Vec2(44, 104));
    }
}

TEST(Skyline, ShowsThePlaceOfItsScreensSubject) {
    for (const auto& [screen, place] : std::map<std::string_view, std::string_view>{{"gameSettingView", "bg_skyline_high"},
                                                                                    {"marketView", "bg_harbour_high"},
                                                                                    {"allianceWarehouseView", "bg_harbour_high"},
                                                                                    {"allianceWarHistory", "bg_camp_high"},
                                                                                    {"allianceTaskReward", "bg_garden_high"},
                                                                                    {"watchTowerView", "bg_wall_walk_high"}}) {
        Stage stage;
        auto& ground = stage.root().add(create<Image>());
        ground.setFrame("bg_screen");
        ground.setAnchor({0, 0});
        ground.setSize({640, 960});
        addSkyline(stage.root(), screen);
        stage.steps(20);
        ASSERT_EQ(ground.children().size(), 1u);
        EXPECT_EQ(dynamic_cast<const Sprite&>(*ground.children().front()).frame(), place) << screen;
    }
}
