#include "app/game/guide/quietPlace.h"

#include "engine/input/touch.h"
#include "engine/widget/widgets.h"

using engine::Node;
using engine::Rect;
using engine::Vec2;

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
        const Vec2 a = node.toWorld({own.x, own.y}), b = node.toWorld({own.x + own.w, own.y + own.h}), low = glm::min(a, b);
        found.push_back({{low.x, low.y, std::abs(b.x - a.x), std::abs(b.y - a.y)}, hasWords ? ofWords : 1});
    }
    for (const auto& child : node.children()) collectContent(*child, found);
}

float sharedArea(const Rect& a, const Rect& b) {
    const float w = std::min(a.x + a.w, b.x + b.w) - std::max(a.x, b.x), h = std::min(a.y + a.h, b.y + b.h) - std::max(a.y, b.y);
    return w > 0 && h > 0 ? w * h : 0;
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
            if (sharedArea(part, target) > 0) hidden = never;
            for (const Content& each : content) hidden += each.weight * sharedArea(part, each.area);
        }
        if (hidden < least) least = hidden, best = y;
    }
    return best;
}
