/*
 * Covers the helpers that views build on: finding and fitting nodes, creating panels by name,
 * telling taps from drags, and making effects, animations and outlines, with the curve and noise
 * functions at the end. Most cases put nodes on a stage, call a helper and step the stage until
 * the result can be seen. Several call a helper twice on one node, because views do so when they
 * refresh, and nothing may pile up.
 */
#include "ui/nodes/nodes.h"

#include <gtest/gtest.h>

#include "base/curves.h"
#include "engine/dev/log.h"
#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/render/render.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/meshEffects.h"
#include "ui/panels/panels.h"

using namespace engine;

TEST(Nodes, AGroupFitsAHigherScreen) {
    Stage stage(1280);
    auto group = create<Node>();
    const auto child = [&](const char* name) -> Node& {
        auto& node = group->add(create<Node>());
        node.name = name;
        node.setPosition({10, 480});
        node.setSize({100, 200});
        return node;
    };
    Node &top = child("Top_title"), &centre = child("Center_box"), &both = child("Top_Size_list"), &bottom = child("Bottom_bar");
    VeskDDeviceFitOffset(*group);
    // The screen is 320 higher than 960. "Top" moves up by all of it, "Center" by half, 480 + 160
    // = 640, and "Bottom" not at all; "Top_Size" moves and also grows, 200 + 320 = 520.
    EXPECT_EQ(top.position().y, 800);
    EXPECT_EQ(centre.position().y, 640);
    EXPECT_EQ(both.position().y, 800);
    EXPECT_EQ(both.size().h, 520);
    EXPECT_EQ(bottom.position().y, 480);
}

TEST(Nodes, AreFoundInTheLayoutBeforeAllElse) {
    Stage stage;
    const auto add = [](Node& parent, const char* name) -> Node& {
        Node& child = parent.add(create<Node>());
        child.name = name;
        return child;
    };
    // The box comes first among the children, so a plain search in order would meet its X before
    // the one in "ccsView".
    Node &view = stage.root(), &later = add(view, "box"), &layout = add(view, "ccsView");
    Node &inBox = add(later, "X"), &inLayout = add(layout, "X");
    EXPECT_EQ(VeskDGetChildByName(&view, "X"), &inLayout);
    // With true, only direct children count, and the view has no X of its own yet.
    EXPECT_EQ(VeskDGetChildByName(&view, "X", true), nullptr);
    EXPECT_EQ(VeskDGetChildByName(nullptr, "X"), nullptr);
    EXPECT_EQ(&VeskDGetCSBFather(view), &layout);
    Node& own = add(view, "X");
    // A direct child goes before the one in the layout.
    EXPECT_EQ(VeskDGetChildByName(&view, "X"), &own);
    // A node without a layout below it stands in for its own layout.
    EXPECT_EQ(&VeskDGetCSBFather(inBox), &inBox);

    Node &first = add(layout, "Node_card1"), &second = add(layout, "Node_card2");
    // Three cards are asked for and two exist; the list ends there and isn't filled up with
    // nullptr.
    EXPECT_EQ(VeskDGetChildsArrayByName(&view, "Node_card", 3, 1, false), (std::vector<Node*>{&first, &second}));
    EXPECT_FALSE(second.visible());

    Node& frame = add(layout, "Top_CCS_commonPopBox_bg");
    const auto widget = VeskDGetExtendChildFromCCSByName(&view, "Top_CCS_commonPopBox_bg");
    ASSERT_TRUE(widget);
    EXPECT_EQ(&widget->node(), &frame);
    // The class is read from the middle of the node's name, between "CCS_" and the next
    // underscore.
    EXPECT_EQ(widget->className(), "commonPopBox");
    // Asking again gives the widget already attached, not a second one on the same node.
    EXPECT_EQ(VeskDGetExtendChildFromCCSByName(&view, "Top_CCS_commonPopBox_bg"), widget);
    EXPECT_EQ(VeskDGetExtendChildFromCCSByName(&view, "Node_card1"), nullptr);
}

TEST(PanelFactories, OfAnUnknownLayoutThereIsNone) {
    Stage stage;
    const auto lines = [] {
        return std::ranges::count_if(recentLog(), [](const std::string& line) { return line.find("nobodysLayout") != line.npos; });
    };
    EXPECT_EQ(VeskDCreateCSBNode("nobodysLayout"), nullptr);
    EXPECT_EQ(VeskDCreateBasePanel("nobodysLayout"), nullptr);
    // Two attempts at the same unknown layout leave one line in the log.
    EXPECT_EQ(lines(), 1);
    EXPECT_EQ(VeskDCreatePanel("nobody"), nullptr);
    EXPECT_EQ(VeskDCreatePanelByFixName("commonPopBox")->className(), "commonPopBox");
    EXPECT_EQ(VeskDCreatePanelByCloneNode(stage.root(), "nobody"), nullptr);
}

TEST(Nodes, AListTellsTapsFromDrags) {
    Stage stage;
    auto &list = stage.root().add(create<Panel>()), &button = list.add(create<Panel>());
    list.setSize({200, 200});
    button.setSize({400, 200});  // reaches beyond the list
    int taps = 0;
    // The comma adds the result to the count and then returns true whatever it was.
    onTouch(button, [&](Touch&, Phase phase) { return taps += VeskDIsButtonOnScrollBack(button, phase, list), true; });
    // A slip of 5 still counts as a tap and a drag of 12 doesn't. The press at 300 hits the button
    // but lies outside the list, which is 200 wide, so the sum stays at 2.
    for (auto [from, to, sum] : {std::tuple(100.f, 105.f, 1), {100.f, 112.f, 1}, {100.f, 100.f, 2}, {300.f, 300.f, 2}}) {
        stage.drag({from, 100}, {to, 100});
        EXPECT_EQ(taps, sum) << from << " to " << to;
    }
}

TEST(Nodes, ATextGrowsWithItsLines) {
    Stage stage;
    auto text = create<Text>();
    text->setText("one two three four five six seven");
    const float oneLine = VeskDGetAutoHeightLabel(*text, 600);
    EXPECT_GT(VeskDGetAutoHeightLabel(*text, 100), 2 * oneLine);
}

TEST(Nodes, ACircleTakesThePlaceOfThePicture) {
    Stage stage;
    auto& picture = stage.root().add(create<Sprite>("icon_gold.png"), 3);
    picture.setPosition({200, 300});
    picture.setSize({80, 80});
    auto clip = VeskDClipCircleImg(picture);
    EXPECT_EQ(clip->parent(), &stage.root());
    EXPECT_EQ(clip->z(), 3);
    // The circle has a radius of 40. A point 39 to the side is inside; one 35 to the side and 35
    // up is about 49.5 away and outside, though the square picture would cover it.
    EXPECT_TRUE(clip->admits({200 + 39, 300}));
    EXPECT_FALSE(clip->admits({200 + 35, 300 + 35}));
    // The picture now hangs below the clip, yet its middle is still where it was on the screen.
    EXPECT_EQ(picture.toWorld({40, 40}), Vec2(200, 300));
}

TEST(Effects, AreMadeOfTheirPieces) {
    Stage stage;
    auto& effect = stage.root().add(VeskDCreateEffectNode({{.plist = "et_flame1_display.plist", .tpScale = 0.5f},
                                                           {.plist = "et_flame1_display.plist", .delay = 0.3f},
                                                           {.imgName = "dh_chongzhisc_%.2d.png", .imagNum = 15, .fNum = 10}}));
    auto particles = [&](int i) { return dynamic_cast<Particles*>(effect.children()[i].get()); };
    EXPECT_EQ(particles(0)->total(), particles(1)->total() / 2);
    // The delay of 0.3 seconds lies between the two looks, after 12 and after 32 steps.
    stage.steps(12);
    EXPECT_GT(particles(0)->living(), 0);
    EXPECT_EQ(particles(1)->living(), 0) << "not yet";
    stage.steps(20);
    EXPECT_GT(particles(1)->living(), 0);

    VeskDRechargeBtnEffect(effect);
    VeskDRechargeBtnEffect(effect);
    // Three pieces and one button effect, though the effect was asked for twice.
    EXPECT_EQ(effect.children().size(), 4u);
    auto sword = VeskDGetFightingEffect();
    stage.root().add(sword);
    stage.steps(60);
    EXPECT_TRUE(sword->find("et_node"));
}

TEST(Effects, ANodeBlinksInOneWayAtATime) {
    Stage stage;
    auto& light = stage.root().add(create<Sprite>("icon_gold.png"));
    VeskDFadeINOUT(light);
    VeskDFadeINOUT(light, {.fadeOut = 0, .delay = 10, .endOpacity = 0.5f});
    stage.steps(60);
    // The second blink goes to half of 255 at once and then rests for its delay of 10. Were the
    // first still running, it would go on changing the opacity.
    EXPECT_FLOAT_EQ(light.opacity(), 127.5f);
}

TEST(Effects, AMeshIsDrawnByItsProgram) {
    Stage stage;
    const Mesh triangle{.vertices = {{0, 0}, {10, 0}, {0, 10}}, .uv = {{0, 0}, {1, 0}, {0, 1}}, .triangles = {0, 1, 2}};
    EXPECT_EQ(VeskDCreateMeshNode(triangle, {}), nullptr) << "nothing would draw it";
    // A parameter that the program doesn't know is passed over and doesn't stop the mesh from
    // being made.
    const auto mesh = VeskDCreateMeshNode(triangle, {.fragment = "curve"}, {{"line_color", Vec4(1)}, {"unknown", 1.f}});
    EXPECT_EQ(mesh->size(), Size(1, 1));
    // An existing mesh handed in is refilled and returned, so its place in the tree is kept.
    EXPECT_EQ(VeskDCreateMeshNode(triangle, {.fragment = "curve"}, {}, {5, 5}, mesh), mesh);
    EXPECT_EQ(mesh->size(), Size(5, 5));
}

TEST(Animations, GoByTheClockOfTheirScreen) {
    Stage stage;
    // The stage doesn't step this clock, so whatever follows it stands still until the loop below.
    const auto clock = create<Clock>();
    auto& hand = stage.root().add(VeskDCreatAnimationParam({.cssFileName = "animationFinger", .clock = clock}));
    auto& other = stage.root().add(VeskDCreatAnimation("animationFinger"));
    stage.steps(10);
    EXPECT_EQ(hand.timeline()->frame(), 0) << "nobody steps it";
    EXPECT_GT(other.timeline()->frame(), 5);
    for (int i = 0; i < 10; ++i) clock->step(1 / 60.f);
    EXPECT_GT(hand.timeline()->frame(), 5);
    VeskDCreatAnimationParam({.cssFileName = "animationFinger", .animationNode = engine::Ref(&other), .clock = clock});
    stage.steps(10);
    EXPECT_GT(other.timeline()->frame(), 5) << "a node that stands keeps its own clock";
    EXPECT_EQ(VeskDCreatAnimationEx("animationFinger", {.startIndex = 20, .endIndex = 30})->timeline()->frame(), 20);
    EXPECT_EQ(VeskDCreatAnimationEx("animationFinger", {.startIndex = 20})->timeline()->frame(), 0) << "half a part is none";
    EXPECT_EQ(VeskDCreatAnimation("nobody"), nullptr);
}

TEST(Effects, ATileIsOutlinedWithoutGaps) {
    Stage stage;
    // One edge spans half the width. For 500 that is 250, which takes three pieces of 115; the
    // last is set back to 135 so that it ends at 250 and overlaps its neighbour instead of
    // sticking out.
    for (auto [width, pieces] : {std::pair(230.f, 1u), std::pair(500.f, 3u)}) {
        auto diamond = VeskDCreateDiamondNode(width);
        const auto& edge = diamond->children()[0]->children();
        EXPECT_EQ(edge.size(), pieces);
        EXPECT_EQ(edge[0]->position(), Vec2(0, -width / 4));
        EXPECT_FLOAT_EQ(edge.back()->position().x, width / 2 - 115) << "the last one ends at the corner";
    }
}

TEST(Effects, AnOutlineGrowsToTheWholeTile) {
    Stage stage;
    auto& diamond = stage.root().add(VeskDCreateActionDiamondNode(460, true));
    stage.steps(60);
    for (auto& edge : diamond.children()) EXPECT_NEAR(edge->size().w, 115, 4);
    EXPECT_EQ(VeskDCreateActionDiamondNode(460)->children()[0]->size(), Size(230, 230));
}

TEST(Effects, ParticlesOfAGroupAreHiddenAndShownAgain) {
    Stage stage;
    auto& figure = stage.root().add(create<Node>());
    auto& hand = figure.add(create<Node>());
    hand.name = "hand";
    const PuEffects fire{{"hand", {{.pu = "et_flame1_display.plist"}}}, {"tail", {{.pu = "et_flame1_display.plist"}}}};
    VeskDCreatePuEffect(figure, "fire", fire);
    ASSERT_EQ(hand.children().size(), 1u) << "it has no tail";
    // "ice" was never created, and hiding it must do no harm.
    VeskHidePuEffect(figure, {"fire", "ice"});
    EXPECT_FALSE(hand.children()[0]->visible());
    // Creating a group that is only hidden shows it again, and no second set of particles is
    // added.
    VeskDCreatePuEffect(figure, "fire", fire);
    ASSERT_EQ(hand.children().size(), 1u);
    EXPECT_TRUE(hand.children()[0]->visible());
    // With true the particles are removed for good, not just hidden.
    VeskHidePuEffect(figure, {"fire"}, true);
    EXPECT_TRUE(hand.children().empty());
}

TEST(Curves, RunThroughTheirPoints) {
    const Vec2 a{0, 0}, b{10, 5}, c{20, -5}, d{30, 0};
    // The curve runs from b to c; a and d only bend it.
    EXPECT_EQ(VeskDCubicInterpolate(a, b, c, d, 0), b);
    EXPECT_EQ(VeskDCubicInterpolate(a, b, c, d, 1), c);
    // Half way, the weights are 1/4, 1/2 and 1/4: y = 5 / 2 - 5 / 4 = 1.25.
    EXPECT_EQ(VeskDCalcQuadBezier(a, b, c, 0.5f), Vec2(10, 1.25f));
    for (int x = -50; x < 50; ++x) {
        const double noise = Noise(x, 3 * x);
        EXPECT_TRUE(-1 < noise && noise <= 1) << x;
    }
    // At whole coordinates there is nothing to blend, so the smoothed value comes out unchanged.
    EXPECT_DOUBLE_EQ(InterpolatedNoise(4, 7), SmoothedNoise(4, 7));
    // A single octave has full weight and the plain frequency, whatever the persistence.
    EXPECT_DOUBLE_EQ(PerlinNoise(1.3, 2.7, 0.5, 1), InterpolatedNoise(1.3, 2.7));
}
