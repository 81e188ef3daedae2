#include <benchmark/benchmark.h>

#include "app/MyApp.h"
#include "app/testClient.h"
#include "base/constants/gameDefines.h"
#include "engine/loop/loop.h"
#include "opening.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/worldMapView.h"
#include "startedClient.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/population.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/terrain.h"
#include "ui/mainScene.h"

/// One frame of a fast fling over the crowded middle of the kingdom, zoomed out.
static void mapFling(benchmark::State& state) {
    constexpr int framesEachWay = 200;
    TestClient client;
    client.tap("Button_map");
    client.wait(2);
    worldMapView& map = *worldMapView::shown();
    map.gotoTilePointNew({.toTilePos = {450, 450}, .toScale = MapCamera::leastZoom});
    int frame = 0;
    size_t mostNodes = 0;
    for (auto _ : state) {
        flingMap(map, frame++, framesEachWay);
        engine::step();
        mostNodes = std::max(mostNodes, map.layer(worldMapView::Layer::Objects).children().size());
    }
    state.counters["things"] = double(mostNodes);
}
BENCHMARK(mapFling)->Unit(benchmark::kMicrosecond);

/// In a client that has just started, in which neither was seen; what took long to paint was kept from an earlier start. By the clock,
/// until the map is drawn with all its ground, without the curtain.
static void cityToMap(benchmark::State& state) {
    StartedClient earlier;
    if (!earlier.play("start veteran\nwait 1\ndraw\ntap Button_map\nwait 1\ndraw\nwait 1\ndraw\n"))
        return state.SkipWithError("build/client could not show the map");
    MyApp::run({.playerFolder = earlier.player(), .realm = {.clockByHand = true}});
    const auto drawAll = [] {
        engine::drawFrame();
        engine::finishBackground();
        engine::step();
        engine::drawFrame();
    };
    drawAll();
    for (auto _ : state) {
        MainScene::running()->showView({.viewType = VIEW_TYPE_MAP});
        drawAll();
    }
}
BENCHMARK(cityToMap)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime()->Iterations(1);

static void mapMemory(benchmark::State& state) {
    std::string script = "draw\ntap Button_map\nwait 2\n";
    for (const char* tile : {"500,500", "520,500", "574,600", "600,600", "500,500"})
        script += "lookAtTile " + std::string(tile) + " 0.75\ndraw\nwait 4\ndraw\n";
    StartedClient client;
    const std::string marches = "cheat marchCrowd 900\ncheat marchCrowd 100 520 500\n";
    client.play("start member\n" + marches + script);  // paints what later starts find kept
    for (auto _ : state) {
        const auto held = client.play(script);
        if (!held) return state.SkipWithError("build/client could not show the map");
        state.counters["MB"] = *held;
    }
}
BENCHMARK(mapMemory)->Iterations(1);

/// Lords of other kingdoms move in until so many castles stand.
static void fillKingdom(size_t castles) {
    Realm::running().perform("fillKingdom", [=](Realm& realm) {
        const TileArea land = MapTerrain(homeKingdom).tiles();
        size_t standing = lordsIn(realm, homeKingdom, land.first, land.last).size();
        for (const SeededLord& lord : populationOf(realm).lords) {
            const Tile near{int(realm.roll(400, 800)), int(realm.roll(400, 800))};
            if (standing < castles && kingdomOf(realm, lord.uid) != homeKingdom)
                standing += moveCityNear(realm, lord.uid, homeKingdom, near);
        }
        return 0;
    });
}

/// A frame of a fling, zoomed out, among 2,000 castles, to and fro over a tile across which 100 of the kingdom's 1,000 marches go.
static void mapFlingAmongMarches(benchmark::State& state) {
    constexpr int framesEachWay = 6;
    TestClient client;
    client.command("cheat marchCrowd 900");
    fillKingdom(2000);
    client.command("cheat marchCrowd 100 450 450");
    client.tap("Button_map");
    client.wait(2);
    worldMapView& map = *worldMapView::shown();
    map.gotoTilePointNew({.toTilePos = {450, 450}, .toScale = MapCamera::leastZoom});
    int frame = 0;
    size_t mostGroups = 0;
    for (auto _ : state) {
        flingMap(map, frame++, framesEachWay);
        engine::step();
        const auto isGroup = [](const auto& node) { return node->name == "Node_march"; };
        mostGroups = std::max<size_t>(mostGroups, std::ranges::count_if(map.layer(worldMapView::Layer::Objects).children(), isGroup));
    }
    state.counters["castles"] = double(lordsIn(Realm::seen(), homeKingdom, map.tiles().first, map.tiles().last).size());
    state.counters["marches"] = double(marchesThat(Realm::seen(), [](auto&) { return true; }).size());
    state.counters["groupsInSight"] = double(mostGroups);
}
BENCHMARK(mapFlingAmongMarches)->Unit(benchmark::kMicrosecond)->Iterations(300);
