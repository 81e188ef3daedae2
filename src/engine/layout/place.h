#pragma once
#include "engine/text/text.h"

namespace engine {
/// How a row, column or grid places its children.
struct Arrangement {
    int columns = 0;  // 0: all in one row
    bool rightToLeft = true;
    Vec2 gap{0};
    Align align = Align::Centre;
    VAlign vertical = VAlign::Centre;
};
/// Once, in reading order from the top. `box` takes the size of its content where it has none of its own.
void arrange(Node& box, const std::vector<Node*>& children, const Arrangement& how);
}  // namespace engine
