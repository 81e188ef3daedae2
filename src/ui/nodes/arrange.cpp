/*
 * Computes where nodes must stand from their edges and sizes. A node's box follows from its
 * position, anchor and scaled size, and the edge setters solve the same sum for the position. Rows
 * and stacks go through the nodes in order and add up lengths and gaps to find where the next one
 * begins. Anchoring layouts take two steps: the gaps are noted first and restored later, after
 * sizes or visibility changed. Nodes are held by plain pointers, so they must outlive the lists
 * and layouts that name them.
 */
#include "ui/nodes/arrange.h"

using engine::Node;
using engine::Size;
using engine::Vec2;

namespace {
float widthOf(const Node& node) { return node.size().w * node.scale().x; }
float heightOf(const Node& node) { return node.size().h * node.scale().y; }
void setX(Node& node, float x) { node.setPosition({x, node.position().y}); }
void setY(Node& node, float y) { node.setPosition({node.position().x, y}); }

// Counts the gap after the last node too, so it agrees with what VeskDAlignNodeArrayOnBeginX
// returns: widths 100 and 50 with a gap of 10 after each give 170.
float lengthOf(NodeList nodes, const Gaps& gaps) {
    float length = 0;
    for (size_t i = 0; i < nodes.size(); ++i) length += widthOf(*nodes[i]) + gaps.after(i);
    return length;
}
float beginOf(const Node& node, bool isRA) {
    const NodeBox box = VeskDGetBoundBox(node);
    return isRA ? box.right : box.left;
}

std::vector<Node*> visibleChildren(const Node& node) {
    std::vector<Node*> visible;
    for (const auto& child : node.children())
        if (child->visible()) visible.push_back(child.get());
    return visible;
}

float edgeOf(const NodeBox& box, Side side) {
    return side == Side::Bottom ? box.bottom : side == Side::Top ? box.top : side == Side::Left ? box.left : box.right;
}
Side opposite(Side side) {
    return side == Side::Bottom ? Side::Top : side == Side::Top ? Side::Bottom : side == Side::Left ? Side::Right : Side::Left;
}
void setEdge(Node& node, Side side, float at) {
    switch (side) {
        case Side::Bottom:
            return VeskDSetNodeBottom(node, at);
        case Side::Top:
            return VeskDSetNodeTop(node, at);
        case Side::Left:
            return VeskDSetNodeLeft(node, at);
        case Side::Right:
            return VeskDSetNodeRight(node, at);
    }
}
}  // namespace

float VeskDAlignNodeArray(NodeList nodes, bool isRA, const Gaps& gaps) {
    // The first node's edge is read before anything moves and is then used as the beginning, which
    // is why that node keeps its place.
    return nodes.empty() ? 0 : VeskDAlignNodeArrayOnBeginX(beginOf(*nodes[0], isRA), nodes, isRA, gaps);
}

float VeskDAlignNodeArrayOnBeginX(float begin, NodeList nodes, bool isRA, const Gaps& gaps) {
    float length = 0;
    for (size_t i = 0; i < nodes.size(); ++i) {
        // With begin 0, widths 100 and 50 and a gap of 10, the left edges come to 0 and 110; from
        // right to left the right edges come to 0 and -110.
        if (isRA) VeskDSetNodeRight(*nodes[i], begin - length);
        else VeskDSetNodeLeft(*nodes[i], begin + length);
        length += widthOf(*nodes[i]) + gaps.after(i);
    }
    return length;
}

float VeskDAlignNodeArrayOnCenterX(float centre, NodeList nodes, bool isRA, const Gaps& gaps) {
    const float half = lengthOf(nodes, gaps) / 2;
    return VeskDAlignNodeArrayOnBeginX(isRA ? centre + half : centre - half, nodes, isRA, gaps);
}

float VeskDAlignNodeArrayOnLimitX(NodeList nodes, bool isRA, const Gaps& gaps, bool isLimitR, float limit) {
    return nodes.empty() ? 0 : VeskDAlignNodeArrayOnBeginLimitX(beginOf(*nodes[0], isRA), nodes, isRA, gaps, isLimitR, limit);
}

float VeskDAlignNodeArrayOnBeginLimitX(float begin, NodeList nodes, bool isRA, const Gaps& gaps, bool isLimitR, float limit) {
    const float length = lengthOf(nodes, gaps);
    // A row from right to left covers begin - length to begin, the other way begin to begin +
    // length, so the bound depends on both flags. With a right limit of 500 and a length of 220, a
    // row from the left begins at 280 at most, one from the right at 500.
    if (isLimitR) begin = std::min(begin, isRA ? limit : limit - length);
    else begin = std::max(begin, isRA ? limit + length : limit);
    return VeskDAlignNodeArrayOnBeginX(begin, nodes, isRA, gaps);
}

float VeskDAlignNodeArrayV(NodeList nodes, bool isUpDown, const Gaps& gaps) {
    if (nodes.empty()) return 0;
    const NodeBox first = VeskDGetBoundBox(*nodes[0]);
    return VeskDAlignNodeArrayOnBeginY(isUpDown ? first.top : first.bottom, nodes, isUpDown, gaps);
}

float VeskDAlignNodeArrayOnBeginY(float begin, NodeList nodes, bool isUpDown, const Gaps& gaps) {
    float length = 0;
    for (size_t i = 0; i < nodes.size(); ++i) {
        if (isUpDown) VeskDSetNodeTop(*nodes[i], begin - length);
        else VeskDSetNodeBottom(*nodes[i], begin + length);
        length += heightOf(*nodes[i]) + gaps.after(i);
    }
    return length;
}

void VeskDAlignHNodesOnCenterX(NodeList nodes, float start, float total, bool isRightAlign) {
    // The lower bound of 1 keeps an empty list from dividing by zero.
    const float share = total / float(std::max<size_t>(1, nodes.size()));
    for (size_t i = 0; i < nodes.size(); ++i) {
        const float way = share * (float(i) + 0.5f);
        // Sets the position, so a node is centred in its share when its anchor is in its middle.
        // Three nodes over a total of 300 stand at 50, 150 and 250 from start; with isRightAlign
        // the first takes 250.
        setX(*nodes[i], start + (isRightAlign ? total - way : way));
    }
}

float VeskDGetNodeBeginX(const Node& node, bool isRA) { return node.position().x + ((isRA ? 1 : 0) - node.anchor().x) * node.size().w; }
float VeskDGetNodeBeginY(const Node& node, bool isUpDown) {
    return node.position().y + ((isUpDown ? 1 : 0) - node.anchor().y) * node.size().h;
}

float VeskDToCenter(Node& node, float interval, bool isReverse, bool isSize) {
    std::vector<Node*> row = visibleChildren(node);
    if (isReverse) std::ranges::reverse(row);
    // Drawn size is capped by the node's own size, so content that spills over its box doesn't
    // widen the row.
    const auto width = [&](const Node& child) {
        return (isSize ? child.size().w : std::min(child.drawnSize().w, child.size().w)) * child.scale().x;
    };
    // Starting at -interval cancels the interval added after the last child. Widths 100 and 50
    // with an interval of 10 make a total of 160 and centres at -30 and 55. The returned run still
    // holds the last interval: 170.
    float total = -interval, run = 0;
    for (const Node* child : row) total += width(*child) + interval;
    for (Node* child : row) {
        // The positions below are those of middles, so the anchor has to be there too; the
        // children keep this anchor afterwards.
        child->setAnchor({0.5f, 0.5f});
        setX(*child, -total / 2 + width(*child) / 2 + run);
        run += width(*child) + interval;
    }
    return run;
}

void VeskDToVerticalCenter(Node& node, float interval) {
    const std::vector<Node*> column = visibleChildren(node);
    const auto height = [](const Node& child) {
        const float drawn = child.drawnSize().h, own = child.size().h;
        return drawn == own ? own * child.scale().y : std::min(drawn, own);  // what only part of its box shows counts unscaled
    };
    float total = -interval, run = 0;
    for (const Node* child : column) total += height(*child) + interval;
    for (Node* child : column) {
        child->setAnchor({0.5f, 0.5f});
        // Goes down from the upper end: heights 40 and 60 with an interval of 10 make 110, so the
        // middles stand at 35 and -25.
        setY(*child, total / 2 - height(*child) / 2 - run);
        run += height(*child) + interval;
    }
}

void VeskDCenterChild(Node& child) {
    // A parent's unscaled size is right here, since children are placed in its own space. A node
    // without a parent stays where it is.
    if (const Node* parent = child.parent()) VeskDSetNodeCenterX(child, parent->size().w / 2);
    VeskDCenterChildY(child);
}
void VeskDCenterChildY(Node& child) {
    if (const Node* parent = child.parent()) VeskDSetNodeCenterY(child, parent->size().h / 2);
}

float VeskDautoSortPos(Node& node, int perLine, GridAlign align, std::optional<Size> cell, bool isReverse) {
    const std::vector<Node*> items = visibleChildren(node);
    // Without a given cell the first child sets it with its unscaled size, even when that child is
    // hidden and gets no place itself.
    if (!cell) cell = node.children().empty() ? Size{} : node.children()[0]->size();
    // Rounds up, so 5 items with 4 in a line need 2 lines; no items give 0 lines and a height of
    // 0. perLine must be at least 1, as it divides.
    const int count = int(items.size()), lines = (count + perLine - 1) / perLine;
    for (int i = 0; i < count; ++i) {
        // Offsets are counted in half cells from the middle, so odd and even lines are both
        // centred. Three items in a centred line get slots 2, 0 and -2, which for a cell width of
        // 100 puts them at 100, 0 and -100.
        const int line = i / perLine, column = i % perLine, inLine = std::min(perLine, count - line * perLine);
        // The first item stands on the right.
        const float slots = float(align == GridAlign::Centred ? inLine : perLine) - 1 - 2 * float(column);
        // Turning the sign makes the line start on the left. isReverse matters for centred lines
        // alone; the other two alignments already name their side.
        const bool fromLeft = align == GridAlign::FromLeft || (align == GridAlign::Centred && isReverse);
        items[i]->setPosition({cell->w * slots / 2 * (fromLeft ? -1 : 1), cell->h * float(lines - 1 - 2 * line) / 2});
    }
    return float(lines) * cell->h;
}

NodeBox VeskDGetBoundBox(const Node& node, const Node* in) {
    const float left = node.position().x - node.anchor().x * widthOf(node), bottom = node.position().y - node.anchor().y * heightOf(node);
    const NodeBox box{left, bottom, left + widthOf(node), bottom + heightOf(node)};
    const Node* parent = node.parent();
    if (!in || !parent || in == parent) return box;
    // Two opposite corners go through world space into the other node's. This gives the edges as
    // long as neither space is rotated or mirrored against the other.
    const Vec2 low = in->toLocal(parent->toWorld({box.left, box.bottom})), high = in->toLocal(parent->toWorld({box.right, box.top}));
    return {low.x, low.y, high.x, high.y};
}

void VeskDSetNodeBottom(Node& node, float bottom) { setY(node, bottom + node.anchor().y * heightOf(node)); }
// The box sum solved for the position: with anchor 0.5, a scaled height of 40 and a wanted top of
// 100, y becomes 80. Size and scale must be final before this is called, since a later change
// moves the edge again.
void VeskDSetNodeTop(Node& node, float top) { setY(node, top + (node.anchor().y - 1) * heightOf(node)); }
void VeskDSetNodeLeft(Node& node, float left) { setX(node, left + node.anchor().x * widthOf(node)); }
void VeskDSetNodeRight(Node& node, float right) { setX(node, right + (node.anchor().x - 1) * widthOf(node)); }
void VeskDSetNodeCenterX(Node& node, float centre) { setX(node, centre + (node.anchor().x - 0.5f) * widthOf(node)); }
void VeskDSetNodeCenterY(Node& node, float centre) { setY(node, centre + (node.anchor().y - 0.5f) * heightOf(node)); }

AnchoringLayout VeskDCreateAchoringLayout(std::vector<Node*> nodes, Side side, bool sort) {
    // Puts the nodes in the order in which they follow each other: upwards for Bottom, downwards
    // for Top, rightwards for Left, leftwards for Right. Position decides, not the edge, and nodes
    // at equal places keep their given order.
    if (sort)
        std::ranges::stable_sort(nodes, {}, [side](const Node* node) {
            const Vec2 at = node->position();
            return side == Side::Bottom ? at.y : side == Side::Top ? -at.y : side == Side::Left ? at.x : -at.x;
        });
    AnchoringLayout layout{std::move(nodes), {}, side};
    for (size_t i = 0; i < layout.nodes.size(); ++i) {
        const Node& node = *layout.nodes[i];
        // Gaps carry a sign. For Side::Top, a node whose top is at 90 below one whose bottom is at
        // 100 gets -10, and VeskDLayout adds it back as it is. The box before is measured in this
        // node's parent, so the two may have different parents. The first entry only keeps the
        // indices of gaps and nodes equal.
        layout.gaps.push_back(
            i ? edgeOf(VeskDGetBoundBox(node), side) - edgeOf(VeskDGetBoundBox(*layout.nodes[i - 1], node.parent()), opposite(side)) : 0);
    }
    return layout;
}

AnchoringLayout VeskDCreateAchoringLayoutForChildren(Node& parent, Side side, bool sort, std::span<const std::string_view> names) {
    std::vector<Node*> nodes;
    // A name that isn't found is skipped. If none is found the layout stays empty, because all
    // children are taken only when no names were given.
    for (const std::string_view name : names)
        if (Node* child = parent.find(name, true)) nodes.push_back(child);
    if (names.empty())
        for (const auto& child : parent.children()) nodes.push_back(child.get());
    return VeskDCreateAchoringLayout(std::move(nodes), side, sort);
}

void VeskDLayout(const AnchoringLayout& layout) {
    // Must run forwards, as each node is placed against one that already has its new place. The
    // first node is never moved.
    for (size_t i = 1; i < layout.nodes.size(); ++i) {
        // Looks back past hidden nodes so that their room closes up. If all before are hidden it
        // ends at the first, which then serves as the start though it isn't shown. The node still
        // uses its own gap, not the sum of those skipped.
        size_t before = i - 1;
        while (before > 0 && !layout.nodes[before]->visible()) --before;
        Node& node = *layout.nodes[i];  // a hidden one too, so that it stands in place when it is shown
        setEdge(node, layout.side, edgeOf(VeskDGetBoundBox(*layout.nodes[before], node.parent()), opposite(layout.side)) + layout.gaps[i]);
    }
}

void VeskDLayoutAchoredChildren(const Node& parent, const AnchoredChildren& children) {
    const float height = parent.size().h;
    // Heights come first, because a child that is also listed under top or centred is placed by
    // its new height. For a parent 400 high, an offset of -50 gives 350.
    for (const auto& [child, offset] : children.stretched) child->setSize({child->size().w, height + offset});
    // Here the offset is the y of the top itself; the parent's height doesn't enter, unlike for
    // the centred children below.
    for (const auto& [child, offset] : children.top) VeskDSetNodeTop(*child, offset);
    for (const auto& [child, offset] : children.centred) VeskDSetNodeCenterY(*child, height / 2 + offset);
}

// Call it after the node has its new size. A node that shrank gives a negative growth, which draws
// the others down and makes the parent smaller.
void VeskDStrechHeight(Node& node, float oldHeight) {
    Node* parent = node.parent();
    if (!parent) return;
    const float grown = node.size().h - oldHeight, y = node.position().y;
    // Compares positions, not edges, and strictly, so the node itself and siblings at the same
    // height stay. Growing from 40 to 100 lifts the others by 60.
    for (const auto& sibling : parent->children())
        if (sibling->position().y > y) setY(*sibling, sibling->position().y + grown);
    parent->setSize({parent->size().w, parent->size().h + grown});
}
