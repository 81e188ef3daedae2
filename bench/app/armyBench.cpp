#include <benchmark/benchmark.h>

#include "app/constdef/armyDef.h"
#include "app/game/buildView/troopFlagView/troopFlagTeams.h"
#include "app/game/buildView/troopFlagView/troopFlagView.h"
#include "app/game/commonUIWidget/controls/commonSlider.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/army/army.h"
#include "state/army/armyltCtrl.h"
#include "state/city/buffs.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/worldmap/autokillCtrl.h"

/// A lord with soldiers and traps of every kind there is.
static void gatherEveryKind(TestClient& client) {
    play::leadTo("veteran");
    for (const auto& troop : armyltCtrl::troops()) client.command("cheat troops " + std::to_string(troop.armyID) + " 1000");
}

static void openTroops(benchmark::State& state) {
    TestClient client;
    gatherEveryKind(client);
    for (auto _ : state) benchmark::DoNotOptimize(engine::create<troopFlagView>());
}
BENCHMARK(openTroops)->Unit(benchmark::kMillisecond);

static void openPresetEditor(benchmark::State& state) {
    TestClient client;
    gatherEveryKind(client);
    for (auto _ : state) {
        const auto editor = engine::create<troopFlagTeams>();
        editor->show();
        editor->req4result(1);
        client.frames(2);
        state.PauseTiming();
        editor->closePanel();
        client.frames(30);
        state.ResumeTiming();
    }
}
BENCHMARK(openPresetEditor)->Unit(benchmark::kMillisecond);

static void measureFrames(benchmark::State& state, TestClient& client, const char* screen, auto move) {
    gatherEveryKind(client);
    client.open(screen);
    client.frames(30);
    client.command("draw");
    engine::Batch batch;
    for (auto _ : state) {
        move();
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
    }
}

constexpr int firstWayDown = 150;  // frames: nothing on it was ever seen

static void scrollOn(const char* name) {
    auto& list = *dynamic_cast<engine::VirtualList*>(play::find(name));
    list.setOffset({0, list.offset().y + 45});
    if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
}

static void scrollTroops(benchmark::State& state) {
    TestClient client;
    measureFrames(state, client, "troopFlagView", [] { scrollOn("Top_Size_ScrollView_troop"); });
}
BENCHMARK(scrollTroops)->Unit(benchmark::kMillisecond)->Iterations(firstWayDown);

static void scrollPresetEditor(benchmark::State& state) {
    TestClient client;
    measureFrames(state, client, "troopFlagTeams", [] { scrollOn("Top_Size_ScrollView_go"); });
}
BENCHMARK(scrollPresetEditor)->Unit(benchmark::kMillisecond)->Iterations(firstWayDown);

static void dragPresetShare(benchmark::State& state) {
    TestClient client;
    int64_t percent = 0;
    measureFrames(state, client, "troopFlagTeams",
                  [&] { play::find("CCS_commonSlider_slider")->attach<commonSlider>().updateSlier(percent = (percent + 3) % 100); });
}
BENCHMARK(dragPresetShare)->Unit(benchmark::kMillisecond);

/// Three marches hunt while the player is away for a working day.
static void catchUpHunting(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        TestClient client;
        play::leadTo("veteran");
        Realm& realm = Realm::running();
        realm.perform("bench", [](Realm& realm) {
            const TroopCounts army = troopsOf(realm, realm.uid());
            realm.player<Army>().presets[1].troops = {{army.rbegin()->first, 1000}};
            startBuff(realm, buffFrom(huntingTimeBuff, 1));
            gain(realm, realm.uid(), {{300403, 1000}});
            return 0;
        });
        VeskDGetCtrl<autokillCtrl>().reqAutokillStart({.autoState = true,
                                                       .compileIndex = 1,
                                                       .minLevel = 1,
                                                       .maxLevel = 30,
                                                       .userQueueNum = 3,
                                                       .itemList = {{300403, 1000}},
                                                       .autoUseItem = true});
        client.frames(3);
        realm.moveClock(8 * 3600);
        state.ResumeTiming();
        client.frames(1);
    }
}
BENCHMARK(catchUpHunting)->Unit(benchmark::kMillisecond)->Iterations(3);
