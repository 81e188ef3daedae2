#include "base/records/marches.h"
#include "base/records/marchTip.h"
#include "base/records/serverTime.h"
#include "base/records/wardrobe.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/mapOverlay.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/marches/troopsMatrixPreview.h"
#include "screens/worldMap/marches/worldMapMarchTip.h"
#include "screens/worldMap/marches/worldMapMoveLine.h"
#include "screens/worldMap/worldMapView.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dresses.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/marches/marchRecord.h"
#include "state/worldMap/marches/way.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/warHall/warFilters.h"
#include "ui/animations/animationCollectItems.h"
#include "ui/nodes/effects.h"
#include "ui/sound.h"
#include "ui/timers.h"

namespace {
constexpr float depthStep = 8;  // a walking group is sorted anew after so many points

engine::Vec2 pointAt(MapPlace place) { return mapProjection::pointOf(engine::Vec2(place.x, place.y)); }

int lineColourOf(kingdomMapCtrl::Side side) {
    using enum kingdomMapCtrl::Side;
    using namespace gMapMoveLineColor;
    return side == Own ? moveLineColorGreen : side == Allied ? moveLineColorBlue : side == Hostile ? moveLineColorRed : moveLineColorWhite;
}

/// Told once of each battle: a rally's members turn with their leader.
bool hasJustFought(const MarchRecord& march) {
    constexpr MarchEnding ofBattles[] = {MarchEnding::Victory, MarchEnding::Defeat, MarchEnding::Wounded};
    return march.hasJustTurned() && !march.rally && std::ranges::count(ofBattles, march.ending);
}

/// The way as one sees it: the whole column comes out of the walls that it leaves, and goes into those that it reaches. Before a beast
/// or a field it halts.
class SeenWay {
public:
    explicit SeenWay(const MarchRecord& march) : way_(march.way), length_(std::hypot(way_.to.x - way_.from.x, way_.to.y - way_.from.y)) {
        const double steep = std::max(std::abs(way_.to.x - way_.from.x), std::abs(way_.to.y - way_.from.y)) / std::max(length_, 1e-3);
        for (const MapObject& place : {march.goal, march.origin.type ? march.origin : cityObjectOf(Realm::seen(), march.lord)}) {
            const MapPlace middle = MapPlace::middleOf(place.area());
            const MapObjectKind* kind = findMapObjectKind(place.type, place.subType);  // null for open land
            if (!kind || (middle != way_.from && middle != way_.to)) continue;
            End& end = middle == way_.from ? from_ : to_;
            const double reach = place.size / 2. - (kind->walls ? troopsMatrixPreview::aroundWalls : 0);
            end = {reach / std::max(steep, 1e-3), kind->walls ? -1. : 1.};
            if (kind->walls) (&end == &from_ ? walls.left : walls.reached) = place.area();
        }
    }
    /// Of the middle of a column, half of which is so many tiles long.
    engine::Vec2 pointOf(MapPlace place, double half) const {
        constexpr double least = 0.05;  // from the middle of a place: the column is before it or behind it
        const double first = std::max(least, from_.edge + from_.side * half), last = std::max(least, to_.edge + to_.side * half);
        const double done = std::hypot(place.x - way_.from.x, place.y - way_.from.y) / std::max(length_, 1e-3);
        const double share = std::lerp(first, std::max(first, length_ - last), done) / std::max(length_, 1e-3);
        return pointAt({std::lerp(way_.from.x, way_.to.x, share), std::lerp(way_.from.y, way_.to.y, share)});
    }
    troopsMatrixPreview::Walls walls;

private:
    struct End {
        double edge = 0;  // tiles from the middle of the place that stands there
        double side = 0;  // where the column begins or ends: -1 within it, 1 before it, 0 on its middle
    };
    MarchWay way_;
    double length_;  // tiles
    End from_, to_;
};

/// The marches on the map: a line for each that crosses the sight, a group for each that walks in it, and the tip of the followed one.
class MarchLayer : public baseView {
public:
    explicit MarchLayer(worldMapView& map) : baseView(engine::Body(engine::create<engine::Node>())), map_(map) {}

    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_WORLD_MAP_SIGHT_CHANGED>(this, [this](auto&) { isStale_ = true; });
        VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_CHANGED>(this, [this](auto& changed) { marchChanged(changed.id); });
        VeskDAddMessage<MESSAGE_ITEM_CASTLE_DRESS_CHANGE>(this, [this](auto&) {
            for (auto& [id, drawn] : drawn_)
                if (const auto group = std::exchange(drawn.group, nullptr)) group->remove();
        });
        VeskDAddMessage<MESSAGE_ALLIACNE_WAR_SETTING>(this, [this](auto&) { isStale_ = true; });
        VeskDAddMessage<MESSAGE_WORLD_MAP_SHOW_TROOPTIP>(this, [this](auto& wish) { follow(wish.moveLineID, wish.isHideMenu); });
        VeskDAddMessage<MESSAGE_WORLD_MAP_ARMY_INFO_CLOSE>(this, [this](auto&) { endFollowing(); });
    }
    void onEnterOther() override {
        VeskdCreateTimer(
            id(), [this](float dt) { step(dt); }, true, -1);  // before the map follows
    }
    void onExitOther() override {
        drawn_.clear();
        endFollowing();
    }
    bool takesBack() override {
        if (!followed_) return false;
        VeskDSendMessage(MESSAGE_WORLD_MAP_ARMY_INFO_CLOSE{});
        return true;
    }

private:
    /// Its nodes leave the map with it.
    struct Drawn {
        engine::Ref<worldMapMoveLine> line;
        engine::Ref<troopsMatrixPreview> group;
        std::optional<SeenWay> way;
        ~Drawn() {
            if (line) line->remove();
            if (group) group->remove();
        }
    };

    void marchChanged(int64_t id) {
        drawn_.erase(id);
        isStale_ = true;
        const MarchRecord* march = mapCtrl().getMarch(id);
        if (march && hasJustFought(*march)) showFight(march->goal);
        if (followed_ && (id == followed_ || (march && march->rally == followed_))) showTip();
    }

    /// Swords that strike once over the place, before the spoils fly.
    void showFight(const MapObject& place) {
        constexpr float high = 26, seconds = 1.1f;
        const engine::Vec2 middle = mapProjection::middleOf(place.getTilePoint(), place.size);
        if (place.mapId != map_.mapId() || !map_.sight().contains(middle)) return;
        const auto swords = VeskDGetFightingEffect();
        swords->setPosition(middle + engine::Vec2(0, high * float(place.size)));
        swords->run(engine::sequence({engine::delay(seconds), engine::fadeTo(0.25f, 0), engine::removeSelf()}));
        map_.layer(worldMapView::Layer::Signs).add(swords);
        animationCollectItems::wait(seconds);
    }

    /// The server's time has whole seconds; between them this clock runs by itself.
    void step(float dt) {
        const double second = double(serverTime());
        const bool isNewSecond = std::floor(now_) != second;
        now_ = std::clamp(now_ + dt, second, second + 0.999);
        if (std::exchange(isStale_, false)) matchLines();
        const kingdomMapCtrl& marches = mapCtrl();
        for (auto& [id, drawn] : drawn_)
            if (const MarchRecord* march = marches.getMarch(id)) walk(*march, drawn);
        if (followed_) moveFocus(isNewSecond);
    }

    void matchLines() {
        Marches crossing = mapCtrl().getMovingMarches(map_.mapId(), mapProjection::tilesUnder(map_.sight()));
        if (VeskDGetCtrl<allianceWarSettingCtrl>().isFilerMoveLine())
            std::erase_if(crossing, [](const MarchRecord* march) { return isFilteredOut(Realm::seen(), *march); });
        std::erase_if(drawn_, [&](const auto& each) { return !std::ranges::binary_search(crossing, each.first, {}, &MarchRecord::id); });
        for (const MarchRecord* march : crossing) {
            auto& line = drawn_[march->id].line;
            if (line) continue;
            line = engine::create<worldMapMoveLine>(pointAt(march->way.from), pointAt(march->way.to));
            line->setMoveLineColor(lineColourOf(mapCtrl().getSideOf(*march)));
            line->showMoveline(0);
            map_.layer(worldMapView::Layer::Marks).add(line, 1);
        }
    }

    void walk(const MarchRecord& march, Drawn& drawn) {
        engine::Vec2 point = pointOf(march, drawn);
        if (!map_.sight().contains(point)) {
            if (const auto group = std::exchange(drawn.group, nullptr)) group->remove();
            return;
        }
        if (!drawn.group) {
            map_.layer(worldMapView::Layer::Objects).add(drawn.group = groupOf(march));
            drawn.group->setWalls(drawn.way->walls);
            point = pointOf(march, drawn);
        }
        drawn.group->setPosition(point);
        if (const float depth = mapProjection::depthOf(point); std::abs(depth - drawn.group->z()) > depthStep) drawn.group->setZ(depth);
        if (drawn.group->showStride(now_ + 0.37 * double(march.id)))  // not all in step
            drawn.group->showRafts(
                [land = MapTerrain(map_.mapId())](engine::Vec2 at) { return land.depthsAt(mapProjection::placeOf(at)).water > 0; });
    }

    engine::Vec2 pointOf(const MarchRecord& march, Drawn& drawn) const {
        if (!drawn.way) drawn.way.emplace(march);
        return drawn.way->pointOf(march.placeAt(now_), drawn.group ? drawn.group->halfLength() / mapProjection::tileSide : 0);
    }

    engine::Ref<troopsMatrixPreview> groupOf(const MarchRecord& march) {
        std::vector<TroopCount> army;
        Marches together = leadsRally(march) ? mapCtrl().getRallyMembers(march.id) : Marches();
        together.push_back(&march);
        for (const MarchRecord* each : together)
            for (const auto& [id, count] : each->troops.empty() ? each->wounded : each->troops) army.push_back({id, count});
        auto group = engine::create<troopsMatrixPreview>();
        group->name = "Node_march";
        group->initData(pointAt(march.way.from), pointAt(march.way.to), army);
        group->marchEffect(castleSkinRead::getMarchType(dressOf(Realm::seen(), march.lord, gDressType::MARCH)));
        engine::onTap(*group, [this, id = march.id, &node = *group](engine::Touch& touch) {
            if (map_.awaitsTile() || map_.objectAt(touch.point, node.z())) return map_.tapped(touch.point);
            VeskDPlaySound();
            follow(id, false);
        });
        return group;
    }

    // --- The followed one

    void follow(int64_t id, bool hidesButtons) {
        VeskDSendMessage(MESSAGE_WORLD_MAP_ARMY_INFO_CLOSE{});
        VeskDSendMessage(MESSAGE_WORLD_MAP_REMOVE_SELECTSHOWPANEL{});
        followed_ = id, hidesButtons_ = hidesButtons;
        map_.layer(worldMapView::Layer::Signs).add(focus_ = engine::create<engine::Node>());
        map_.follow(focus_.get());
        VeskDSendMessage(MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED{true});
        showTip();
    }

    void showTip() {
        const MarchRecord* march = mapCtrl().getMarch(followed_);
        if (!march || march->goal.mapId != map_.mapId()) return endFollowing();
        if (tip_) tip_->node().remove();
        node().add(tip_ = engine::create<worldMapMarchTip>(*march, hidesButtons_));
        moveFocus(false);
    }

    void moveFocus(bool isNewSecond) {
        const MarchRecord* march = mapCtrl().getMarch(followed_);
        if (!march || map_.viewScrollView->isDragged()) return endFollowing();
        const MarchRecord* carrier = march->stage == MarchRecord::Stage::Carried ? mapCtrl().getMarch(march->rally) : march;
        now_ = std::max(now_, double(serverTime()));
        focus_->setPosition(carrier->isMoving() ? pointOf(*carrier, drawn_[carrier->id]) : pointAt(carrier->placeAt(now_)));
        tip_->node().setPosition(node().toLocal(map_.viewScrollView->onScreen(map_.viewScrollView->middle())));
        if (isNewSecond) tip_->showTime(*march);
    }

    void endFollowing() {
        if (std::exchange(followed_, 0)) VeskDSendMessage(MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED{false});
        if (const auto tip = std::exchange(tip_, nullptr)) tip->node().remove();
        if (const auto focus = std::exchange(focus_, nullptr)) focus->remove();
    }

    worldMapView& map_;
    std::map<int64_t, Drawn> drawn_;
    double now_ = 0;
    bool isStale_ = true;
    int64_t followed_ = 0;
    bool hidesButtons_ = false;
    engine::Ref<engine::Node> focus_;
    engine::Ref<worldMapMarchTip> tip_;
};

const MapOverlay marchesOnTheMap{[] { return true; }, [](worldMapView& map) { return engine::create<MarchLayer>(map); }};
}  // namespace
