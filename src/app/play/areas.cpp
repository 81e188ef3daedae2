#include "app/play/areas.h"

#include "engine/list/scrollView.h"
#include "ui/nodes/scrollers.h"

using engine::Node, engine::Rect, engine::ScrollView, engine::Vec2;

namespace play {
Rect boxOf(const Node& node) { return boxOnScreen(node, {0, 0, node.size().w, node.size().h}); }
Rect wholeScreen() { return {0, 0, engine::screenSize().w, engine::screenSize().h}; }

bool liesIn(Rect inner, Rect outer) {
    const Rect part = commonPart(inner, outer);
    return part.w >= inner.w - leeway && part.h >= inner.h - leeway;
}

Rect inWindows(const Node& node, Rect area) {
    for (const Node* around = node.parent(); around; around = around->parent())
        if (const auto* panel = dynamic_cast<const engine::Panel*>(around); panel && panel->clips()) area = commonPart(area, boxOf(*panel));
    return area;
}

std::pair<bool, bool> scrollsAround(const Node& node) {
    bool sideways = false, upwards = false;
    for (const Node* around = node.parent(); around; around = around->parent()) {
        if (dynamic_cast<const wheelScrollView*>(around)) return {true, true};  // its outer ones turn out of the screen
        const auto* view = dynamic_cast<const ScrollView*>(around);
        sideways |= view && view->axis() != ScrollView::Axis::Vertical;
        upwards |= view && view->axis() != ScrollView::Axis::Horizontal;
    }
    return {sideways, upwards};
}

Vec2 lossTo(Rect window, const Node& node, Rect area) {
    const auto [sideways, upwards] = scrollsAround(node);
    const Rect left = commonPart(area, window);
    return {sideways ? 0 : area.w - left.w, upwards ? 0 : area.h - left.h};
}
}  // namespace play
