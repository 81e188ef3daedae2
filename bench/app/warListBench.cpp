#include <benchmark/benchmark.h>

#include "app/game/allianceView/allianceWarView/allianceWarView.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/marches/stages.h"
#include "state/worldmap/worldMapDefine.h"

namespace {
constexpr int lines = 500, frames = 60, changes = 50;  // the last two in a second

void stepWarList() {
    static engine::Batch batch;
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

/// The player's allies march against that many lords, and one in five leads a rally.
std::vector<int64_t> fillWarHall(TestClient& client) {
    play::leadTo("veteran");
    Realm& realm = Realm::running();
    std::vector<int64_t> marches;
    realm.perform("fillWarHall", [&](Realm& realm) {
        constexpr int wholeMap = 1800, rallies = 5;
        const std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, realm.uid()));
        std::vector<Uid> strangers = lordsNear(realm, realm.uid(), wholeMap);
        std::erase_if(strangers, [&](Uid lord) { return areAllies(realm, lord, realm.uid()); });
        for (int i = 0; i < lines; ++i) {
            using namespace worldMapDefine;
            const int purpose = i % rallies ? worldMapTipButtonType_gongji : worldMapTipButtonType_jijie;
            const Uid ally = allies[size_t(i) % allies.size()];
            marches.push_back(launchMarch(realm, {.lord = ally,
                                                  .purpose = purpose,
                                                  .goal = cityObjectOf(realm, strangers[size_t(i)]),
                                                  .troops = {{troopsOf(realm, strangers[size_t(i)]).begin()->first, 1000}}}));
        }
        return 0;
    });
    client.frames(3);
    return marches;
}

engine::Ref<allianceWarView> openedWarList() {
    const auto screen = engine::create<allianceWarView>();
    screen->show();
    for (int frame = 0; frame < 2; ++frame) stepWarList();  // its pictures are there in the second
    return screen;
}
}  // namespace

/// From the tap to its rows, once their pictures were painted. At most 8 ms.
static void openWarList(benchmark::State& state) {
    TestClient client;
    fillWarHall(client);
    openedWarList()->closePanel();
    client.command("draw");
    client.frames(2);
    for (auto _ : state) {
        const auto screen = openedWarList();
        state.PauseTiming();
        state.counters["height"] = screen->node().find<engine::ScrollView>("Top_Size_ScrollView_war")->contentSize().h;
        screen->closePanel();
        client.frames(2);
        state.ResumeTiming();
    }
}
BENCHMARK(openWarList)->Unit(benchmark::kMillisecond);

/// One step of a hard fling while the marches change. At most 2 ms.
static void scrollWarList(benchmark::State& state) {
    TestClient client;
    const std::vector<int64_t> marches = fillWarHall(client);
    const auto screen = openedWarList();
    auto& list = *screen->node().find<engine::ScrollView>("Top_Size_ScrollView_war");
    client.command("draw");
    int frame = 0;
    for (auto _ : state) {
        if (++frame * changes % frames < changes)
            Realm::running().perform("changeMarch", [&](Realm& realm) {
                MarchRecord& march = changeMarch(realm, marches[size_t(frame) % marches.size()]);
                hastenMarch(realm, march, march.ends - realm.now());
                return 0;
            });
        list.setOffset({0, list.offset().y + 45});
        stepWarList();
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
}
BENCHMARK(scrollWarList)->Unit(benchmark::kMillisecond);
