/*
 * Changes a list's height and adjusts its siblings to match: some grow with it, and others that
 * stand higher move by the same amount.
 */
#include "app/game/buildPanels/fitToRows.h"

#include "engine/list/scrollView.h"

using engine::Node;

static void grow(Node& node, float more) {
    node.setSize({node.size().w, node.size().h + more});
    // Moving by the anchor's share keeps the lower edge in place: with anchor 0.5, 100 more height
    // moves the node up 50.
    node.setPosition(node.position() + engine::Vec2(0, more * node.anchor().y));
}

void fitToRows(engine::ScrollView& list, float height) {
    // The list's position is read before the loop, because growing the list can move it.
    const float more = height - list.size().h, middle = list.position().y;
    if (more == 0) return;
    for (const auto& child : std::vector(list.parent()->children())) {
        const bool holdsList =
            child.get() == &list || child->name == "Image_well" || child->name == "Text_info" || child->name == "Image_bbg";
        if (holdsList) grow(*child, more);
        else if (child->name != "Top_Panel" && child->position().y > middle) child->setPosition(child->position() + engine::Vec2(0, more));
    }
}
