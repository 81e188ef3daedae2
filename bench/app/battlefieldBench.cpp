/*
 * Measures frames of the world map while it shows a crowded war. The player first enters the
 * battlefield by cheats, then fillBattlefield() places other lords there and sends their marches
 * directly in the realm, and the map is moved to the palace at the least zoom. Only then do the
 * measured frames begin, and the counters tell how much there was to draw.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "app/testClient.h"
#include "engine/loop/loop.h"
#include "opening.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/worldMapView.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/population.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

/// So many lords of all camps stand around the palace, and so many of them march against each other.
static void fillBattlefield(size_t cities, size_t marches) {
    Realm::running().perform("fillBattlefield", [=](Realm& realm) {
        const Tile middle = atlantisMap::tileOf(*atlantisMap::findBuild(atlantisMap::palace));
        std::vector<Uid> lords;
        for (const SeededLord& lord : populationOf(realm).lords) {
            if (lords.size() == cities) break;
            // The camp follows from the number of lords already accepted: 1 to 6 in turn, then 1
            // again. A lord who can't enter uses up no number, so 300 lords make 50 in each camp.
            const MapMode mode{gPlayerBattleGround::ATLANTIS, 1 + int(lords.size() % 6), true};
            // The player's own lord is left out. enterWarMap() returns something that counts as
            // false on success, hence the negation; sendBestTroops() below is read the same way.
            if (lord.uid != realm.uid() && !enterWarMap(realm, lord.uid, mode, seasonalBattleMap, middle)) lords.push_back(lord.uid);
        }
        constexpr int mostTries = 20'000;
        size_t sent = 0;
        // Attacker and goal are drawn at random, so an order may be refused, for instance. The
        // limit on tries ends the loop even then, and fewer marches than asked for may be under
        // way.
        for (int tries = 0; sent < marches && tries < mostTries; ++tries) {
            const MarchOrder attack{.purpose = worldMapDefine::worldMapTipButtonType_gongji,
                                    .goal = cityObjectOf(realm, realm.dice().pick(lords)).id};
            sent += !sendBestTroops(realm, realm.dice().pick(lords), attack, 1);
        }
        return 0;
    });
}

/// A frame of a fling, zoomed out, to and fro over the middle of the seasonal war's battlefield, with all that lies over it.
static void battlefieldFrame(benchmark::State& state) {
    TestClient client;
    client.tap("Button_map");
    for (const char* step : {"cheat city 120", "cheat season battle", "cheat seasonalEnter"}) client.command(step);
    client.wait(1);
    fillBattlefield(300, 1000);  // a part of them marches in sight
    client.wait(2);
    worldMapView& map = *worldMapView::shown();
    map.gotoTilePointNew({.toTilePos = atlantisMap::tileOf(*atlantisMap::findBuild(atlantisMap::palace)), .toScale = MapCamera::leastZoom});
    constexpr int framesEachWay = 6;
    size_t groups = 0;
    int frame = 0;
    for (auto _ : state) {
        flingMap(map, frame++, framesEachWay);
        engine::step();
        const auto isGroup = [](const auto& node) { return node->name == "Node_march"; };
        // The number in sight changes as the map moves, so the greatest of all frames is kept.
        groups = std::max<size_t>(groups, std::ranges::count_if(map.layer(worldMapView::Layer::Objects).children(), isGroup));
    }
    // This and the castles are counted once after the last frame, unlike the groups, which come
    // from the fullest one.
    state.counters["things"] = double(map.layer(worldMapView::Layer::Objects).children().size());
    const TileArea field = map.tiles();
    state.counters["castles"] = double(lordsIn(Realm::seen(), seasonalBattleMap, field.first, field.last).size());
    state.counters["groupsInSight"] = double(groups);
}
BENCHMARK(battlefieldFrame)->Unit(benchmark::kMicrosecond)->Iterations(300);
