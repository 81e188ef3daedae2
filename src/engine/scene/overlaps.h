#pragma once

// For the checks of a screen's looks. So few nodes say it that they are listed here, and none of the others grows.
namespace engine {
class Node;

/// Says that the node, with all in it, is meant to lie over others or behind them: a tip, a list that drops down, scenery. Copies keep it.
/// In a layout: overlaps="yes".
void setOverlaps(const Node& node, bool overlaps = true);
bool overlaps(const Node& node);
}  // namespace engine
