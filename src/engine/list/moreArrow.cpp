#include "engine/list/moreArrow.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "engine/text/text.h"

namespace engine {
namespace {
constexpr float wide = 26, high = 14, inside = 3;

/// In the list's space, whatever mirrors or scales the node.
Rect areaIn(const Node& list, const Node& node, Rect area) {
    const Vec2 a = list.toLocal(node.toWorld({area.x, area.y})), b = list.toLocal(node.toWorld({area.x + area.w, area.y + area.h}));
    const Vec2 low = glm::min(a, b);
    return {low.x, low.y, std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

bool overlap(Rect a, Rect b) { return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h; }

/// What one reads in that place: letters, and pictures as small as a tick.
void collectSigns(const Node& list, const Node& holder, Rect place, std::vector<Rect>& found) {
    constexpr float small = 50;
    for (const Ref<Node>& part : holder.children()) {
        if (!part->visible()) continue;
        const auto* text = dynamic_cast<const Text*>(part.get());
        const auto [w, h] = part->size();
        const bool isSign = text ? !text->text().empty() : w <= small && h <= small && dynamic_cast<const Sprite*>(part.get());
        const Rect area = isSign ? areaIn(list, *part, text ? text->letters() : Rect{0, 0, w, h}) : Rect{};
        if (isSign && overlap(area, place)) found.push_back(area);
        collectSigns(list, *part, place, found);
    }
}
}  // namespace

MoreArrow moreArrowAt(const ScrollView& list, ScrollView::Edge edge) {
    using enum ScrollView::Edge;
    const auto [w, h] = list.size();
    const bool upright = edge == Left || edge == Right;
    const float last = (upright ? h : w) - wide, middle = last / 2;
    const auto areaAt = [&, w = w, h = h](float from, float length) {
        if (upright) return Rect{edge == Left ? inside : w - high - inside, from, high, length};
        return Rect{from, edge == Bottom ? inside : h - high - inside, length, high};
    };
    std::vector<Rect> signs;
    collectSigns(list, list.parent() ? *list.parent() : static_cast<const Node&>(list), areaAt(0, last + wide), signs);

    std::vector<float> places{middle};
    for (const Rect& sign : signs) {
        const float from = upright ? sign.y : sign.x, to = from + (upright ? sign.h : sign.w);
        places.insert(places.end(), {from - wide, to});
    }
    std::ranges::stable_sort(places, {}, [&](float place) { return std::abs(place - middle); });
    for (const float place : places) {
        const Rect area = areaAt(place, wide);
        const bool isInside = 0 <= place && place <= last;
        if (isInside && std::ranges::none_of(signs, [&](const Rect& sign) { return overlap(sign, area); })) return {area, true};
    }
    return {areaAt(middle, wide), false};
}
}  // namespace engine
