// What scripts can name on the world map.
#include <cstdio>

#include "app/play/areas.h"
#include "app/play/command.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/targets.h"
#include "app/play/thumb.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/objects/mapKind.h"
#include "screens/worldMap/worldMapView.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapTables.h"
#include "ui/navigation.h"

namespace play {
namespace {
/// "X,Y", or a kind of mapObjects.csv: the nearest of them to the player's city that he can go for.
std::optional<Tile> tileCalled(std::string_view what) {
    if (Tile tile; std::sscanf(std::string(what).c_str(), "%d,%d", &tile.x, &tile.y) == 2) return tile;
    const MapObjectKind* kind = findMapObjectKind(what);
    const auto& map = VeskDGetCtrl<kingdomMapCtrl>();
    const auto nearest = map.getClosestObject([&](const MapObject& object) {
        if (object.type == gMapObjTypeDef::mapObjTypeNpc && object.level > map.getMaxCanKillLevel()) return false;
        return &kindOf(object) == kind && map.getSideOf(object) != kingdomMapCtrl::Side::Own;
    });
    return nearest ? std::optional(nearest->getTilePoint()) : std::nullopt;
}

/// Where a finger finds it, beside what stands or marches before it and over its empty parts.
std::optional<engine::Vec2> pointOn(const worldMapView& map, int64_t objectId, engine::Rect figure) {
    constexpr float aside[] = {0, -0.2f, 0.2f, -0.4f, 0.4f};
    for (const float y : aside)
        for (const float x : aside) {
            const engine::Vec2 share = Thumb::share() + engine::Vec2(x, y);
            const engine::Vec2 at(figure.x + share.x * figure.w, figure.y + share.y * figure.h);
            const MapObject* seen = map.objectAt(at);
            if (seen && seen->id == objectId && swallowerAt(at) == &map.viewScrollView->content()) return at;
        }
    return {};
}

/// Where a finger finds its ground, beside the figures that hide some of it.
engine::Vec2 groundOf(const worldMapView& map, Tile tile) {
    constexpr float aside[] = {0, -0.15f, 0.15f, -0.3f, 0.3f, -0.45f, 0.45f, -0.6f, 0.6f};
    const auto pointAt = [&](engine::Vec2 share) {
        return map.viewScrollView->onScreen(mapProjection::pointOf(engine::Vec2(tile.x, tile.y) + share));
    };
    for (const float y : aside)
        for (const float x : aside) {
            const engine::Vec2 share = glm::clamp(Thumb::share() + engine::Vec2(x, y), 0.1f, 0.9f);
            if (map.touchedTile(pointAt(share)) == tile) return pointAt(share);
        }
    return pointAt(engine::Vec2(0.5f));
}

std::vector<Target> findTile(const TargetKind::Search& search) {
    const worldMapView* map = worldMapView::shown();
    const auto tile = map ? tileCalled(search.what) : std::nullopt;
    if (!tile) return {};
    Target target{&map->viewScrollView->content(), groundOf(*map, *tile)};
    if (const auto object = VeskDGetCtrl<kingdomMapCtrl>().getObjectAt(map->mapId(), *tile))
        if (const mapObjectView* view = map->viewOf(object->id)) {
            target.at = pointOn(*map, object->id, boxOf(view->figure())).value_or(*target.at);
            target.near = {&view->signs, &view->node()};
        }
    return {target};
}

void bringIntoView(std::string_view what) {
    worldMapView* map = worldMapView::shown();
    if (const auto tile = map ? tileCalled(what) : std::nullopt) map->gotoTilePointNew({.toTilePos = *tile});
}

const TargetKind mapTile("tile", findTile, {.bringIntoView = bringIntoView});

const Command lookingAtTile("lookAtTile", "X,Y or KIND [ZOOM]", [](Words& words) {
    worldMapView* map = worldMapView::shown();
    const auto tile = tileCalled(words.word());
    if (!map || !tile) return misused();
    const auto zoom = words.number();
    map->gotoTilePointNew({.toTilePos = *tile, .toScale = zoom ? std::optional(float(*zoom)) : std::nullopt});
    step();
    return Answer();
});

/// As an alliance's list of buildings does.
const Command layingOnMap("layOnMap", "BUILDING X,Y", [](Words& words) {
    const MapObjectKind* kind = findMapObjectKind(words.word());
    const auto tile = tileCalled(words.word());
    using namespace worldMapLayInstanceTypeDef;
    const bool isResource = kind && kind->type == gMapObjTypeDef::mapObjTypeSuperResource;
    if (!kind || (!isResource && kind->type != gMapObjTypeDef::mapObjTypeAllianceBuild) || !tile) return misused();
    const int64_t bid = firstAllianceResourceBid + kind->subType - 1;
    MapTarget place{.tilePoint = tile, .layInstance = layInstanceAllianceManor, .layInstanceData = {.buildClassID = kind->subType}};
    if (isResource)
        place.layInstance = layInstanceAllianceResource, place.layInstanceData = {.allianceResourceBid = bid, .allianceResourceIiD = bid};
    VeskDGotoWorldMapPoint(place);
    step();
    return Answer();
});

const Command tiltingMap("tiltMap", "", [](Words&) {
    gEnableWorldMap3D = !gEnableWorldMap3D;
    VeskDSendMessage(MESSAGE_WORLD_MAP_TOGGLE_3D{});
    step();
    return Answer();
});
}  // namespace
}  // namespace play
