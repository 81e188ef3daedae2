#pragma once
#include <vector>

#include "ui/nodes/arrange.h"

/// Middles of equal items along a row or column, and nodes placed there.
namespace utilAlign {
/// Where the first item stands.
enum class Direction { LEFT = 1, RIGHT, UP, DOWN };

struct Param {
    Direction directionx = Direction::RIGHT, directiony = Direction::DOWN;
    float itemWidth = 0, itemHeight = 0;    // fitted items need none
    float totalWidth = 0, totalHeight = 0;  // the length to fill; the height of several rows follows from them
    std::optional<float> marginx,
        marginy;  // before the first and after the last; a grid without one has the same space there as between items
    float offsetx = 0, offsety = 0, beginx = 0, beginy = 0;
    int numx = 1, numy = 1;      // items in a row, in a column
    int totalNum = 0;            // of several rows; nodes count themselves
    float paddingy = 0;          // between rows
    bool isSamePadding = false;  // a short last row keeps together in the middle
};

// Grid: items of their size with equal gaps. Fit: each item in the middle of its share.
std::vector<float> calcHGrid(const Param& param);
std::vector<float> calcHFit(const Param& param);
std::vector<float> calcVGrid(const Param& param);
void alignHGrid(NodeList nodes, const Param& param);
void alignHFit(NodeList nodes, const Param& param);
void alignVGrid(NodeList nodes, const Param& param);
inline void alignVFit(NodeList nodes, const Param& param) { alignVGrid(nodes, param); }  // columns are never stretched

/// The columns and rows of `totalNum` items, `numx` in a row.
struct Places {
    std::vector<float> x, y;
};
Places calcHGrids(Param param);
void alignHGrids(NodeList nodes, Param param);
/// The same, but a short last row is spread over the whole length.
void alignHFits(NodeList nodes, Param param);
}  // namespace utilAlign
