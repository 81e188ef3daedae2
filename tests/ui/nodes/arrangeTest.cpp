/*
 * Lines up nodes of known sizes and compares the resulting positions. Row builds the nodes under
 * one parent, a test calls an arranging function on the list or on the parent, and x or y then
 * reads the positions back in the order of adding, hidden nodes included.
 */
#include <gmock/gmock.h>

#include "engine/dev/stage.h"
#include "ui/nodes/arrange.h"

using engine::Node;
using testing::ElementsAre;

namespace {
/// A node with children of these widths, 50 high.
struct Row {
    // Declared before parent, so the stage exists before the nodes and outlives them.
    engine::Stage stage;
    engine::Ref<Node> parent = engine::create<Node>();
    std::vector<Node*> nodes;
    explicit Row(std::initializer_list<float> widths, float anchor = 0) {
        for (const float width : widths) {
            Node& node = parent->add(engine::create<Node>());
            node.setSize({width, 50});
            node.setAnchor({anchor, 0});
            nodes.push_back(&node);
        }
    }
    std::vector<float> x() const {
        return each([](const Node& node) { return node.position().x; });
    }
    std::vector<float> y() const {
        return each([](const Node& node) { return node.position().y; });
    }
    std::vector<float> each(float (*of)(const Node&)) const {
        std::vector<float> values;
        for (const Node* node : nodes) values.push_back(of(*node));
        return values;
    }
};
}  // namespace

TEST(Arrange, RowsFromAnEdgeACentreAndAgainstALimit) {
    Row row({100, 50, 80});
    // Each x is the one before plus its width and the gap: 10 + 100 + 5 = 115. The result is the
    // length without the start, 230 + 10 = 240.
    EXPECT_EQ(VeskDAlignNodeArrayOnBeginX(10, row.nodes, false, {5, 5}), 240);
    EXPECT_THAT(row.x(), ElementsAre(10, 115, 170));
    EXPECT_EQ(VeskDAlignNodeArrayOnBeginX(10, row.nodes, false, 5), 245);  // one number: also after the last

    Row arabic({100, 50, 80}, 1);
    VeskDAlignNodeArrayOnBeginX(300, arabic.nodes, true, {5, 5});
    EXPECT_THAT(arabic.x(), ElementsAre(300, 195, 140));

    Row centred({100, 100}, 0.5f);
    EXPECT_EQ(VeskDAlignNodeArrayOnCenterX(0, centred.nodes, false, {10}), 210);
    EXPECT_THAT(centred.x(), ElementsAre(-55, 55));

    Row limited({100, 100}, 1);
    limited.nodes[0]->setPosition({400, 0});
    VeskDAlignNodeArrayOnLimitX(limited.nodes, true, {}, false, 250);  // its left end would be at 200
    EXPECT_THAT(limited.x(), ElementsAre(450, 350));
}

TEST(Arrange, CentresWhatIsVisible) {
    Row row({100, 50, 100, 30});
    row.nodes[3]->setVisible(false);
    // The hidden node takes no room. With gaps of 10 the others span 270, from -135 to 135, so
    // their middles are at -85, 0 and 85. The result of 280 also counts a gap after the last.
    EXPECT_EQ(VeskDToCenter(*row.parent), 280);
    EXPECT_THAT(row.x(), ElementsAre(-85, 0, 85, 0));
    VeskDToCenter(*row.parent, 10, true);
    EXPECT_THAT(row.x(), ElementsAre(85, 0, -85, 0));
}

TEST(Arrange, Grids) {
    Row five({100, 100, 100, 100, 100});
    const engine::Size cell{100, 100};
    // Five cells in four columns need two rows, 200 high. The lone fifth cell shows the difference
    // between the alignments: 0, 150 or -150.
    EXPECT_EQ(VeskDautoSortPos(*five.parent, 4, GridAlign::Centred, cell), 200);
    EXPECT_THAT(five.x(), ElementsAre(150, 50, -50, -150, 0));
    EXPECT_THAT(five.y(), ElementsAre(50, 50, 50, 50, -50));
    VeskDautoSortPos(*five.parent, 4, GridAlign::FromRight, cell);
    EXPECT_EQ(five.x()[4], 150);
    VeskDautoSortPos(*five.parent, 4, GridAlign::FromLeft, cell);
    EXPECT_EQ(five.x()[4], -150);
}

TEST(Arrange, GapsStayWhenANodeIsHidden) {
    Row stack({10, 10, 10});
    for (int i = 0; i < 3; ++i) stack.nodes[i]->setPosition({0, float(i * 60)});  // 50 high, 10 apart
    // The gaps are measured now, so the layout has to be created before a node is hidden or
    // resized. Later the grown node pushes the next one to 60 + 90 + 10 = 160.
    const AnchoringLayout layout = VeskDCreateAchoringLayout(stack.nodes, Side::Bottom);
    stack.nodes[1]->setVisible(false);
    VeskDLayout(layout);
    EXPECT_THAT(stack.y(), ElementsAre(0, 60, 60));
    stack.nodes[1]->setVisible(true);
    stack.nodes[1]->setSize({10, 90});
    VeskDLayout(layout);
    EXPECT_THAT(stack.y(), ElementsAre(0, 60, 160));
}

TEST(Arrange, AGrownNodeMakesRoom) {
    Row stack({10, 10});
    stack.parent->setSize({10, 200});
    stack.nodes[1]->setPosition({0, 60});
    stack.nodes[0]->setSize({10, 90});
    // 50 is the old height: the 40 gained move the node above from 60 to 100 and raise the parent
    // from 200 to 240.
    VeskDStrechHeight(*stack.nodes[0], 50);
    EXPECT_THAT(stack.y(), ElementsAre(0, 100));
    EXPECT_EQ(stack.parent->size().h, 240);
}
