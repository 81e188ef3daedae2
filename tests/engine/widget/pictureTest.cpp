#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/render/target.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
/// The average colour of a part of the screen, given in points.
Vec3 seen(Rect part) {
    drawFrame();
    const float scale = pixelsPerPoint();
    const auto pixels = readPixels(frameTarget().framebuffer, {0, 0, int(windowPixels().w), int(windowPixels().h)});
    Vec3 sum(0);
    int count = 0;
    for (int y = int((screenSize().h - part.y - part.h) * scale); y < int((screenSize().h - part.y) * scale); ++y)
        for (int x = int(part.x * scale); x < int((part.x + part.w) * scale); ++x, ++count) {
            const uint8_t* pixel = &pixels[(size_t(y) * size_t(windowPixels().w) + size_t(x)) * 4];
            sum += Vec3(pixel[0], pixel[1], pixel[2]);
        }
    return sum / float(std::max(1, count));
}
float light(Vec3 colour) { return (colour.r + colour.g + colour.b) / 3; }
float strength(Vec3 colour) { return std::max({colour.r, colour.g, colour.b}) - std::min({colour.r, colour.g, colour.b}); }
}  // namespace

TEST(WidgetPictures, AButtonsStatesCanBeToldApart) {
    Stage stage;
    auto& button = stage.root().add(create<Button>());
    button.setFrames("btn_green");
    button.setPosition({320, 480});
    const Rect face{260, 460, 120, 40};
    const Vec3 normal = seen(face);
    EXPECT_GT(normal.g, normal.r + 40);

    input::press({320, 480});
    stage.steps(10);
    const Vec3 pressed = seen(face);
    input::lift({320, 480});
    stage.steps(20);
    EXPECT_LT(light(pressed), light(normal) - 10);
    EXPECT_GT(pressed.g, pressed.r + 40) << "still green";
    EXPECT_EQ(seen(face), normal);

    button.setBright(false);
    EXPECT_LT(strength(seen(face)), strength(normal) / 2);
    button.setBright(true), button.setGrey(true);
    EXPECT_LT(strength(seen(face)), strength(normal) / 2);
}

TEST(WidgetPictures, HalfABarInArabicIsTheMirrorOfHalfABarInEnglish) {
    constexpr float width = 400, slice = 4;
    const auto across = [&](const char* language, float percent) {
        Stage stage(960, language);
        auto& bar = stage.root().add(create<ProgressBar>());
        bar.setSize({width, 30});
        bar.setPosition({320, 480});
        bar.setPercent(percent);
        std::vector<float> lights;
        for (float x = 0; x < width; x += slice) lights.push_back(light(seen({120 + x, 465, slice, 30})));
        return lights;
    };
    for (const float percent : {0.f, 50.f, 100.f}) {
        const std::vector<float> arabic = across("ar", percent);
        std::vector<float> english = across("en", percent);
        EXPECT_NEAR(english[10] - english[90], percent == 50 ? 80 : 0, percent == 50 ? 40 : 1) << "filled from the left";
        std::ranges::reverse(english);
        for (size_t i = 0; i < arabic.size(); ++i) EXPECT_NEAR(arabic[i], english[i], 2) << percent << " % at " << i;
    }
}
