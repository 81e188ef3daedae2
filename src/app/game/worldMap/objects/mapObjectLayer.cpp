#include "app/game/worldMap/objects/mapObjectLayer.h"

#include "app/game/worldMap/mapProjection.h"
#include "engine/render/render.h"
#include "engine/text/text.h"

using engine::Rect;

static Rect moved(const Rect& box, engine::Vec2 by) { return {box.x + by.x, box.y + by.y, box.w, box.h}; }

/// Around the plates and badges that are seen of a sign; its nodes without a size only hold others.
static std::optional<Rect> seenBoxOf(const engine::Node& node, engine::Vec2 origin) {
    if (!node.visible() || dynamic_cast<const engine::Text*>(&node)) return {};
    if (node.size().w > 0) return moved(node.box(), origin);
    std::optional<Rect> all;
    for (const auto& child : node.children()) {
        const auto box = seenBoxOf(*child, origin + node.position());
        if (!box) continue;
        const Rect had = all.value_or(*box);
        const float left = std::min(had.x, box->x), low = std::min(had.y, box->y);
        all = {left, low, std::max(had.x + had.w, box->x + box->w) - left, std::max(had.y + had.h, box->y + box->h) - low};
    }
    return all;
}

/// On its plates and words, not on the room that a layout leaves for them.
static bool isOnSign(const engine::Node& sign, engine::Vec2 onScreen) {
    if (!sign.visible()) return false;
    const auto* text = dynamic_cast<const engine::Text*>(&sign);
    const auto at = text ? text->toLocal(onScreen) : engine::Vec2(0);
    if (text ? text->letters().contains(at) : sign.contains(onScreen)) return true;
    return std::ranges::any_of(sign.children(), [=](const auto& child) { return isOnSign(*child, onScreen); });
}

static bool isPaintedAt(engine::Node& node, engine::Vec2 onScreen, float alpha) {
    return node.contains(onScreen) && engine::alphaAt(node, onScreen) > alpha;
}
static bool isOnFigure(engine::Node& figure, engine::Vec2 onScreen) {
    constexpr float shadow = 0.5f;
    return isPaintedAt(figure, onScreen, shadow);
}
static bool isBesideFigure(engine::Node& figure, engine::Vec2 onScreen) {
    constexpr float missed = 12, across = 8;
    constexpr engine::Vec2 around[] = {{0, -missed},       {0, missed},       {-missed, 0},      {missed, 0},
                                       {-across, -across}, {across, -across}, {-across, across}, {across, across}};
    return std::ranges::any_of(around, [&](engine::Vec2 by) { return isOnFigure(figure, onScreen + by); });
}
static bool isUnderShield(engine::Node* shield, engine::Vec2 onScreen) {
    constexpr float glass = 0.02f;
    return shield && isPaintedAt(*shield, onScreen, glass);
}

void MapObjectLayer::show(std::span<const MapObject> objects) {
    std::erase_if(shown_, [&](const auto& entry) {
        const auto& [id, shown] = entry;
        if (std::ranges::find(objects, id, &MapObject::id) != objects.end()) return false;
        spare_.emplace(shown.object.type, shown.view);
        shown.view->node().remove();
        shown.view->signs.remove();
        return true;
    });
    for (const MapObject& object : objects) {
        Shown& shown = shown_[object.id];
        if (!shown.view) shown.view = place(object);
        if (std::exchange(shown.object, object) != object) shown.view->show(object);
    }
    arrangeSigns();
}

engine::Ref<mapObjectView> MapObjectLayer::place(const MapObject& object) {
    const auto spare = spare_.find(object.type);
    const engine::Ref<mapObjectView> view = spare == spare_.end() ? MapKind::viewFor(object.type) : spare_.extract(spare).mapped();
    const engine::Vec2 middle = mapProjection::middleOf(object.getTilePoint(), object.size);
    view->node().setPosition(middle);
    pictures_.add(view, mapProjection::depthOf(middle));
    view->signs.setPosition(middle);
    signs_.add(view->signs.detach(), -1);
    return view;
}

void MapObjectLayer::showAgain() {
    for (const auto& [id, shown] : shown_) shown.view->show(shown.object);
    arrangeSigns();
}

/// From a place at the foot of a figure, the nearest first. Farther away a sign would read as that of something else.
static std::vector<engine::Vec2> waysOfSigns() {
    std::vector<engine::Vec2> ways;
    for (float x = -72; x <= 72; x += 12)
        for (float y = -24; y <= 120; y += 12) ways.emplace_back(x, y);
    std::ranges::stable_sort(ways, {}, [](engine::Vec2 way) { return glm::length(way); });
    return ways;
}

static float sharedArea(const Rect& a, const Rect& b) {
    const float width = std::min(a.x + a.w, b.x + b.w) - std::max(a.x, b.x);
    const float height = std::min(a.y + a.h, b.y + b.h) - std::max(a.y, b.y);
    return std::max(0.f, width) * std::max(0.f, height);
}

/// As short as may be, and past what would be covered. The weight of a cover is the way that it takes to clear the whole sign of it.
static engine::Vec2 wayOfSign(const Rect& sign, const std::vector<std::pair<Rect, float>>& covers) {
    static const std::vector<engine::Vec2> ways = waysOfSigns();
    engine::Vec2 best(0);
    float least = std::numeric_limits<float>::infinity();
    for (const engine::Vec2 way : ways) {
        float cost = glm::length(way);
        if (cost >= least) break;
        for (const auto& [box, weight] : covers) cost += weight * sharedArea(moved(sign, way), box) / (sign.w * sign.h);
        if (cost < least) least = cost, best = way;
    }
    return best;
}

/// One over a nearer figure would read as that one's, and one below another can't be read: they move aside.
void MapObjectLayer::arrangeSigns() {
    constexpr Rect walls{0.14f, 0.1f, 0.72f, 0.25f}, towers{0.14f, 0, 0.72f, 0.7f},
        spire{0.38f, 0.7f, 0.24f, 0.3f};  // shares of a figure's box, which else is mostly empty
    constexpr float overFigure = 200, overSign = 800;
    std::vector<const Shown*> fromNearest;
    for (const auto& [id, shown] : shown_) fromNearest.push_back(&shown);
    std::ranges::sort(fromNearest, std::greater(), [](const Shown* shown) { return shown->view->node().z(); });
    std::vector<std::pair<Rect, float>> covers;
    for (const Shown* shown : fromNearest) {
        const engine::Node &node = shown->view->node(), &figure = shown->view->figure();
        engine::Node& signs = shown->view->signs;
        const Rect box = moved(figure.box(), node.position());
        for (const Rect& part : {walls, towers, spire})
            covers.emplace_back(Rect{box.x + part.x * box.w, box.y + part.y * box.h, part.w * box.w, part.h * box.h}, overFigure);
        signs.setPosition(node.position());
        if (const std::optional<Rect> sign = seenBoxOf(signs, {0, 0})) {
            const engine::Vec2 way = wayOfSign(*sign, covers);
            signs.setPosition(node.position() + way);
            covers.emplace_back(moved(*sign, way), overSign);
        }
    }
}

void MapObjectLayer::fadeSignsIn(const Rect& hidden) {
    constexpr float goneFrom = 0.4f, faintest = 0.3f;  // of its area; what is left of a fainter one looks like dirt
    for (const auto& [id, shown] : shown_) {
        engine::Node& signs = shown.view->signs;
        if (const std::optional<Rect> sign = seenBoxOf(signs, {0, 0})) {
            const float left = 1 - sharedArea(*sign, hidden) / (goneFrom * sign->w * sign->h);
            signs.setOpacity(left < faintest ? 0 : 255 * left);
        }
    }
}

const MapObject* MapObjectLayer::objectAt(engine::Vec2 onScreen, float depth) const {
    const Shown *sign = nullptr, *figure = nullptr;
    const auto isNearer = [](const Shown& shown, const Shown* than) { return !than || shown.view->node().z() > than->view->node().z(); };
    for (const auto& [id, shown] : shown_) {
        if (isNearer(shown, sign) && isOnSign(shown.view->signs, onScreen)) sign = &shown;
        if (shown.view->node().z() > depth && isNearer(shown, figure) && isOnFigure(shown.view->figure(), onScreen)) figure = &shown;
    }
    return sign ? &sign->object : figure ? &figure->object : nullptr;
}

const MapObject* MapObjectLayer::objectMeantAt(engine::Vec2 onScreen, engine::Vec2 middleOfTile) const {
    const Shown* meant = nullptr;
    for (const auto& [id, shown] : shown_) {
        const mapObjectView& view = *shown.view;
        if (meant && meant->view->node().z() > view.node().z()) continue;
        const bool isShielded = isUnderShield(view.shield(), onScreen) && isUnderShield(view.shield(), middleOfTile);
        if (isShielded || isBesideFigure(view.figure(), onScreen)) meant = &shown;
    }
    return meant ? &meant->object : nullptr;
}

mapObjectView* MapObjectLayer::viewOf(int64_t id) const {
    const auto shown = shown_.find(id);
    return shown == shown_.end() ? nullptr : shown->second.view.get();
}
