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
        addSkyline(stage.root());
        stage.steps(60);
        ASSERT_EQ(card.children().size(), 1u);
        const Node& desert = *card.children().front();
        EXPECT_EQ(desert.opacity() > 0, rows == 1) << rows;
        if (rows == 1) EXPECT_EQ(desert.toWorld({0, 0}), Vec2(44, 104));
    }
}
