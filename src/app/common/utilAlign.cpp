/*
 * Turns the description of one axis into the middles of its items, and writes such middles as node
 * positions. The calculations touch no node; alignX and alignY each change one coordinate and keep
 * the other. The row layouts build on both: a grid sets x and y first, then a short last row may
 * get new x.
 */
#include "app/common/utilAlign.h"

namespace utilAlign {
/// Middles that begin `first` after the start, `step` apart.
static std::vector<float> middles(const Line& line, float first, float step) {
    const bool fromStart = line.direction == Direction::LEFT || line.direction == Direction::DOWN;
    std::vector<float> places;
    for (int i = 0; i < line.num; ++i) {
        const float way = first + float(i) * step;
        // With begin 0 and total 100, a way of 20 becomes 20 from LEFT or DOWN, but 80 from RIGHT
        // or UP.
        places.push_back(line.begin + (fromStart ? way : line.total - way));
    }
    return places;
}

std::vector<float> calcGrid(const Line& line) {
    const float items = line.item * float(line.num);
    // Without a margin the two ends are gaps as well: three items of 20 in 100 leave 40 for four
    // gaps of 10, so the ways are 20, 50 and 80.
    const int gaps = line.margin ? line.num - 1 : line.num + 1;
    const float gap = gaps > 0 ? (line.total - 2 * line.margin.value_or(0) - items) / float(gaps) : 0;
    return middles(line, line.margin.value_or(gap) + line.item / 2, line.item + gap);
}

std::vector<float> calcFit(const Line& line) {
    const float margin = line.margin.value_or(0), share = (line.total - 2 * margin) / float(std::max(1, line.num));
    return middles(line, margin + share / 2, share);
}

void alignX(NodeList nodes, const std::vector<float>& middles) {
    for (size_t i = 0; i < std::min(nodes.size(), middles.size()); ++i) nodes[i]->setPosition({middles[i], nodes[i]->position().y});
}
void alignY(NodeList nodes, const std::vector<float>& middles) {
    for (size_t i = 0; i < std::min(nodes.size(), middles.size()); ++i) nodes[i]->setPosition({nodes[i]->position().x, middles[i]});
}

void alignHGrids(NodeList nodes, const Line& row, Line column, float padding) {
    const size_t perRow = size_t(std::max(1, row.num));
    // Rounded up, so seven nodes in rows of three need three rows.
    column.num = int((nodes.size() + perRow - 1) / perRow);
    column.total = float(column.num) * column.item + 2 * column.margin.value_or(0) + float(column.num - 1) * padding;
    // With a margin set, the gap in calcGrid comes out as `padding`; without one the ends would
    // take their part of it.
    if (!column.margin) column.margin = 0;
    const auto x = calcGrid(row), y = calcGrid(column);
    for (size_t i = 0; i < nodes.size(); ++i) nodes[i]->setPosition({x[i % perRow], y[i / perRow]});
}

void alignHFits(NodeList nodes, const Line& row, Line column, float padding, bool isSamePadding) {
    alignHGrids(nodes, row, column, padding);
    const size_t rest = nodes.size() % size_t(std::max(1, row.num));
    if (!rest) return;
    Line last = row;
    last.num = int(rest);
    if (isSamePadding) {
        // With four places of 20 in 100 and two nodes left, 40 is missing: the row shrinks to 60
        // and begins 20 later, still around the same middle.
        const float missing = float(row.num - last.num) * row.item;
        last.total -= missing;
        last.begin += missing / 2;
    }
    alignX(nodes.last(rest), calcFit(last));
}
}  // namespace utilAlign
