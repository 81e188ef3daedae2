#include "app/common/nodes/refit.h"

#include "app/common/nodes/nodes.h"
#include "app/common/text/textRules.h"
#include "engine/list/scrollView.h"

using namespace engine;

static bool says(const Node& node, std::string_view word) { return std::ranges::count(VeskDStringSplit(node.name, "_"), word) > 0; }

/// Lists further down that reach to the lower edge of the screen; their heads have moved up with them.
static void growLists(Node& node, float more) {
    for (const Ref<Node>& child : std::vector(node.children())) {
        auto* list = dynamic_cast<ScrollView*>(child.get());
        if (!list || !says(*list, "Size")) {
            growLists(*child, more);
            continue;
        }
        list->setSize({list->size().w, list->size().h + more});
        list->setPosition(list->position() - Vec2(0, more * (1 - list->anchor().y)));
    }
}

void refitToScreen(Node& node, float before) {
    const Size screen = screenSize(), old{screen.w, before};
    const float more = screen.h - before;
    const std::vector<Ref<Node>> children = node.children();
    struct Stood {
        Vec2 at;
        float low;
        bool filled;
    };
    std::vector<Stood> stood;
    for (const Ref<Node>& child : children)
        stood.push_back({child->position(), child->box().y, child->size() == old && std::abs(child->box().y) < 1});
    if (!node.find("ccsView", true)) VeskDDeviceFitOffset(node, before);
    for (size_t i = 0; i < children.size(); ++i) {
        Node& child = *children[i];
        const bool isPicture = dynamic_cast<Sprite*>(&child), isRaised = says(child, "Top");
        const float low = child.box().y;
        if (stood[i].filled && (isPicture || !isRaised)) {
            child.setSize(screen);
            child.setPosition(stood[i].at + Vec2(0, more * child.anchor().y));
            refitToScreen(child, before);
        } else if (child.name == "ccsView") {  // a pop-up's, in the middle
            child.setPosition(child.position() + Vec2(0, more / 2));
        } else if (isPicture && isRaised && stood[i].low <= 0 && low > 0) {  // a background still has to reach the lower edge
            child.setPosition(child.position() - Vec2(0, low));
        } else if (isRaised) {
            growLists(child, more);
        }
    }
}
