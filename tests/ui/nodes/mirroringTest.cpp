/*
 * Checks the helpers that place things for a layout designed to be read from the right. In Arabic
 * and Persian they leave points, anchors, signs and alignments as given; in the other languages
 * tried they return the mirror image. All of them go by the language set for the whole engine, so
 * it has to be set before they are called.
 */
#include "ui/nodes/mirroring.h"

#include <gtest/gtest.h>

#include "engine/widget/widgets.h"

using engine::Vec2;

namespace {
// The language is shared by the whole program, so the one found at the start is put back after
// each test.
class Mirroring : public testing::Test {
    std::string before_ = engine::language();
    void TearDown() override { engine::setLanguage(before_); }
};
}  // namespace

TEST_F(Mirroring, LeavesEverythingWhereItReadsFromTheRight) {
    for (const char* language : {"ar", "fa"}) {
        engine::setLanguage(language);
        EXPECT_EQ(VeskDFPoint({100, 50}), Vec2(100, 50));
        EXPECT_EQ(VeskDFAP({0, 1}), Vec2(0, 1));
        EXPECT_EQ(VeskDFSign(20), 20);
        EXPECT_EQ(VeskDFLabelR(), engine::Align::Right);
        EXPECT_EQ(VeskDFValueSuit(50, "%"), "50%");
        EXPECT_EQ(directionMarks::after("ABC"), "ABC\u061c");
        EXPECT_EQ(directionMarks::around("+5%"), "\u202d+5%\u061c\u202c");  // what follows reads leftwards again
    }
}

TEST_F(Mirroring, GivesTheMirrorImageElsewhere) {
    for (const char* language : {"en", "de", "zh-TW", "ko"}) {
        engine::setLanguage(language);
        // Points are mirrored in a width of 640 unless another is given: 640 - 100 = 540. With a
        // width of 0, as below, only the sign of x changes.
        EXPECT_EQ(VeskDFPoint({100, 50}), Vec2(540, 50));
        EXPECT_EQ(VeskDFPoint({-138, -55}, 0), Vec2(138, -55));
        EXPECT_EQ(VeskDFAP({0.25, 1}), Vec2(0.75, 1));
        EXPECT_EQ(VeskDFSign(12), -12);
        EXPECT_EQ(VeskDFLabelL(), engine::Align::Right);
        EXPECT_EQ(VeskDFValueSuit(12), "12+");
        EXPECT_EQ(directionMarks::after("ABC"), "ABC");
    }
}

TEST_F(Mirroring, MirrorsANodeInItsParent) {
    engine::setLanguage("en");
    auto parent = engine::create<engine::Node>();
    parent->setSize({300, 100});
    auto& node = parent->add(engine::create<engine::Node>());
    node.setPosition({30, 5});
    EXPECT_EQ(VeskDFPosX(30, node), 270);

    parent->setSize({640, 100});
    auto& picture = parent->add(engine::create<engine::Image>());
    picture.setAnchor({0, 0.5});
    picture.setPosition({100, 0});
    picture.setSize({50, 50});
    VeskDFTarget(picture, {}, true);
    // The picture covers 100 to 150, whose mirror image is 490 to 540. With the anchor on its
    // right edge and the scale turned to -1, it stretches from 490 to the right and fills just
    // that.
    EXPECT_EQ(picture.position().x, 490);
    EXPECT_EQ(picture.anchor().x, 1);
    EXPECT_EQ(picture.scale().x, -1);
}
