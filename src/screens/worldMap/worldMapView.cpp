#include "screens/worldMap/worldMapView.h"

#include <glm/common.hpp>

#include "base/records/marchTip.h"
#include "base/records/scenes.h"
#include "base/records/wardrobe.h"
#include "base/text/coordinates.h"
#include "engine/texture/texture.h"
#include "screens/mainUI/mainUI.h"
#include "screens/worldMap/atlantisOverlays.h"
#include "screens/worldMap/ground/MapLayer.h"
#include "screens/worldMap/ground/mapScenery.h"
#include "screens/worldMap/ground/standingThings.h"
#include "screens/worldMap/ground/territoryLines.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/mapOverlay.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/mapSelection.h"
#include "screens/worldMap/objects/allianceKinds.h"
#include "screens/worldMap/objects/mapObjectLayer.h"
#include "screens/worldMap/worldMapComDebugInfo.h"
#include "screens/worldMap/worldMapFaceToDistance.h"
#include "screens/worldMap/worldMapPlacement.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/geometry.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(worldMapView)

using engine::Node;
using engine::Rect;
using engine::Vec2;
using namespace mapProjection;

namespace {
constexpr float overhang = 130;  // points by which a picture may reach beyond its tiles
constexpr float slack = 70;      // the view moves so far before the sight is filled anew
constexpr float glideSeconds = 0.45f;
constexpr double farthestGlide = 24;  // tiles
constexpr float tidySeconds = 5;      // the pictures of the city, and of what is far behind, give their room back
constexpr float sideButtonPitch = 104;

bool holds(const Rect& outer, const Rect& inner) {
    return outer.contains({inner.x, inner.y}) && outer.contains({inner.x + inner.w, inner.y + inner.h});
}
bool reachesInto(const Rect& box, const MapObject& object) {
    return grown(box, float(object.size - 1) * tileWidth / 2).contains(middleOf(object.getTilePoint(), object.size));
}
}  // namespace

/// What is made anew for each map.
struct worldMapView::Contents {
    MapObjectLayer objects;
    MapScenery scenery;
    TerritoryLines& territory;
};

worldMapView::worldMapView()
    : baseView("worldMapView"),
      viewScrollView(&node().add(engine::create<MapCamera>(), -1)),
      selection_(std::make_unique<MapSelection>(*this, child("Node_menu"), [this] { menuToggled(); })),
      coordinates_(child<engine::Text>("Text_coordinates")) {
    Node& world = viewScrollView->world();
    layers_ = {&world.add(engine::create<Node>()), things_ = &world.add(engine::create<StandingThings>()),
               &world.add(engine::create<Node>())};
    viewScrollView->onTapped([this](Vec2 point) { tapped(point); });
}

worldMapView::~worldMapView() = default;

worldMapView* worldMapView::shown() { return dynamic_cast<worldMapView*>(VeskDCurrentSceneShowView()); }

void worldMapView::onEnterOther() {
    VeskDDeviceFitOffset(node());
    showMap(worldMapDefine::currentMapKindomID ? worldMapDefine::currentMapKindomID : worldMapDefine::ownMapId());
    VeskdCreateTimer(id(), [this](float) { refresh(); });
    VeskDCreateTimerEx(
        id(), [](float) { engine::forgetPictures(); }, tidySeconds);
    VeskdCreateTimer(
        id(),
        [this](float) {
            followNode();
            if (!contents_->objects.awaitsBodies()) return;
            arrangeSigns();
            if (!contents_->objects.awaitsBodies() && selection_->isOpen()) selection_->bringIntoSight();  // now that its height is known
        },
        true);
}

void worldMapView::onExitOther() {
    if (Node* pointer = VeskDGetWorldMapFaceToDistanceNode()) pointer->setVisible(false);
}

template <class... Messages>
static void onAnyOf(baseView* listener, const engine::Fn<>& heard) {
    (VeskDAddMessage<Messages>(listener, [heard](auto&) { heard(); }), ...);
}

void worldMapView::onMessageListener() {
    VeskDAddMessage<MESSAGE_WORLD_MAP_GOTO_TILEPOINT>(this, [this](auto& message) { goTo(message); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_CITY_MOVED>(this, [this](auto&) { goTo({.kingdomID = worldMapDefine::ownMapId()}); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_REMOVE_SELECTSHOWPANEL>(this, [this](auto&) { selection_->clear(); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_TOGGLE_DEBUG>(this, [this](auto&) { getDebugInfo().toggleCoordinates(); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_TOGGLE_3D>(this, [this](auto&) { viewScrollView->followTilt(); });
    // A panel may hide the map or the interface, and the tip of a march has buttons where the pointer stands.
    onAnyOf<MESSAGE_PANELS_CHANGED, MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED>(this, [this] { pointHomeSoon(); });
    onAnyOf<MESSAGE_WORLD_MAP_OBJECTS_CHANGED, MESSAGE_WORLD_MAP_CASTLE_SHOW, MESSAGE_WORLD_MAP_CASTLE_OFFICEICON,
            MESSAGE_WORLD_MAP_CASTLE_PRISIONICON, MESSAGE_WORLD_MAP_CASTLE_WAR_LV_EFFECT, MESSAGE_ITEM_CASTLE_DRESS_CHANGE>(
        this, [this] { VeskDIntervalCallOnce(id(), "refresh", [this] { refresh(); }); });
}

// --- Which map, and where on it

/// At the player's city if it stands there, else in the middle.
void worldMapView::showMap(int64_t mapId) {
    for (const auto& [overlay, view] : std::exchange(overlays_, {}))
        if (view) view->node().remove();
    selection_->clear();
    endPlacement();
    tapTaker_ = {};
    viewScrollView->onViewChanged({});

    worldMapDefine::currentMapKindomID = mapId_ = mapId;
    tiles_ = MapTerrain(mapId).tiles();
    if (mapLayer) mapLayer->remove();
    mapLayer = &viewScrollView->world().add(engine::create<MapLayer>(mapId), -1);
    for (Node* layer : layers_) layer->removeChildren();
    contents_.reset(new Contents{MapObjectLayer(layer(Layer::Objects), layer(Layer::Signs)), MapScenery(layer(Layer::Objects), mapId),
                                 layer(Layer::Marks).add(engine::create<TerritoryLines>())});
    child<engine::Text>("Text_kingdom").setText(worldMapDefine::getMapName(mapId));

    const MapObject city = mapCtrl().getOwnCity();
    viewScrollView->setMap(tiles_);
    viewScrollView->moveMiddleTo(focusOf(city.mapId == mapId ? city.getTilePoint() : Tile{tiles_.last.x / 2, tiles_.last.y / 2}), 1);
    viewScrollView->onViewChanged([this] { viewChanged(); });
    sight_ = {};
    isNew_ = true;
    VeskDDelayCallOnce(id(), "seen", [this] { isNew_ = false; });
    viewChanged();
    refreshOverlays();
}

void worldMapView::goTo(const MESSAGE_WORLD_MAP_GOTO_TILEPOINT& message) {
    if (message.kingdomID && *message.kingdomID != mapId_) showMap(*message.kingdomID);
    Tile tile = message.tilePoint.value_or(ownCity());
    endPlacement();
    placement_ = worldMapPlacement::of(*this, message.layInstance, message.layInstanceData);
    if (placement_) tile = placement_->beginNear(tile);
    gotoTilePointNew({.toTilePos = tile,
                      .isSelected = message.isSelected && !placement_,
                      .needAction = !isNew_ && distanceBetween(tile, getDisplayCenterTilePoint()) <= farthestGlide});
    if (placement_) {
        layer(Layer::Signs).add(placement_);
        viewScrollView->moveMiddleTo(placement_->node().position());
    } else if (message.isShowHand) {
        pointAtMenu();
    }
}

/// What stands on the tile comes into the middle as a whole, as far as the tile stays there too.
Vec2 worldMapView::focusOf(Tile tile) const {
    constexpr float withinTile = 0.45f;
    const Vec2 place = Vec2(tile.x, tile.y) + 0.5f;
    const auto object = mapCtrl().getObjectAt(mapId_, tile);
    if (!object) return pointOf(place);
    return pointOf(glm::clamp(Vec2(object->x, object->y) + float(object->size) / 2, place - withinTile, place + withinTile));
}

void worldMapView::gotoTilePointNew(const GotoTile& to) {
    const Tile tile{std::clamp(to.toTilePos.x, 0, tiles_.last.x), std::clamp(to.toTilePos.y, 0, tiles_.last.y)};
    follow(nullptr);
    selection_->clear();
    VeskDSendMessage(MESSAGE_WORLD_MAP_ARMY_INFO_CLOSE{});
    viewScrollView->moveMiddleTo(focusOf(tile), to.toScale, to.needAction ? glideSeconds : 0);
    if (to.isSelected) selection_->select(tile);
}

Tile worldMapView::getDisplayCenterTilePoint() const { return tileAt(viewScrollView->middle()); }

void worldMapView::followNode() {
    const Node* followed = followed_.get();
    if (followed && followed->inScene() && !viewScrollView->isDragged()) viewScrollView->moveMiddleTo(followed->position());
    else follow(nullptr);
}

std::optional<MapObject> worldMapView::getClosestInstanceFromManager(int type, bool havePlayer, const engine::Value& param) const {
    return mapCtrl().getClosestObject([&](const MapObject& object) {
        return object.type == type && object.mapId == mapId_ && (object.holder != 0) == havePlayer &&
               object.subType == param.value("subType", object.subType) && object.level == param.value("level", object.level);
    });
}

// --- What is in sight

void worldMapView::viewChanged() {
    const Rect view = viewScrollView->view();
    mapLayer->setView(view);
    if (!holds(sight_, grown(view, overhang))) {
        sight_ = grown(view, overhang + slack);
        fillSight();
        VeskDSendMessage(MESSAGE_WORLD_MAP_SIGHT_CHANGED{});
    }
    if (viewScrollView->isDragged()) selection_->clear();
    selection_->followView();
    coordinates_.setText(coordinatesText(getDisplayCenterTilePoint()));
    pointHome();
    arrangeSigns();
}

static void addBox(const Node& node, const Rect& box, std::vector<MapCover>& covers, bool isSheer = false) {
    const Rect there = boxOnScreen(node, box);
    const auto holdsIt = [&](const MapCover& other) { return !other.isSheer && holds(other.box, there); };
    if (box.w > 0 && std::ranges::none_of(covers, holdsIt)) covers.push_back({there, isSheer});
}

/// Around all that is painted of the interface, on the screen.
static void addPaintedIn(const Node& node, std::vector<MapCover>& covers) {
    if (!node.visible()) return;
    const auto* sprite = dynamic_cast<const engine::Sprite*>(&node);
    if (const auto* text = dynamic_cast<const engine::Text*>(&node)) addBox(node, text->letters(), covers);
    else if (sprite || dynamic_cast<const engine::Button*>(&node))
        addBox(node, {0, 0, node.size().w, node.size().h}, covers, sprite && sprite->frame() == "shade_top");
    for (const auto& child : node.children()) addPaintedIn(*child, covers);
}

/// No name lies beneath the interface: also not beneath a menu, the tip of a march or a building that looks for its place.
void worldMapView::arrangeSigns() {
    std::vector<MapCover> covers;
    for (const Node* each : {&where_, &sideButtons_, &overlayLayer_, &child("Node_menu")}) addPaintedIn(*each, covers);
    if (const Node* pointer = VeskDGetWorldMapFaceToDistanceNode()) addPaintedIn(*pointer, covers);
    if (const mainUI* interface = VeskDCurrentMainUI()) addPaintedIn(interface->node(), covers);
    if (placement_) addPaintedIn(placement_->node(), covers);
    for (auto& [box, isSheer] : covers) {
        const Vec2 low = viewScrollView->pointUnder({box.x, box.y});
        const Vec2 high = viewScrollView->pointUnder({box.x + box.w, box.y + box.h});
        box = {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    const auto [width, height] = engine::screenSize();  // tilted, it shows least of the map at its foot
    const Vec2 left = viewScrollView->pointUnder({0, 0}), right = viewScrollView->pointUnder({width, 0});
    const Rect free{left.x, left.y, right.x - left.x, viewScrollView->pointUnder({0, height}).y - left.y};
    contents_->objects.arrangeSigns(free, covers, viewScrollView->isMoving() || followed_.get());
}

void worldMapView::fillSight() {
    const TileArea area = tilesUnder(sight_);
    std::vector<MapObject> objects = mapCtrl().getObjects(mapId_, area);
    std::erase_if(objects, [&](const MapObject& object) { return !reachesInto(sight_, object); });
    contents_->objects.show(objects);
    selection_->followView();  // above the figure, which may have come only now
    contents_->scenery.show(sight_, objects);
    contents_->territory.show(mapId_, area);
    things_->changed();
}

/// Time alone changes things too: shields end, fields grow again.
void worldMapView::refresh() {
    fillSight();
    contents_->objects.showAgain();
    selection_->refresh();
    if (placement_) placement_->refresh();
    refreshOverlays();
    pointHome();
    arrangeSigns();
}

mapObjectView* worldMapView::viewOf(int64_t objectId) const { return contents_->objects.viewOf(objectId); }

void worldMapView::refreshOverlays() {
    if (worldMapDefine::currentMapKindomID != mapId_) return;  // the view of another map is about to come
    for (const MapOverlay* overlay : MapOverlay::all()) {
        const bool stands = overlays_.contains(overlay);
        if (overlay->shows() == stands) continue;
        if (stands) {
            if (const auto view = overlays_.extract(overlay).mapped()) view->node().remove();
        } else if (const auto view = overlays_[overlay] = overlay->make(*this)) {
            (dynamic_cast<worldMapButton*>(view.get()) ? sideButtons_ : overlayLayer_).add(view);
        }
    }
    float top = 0;
    for (const auto& button : sideButtons_.children()) {
        button->setPosition({sideButtons_.size().w / 2, top + sideButtonPitch / 2});
        top += sideButtonPitch;
    }
    sideButtons_.setSize({sideButtons_.size().w, top});
}

void worldMapView::menuToggled() {
    constexpr float menuStands = 0.3f;  // s until its buttons have their size
    pointHomeSoon();
    VeskDDelayCallOnce(
        id(), "besideMenu", [this] { arrangeSigns(); }, selection_->isOpen() ? menuStands : 0.001f);
    VeskDSendMessage(MESSAGE_WORLD_MAP_MENU_TOGGLED{selection_->isOpen()});
}

void worldMapView::pointHomeSoon() {
    VeskDIntervalCallOnce(id(), "pointHome", [this] {
        followInterface();
        pointHome();
    });
}

/// A panel that hides the main interface wants to see the map alone.
void worldMapView::followInterface() {
    const mainUI* interface = VeskDCurrentMainUI();
    for (Node* each : {&where_, &sideButtons_, &overlayLayer_}) each->setVisible(!interface || interface->node().visible());
}

/// The pointer stands above the map, so it makes way for a menu or the tip of a march.
void worldMapView::pointHome() {
    Node* pointer = VeskDGetWorldMapFaceToDistanceNode();
    if (!pointer) return;
    const Tile city = ownCity();
    const Vec2 home = middleOf(city, gCitySize);
    const bool isAway = mapId_ == worldMapDefine::ownMapId() && !grown(viewScrollView->view(), tileHeight).contains(home);
    pointer->setVisible(isAway && viewScrollView->visibleInScene() && where_.visible() && !selection_->isOpen() && !placement_ &&
                        !followed_.get());
    if (!pointer->visible()) return;
    const int tiles = int(std::lround(distanceBetween(city, getDisplayCenterTilePoint())));
    pointer->attached<worldMapFaceToDistance>()->playAct(home - viewScrollView->middle(), tiles);
}

// --- Taps

bool worldMapView::awaitsTile() const { return tapTaker_ || placement_ || gAtlantisUseSkillEffect; }

const MapObject* worldMapView::objectAt(Vec2 onScreen, float depth) const { return contents_->objects.objectAt(onScreen, depth); }

/// Pictures stand higher than their tiles, and hide those behind them. A building is placed on the ground itself.
Tile worldMapView::touchedTile(Vec2 onScreen) const {
    const Tile ground = tileAt(viewScrollView->pointUnder(onScreen));
    if (placement_) return ground;
    const MapObject* object = objectAt(onScreen);
    if (!object && !mapCtrl().getObjectAt(mapId_, ground))
        object = contents_->objects.objectMeantAt(onScreen, viewScrollView->onScreen(middleOf(ground)));
    if (!object) return ground;
    const auto [first, last] = object->area();
    return {std::clamp(ground.x, first.x, last.x), std::clamp(ground.y, first.y, last.y)};
}

void worldMapView::tapped(Vec2 onScreen) {
    Tile tile = touchedTile(onScreen);
    if (!awaitsTile() && tiles_.contains(tile)) tile = tileMeantBy(mapId_, tile);
    follow(nullptr);
    VeskDSendMessage(MESSAGE_WORLD_MAP_ARMY_INFO_CLOSE{});
    const bool onlyCloses = !tiles_.contains(tile) || (selection_->covers(tile) && !awaitsTile());
    selection_->clear();
    if (onlyCloses) return;
    VeskDPlaySound();
    if (const auto taker = std::exchange(tapTaker_, {})) taker(tile);
    else if (placement_) placement_->moveTo(tile), placement_->bringIntoSight();
    else if (!aimBossSkill(tile)) selection_->select(tile), selection_->bringIntoSight();
}

void worldMapView::pointAtMenu() {
    if (!selection_->mainButton()) selection_->select(getDisplayCenterTilePoint());
    if (Node* button = selection_->mainButton()) mildGuideManager::drawFingerToTarget(*button);
}

bool worldMapView::takesBack() {
    if (placement_) endPlacement();
    else if (selection_->isOpen()) selection_->clear();
    else return std::ranges::any_of(overlays_, [](const auto& overlay) { return overlay.second && overlay.second->takesBack(); });
    return true;
}

void worldMapView::endPlacement() {
    if (const auto placement = std::exchange(placement_, nullptr)) placement->node().remove();
    pointHomeSoon();
}

worldMapComDebugInfo& worldMapView::getDebugInfo() {
    if (!debugInfo_) node().add(debugInfo_ = engine::create<worldMapComDebugInfo>(*this));
    return *debugInfo_;
}
