/*
 * Adapts a node tree laid out for the height `before` to the present screen, going down only into
 * children that filled the old screen.
 */
#include "app/common/refit.h"

#include "app/common/nodes.h"

using namespace engine;

void refitToScreen(Node& node, float before) {
    const Size screen = screenSize(), old{screen.w, before};
    const float more = screen.h - before;
    if (!node.find("ccsView", true)) VeskDDeviceFitOffset(node, before);
    // Walks a copy of Refs, so changes to the child list cannot upset the loop.
    for (const Ref<Node>& child : std::vector(node.children())) {
        const Rect box = child->box();
        const bool fills = child->size() == old, isLayout = child->name == "ccsView" || !node.parent();
        if (fills) child->setSize(screen);
        if (fills && std::abs(box.y) < 1) child->setPosition(child->position() + Vec2(0, more * child->anchor().y));
        else if (!fills && isLayout && std::abs(box.y + box.h / 2 - before / 2) < 1) child->setPosition(child->position() + Vec2(0, more / 2));
        if (fills) refitToScreen(*child, before);
    }
}
