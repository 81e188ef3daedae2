#include "app/common/helpers/sound.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/effects.h"
#include "app/game/animations/animationCollectItems.h"
#include "app/game/worldMap/mapCamera.h"
#include "app/game/worldMap/mapOverlay.h"
#include "app/game/worldMap/mapProjection.h"
#include "app/game/worldMap/marches/troopsMatrixPreview.h"
#include "app/game/worldMap/marches/worldMapMarchTip.h"
#include "app/game/worldMap/marches/worldMapMoveLine.h"
#include "app/game/worldMap/worldMapView.h"
#include "app/records/marches.h"
#include "app/records/marchTip.h"
#include "app/records/serverTime.h"
#include "app/records/wardrobe.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dresses.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/mapObjects.h"
#include "state/worldmap/mapTables.h"
#include "state/worldmap/marches/marches.h"
#include "state/worldmap/marches/marchRecord.h"
#include "state/worldmap/marches/way.h"
#include "state/worldmap/terrain.h"
#include "state/worldmap/warHall/warFilters.h"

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
    return march.hasJustTurned() && !march.rally && (march.ending == MarchEnding::Victory || march.ending == MarchEnding::Defeat);
}

/// The way as one sees it: from the edge of the place that the march leaves to the edge of the one that it reaches.
struct SeenWay {
    explicit SeenWay(const MarchRecord& march) : way(march.way), from(way.from), to(way.to) {
        for (const MapObject& place : {march.goal, march.origin.type ? march.origin : cityObjectOf(Realm::seen(), march.lord)}) {
            const MapPlace middle = MapPlace::middleOf(place.area());
            if (middle != way.from && middle != way.to) continue;
            if (!monsterOf(place)) walls.push_back(place.area());
            const double away = std::max(std::abs(way.to.x - way.from.x), std::abs(way.to.y - way.from.y));
            const double within = std::min(0.5, place.size / 2. / std::max(away, 1.));
            if (middle == way.from) from = between(way.from, way.to, within);
            else to = between(way.to, way.from, within);
        }
    }
    engine::Vec2 pointOf(MapPlace place) const {
        const double whole = std::hypot(way.to.x - way.from.x, way.to.y - way.from.y);
        return pointAt(between(from, to, whole > 0 ? std::hypot(place.x - way.from.x, place.y - way.from.y) / whole : 0));
    }

    MarchWay way;
    MapPlace from, to;
    std::vector<TileArea> walls;  // a beast has none

private:
    static MapPlace between(MapPlace one, MapPlace other, double share) {
        return {std::lerp(one.x, other.x, share), std::lerp(one.y, other.y, share)};
    }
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
        if (!drawn.way) drawn.way.emplace(march);
        const engine::Vec2 point = drawn.way->pointOf(march.placeAt(now_));
        if (!map_.sight().contains(point)) {
            if (const auto group = std::exchange(drawn.group, nullptr)) group->remove();
            return;
        }
        if (!drawn.group) {
            map_.layer(worldMapView::Layer::Objects).add(drawn.group = groupOf(march));
            drawn.group->setWalls(drawn.way->walls);
        }
        drawn.group->setPosition(point);
        if (const float depth = mapProjection::depthOf(point); std::abs(depth - drawn.group->z()) > depthStep) drawn.group->setZ(depth);
        if (drawn.group->showStride(now_ + 0.37 * double(march.id)))  // not all in step
            drawn.group->showRafts(
                [land = MapTerrain(map_.mapId())](engine::Vec2 at) { return land.depthsAt(mapProjection::placeOf(at)).water > 0; });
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
        const MapPlace place = carrier->placeAt(std::max(now_, double(serverTime())));
        focus_->setPosition(carrier->isMoving() ? SeenWay(*carrier).pointOf(place) : pointAt(place));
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
