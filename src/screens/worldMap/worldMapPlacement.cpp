#include "screens/worldMap/worldMapPlacement.h"

#include <fmt/format.h>

#include "base/constants/allianceTerritoryDef.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/render/render.h"
#include "engine/scene/part.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/worldMapView.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapTables.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"

using engine::Vec2;
using namespace mapProjection;

namespace {
constexpr engine::Colour allowed = engine::Colour::hex(0x3fd04c), forbidden = engine::Colour::hex(0xe8303c);

/// Without the name that it will have there.
engine::Ref<mapObjectView> finishedPictureOf(MapObject building) {
    building.status = gAllianceBuildingStatus::NONE;
    const engine::Ref<mapObjectView> view = MapKind::viewFor(building.type);
    view->show(building);
    view->signs.setVisible(false);
    return view;
}

std::string localName(int x, int y, int kind, std::string_view key) { return fmt::format("local_{}_{}_{}_{}", key, kind, x, y); }
}  // namespace

engine::Ref<worldMapPlacement> worldMapPlacement::of(worldMapView& map, int layInstance, const MapTarget::Lay& data) {
    if (map.mapId() != mapCtrl().getOwnCity().mapId) return nullptr;
    const int64_t aid = mapCtrl().getOwnAid();
    if (layInstance == worldMapLayInstanceTypeDef::layInstanceAllianceManor)
        return engine::create<worldMapPlacement>(map, newAllianceBuilding(aid, int(data.buildClassID)));
    if (layInstance == worldMapLayInstanceTypeDef::layInstanceAllianceResource)
        return engine::create<worldMapPlacement>(map, newAllianceResource(aid, data.allianceResourceBid, data.allianceResourceIiD));
    return nullptr;
}

worldMapPlacement::worldMapPlacement(worldMapView& map, MapObject building)
    : baseView("worldMapPlacement"), map_(map), building_(std::move(building)), tiles_(node().add(engine::create<engine::Shapes>(), -2)) {
    building_.mapId = map.mapId();
    mapObjectView& picture = node().add(finishedPictureOf(building_), -1);
    picture.node().setOpacity(190);
    const engine::Size footprint{float(building_.size) * tileWidth, float(building_.size) * tileHeight};
    child("Node_buttons").setPosition({0, -footprint.h / 2});
    child("Image_hint").setPosition({0, footprint.h});

    engine::Node& handle = child("Node_handle");
    handle.setSize(footprint);
    engine::onTouch(handle, [this](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began) grip_ = middleOf(building_.getTilePoint()) - map_.viewScrollView->pointUnder(touch.point);
        if (phase == engine::Phase::Moved) drag(touch);
        if (phase == engine::Phase::Ended) bringIntoSight();
        return true;
    });
    engine::observeTouch(handle, [&handle](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began) touch.capture(handle);  // the map under it stays
    });
    child<engine::Button>("Button_confirm").onClick([this] { confirm(); });
    child<engine::Button>("Button_cancel").onClick([this] {
        VeskDPlaySound();
        map_.endPlacement();
    });
}

Tile worldMapPlacement::beginNear(Tile tile) {
    building_.x = tile.x, building_.y = tile.y;
    moveTo(VeskDGetCtrl<allianceTerritoryAPI>().getNearestPlaceFor(building_).value_or(tile));
    return building_.getTilePoint();
}

void worldMapPlacement::drag(const engine::Touch& touch) {
    const Tile tile = tileAt(map_.viewScrollView->pointUnder(touch.point) + grip_);
    if (tile != building_.getTilePoint()) moveTo(tile);
}

void worldMapPlacement::moveTo(Tile tile) {
    const int last = map_.tiles().last.x - building_.size + 1;
    building_.x = std::clamp(tile.x, 0, last), building_.y = std::clamp(tile.y, 0, last);
    node().setPosition(middleOf(building_.getTilePoint(), building_.size));
    refresh();
}

void worldMapPlacement::bringIntoSight() { map_.viewScrollView->moveMiddleTo(node().position(), {}, 0.25f); }

void worldMapPlacement::refresh() {
    tiles_.clear();
    building_.area().forEach([&](Tile tile) {
        std::vector<Vec2> corners;
        for (const Vec2 corner : diamond(0.95f)) corners.push_back(corner + middleOf(tile) - node().position());
        tiles_.polygon(std::move(corners), mapCtrl().canBuildOn(building_, tile) ? allowed : forbidden, 170);
    });
    child<engine::Button>("Button_confirm").setBright(mapCtrl().canBuild(building_));
}

void worldMapPlacement::confirm() {
    VeskDPlaySound();
    if (!mapCtrl().canBuild(building_)) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(mapErrors::tileNotAllowed)));
    if (building_.type == gMapObjTypeDef::mapObjTypeAllianceBuild) {
        map_.endPlacement();
        VeskDOpenPanel("allianceBuildMainPopView", {{"buildClassID", building_.classId}, {"x", building_.x}, {"y", building_.y}});
        return;
    }
    const auto* kind = allianceBuildingltCtrl::findResource(building_.classId);
    const std::string question = i18n("map_text_placeAsk", {{"name", mapObjUtil::getBuildName(building_.type, building_.subType)},
                                                            {"count", kind ? kind->costBonus : 0}});
    VeskDShowMsgBox(question, i18n("map_btn_build"), i18n("common_text_185"), [mine = building_](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        mapCtrl().reqPlaceAllianceResource(mine.classId, mine.iid, mine.getTilePoint());
        if (worldMapView* map = worldMapView::shown()) map->endPlacement();
    }).onlyWhile([mine = building_] { return mapCtrl().canBuild(mine); }, msgNotice::getTipCode(mapErrors::tileNotAllowed));
}

engine::Node* mapObjUtil::createLocalAllianceBuild(int x, int y, int kind, int64_t leagueID, std::string_view key) {
    worldMapView* map = worldMapView::shown();
    if (!map) return nullptr;
    removeLocalAllianceBuild(x, y, kind, key);
    const MapObject building = newAllianceBuilding(leagueID, kind);
    const Vec2 middle = middleOf({x, y}, building.size);
    engine::Node& preview = map->layer(worldMapView::Layer::Objects).add(finishedPictureOf(building), depthOf(middle)).node();
    preview.name = localName(x, y, kind, key);
    preview.setPosition(middle);
    return &engine::part(preview, "Sprite_picture");
}

void mapObjUtil::removeLocalAllianceBuild(int x, int y, int kind, std::string_view key) {
    worldMapView* map = worldMapView::shown();
    if (engine::Node* preview = map ? map->layer(worldMapView::Layer::Objects).find(localName(x, y, kind, key), true) : nullptr)
        preview->remove();
}
