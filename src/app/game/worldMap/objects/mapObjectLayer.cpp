#include "app/game/worldMap/objects/mapObjectLayer.h"

#include "app/game/worldMap/mapProjection.h"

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
}

mapObjectView* MapObjectLayer::viewOf(int64_t id) const {
    const auto shown = shown_.find(id);
    return shown == shown_.end() ? nullptr : shown->second.view.get();
}
