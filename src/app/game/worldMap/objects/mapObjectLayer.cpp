#include "app/game/worldMap/objects/mapObjectLayer.h"

#include "app/game/worldMap/mapProjection.h"
#include "engine/action/action.h"
#include "engine/render/render.h"
#include "engine/text/text.h"
#include "state/worldmap/kingdomMapCtrl.h"

using engine::Rect;
using engine::Vec2;

static Rect moved(const Rect& box, Vec2 by) { return {box.x + by.x, box.y + by.y, box.w, box.h}; }

/// Around the plates and badges that are seen of a sign; its nodes without a size only hold others.
static std::optional<Rect> seenBoxOf(const engine::Node& node, Vec2 origin) {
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
static bool isOnSign(const engine::Node& sign, Vec2 onScreen) {
    if (!sign.visible() || !sign.opacity()) return false;
    const auto* text = dynamic_cast<const engine::Text*>(&sign);
    const auto at = text ? text->toLocal(onScreen) : Vec2(0);
    if (text ? text->letters().contains(at) : sign.contains(onScreen)) return true;
    return std::ranges::any_of(sign.children(), [=](const auto& child) { return isOnSign(*child, onScreen); });
}

static bool isPaintedAt(engine::Node& node, Vec2 onScreen, float alpha) {
    return node.contains(onScreen) && engine::alphaAt(node, onScreen) > alpha;
}
static bool isOnFigure(engine::Node& figure, Vec2 onScreen) {
    constexpr float shadow = 0.5f;
    return isPaintedAt(figure, onScreen, shadow);
}
static bool isBesideFigure(engine::Node& figure, Vec2 onScreen) {
    constexpr float missed = 12, across = 8;
    constexpr Vec2 around[] = {{0, -missed},       {0, missed},       {-missed, 0},      {missed, 0},
                               {-across, -across}, {across, -across}, {-across, across}, {across, across}};
    return std::ranges::any_of(around, [&](Vec2 by) { return isOnFigure(figure, onScreen + by); });
}
static bool isUnderShield(engine::Node* shield, Vec2 onScreen) {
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
    const Vec2 middle = mapProjection::middleOf(object.getTilePoint(), object.size);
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

static float sharedArea(const Rect& a, const Rect& b) {
    const float width = std::min(a.x + a.w, b.x + b.w) - std::max(a.x, b.x);
    const float height = std::min(a.y + a.h, b.y + b.h) - std::max(a.y, b.y);
    return std::max(0.f, width) * std::max(0.f, height);
}

/// From where a layout has a sign, the nearest first.
static std::vector<Vec2> waysOfSigns() {
    std::vector<Vec2> ways;
    for (float x = -240; x <= 240; x += 8)
        for (float y = -70; y <= 119; y += 7) ways.emplace_back(x, y);
    std::ranges::stable_sort(ways, {}, [](Vec2 way) { return glm::length(way); });
    return ways;
}

/// What signs keep clear of.
struct MapObjectLayer::Ground {
    struct Figure {
        Vec2 foot;
        int type;
    };
    std::vector<Figure> figures;
    std::vector<Rect> taken;   // by walls and towers, and by the signs that stand already
    std::vector<Rect> things;  // small ones, which a sign rather leaves free

    void add(const MapObject& object, const mapObjectView& view);
    bool isFree(const Rect& sign) const {
        constexpr float rim = 3;  // of stars and flags, in which hardly anything is painted
        const Rect painted = mapProjection::grown(sign, -rim);
        return std::ranges::none_of(taken, [&](const Rect& box) { return sharedArea(painted, box) > 0; });
    }
    bool isNearest(const Rect& sign, const Figure& to) const;
    std::optional<Vec2> wayOf(const Rect& sign, const Figure& figure, float reach) const;
};

void MapObjectLayer::Ground::add(const MapObject& object, const mapObjectView& view) {
    // Shares of a figure's box, which else is mostly empty: the corner of its walls, their sides, towers, dome and spire.
    constexpr Rect parts[] = {{0.37f, 0.05f, 0.26f, 0.07f},
                              {0.24f, 0.12f, 0.52f, 0.07f},
                              {0.1f, 0.19f, 0.8f, 0.26f},
                              {0.22f, 0.45f, 0.56f, 0.2f},
                              {0.47f, 0.65f, 0.06f, 0.13f}};
    const Rect box = moved(view.figure().box(), view.node().position());
    for (const Rect& part : parts)
        (object.size > 1 ? taken : things).push_back({box.x + part.x * box.w, box.y + part.y * box.h, part.w * box.w, part.h * box.h});
    figures.push_back({view.node().position(), object.type});
}

/// Else it would read as that of another.
bool MapObjectLayer::Ground::isNearest(const Rect& sign, const Figure& to) const {
    const auto distance = [middle = Vec2(sign.x + sign.w / 2, sign.y + sign.h / 2)](const Figure& figure) {
        return glm::length((middle - figure.foot) * Vec2(1, mapProjection::tileWidth / mapProjection::tileHeight));
    };
    const float own = distance(to);
    return std::ranges::none_of(figures, [&](const Figure& other) { return other.type == to.type && distance(other) < own; });
}

/// As short as may be. The weight of a small thing is the way that it takes to clear the whole sign of it.
std::optional<Vec2> MapObjectLayer::Ground::wayOf(const Rect& sign, const Figure& figure, float reach) const {
    static const std::vector<Vec2> ways = waysOfSigns();
    constexpr float overThing = 100;
    std::optional<Vec2> best;
    float least = std::numeric_limits<float>::infinity();
    for (const Vec2 way : ways) {
        float cost = glm::length(way);
        if (cost >= std::min(least, reach)) break;
        const Rect there = moved(sign, way);
        for (const Rect& thing : things) cost += overThing * sharedArea(there, thing) / (sign.w * sign.h);
        if (cost < least && isFree(there) && isNearest(there, figure)) least = cost, best = way;
    }
    return best;
}

/// None lies on a castle or on another sign. Where there isn't room for all, the player's own comes first, then those that stand already,
/// so that none jumps while the map moves, then his neighbours'.
void MapObjectLayer::arrangeSigns() {
    Ground ground;
    std::vector<Shown*> inTurn;
    for (auto& [id, shown] : shown_) {
        ground.add(shown.object, *shown.view);
        inTurn.push_back(&shown);
    }
    const MapObject home = mapCtrl().getOwnCity();
    const Vec2 middle = mapProjection::middleOf(home.getTilePoint(), home.size);
    std::ranges::sort(inTurn, {}, [&](const Shown* shown) {
        return std::tuple(shown->object.id != home.id, !shown->wayOfSigns, shown->object.size == 1,
                          glm::distance(shown->view->node().position(), middle));
    });
    for (Shown* shown : inTurn) {
        engine::Node& signs = shown->view->signs;
        const Vec2 foot = shown->view->node().position();
        signs.setVisible(true);
        signs.setPosition(foot);
        const std::optional<Rect> sign = seenBoxOf(signs, {0, 0});
        if (!sign) continue;
        std::optional<Vec2>& way = shown->wayOfSigns;
        if (!way || !ground.isFree(moved(*sign, *way)))
            way = ground.wayOf(*sign, {foot, shown->object.type}, 0.8f * shown->view->figure().size().w);
        signs.setVisible(way.has_value());
        if (!way) continue;
        signs.setPosition(foot + *way);
        ground.taken.push_back(moved(*sign, *way));
    }
}

void MapObjectLayer::fadeSignsUnder(std::span<const Rect> covers) {
    constexpr float goneFrom = 0.12f, backFrom = 0.08f;  // of its area: none hovers between both while a finger trembles
    constexpr float margin = 6, seconds = 0.15f;
    constexpr int fading = 1;
    for (auto& [id, shown] : shown_) {
        engine::Node& signs = shown.view->signs;
        const std::optional<Rect> sign = seenBoxOf(signs, {0, 0});
        if (!sign) continue;
        const Rect words = mapProjection::grown(*sign, -margin);
        float covered = 0;
        for (const Rect& cover : covers) covered += sharedArea(words, cover) / (words.w * words.h);
        const bool isSeen = covered < (shown.isSignSeen.value_or(true) ? goneFrom : backFrom);
        if (shown.isSignSeen == isSeen) continue;
        signs.stop(fading);
        if (shown.isSignSeen) signs.run(engine::fadeTo(seconds, isSeen ? 255 : 0), fading);
        else signs.setOpacity(isSeen ? 255 : 0);
        shown.isSignSeen = isSeen;
    }
}

const MapObject* MapObjectLayer::objectAt(Vec2 onScreen, float depth) const {
    const Shown *sign = nullptr, *figure = nullptr;
    const auto isNearer = [](const Shown& shown, const Shown* than) { return !than || shown.view->node().z() > than->view->node().z(); };
    for (const auto& [id, shown] : shown_) {
        if (isNearer(shown, sign) && isOnSign(shown.view->signs, onScreen)) sign = &shown;
        if (shown.view->node().z() > depth && isNearer(shown, figure) && isOnFigure(shown.view->figure(), onScreen)) figure = &shown;
    }
    return sign ? &sign->object : figure ? &figure->object : nullptr;
}

const MapObject* MapObjectLayer::objectMeantAt(Vec2 onScreen, Vec2 middleOfTile) const {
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
