#include "screens/worldMap/objects/mapObjectLayer.h"

#include "base/lists.h"
#include "engine/action/action.h"
#include "engine/render/render.h"
#include "engine/text/text.h"
#include "engine/texture/body.h"
#include "screens/worldMap/mapProjection.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapTables.h"

using engine::Rect;
using engine::Vec2;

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

/// The dome of its shield as boxes one above the other; none: it has no shield.
static std::vector<Rect> shieldOf(const mapObjectView& view) {
    constexpr int count = 8;
    constexpr float widestAt = 0.3f;  // of its height
    const engine::Node* shield = view.shield();
    const Rect box = shield ? shield->box() : Rect{};
    std::vector<Rect> bands;
    for (int i = 0; shield && i < count; ++i) {
        const float up = (i + 0.5f) / count, off = (up - widestAt) / (up < widestAt ? widestAt : 1 - widestAt);
        const float width = box.w * std::sqrt(1 - off * off);
        bands.push_back({box.x + (box.w - width) / 2, box.y + box.h * float(i) / count, width, box.h / count});
    }
    return bands;
}

/// A slain beast defends itself until the blow that MarchLayer shows, and then sinks to the ground.
static void fall(mapObjectView& beast) {
    constexpr float turn = 0.1f, degrees = 4, seconds = 0.4f;
    beast.signs.remove();
    beast.node().run(
        engine::sequence({engine::repeat(3, engine::sequence({engine::rotateTo(turn, degrees), engine::rotateTo(turn, -degrees)})),
                          engine::rotateTo(turn, 0),
                          engine::together({engine::scaleTo(seconds, {1.1f, 0.3f}).ease(engine::Ease::QuadIn), engine::fadeTo(seconds, 0)}),
                          engine::removeSelf()}));
}

void MapObjectLayer::show(std::span<const MapObject> objects) {
    std::erase_if(shown_, [&](const auto& entry) {
        const auto& [id, shown] = entry;
        if (std::ranges::find(objects, id, &MapObject::id) != objects.end()) return false;
        if (monsterOf(shown.object) && !mapCtrl().getObject(id)) return fall(*shown.view), true;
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
}

engine::Ref<mapObjectView> MapObjectLayer::place(const MapObject& object) {
    const auto spare = spare_.find(object.type);
    const engine::Ref<mapObjectView> view = spare == spare_.end() ? MapKind::viewFor(object.type) : spare_.extract(spare).mapped();
    const Vec2 middle = mapProjection::middleOf(object.getTilePoint(), object.size);
    view->node().setPosition(middle);
    pictures_.add(view, mapProjection::depthOf(middle));
    view->signs.stopActions();
    view->signs.setOpacity(0);  // until they have their place
    signs_.add(view->signs.detach(), -1);
    return view;
}

void MapObjectLayer::showAgain() {
    for (const auto& [id, shown] : shown_) shown.view->show(shown.object);
}

/// They are pushed a little way, or fade out and appear at their new place; those that come into sight are there at once.
void MapObjectLayer::Shown::putSigns(std::optional<SignPlace> at) {
    constexpr float seconds = 0.12f, littleWay = 24;
    constexpr int moving = 1;
    const std::optional<SignPlace> had = std::exchange(signsAt, at);
    const bool appears = std::exchange(isNew, false);
    if (!appears && had.has_value() == at.has_value() && (!at || had->fromFoot == at->fromFoot)) return;
    engine::Node& signs = view->signs;
    signs.stop(moving);
    const float fadeOut = signs.opacity() ? seconds : 0;
    if (!at) {
        signs.run(engine::fadeTo(fadeOut, 0), moving);
        return;
    }
    const Vec2 place = view->node().position() + at->fromFoot;
    const engine::Action show = engine::fadeTo(appears ? 0 : seconds, 255);
    if (signs.opacity() && glm::distance(place, signs.position()) < littleWay)
        signs.run(engine::together({engine::moveTo(seconds, place), show}), moving);
    else signs.run(engine::sequence({engine::fadeTo(fadeOut, 0), engine::place(place), show}), moving);
}

/// Names come before levels; the player's own chooses first, then his allies' and those nearest to the middle.
void MapObjectLayer::arrangeSigns(const Rect& view, std::span<const MapCover> covers, bool isMoving) {
    using Side = kingdomMapCtrl::Side;
    constexpr float holdsOn = 100;  // points that one that is shown counts nearer: two don't drive out each other by turns
    struct Turn {
        std::tuple<bool, int, float> rank;
        Shown* shown;
        SignGround::Figure* figure;
        Sign signs;
        std::optional<SignPlace> at{};
    };
    std::vector<Turn> turns;
    std::deque<std::vector<Rect>> tents;  // which no sign hides either
    SignGround ground(view, covers, isMoving);
    awaitsBodies_ = false;
    for (auto& [id, shown] : shown_) {
        const std::vector<Rect>* body = engine::frameBody(shown.view->figure().frame());
        awaitsBodies_ = awaitsBodies_ || !body;
        if (awaitsBodies_) continue;  // the others are measured meanwhile
        const bool isSmall = shown.object.size == 1;
        const Vec2 foot = shown.view->node().position();
        const float away = glm::distance(foot, Vec2(view.x + view.w / 2, view.y + view.h / 2)) - (shown.signsAt ? holdsOn : 0);
        const Side side = mapCtrl().getSideOf(shown.object);
        const int strangeness = side == Side::Own ? 0 : side == Side::Allied ? 1 : 2;
        turns.push_back({{isSmall, strangeness, away},
                         &shown,
                         &ground.add({foot, *body, isSmall, shieldOf(*shown.view), shown.noRoomAt}),
                         Sign(shown.view->signs)});
        if (const engine::Node* tent = shown.view->tent()) ground.add({foot, tents.emplace_back(1, tent->box()), true});
    }
    if (awaitsBodies_) return;
    std::ranges::sort(turns, {}, &Turn::rank);
    for (Turn& turn : turns) turn.at = ground.place(turn.signs, *turn.figure, turn.shown->signsAt);
    for (Turn& turn : turns) {
        if (!turn.at) turn.at = ground.place(turn.signs, *turn.figure, {});  // beside a neighbour that has its own there is more room
        turn.shown->noRoomAt = turn.figure->noRoomAt;
        turn.shown->putSigns(turn.at);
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

mapObjectView* MapObjectLayer::viewOf(int64_t id) const { return valueIn(shown_, id).view.get(); }
