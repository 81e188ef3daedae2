/*
 * Checks that a frame redraws what changed and leaves no stale pixel, and that frames come no
 * oftener than needed. A test draws once to settle the scene, makes a change or lets time pass,
 * and reads how many pixels the next frame drew; stalePixels then compares the kept frame with the
 * scene drawn afresh. The order matters, since each frame drawn is the one the next is measured
 * against. The Pace test feeds step numbers and made-up reports to a Pace and draws nothing.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/loop/pace.h"
#include "engine/loop/window.h"
#include "engine/mesh/mesh.h"
#include "engine/render/render.h"
#include "engine/render/stalePixels.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
// Draws a frame of its own, so a second call with no change in between gives 0. To look at the
// same frame again, read lastFrame().
int pixelsDrawn() {
    drawFrame();
    return lastFrame().pixels;
}

Sprite& put(Node& parent, const char* frame, Vec2 at) {
    auto& sprite = parent.add(create<Sprite>(frame));
    sprite.setPosition(at);
    return sprite;
}

Ref<Panel> plain(Size size, Colour colour) {
    auto panel = create<Panel>();
    panel->setSize(size);
    panel->setBackground(colour, 255);
    return panel;
}

// A square of 90 points a side. If setProgram refuses the program the test is marked as failed,
// but the mesh is returned all the same.
Ref<MeshNode> shaded(const std::string& fragment, const std::string& vertex = {}) {
    auto mesh = create<MeshNode>();
    mesh->setMesh({.vertices = {{0, 0}, {90, 0}, {0, 90}, {90, 90}}, .uv = {{0, 0}, {1, 0}, {0, 1}, {1, 1}}});
    EXPECT_TRUE(mesh->setProgram({.vertex = vertex, .fragment = fragment}));
    return mesh;
}
// The colour hangs on the time, so it differs from step to step with nobody touching the node;
// tinted changes only when red is set.
constexpr const char* flickering = "void main() { gl_FragColor = vec4(fract(time.w), 0, 0, 1); }";
constexpr const char* tinted = "uniform float red; void main() { gl_FragColor = vec4(red, .5, 0, 1); }";
}  // namespace

TEST(Damage, AFrameLikeTheOneBeforeIsNotDrawnAndASmallChangeOnlyWhereItIs) {
    Stage stage;
    put(stage.root(), "panel_blue", {320, 480});
    Sprite& icon = put(stage.root(), "icon_food", {100, 100});
    stage.root().add(shaded(tinted));
    drawFrame();
    stage.steps();
    EXPECT_EQ(pixelsDrawn(), 0);
    EXPECT_EQ(lastFrame().calls, 0);
    // A move of 4 points touches the icon's old place and its new one, which together must stay
    // below a twentieth of the frame.
    icon.setPosition({104, 100});
    EXPECT_GT(pixelsDrawn(), 0);
    EXPECT_LT(lastFrame().pixels, frameTarget().area.area() / 20);
    EXPECT_EQ(stalePixels(), 0);
}

TEST(Damage, WhatMovesBehindSomethingOpaqueIsNotDrawn) {
    Stage stage;
    Sprite& behind = put(stage.root(), "icon_food", {320, 480});
    // It changes by itself as time passes, so the count of 0 below needs this mesh to be hidden as
    // well as the turning icon.
    stage.root().add(shaded(flickering)).setPosition({300, 400});
    const Ref<Sprite> painted = create<Sprite>("panel_blue");
    painted->setSize({500, 500});
    painted->setPosition({320, 480});
    for (const Ref<Node>& cover : {Ref<Node>(plain(screenSize(), {20, 30, 90})), Ref<Node>(painted)}) {
        stage.root().add(cover);
        // Draws the arrival of the cover, so that the next count holds only what went on behind
        // it.
        drawFrame();
        behind.setRotation(behind.rotation() + 20);
        stage.steps();
        EXPECT_EQ(pixelsDrawn(), 0);
        cover->setOpacity(200);
        // The new opacity is drawn here. After it only time passes, so the pixels counted next
        // come from the flickering mesh behind the cover.
        drawFrame();
        stage.steps();
        EXPECT_GT(pixelsDrawn(), 0) << "it shines through";
        cover->remove();
    }
}

TEST(Damage, WhatChangesWithoutMovingIsSeenToo) {
    Stage stage;
    MeshNode& mesh = stage.root().add(shaded(tinted));
    MeshNode& pictured = stage.root().add(shaded("void main() { gl_FragColor = texture2D(picture, place); }"));
    const uint8_t red[] = {255, 0, 0, 255}, green[] = {0, 255, 0, 255};
    const auto texture = create<Texture>(Size{1, 1}, red);
    pictured.setPicture(texture);
    pictured.setPosition({300, 0});
    Capture& capture = stage.root().add(create<Capture>());
    capture.setPosition({500, 700});
    capture.draw(*plain({50, 50}, {255, 0, 0}));
    // Each change stands alone between two frames. The order counts: the time alters a pixel only
    // because the entry before it gave the mesh the flickering program.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"a program's value", [&] { mesh.set("red", 1.f); }},
        {"a texture's pixels", [&] { texture->write(0, 0, 1, 1, green); }},
        {"a capture",
         [&] {
             // The node keeps its place and size; only what its texture holds turns from red to
             // blue.
             capture.draw(*plain({50, 50}, {0, 0, 255}));
         }},
        {"the program", [&] { mesh.setProgram({.fragment = flickering}); }},
        {"the time", [&] { stage.steps(5); }},
        {"the window",
         [&] {
             resizeWindow({800, 700});
         }},
    };
    drawFrame();
    for (const auto& [what, change] : changes) {
        change();
        EXPECT_GT(pixelsDrawn(), 0) << what;
        EXPECT_EQ(stalePixels(), 0) << what;
    }
}

TEST(Damage, NoRunOfChangesLeavesAStalePixel) {
    Stage stage;
    // With 0.75 pixels to a point, edges fall between pixels: the small move of 0.4 points below
    // is 0.3 of a pixel.
    start({.pixelsPerPoint = 0.75f});
    std::mt19937 random(7);
    const auto upTo = [&](float most) { return std::uniform_real_distribution(0.f, most)(random); };
    std::vector<Node*> nodes, parents{&stage.root()};
    // Hangs the node under a random parent. Direct children of the root get a random place, deeper
    // ones start where their parent puts them. The list holds bare pointers, so a node taken out
    // of the tree must leave the list as well.
    const auto add = [&](Ref<Node> node) {
        nodes.push_back(&parents[random() % parents.size()]->add(node));
        if (node->parent() == &stage.root()) node->setPosition({upTo(640), upTo(960)});
        return nodes.back();
    };
    for (int i = 0; i < 4; ++i) {
        auto clip = create<ClipNode>();
        clip->setShape(create<Sprite>("panel_blue"), i % 2);
        parents.push_back(add(clip));
        // Changing the shape moves the edge of the clip, which can uncover or hide content that
        // has not changed itself.
        nodes.push_back(clip->shape());
        auto box = plain({300, 260}, {40, uint8_t(60 * i), 90});
        box->setClip(true);
        parents.push_back(add(box));
        for (const char* frame : {"panel_blue", "card", "icon_food", "btn_green"}) add(create<Sprite>(frame));
        auto text = create<Text>();
        text->setText("12:34");
        add(text);
    }
    add(shaded(flickering));
    add(shaded(tinted, "void main() { gl_Position.x += sin(time.w * 9.) * .5; }"));

    const std::function<void(Node&)> changes[] = {
        [&](Node& node) { node.setPosition(node.position() + Vec2(upTo(80) - 40, upTo(80) - 40)); },
        [&](Node& node) { node.setPosition(node.position() + Vec2(0.4f, 0)); },
        [&](Node& node) { node.setVisible(random() % 4); },
        [&](Node& node) { node.setOpacity(random() % 3 ? 255 : upTo(255)); },
        [&](Node& node) { node.setZ(upTo(3)); },
        [&](Node& node) { node.setScale(random() % 2 ? 1 : 0.7f + upTo(0.4f)); },
        [&](Node& node) { node.setRotation3D(random() % 3 ? Vec3(0) : Vec3(upTo(50), 0, upTo(90))); },
        [&](Node& node) { node.setFlip(random() % 2, random() % 2); },
        [&](Node& node) { node.setGrey(random() % 2); },
        [&](Node& node) { node.setBlend(random() % 3 ? Blend::Normal : Blend::Additive); },
        [&](Node& node) { node.setGlobalZ(random() % 6 == 0); },
    };
    int partial = 0;
    for (int frame = 0; frame < 200; ++frame) {
        changes[random() % std::size(changes)](*nodes[random() % nodes.size()]);
        stage.steps();
        partial += pixelsDrawn() < frameTarget().area.area();
        ASSERT_EQ(stalePixels(), 0) << "in frame " << frame;
        if (frame == 20) nodes.back()->remove(), nodes.pop_back();  // it may draw anywhere, so no frame would be a partial one
    }
    // Frames 0 to 20 may all be whole ones, because the mesh with the vertex program is still
    // there. That leaves 179, of which more than 100 must be partial.
    EXPECT_GT(partial, 100);
}

TEST(Pace, EveryStepIsDrawnForAHandOrAMovingCameraAndFewerOtherwise) {
    // Steps 1 to 120 let the pace settle and only 121 to 180 are counted. So 60 means a frame at
    // each step, 20 one in three and 5 one in twelve.
    const auto framesInASecond = [](const FrameReport& each, bool finger) {
        Pace pace;
        int frames = 0;
        for (uint64_t step = 1; step <= 180; ++step) {
            if (finger) pace.handled(step);
            if (step < pace.nextFrame()) continue;
            pace.drawn(step, each);
            frames += step > 120;
        }
        return frames;
    };
    EXPECT_EQ(framesInASecond({}, true), 60);
    EXPECT_EQ(framesInASecond({.pixels = 600000, .movedShare = 1}, false), 60) << "a fling, or the guide's camera";
    EXPECT_EQ(framesInASecond({.pixels = 600000, .movedShare = 0.1f}, false), 20) << "water everywhere, and a few who walk";
    EXPECT_EQ(framesInASecond({}, false), 5);
}

TEST(Silhouette, LeavesOutAirAndNothingThatShows) {
    Stage stage;
    Sprite& statue = put(stage.root(), "city_statue", {320, 480});
    statue.setFlip(true, false);
    statue.setScale(0.9f);
    const auto look = [] { return drawFrame(), readPixels(frameTarget().framebuffer, frameTarget().area); };
    const auto trimmed = look();
    // An unchanged statue would cost 0 pixels. Opacity 254 makes it be drawn again, still without
    // the air around it, and the next line puts 255 back so that the two pictures can be compared.
    const int trimmedPixels = (statue.setOpacity(254), pixelsDrawn());
    statue.setOpacity(255);
    statue.setRotation(0.0001f);  // what is turned is drawn whole
    const auto whole = look();
    EXPECT_LT(trimmedPixels, lastFrame().pixels);
    EXPECT_TRUE(std::ranges::equal(trimmed, whole, [](int a, int b) { return std::abs(a - b) <= 4; }));
}
