#include "screens/guide/quietPlace.h"

#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/geometry.h"

using engine::Node;
using engine::Rect;

namespace {
struct Content {
    Rect area;
    float weight;
};
/// Where a panel shows words, and pictures and buttons to tap, on the screen. Words are missed most, and cells of a list may be empty.
void collectContent(const Node& node, std::vector<Content>& found) {
    constexpr float widest = 320;  // not a list, or a row of it
    constexpr float ofWords = 10;
    if (!node.visible()) return;
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    const bool hasWords = text && !text->text().empty();
    if (hasWords || (engine::touchMode(node) != engine::Touch::Off && node.size().w < widest)) {
        const Rect own = hasWords ? text->letters() : Rect{0, 0, node.size().w, node.size().h};
        found.push_back({boxOnScreen(node, own), hasWords ? ofWords : 1});
    }
    for (const auto& child : node.children()) collectContent(*child, found);
}
}  // namespace

float quietHeight(const Node& panel, const Rect& target, float figureX) {
    constexpr float card = 116, figure = 210, figureWidth = 120, step = 10, never = 1e9f;
    std::vector<Content> content;
    collectContent(panel, content);
    float best = 0, least = never;
    for (float y = 0; y + figure <= engine::screenSize().h; y += step) {
        float hidden = 0;
        for (const Rect& part : {Rect{0, y, engine::screenSize().w, card}, Rect{figureX, y, figureWidth, figure}}) {
            if (areaOf(commonPart(part, target)) > 0) hidden = never;
            for (const Content& each : content) hidden += each.weight * areaOf(commonPart(part, each.area));
        }
        if (hidden < least) least = hidden, best = y;
    }
    return best;
}
