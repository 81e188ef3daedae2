#pragma once
#include "engine/list/scrollView.h"

namespace engine {
/// Where the small arrow of a list that goes on stands, in the list's space.
struct MoreArrow {
    Rect area;
    bool isFree;  // no: letters fill the whole edge, so it needs a ground of its own
};
/// In the middle of that edge, or as near to it as no letters and no ticks are covered.
MoreArrow moreArrowAt(const ScrollView& list, ScrollView::Edge edge);
}  // namespace engine
