#pragma once
#include <vector>

#include "app/common/arrange.h"

/// Middles of equal items along a row or column, and nodes placed there.
namespace utilAlign {
/// Where the first item stands.
enum class Direction { LEFT, RIGHT, UP, DOWN };

/// One axis of a layout.
struct Line {
    Direction direction = Direction::RIGHT;
    float item = 0;               // size of one; fitted lines need none
    float total = 0;              // the length to fill
    std::optional<float> margin;  // before the first and after the last; a grid without one has the same space there as between items
    float begin = 0;
    int num = 1;                  // items
};
/// Items of their size with equal gaps.
std::vector<float> calcGrid(const Line& line);
/// Each item in the middle of its share.
std::vector<float> calcFit(const Line& line);

void alignX(NodeList nodes, const std::vector<float>& middles);
void alignY(NodeList nodes, const std::vector<float>& middles);

/// Rows of `row.num`, as many as the nodes need. Of `column` the length follows from item, margin and padding.
void alignHGrids(NodeList nodes, const Line& row, Line column, float padding = 0);
/// The same, but a short last row is spread over the whole length; with `isSamePadding` it keeps together in the middle.
void alignHFits(NodeList nodes, const Line& row, Line column, float padding = 0, bool isSamePadding = false);
}
