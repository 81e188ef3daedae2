#include "engine/texture/painter.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
constexpr Sheet sheet{.width = 61, .height = 47, .size = {38, 29}, .bleed = 1, .density = 1.5f};

/// Rows from the lowest up, without the clear pixels at either end.
std::vector<uint32_t> painted(const std::function<void(Painter&)>& stroke, int rowsAtOnce) {
    std::vector<uint32_t> all;
    for (int from = 0; from < sheet.height; from += rowsAtOnce) {
        Painter painter(sheet, from, std::min(sheet.height, from + rowsAtOnce));
        painter.begin();
        stroke(painter);
        for (int y = 0; y < painter.area().h; ++y) {
            const uint32_t* row = painter.pixels() + y * painter.area().w + 1;
            all.insert(all.end(), row, row + sheet.width);
        }
    }
    return all;
}
uint32_t at(const std::vector<uint32_t>& pixels, int x, int yFromTop) {
    return pixels[size_t((sheet.height - 1 - yFromTop) * sheet.width + x)];
}
}  // namespace

TEST(Painter, ShapesFillWhatTheyShouldHoweverManyShareThem) {
    constexpr Vec4 red{1, 0, 0, 1};
    constexpr uint32_t opaqueRed = 0xff0000ff, halfWhite = 0x80808080;
    const Rect all{0, 0, 38, 29};
    struct Case {
        const char* what;
        Brush brush;
        uint32_t middle, corner;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"a box", {.area = all, .from = red, .to = red}, opaqueRed, opaqueRed},
             {"a round box", {.area = all, .radii = Vec4(9), .from = red, .to = red}, opaqueRed, 0},
             {"an ellipse", {.shape = Brush::Ellipse, .area = all, .from = red, .to = red}, opaqueRed, 0},
             {"a diamond", {.shape = Brush::Diamond, .area = all, .from = red, .to = red}, opaqueRed, 0},
             {"only an edge", {.area = all, .line = 2, .lineFrom = red, .lineTo = red}, 0, opaqueRed},
             {"a veil", {.area = all, .from = {1, 1, 1, 0.5f}, .to = {1, 1, 1, 0.5f}}, halfWhite, halfWhite},
             {"a soft shadow", {.area = {9, 9, 20, 11}, .radii = Vec4(4), .from = red, .to = red, .soft = 5}, opaqueRed, 0},
             {"a turned box", {.area = {9, 4, 20, 20}, .from = red, .to = red, .turn = 45}, opaqueRed, 0},
         }) {
        const auto whole = painted([&](Painter& painter) { painter.paint(c.brush); }, sheet.height);
        EXPECT_EQ(at(whole, 30, 23), c.middle) << c.what;
        EXPECT_EQ(at(whole, 2, 2), c.corner) << c.what;
        EXPECT_EQ(painted([&](Painter& painter) { painter.paint(c.brush); }, 5), whole) << c.what;
    }
}

TEST(Painter, AFrameIsNowhereDarkerThanItsLine) {
    const Brush frame{.area = {0, 0, 38, 29}, .radii = Vec4(9), .line = 4, .lineFrom = Vec4(1), .lineTo = Vec4(1)};
    for (const uint32_t pixel : painted([&](Painter& painter) { painter.paint(frame); }, sheet.height))
        EXPECT_EQ(pixel, (pixel & 0xff) * 0x01010101) << "white, however thin";
}

TEST(Painter, OneShapeLiesOverTheOther) {
    const Brush below{.area = {0, 0, 38, 29}, .from = {0, 0, 1, 1}, .to = {0, 0, 1, 1}};
    Brush above{.area = {0, 0, 38, 29}, .from = {1, 0, 0, 0.5f}, .to = {1, 0, 0, 0.5f}};
    const auto both = [&](Painter& painter) { painter.paint(below), painter.paint(above); };
    EXPECT_EQ(at(painted(both, 47), 30, 23), 0xff7f0080);
    above.glow = true;
    EXPECT_EQ(at(painted(both, 47), 30, 23), 0xffff0080) << "light is only added";
    const Bitmap picture{2, 2, {1, 0, 0, 1, 2, 0, 0, 2, 3, 0, 0, 3, 4, 0, 0, 4}};
    const auto put = painted([&](Painter& painter) { painter.put(picture, Vec4(1), 10, sheet.height - 7); }, 5);
    EXPECT_EQ(at(put, 10, 5), 0x01000001u) << "upper left";
    EXPECT_EQ(at(put, 11, 6), 0x04000004u) << "lower right";
}
