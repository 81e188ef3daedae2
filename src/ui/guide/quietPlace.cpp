#include "ui/guide/quietPlace.h"

#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/geometry.h"

using engine::Node;
using engine::Rect;

void collectShown(const Node& node, std::vector<Shown>& found) {
    constexpr float widest = 320;  // not a list, or a row of it
    if (!node.visible() || engine::overlaps(node)) return;
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    const bool hasWords = text && !text->text().empty();
    const bool isToTap = engine::touchMode(node) != engine::Touch::Off, isPicture = dynamic_cast<const engine::Image*>(&node);
    if (hasWords || ((isToTap || isPicture) && node.size().w < widest)) {
        const Rect own = hasWords ? text->letters() : Rect{0, 0, node.size().w, node.size().h};
        found.push_back({boxOnScreen(node, own), hasWords ? Shown::Words : isToTap ? Shown::ToTap : Shown::Picture});
    }
    for (const auto& child : node.children()) collectShown(*child, found);
}

float quietHeight(const Node& panel, const Rect& target, float figureX) {
    constexpr float card = 116, figure = 210, figureWidth = 120, step = 10, never = 1e9f;
    constexpr float weights[] = {10, 1, 0};  // words are missed most, and cells of a list may be empty
    std::vector<Shown> shown;
    collectShown(panel, shown);
    float best = 0, least = never;
    for (float y = 0; y + figure <= engine::screenSize().h; y += step) {
        float hidden = 0;
        for (const Rect& part : {Rect{0, y, engine::screenSize().w, card}, Rect{figureX, y, figureWidth, figure}}) {
            if (areaOf(commonPart(part, target)) > 0) hidden = never;
            for (const Shown& each : shown) hidden += weights[each.kind] * areaOf(commonPart(part, each.area));
        }
        if (hidden < least) least = hidden, best = y;
    }
    return best;
}
