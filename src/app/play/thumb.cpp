#include "app/play/thumb.h"

#include <random>

#include "app/play/areas.h"
#include "app/play/sight.h"
#include "app/play/taps.h"
#include "engine/input/touch.h"
#include "engine/render/render.h"
#include "engine/scene/overlaps.h"
#include "engine/text/text.h"
#include "screens/city/buildings/cityBuildFunction.h"

using engine::Node, engine::Rect, engine::Vec2;

namespace play {
namespace {
constexpr Vec2 exact{0.5f, 0.5f};
std::optional<std::mt19937> chance;
Vec2 missed = exact;

/// A node without a size is what stands in it.
void collectSeen(const Node& node, bool onlyWords, std::vector<Rect>& seen) {
    if (!node.visible() || engine::overlaps(node)) return;
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    const Rect area = text ? boxOnScreen(node, text->letters()) : boxOf(node), shown = commonPart(inWindows(node, area), wholeScreen());
    if (areaOf(shown) > 0 && (text || !onlyWords)) seen.push_back(shown);
    for (const engine::Ref<Node>& child : node.children()) collectSeen(*child, onlyWords || areaOf(area) > 0, seen);
}

/// A button or a link that stands on what is meant does something else.
bool isForOther(const Node& node, Vec2 at, Vec2 middle) {
    if (!node.visible()) return false;
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    if (text && text->hit(at).has_value() != text->hit(middle).has_value()) return true;
    if (engine::touchMode(node) != engine::Touch::Off && node.contains(at) && !node.contains(middle)) return true;
    return std::ranges::any_of(node.children(), [&](const engine::Ref<Node>& child) { return isForOther(*child, at, middle); });
}

/// Likewise beside it in the tree, as a portrait on a row.
bool isOnOther(const Node& node, Vec2 at) {
    const Node* hearer = hearerAt(at);
    return hearer && !isWithin(*hearer, node) && !isWithin(node, *hearer) && isDrawnAfter(*hearer, node) &&
           liesIn(boxOf(*hearer), boxOf(node));
}

/// A picture is tapped where something is drawn, and a site of the city or the small map on its ground, which is a diamond.
bool isDrawnAt(Node& node, Vec2 at) {
    if (node.name.starts_with("site_") || node.name == "Image_map") return cityBuildFunction::isTouchPointInBuildTile(at, node);
    return !dynamic_cast<engine::Sprite*>(&node) || engine::alphaAt(node, at) > 0;
}
}  // namespace

void setThumb(uint32_t seed) {
    chance.reset();
    if (seed) chance.emplace(seed);
}

Thumb::Thumb() {
    constexpr int farthest = 30;  // percent
    const auto miss = [] { return float(std::uniform_int_distribution(-farthest, farthest)(*chance)) / 100; };
    if (chance) missed.x = exact.x + miss(), missed.y = exact.y + miss();
}
Thumb::~Thumb() { missed = exact; }

Vec2 Thumb::share() { return missed; }

Vec2 Thumb::on(Node& node, Vec2 middle) {
    if (missed == exact || !isInView(node, middle)) return middle;
    std::vector<Rect> seen;
    collectSeen(node, false, seen);
    if (seen.empty()) return middle;
    Vec2 low(seen[0].x, seen[0].y), high = low;
    for (const Rect& each : seen) low = glm::min(low, {each.x, each.y}), high = glm::max(high, {each.x + each.w, each.y + each.h});
    for (float part = 1; part > 0; part -= 0.25f) {  // nearer, where there is nothing or something else
        const Vec2 at = (low + high) / 2.f + part * (missed - exact) * (high - low);
        const bool isSeen = std::ranges::any_of(seen, [&](Rect each) { return each.contains(at); });
        if (isSeen && isDrawnAt(node, at) && isInView(node, at) && !isForOther(node, at, middle) && !isOnOther(node, at)) return at;
    }
    return middle;
}
}  // namespace play
