/*
 * Stretches a panel to the height its list needs: whatever holds the list grows upward, what
 * stands above it moves up, and the statue is then scaled to the room that is left.
 */
#include "screens/city/construction/fitToRows.h"

#include "engine/list/scrollView.h"

using engine::Node;

// The lower edge stays where it is: with an anchor of 0.5, 100 more raise the position by 50.
static void grow(Node& node, float more) {
    node.setSize({node.size().w, node.size().h + more});
    node.setPosition(node.position() + engine::Vec2(0, more * node.anchor().y));
}

void fitStatue(Node& panel) {
    constexpr float underTop = 64, largest = 0.9f;
    Node* statue = panel.find("sprite_Statue", true);
    if (!statue || statue->size().h <= 0) return;
    const float room = engine::screenSize().h - underTop - statue->position().y;
    statue->setScale(std::min(largest, room / statue->size().h));
}

void fitToRows(engine::ScrollView& list, float height) {
    // Both are read before the loop, which changes the list itself.
    const float more = height - list.size().h, middle = list.position().y;
    for (const auto& child : std::vector(list.parent()->children())) {
        const bool holdsList =
            child.get() == &list || child->name == "Image_well" || child->name == "Text_info" || child->name == "Image_bbg";
        if (holdsList) grow(*child, more);
        else if (child->name != "Top_Panel" && child->position().y > middle) child->setPosition(child->position() + engine::Vec2(0, more));
    }
    // Comes last, since the loop may have moved the statue.
    fitStatue(*list.parent());
}
