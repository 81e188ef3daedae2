/*
 * Draws small scenes and checks the colours that reach the screen: batching, clips, blending,
 * captures and the ways a Canvas draws a picture. A test builds a scene on a Stage and makes a
 * Shot, which draws a frame and keeps its pixels for reading by place. Tests of Canvas calls go
 * through drawn, which runs the call inside a node on a stage of its own. The places read lie just
 * inside or outside an edge, so a moved edge changes the colour found.
 */
#include "engine/render/render.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/mesh/mesh.h"
#include "engine/render/canvas.h"
#include "engine/render/target.h"
#include "engine/texture/atlas.h"
#include "engine/texture/pictures.h"
#include "engine/texture/sketch.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
// Alpha is left out of the comparison. PrintTo lets a failed check show the three numbers instead
// of raw bytes.
struct Pixel {
    int r, g, b;
    bool operator==(const Pixel&) const = default;
    friend void PrintTo(const Pixel& p, std::ostream* out) { *out << '(' << p.r << ' ' << p.g << ' ' << p.b << ')'; }
};
constexpr Pixel red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, black{0, 0, 0};

/// The frame as it is on the screen; places in points.
class Shot {
public:
    // Making a Shot draws the scene as it is at that moment; later changes to the scene do not
    // reach the pixels it keeps.
    Shot() {
        drawFrame();
        pixels_ = readPixels(frameTarget().framebuffer, {0, 0, int(windowPixels().w), int(windowPixels().h)});
    }
    // Points count up from the bottom, rows down from the top, hence the turned row. With 1.5
    // pixels to a point and 1440 rows, y = 100 is row 1440 - 1 - 150 = 1289. The place must lie
    // inside the window, as the index is not checked.
    Pixel at(float x, float y) const {
        const int column = int(x * pixelsPerPoint()), row = int(windowPixels().h) - 1 - int(y * pixelsPerPoint());
        const uint8_t* pixel = &pixels_[(size_t(row) * size_t(windowPixels().w) + size_t(column)) * 4];
        return {pixel[0], pixel[1], pixel[2]};
    }
    const std::vector<uint8_t>& all() const { return pixels_; }

private:
    std::vector<uint8_t> pixels_;
};

Ref<Shapes> box(Rect area, Colour colour) {
    auto shapes = create<Shapes>();
    shapes->polygon({{area.x, area.y}, {area.x + area.w, area.y}, {area.x + area.w, area.y + area.h}, {area.x, area.y + area.h}}, colour);
    return shapes;
}
Ref<Shapes> disc(Vec2 centre, float radius) {
    auto shapes = create<Shapes>();
    shapes->circle(centre, radius, {});
    return shapes;
}
constexpr Rect everywhere{0, 0, 640, 960};
}  // namespace

TEST(Render, AThousandSpritesOfOneSheetAreOneCall) {
    Stage stage;
    for (int i = 0; i < 1000; ++i) {
        auto sprite = create<Sprite>(i % 2 ? "btn_green" : "icon_food");
        sprite->setPosition({float(i * 37 % 640), float(i * 91 % 960)});
        sprite->setRotation(float(i));
        stage.root().add(sprite);
        // Ten shapes come in between the sprites, at i = 0, 100 and so on to 900. They must not
        // split the run of sprites into more calls.
        if (i % 100 == 0) stage.root().add(box({0, 0, 20, 20}, {}));
    }
    stage.steps();
    drawFrame();
    EXPECT_EQ(drawCalls(), 1);
}

TEST(Render, ClipsNestAndInvert) {
    Stage stage;
    auto outer = create<ClipNode>();
    outer->setShape(disc({300, 500}, 200));
    auto inner = create<ClipNode>();
    inner->setShape(box({300, 0, 340, 960}, {}));
    inner->add(box(everywhere, {255, 0, 0}));
    outer->add(box(everywhere, {0, 0, 255}));
    outer->add(inner);
    auto hole = create<ClipNode>();
    // Inverted: the green box shows only where it is more than 50 points from the centre.
    hole->setShape(disc({300, 500}, 50), true);
    hole->add(box({250, 450, 100, 200}, {0, 255, 0}));
    outer->add(hole);
    stage.root().add(outer);
    const Shot shot;
    EXPECT_EQ(shot.at(150, 500), blue);
    EXPECT_EQ(shot.at(450, 500), red);
    // The point is 180 off the centre both ways, about 255 away and so beyond the radius of 200.
    // The next one lies as far off on the other side, where the inner clip alone would let it
    // through.
    EXPECT_EQ(shot.at(120, 320), black) << "outside the outer circle";
    EXPECT_EQ(shot.at(480, 680), black) << "inside the inner clip, outside the outer";
    // 20 points from the centre the green is cut away, so the red of the inner clip below it
    // shows; at 600 the distance is about 102 and the green is back.
    EXPECT_EQ(shot.at(320, 500), red) << "in the hole of the inverted clip";
    EXPECT_EQ(shot.at(320, 600), green);
    EXPECT_TRUE(outer->admits({300, 500}));
    EXPECT_FALSE(outer->admits({80, 80}));
    EXPECT_FALSE(hole->admits({300, 500}));
}

TEST(Render, ClipsOfCopiesFollowTheirOwnShape) {
    Stage stage;
    auto clip = create<ClipNode>();
    clip->setShape(disc({0, 0}, 50));
    clip->add(box({-100, -100, 200, 200}, {255, 0, 0}));
    Ref<Node> copy = clip->clone();
    clip->setPosition({100, 500});
    copy->setPosition({400, 500});
    // The copy's circle grows to a radius of 100 around x = 400, so 480 is inside and 520 outside.
    // The original keeps its 50 around x = 100, so 180 is outside. Both black places lie within
    // the red boxes, so it is the clip that cuts there.
    copy->setScale(2);
    stage.root().add(clip);
    stage.root().add(copy);
    const Shot shot;
    EXPECT_EQ(shot.at(100, 500), red);
    EXPECT_EQ(shot.at(180, 500), black);
    EXPECT_EQ(shot.at(480, 500), red);
    EXPECT_EQ(shot.at(520, 500), black);
}

TEST(Render, BlendAndGrey) {
    Stage stage;
    stage.root().add(box(everywhere, {0, 0, 255}));
    stage.root().add(box({0, 0, 100, 100}, {255, 0, 0})).setBlend(Blend::Additive);
    stage.root().add(box({100, 0, 100, 100}, {255, 0, 0})).setGrey(true);
    auto half = box({200, 0, 100, 100}, {255, 0, 0});
    // Exactly half of 255, so red over blue must give about 128 of each.
    half->setOpacity(127.5f);
    stage.root().add(half);
    const Shot shot;
    EXPECT_EQ(shot.at(50, 50), (Pixel{255, 0, 255}));
    EXPECT_EQ(shot.at(150, 50), (Pixel{69, 74, 88})) << "a grey that leans to blue";
    EXPECT_NEAR(shot.at(250, 50).r, 128, 1);
    EXPECT_NEAR(shot.at(250, 50).b, 128, 1);
}

TEST(Render, ACaptureEqualsTheScreen) {
    Stage stage;
    const char* frames[] = {"panel_blue", "btn_green", "icon_food", "tile_purple", "glow", "title_plate"};
    for (int i = 0; i < 24; ++i) {
        auto sprite = create<Sprite>(frames[i % 6]);
        sprite->setPosition({float(i * 137 % 640), float(i * 91 % 960)});
        sprite->setRotation(i % 4 ? 0 : 30);
        sprite->setOpacity(i % 5 ? 255 : 120);
        stage.root().add(sprite);
    }
    const Shot before;
    auto capture = create<Capture>();
    capture->setAnchor({0, 0});
    // Must come before the root is emptied, since the capture takes its picture from the children
    // that are there now.
    capture->draw(stage.root());
    stage.root().removeChildren();
    stage.root().add(capture);
    const Shot after;
    int most = 0;
    // The largest difference over all bytes, alpha included. One step of 255 is allowed for the
    // rounding on the way through a texture.
    for (size_t i = 0; i < before.all().size(); ++i) most = std::max(most, std::abs(before.all()[i] - after.all()[i]));
    EXPECT_LE(most, 1);
}

TEST(Render, ACaptureLeavesOutWhatItIsTold) {
    Stage stage;
    stage.root().add(box(everywhere, {0, 0, 255}));
    Node& above = stage.root().add(box(everywhere, {255, 0, 0}));
    auto capture = create<Capture>();
    capture->setSize({320, 480});
    capture->draw(stage.root(), {&above});
    EXPECT_TRUE(above.visible());
    // 320 by 480 points at 1.5 pixels to a point.
    EXPECT_EQ(capture->texture()->pixels(), (Size{480, 720}));
    capture->setAnchor({0, 0});
    stage.root().add(capture);
    const Shot shot;
    // The capture covers x from 0 to 320 and holds the blue without the red box. At x = 400 the
    // screen itself shows, where the red box is still drawn.
    EXPECT_EQ(shot.at(100, 100), blue);
    EXPECT_EQ(shot.at(400, 100), red);
}

TEST(Render, ACaptureFollowsWhatAProgramLooksThrough) {
    Stage stage;
    Node& behind = stage.root().add(box({0, 0, 640, 480}, {0, 0, 255}));
    Node& above = stage.root().add(box({0, 480, 640, 480}, {255, 0, 0}));
    auto& capture = stage.root().add(create<Capture>());
    auto& pane = stage.root().add(create<MeshNode>());  // shows what lies behind, upside down
    pane.setMesh({.vertices = {{0, 0}, {640, 0}, {0, 960}, {640, 960}}, .uv = {{0, 0}, {1, 0}, {0, 1}, {1, 1}}});
    pane.setProgram({.fragment = R"(uniform sampler2D seen;
        void main() { gl_FragColor = vec4(texture2D(seen, captured(vec2(onScreen().x, 1. - onScreen().y))).rgb, 1.); })"});
    // The pane is left out because it reads the very texture that is being drawn. The list comes
    // from a function, so it is not fixed when follow is called.
    capture.follow(stage.root(), [&] { return std::vector<Node*>{&above, &pane}; });
    const auto look = [&] {
        pane.set("seen", capture.texture());
        return Shot();
    };
    // The pane is upside down: y = 800 shows what lies at 160, which is blue, and y = 100 shows
    // 860, where the red box was left out.
    EXPECT_EQ(look().at(100, 800), blue);
    EXPECT_EQ(look().at(100, 100), black) << "what was left out isn't there";
    behind.setColour({0, 0, 0});
    // Asks for the scene's alpha at one place between two frames. The capture must still follow
    // the new colour in the next frame; a picture from before would show blue.
    alphaAt(stage.root(), {100, 100});
    EXPECT_EQ(Shot().at(100, 800), black) << "a picture of one pixel, taken between two frames, changes nothing";
}

namespace {
/// Four quarters: red and green below, blue and white above; 40 points a side.
Picture quarters() {
    // A stage has to be there before pixelsPerPoint is asked. At 1.5 the side is 60 pixels, which
    // makes the picture 40 points wide.
    const Stage stage;
    const int side = int(40 * pixelsPerPoint());
    std::vector<uint8_t> pixels;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            // Rows run from the top. Lower left gives upper == right, so only red is set; upper
            // right sets all three and is white.
            const bool upper = y < side / 2, right = x >= side / 2;
            pixels.insert(pixels.end(), {uint8_t(upper == right ? 255 : 0), uint8_t(right ? 255 : 0), uint8_t(upper ? 255 : 0), 255});
        }
    return addToAtlas(side, side, pixels.data());
}
constexpr Pixel white{255, 255, 255};

/// Draws what a test tells it to.
class Drawn : public Node {
public:
    explicit Drawn(std::function<void(Canvas&, Node&)> how) : how_(std::move(how)) {}

protected:
    // The function runs anew whenever the node is drawn, so what it refers to must live that long.
    void draw(Canvas& canvas) override { how_(canvas, *this); }

private:
    std::function<void(Canvas&, Node&)> how_;
};
// The node stands at (100, 100) unless told otherwise, so a rectangle that starts at (0, 0) in the
// canvas call starts there on the screen. The Shot owns its pixels and outlives the stage.
Shot drawn(const std::function<void(Canvas&, Node&)>& how, Vec2 at = {100, 100}) {
    Stage stage;
    auto node = create<Drawn>(how);
    node->setPosition(at);
    stage.root().add(node);
    return Shot();
}
}  // namespace

TEST(Render, NineSliceKeepsTheCorners) {
    Picture picture = quarters();
    // Leaves a border of 10 points on each side of the 40. The seam between the colours, at 20, is
    // the middle of the stretched part and lands at x = 200.
    picture.centre = {10, 10, 20, 20};
    const Shot shot = drawn([&](Canvas& canvas, Node& node) { canvas.draw(node, picture, {0, 0, 200, 100}); });
    EXPECT_EQ(shot.at(105, 105), red);
    EXPECT_EQ(shot.at(190, 105), red) << "the middle stretches from 110 to 290, half of it red";
    EXPECT_EQ(shot.at(210, 105), green);
    EXPECT_EQ(shot.at(295, 195), white);
    EXPECT_EQ(shot.at(105, 195), blue);
    const Shot turned = drawn([&](Canvas& canvas, Node& node) {
        node.setFlip(true, false);
        canvas.draw(node, picture, {0, 0, 200, 100});
    });
    EXPECT_EQ(turned.at(105, 105), green);
    EXPECT_EQ(turned.at(295, 105), red);
}

/// Pictures of one sheet are smoothed with what lies next to them.
TEST(Render, NothingOfAnEarlierPictureStaysAroundTheNextInItsPlace) {
    // Takes a place in a sheet, paints it and gives it back, so that the next taker can get the
    // same one. The returned cell is good only for telling where that was.
    const auto shortly = [](const std::function<void(Cell&)>& paint) {
        const Stage stage;
        Cell cell = *takeCell(198, 198);
        paint(cell);
        giveBack(cell);
        return cell;
    };
    const Cell neighbour = *takeCell(198, 198);    // else the sheet goes with its last picture
    const Cell earlier = shortly([](Cell& cell) {  // what was there first reached as far as the next one's gap
        const std::vector<uint8_t> white(199 * 199 * 4, 255);
        cell.texture->write(cell.area.x, cell.area.y, 199, 199, white.data());
    });
    const Cell next = shortly([](Cell& cell) {
        beginPicture({{198, 198, {198, 198}}, {}}, cell, {});
        finishPictures();
    });
    // Without the same place for both, the checks below would pass without showing anything, so
    // the test stops here.
    ASSERT_TRUE(earlier.texture == next.texture && earlier.area.x == next.area.x && earlier.area.y == next.area.y);
    // One pixel wider and higher than the cell, so that the gap is drawn too: x = 298.5 is 198.5
    // into the picture and so in its 199th column.
    const Picture rim{.texture = next.texture, .uv = Cell{next.texture, {next.area.x, next.area.y, 199, 199}}.uv(), .size = {199, 199}};
    giveBack(neighbour);
    const Shot shot = drawn([&](Canvas& canvas, Node& node) { canvas.draw(node, rim, {0, 0, 199, 199}); });
    EXPECT_EQ(shot.at(200, 298.5f), black);
    EXPECT_EQ(shot.at(298.5f, 200), black);
}

TEST(Render, TilesAreCutAtTheEdges) {
    const Picture picture = quarters();
    // Tiles of 40 are laid from the upper left. Across, 90 holds two and a strip of 10; down, 60
    // holds one and the upper 20 points of the next.
    const Shot shot = drawn([&](Canvas& canvas, Node& node) { canvas.tile(node, picture, {0, 0, 90, 60}); });
    EXPECT_EQ(shot.at(105, 155), blue);
    EXPECT_EQ(shot.at(145, 155), blue);
    EXPECT_EQ(shot.at(165, 125), green);
    EXPECT_EQ(shot.at(185, 155), blue);
    EXPECT_EQ(shot.at(195, 155), black);
    EXPECT_EQ(shot.at(105, 105), blue) << "the upper half of the second row";
    EXPECT_EQ(shot.at(105, 95), black);
}

TEST(Render, BarsFillInPart) {
    const Picture picture = quarters();
    // The part is x from 10 to 40 of the same rectangle. The picture is cut and not squeezed: 15
    // points in is still red.
    const Shot half = drawn([&](Canvas& canvas, Node& node) { canvas.drawPart(node, picture, {0, 0, 40, 40}, {10, 0, 30, 40}); });
    EXPECT_EQ(half.at(105, 105), black);
    EXPECT_EQ(half.at(115, 105), red);
    // The sector opens clockwise from the top around the middle of the picture. (137, 110) lies at
    // about 120 degrees and shows; (122, 103) lies at about 173 and does not.
    const Shot right = drawn([&](Canvas& canvas, Node& node) { canvas.drawSector(node, picture, {0, 0, 40, 40}, 135); });
    EXPECT_EQ(right.at(125, 135), white);
    EXPECT_EQ(right.at(137, 110), green);
    EXPECT_EQ(right.at(122, 103), black);
    EXPECT_EQ(right.at(115, 135), black);
    // A negative angle opens the other way round: (105, 105) is 135 degrees that way and shows,
    // while (135, 125) is about 288 and stays black.
    const Shot back = drawn([&](Canvas& canvas, Node& node) { canvas.drawSector(node, picture, {0, 0, 40, 40}, -200); });
    EXPECT_EQ(back.at(115, 135), blue);
    EXPECT_EQ(back.at(105, 105), red);
    EXPECT_EQ(back.at(135, 125), black);
}

TEST(Render, PicturesOfTheScreensOwnSizeStaySharp) {
    const Picture picture = quarters();
    // The node stands between whole pixels on purpose. Smoothing at that offset would mix red and
    // green at the seam, and the walk in half points would find the mixed pixel.
    const Shot shot = drawn([&](Canvas& canvas, Node& node) { canvas.draw(node, picture, {0, 0, 40, 40}); }, {100.3f, 100.4f});
    for (float x = 101; x < 140; x += 0.5f) {
        const Pixel pixel = shot.at(x, 110);
        EXPECT_TRUE(pixel == red || pixel == green) << x << ": " << testing::PrintToString(pixel);
    }
}

TEST(Render, StretchedPicturesRunSmoothly) {
    const Picture picture = quarters();
    // The picture runs from -1800 to 2200, so the seam lies at x = 200 and one point of the
    // picture is 100 wide. There both colours must show at once.
    const Shot shot = drawn([&](Canvas& canvas, Node& node) { canvas.draw(node, picture, {0, 0, 4000, 40}); }, {-1800, 100});
    const Pixel middle = shot.at(200, 105);
    EXPECT_GT(middle.r, 60) << "between the red half and the green";
    EXPECT_GT(middle.g, 60);
}

TEST(Render, LiftedNodesDrawLastInsideTheirClip) {
    Stage stage;
    auto clip = create<ClipNode>();
    clip->setShape(box({0, 0, 200, 200}, {}));
    auto lifted = box(everywhere, {255, 0, 0});
    // It is drawn after the blue box that was added later, hence red at (100, 100). The clip still
    // ends at 200, so (300, 300) stays blue.
    lifted->setGlobalZ(5);
    clip->add(lifted);
    stage.root().add(clip);
    stage.root().add(box(everywhere, {0, 0, 255}));
    const Shot shot;
    EXPECT_EQ(shot.at(100, 100), red);
    EXPECT_EQ(shot.at(300, 300), blue);
}

TEST(Render, WhatIsNotCulledShowsFromAfar) {
    struct Probe : Node {
        bool shown = false;
        void draw(Canvas& canvas) override { shown = canvas.shows(*this, {0, 0, 10, 10}); }
    };
    Stage stage;
    auto& probe = stage.root().add(create<Probe>());
    for (const auto& [x, culls, shown] : {std::tuple{100, true, true}, {900, true, false}, {900, false, true}}) {
        probe.setPosition({float(x), 100});
        probe.setCull(culls);
        drawFrame();
        // In the second case the field still holds true from the first, so finding false shows
        // that draw ran again and asked anew.
        EXPECT_EQ(probe.shown, shown) << x;
    }
}

TEST(Render, AnEmptySectorIsNotEvenALine) {
    Stage stage;
    auto& shapes = stage.root().add(create<Shapes>());
    shapes.sector({300, 300}, 100, 0, 0, {255, 0, 0});
    const Shot shot;
    // Looks 50 points above the centre, well inside the radius of 100, in half points across the
    // middle, so that even a thin line would be met.
    for (float x = 297; x < 303; x += 0.5f) EXPECT_EQ(shot.at(x, 350), black) << x;
}

TEST(Render, ATurnedClipDoesNotFadeItsContentTwice) {
    Stage stage;
    auto& panel = stage.root().add(create<Panel>());
    panel.setSize({200, 200});
    panel.setPosition({200, 200});
    panel.setRotation(10);
    panel.setClip(true);
    panel.setOpacity(128);
    panel.add(box({0, 0, 400, 400}, {255, 0, 0}));
    drawFrame();
    // Faded once, red is 128. Fading both the panel as a whole and its content would leave about
    // 64.
    EXPECT_NEAR(Shot().at(300, 280).r, 128, 2);
}
