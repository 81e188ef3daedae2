#include <benchmark/benchmark.h>

#include "app/constdef/allianceTerritoryDef.h"
#include "app/game/allianceView/allianceBuildView/allianceBuildView.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/alliance/territory/buildings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/worldmap/mapObjects.h"

namespace {
/// Texts are laid out when they are first drawn: the frame's batch counts too, only not its pixels.
void writeLandDown() {
    static engine::Batch batch;
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

/// 200 flags, four of which are being built, and 100 members who have worked at them.
void spreadLand(TestClient& client) {
    constexpr int64_t flags = 200, atWork = 4, members = 100;
    play::leadTo("veteran");
    client.command("cheat members " + std::to_string(members));
    Realm& realm = Realm::running();
    const int64_t aid = allianceIdOf(realm, realm.uid());
    realm.perform("spreadLand", [&](Realm&) -> ErrCode {
        for (int64_t i = flagCountOf(realm, aid); i < flags; ++i) {
            const auto tile = freeTileNear(realm, homeKingdom, {200 + int(i % 20) * 5, 200 + int(i / 20) * 5}, 1);
            (i < flags - atWork ? standBuilding : beginBuilding)(realm, aid, gAllianceBuilding::FLAG, homeKingdom, *tile);
        }
        for (const Uid member : membersOf(realm, aid)) realm.of<Territory>(aid).flagsBuilt[member] = 1 + member % 50;
        return 0;
    });
    client.command("draw");
}

engine::Ref<allianceBuildView> openLand(TestClient& client) {
    const auto screen = engine::create<allianceBuildView>();
    screen->setBuildPos({}, gAllianceBuildUIListType::FLAG);
    screen->show();
    client.frames(3);
    writeLandDown();
    return screen;
}
}  // namespace

/// The alliance's buildings open with the flags unfolded: three steps. At most 8 ms.
static void openTerritory(benchmark::State& state) {
    TestClient client;
    spreadLand(client);
    openLand(client)->closePanel();  // the guide's letter comes once
    client.frames(30);
    for (auto _ : state) {
        const auto screen = openLand(client);
        state.PauseTiming();
        const auto* ranking = screen->node().find<engine::VirtualList>("ScrollView_member");
        state.counters["ranked"] = ranking ? ranking->count() : 0;
        screen->closePanel();
        client.frames(1);
        state.ResumeTiming();
    }
}
BENCHMARK(openTerritory)->Unit(benchmark::kMillisecond);

/// One step while both the sections and the ranking in them scroll fast. At most 2 ms.
static void scrollTerritory(benchmark::State& state) {
    TestClient client;
    spreadLand(client);
    const auto screen = openLand(client);
    for (auto _ : state) {
        for (const char* name : {"Top_Size_ScrollView_build", "ScrollView_member"}) {
            auto* list = screen->node().find<engine::VirtualList>(name);
            if (!list) continue;
            list->setOffset({0, list->offset().y + 45});  // a hard fling: 2,700 points a second
            if (list->offset().y >= 0) list->scrollTo(engine::ScrollView::Edge::Top);
        }
        engine::step();
        writeLandDown();
    }
}
BENCHMARK(scrollTerritory)->Unit(benchmark::kMillisecond);
