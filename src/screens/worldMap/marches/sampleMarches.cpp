#include "base/constants/gameConstantVarDef.h"
#include "base/constants/worldMapDef.h"
#include "base/settings.h"
#include "screens/worldMap/mapOverlay.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/marches/troopsMatrixPreview.h"
#include "screens/worldMap/marches/worldMapMoveLine.h"
#include "screens/worldMap/worldMapView.h"
#include "state/kingdom/cities.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/playerFacts.h"
#include "ui/timers.h"

namespace {
constexpr Setting<bool> seen{"Game:worldMapView:sampleMarches~bool", engine::Scope::Player};

/// The roads around a newcomer are still empty. On his first look at the map troops come home to his city, and carts to his neighbour's.
class SampleMarches : public baseView {
public:
    explicit SampleMarches(worldMapView& map) : baseView(engine::Body(engine::create<engine::Node>())), map_(map) {}

    void onEnterOther() override {
        constexpr int nearby = 12, clearOfHome = 5;  // tiles
        const Tile home = tileOf(Realm::seen(), Realm::seen().uid());
        show(gGuideLocalQueueSetting(), home);

        auto neighbours = mapCtrl().getObjects(map_.mapId(), {{home.x - nearby, home.y - nearby}, {home.x + nearby, home.y + nearby}});
        const std::vector<LocalMarch> carts = gWLCLocalQueueSetting();
        const MapTerrain terrain(map_.mapId());
        const auto wayTo = [home](const MapObject& each) { return std::hypot(each.x - home.x, each.y - home.y); };
        std::erase_if(neighbours, [&](const MapObject& each) {
            const auto beginsInWater = [&](const LocalMarch& cart) {
                return !terrain.isOpen({each.x + cart.plusX, each.y + cart.plusY}, gCitySize);
            };
            return !each.isCity() || wayTo(each) < clearOfHome || std::ranges::any_of(carts, beginsInWater);
        });
        if (const auto nearest = std::ranges::min_element(neighbours, {}, wayTo); nearest != neighbours.end())
            show(carts, nearest->getTilePoint());
    }
    void onExitOther() override {
        VeskDConfigSet(seen, true);
        for (const auto& node : drawn_) node->remove();
        drawn_.clear();
    }

private:
    void show(const std::vector<LocalMarch>& marches, Tile goal) {
        for (const LocalMarch& local : marches) {
            const engine::Vec2 from = mapProjection::middleOf({goal.x + local.plusX, goal.y + local.plusY}, gCitySize);
            const engine::Vec2 to = mapProjection::middleOf(goal, gCitySize);
            auto line = engine::create<worldMapMoveLine>(from, to);
            line->setMoveLineColor(local.moveLineColor ? local.moveLineColor : gMapMoveLineColor::moveLineColorGreen);
            line->showMoveline(0);
            map_.layer(worldMapView::Layer::Marks).add(line, 1);

            auto group = engine::create<troopsMatrixPreview>();
            group->name = "Node_sampleMarch";
            group->initData(from, to, local.march.army);
            group->setWalls({.reached = TileArea::square(goal, gCitySize)});
            group->setMoveLine(line.get());
            group->setMoveTimeData({.moveTimeSpan = local.march.moveTimeSpan});
            group->beginMove(0);
            map_.layer(worldMapView::Layer::Objects).add(group, mapProjection::depthOf(from));
            VeskDCreateDelayTimer(
                id(), [group] { group->setVisible(false); }, float(local.march.statusEndTime));
            drawn_.insert(drawn_.end(), {line, group});
        }
    }

    worldMapView& map_;
    std::vector<engine::Ref<engine::Node>> drawn_;
};

bool isNewHere() {
    return VeskDGetCastleLv() < CASTLE_LV5_LIMITED && worldMapDefine::getKingdomMapClassByKingdomId() == gKingdomClassType::normal &&
           !VeskDConfigGet(seen).value_or(false);
}
const MapOverlay samples{isNewHere, [](worldMapView& map) { return engine::create<SampleMarches>(map); }};
}  // namespace
