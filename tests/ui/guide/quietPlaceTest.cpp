#include "ui/guide/quietPlace.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/widget/widgets.h"

TEST(QuietPlace, RatherHidesWhatIsFaint) {
    constexpr float rowHeight = 30, faintFrom = 390, faintTo = 630;
    engine::Stage stage(853);
    for (float y = 0; y < 853; y += rowHeight) {
        auto& words = stage.root().add(engine::create<engine::Text>());
        words.setText("Words that reach from one side to the other");
        words.setPosition({320, y});
        words.setOpacity(faintFrom <= y && y <= faintTo ? 100 : 255);
    }
    const float height = quietHeight({200, 0, 240, 60}, 500);
    EXPECT_GE(height, faintFrom - rowHeight);
    EXPECT_LE(height + 210, faintTo + rowHeight);
}
