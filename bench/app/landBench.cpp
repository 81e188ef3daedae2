#include <benchmark/benchmark.h>

#include "app/game/allianceView/allianceBuildView/allianceBuildInfoView.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/alliance/territory/buildings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/worldmap/mapObjects.h"
#include "state/worldmap/marches/errand.h"
#include "state/worldmap/marches/marchViews.h"
#include "state/worldmap/marches/stages.h"
#include "state/worldmap/worldMapDefine.h"

namespace {
constexpr int marchCount = 100;
constexpr int64_t farm = 3721;

void stepMine() {
    static engine::Batch batch;
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

/// The player's allies gather at the farm of his alliance.
void fillMine(TestClient& client) {
    play::leadTo("veteran");
    Realm::running().perform("fillMine", [](Realm& realm) {
        const int64_t aid = allianceIdOf(realm, realm.uid());
        const std::vector<Uid> allies = membersOf(realm, aid);
        const auto mine = findObject(realm, landBuildingOf(realm, aid, farm)->id);
        for (int i = 0; i < marchCount; ++i) {
            const int64_t id = launchMarch(realm, {.lord = allies[size_t(i) % allies.size()],
                                                   .purpose = worldMapDefine::worldMapTipButtonType_caiji,
                                                   .goal = mine.value(),
                                                   .troops = {{401, 1000}, {501, 1000}, {601, 1000}}});
            finishStage(realm, id);
        }
        return 0;
    });
    client.frames(3);
}

engine::Ref<allianceBuildInfoView> openedMine() {
    const auto screen = engine::create<allianceBuildInfoView>();
    screen->show();
    screen->initData(farm, farm);
    for (int frame = 0; frame < 2; ++frame) stepMine();
    return screen;
}
}  // namespace

/// From the tap to its rows, once their pictures were painted.
static void openMineMarches(benchmark::State& state) {
    TestClient client;
    fillMine(client);
    openedMine()->closePanel();
    client.command("draw");
    client.frames(2);
    for (auto _ : state) {
        const auto screen = openedMine();
        state.PauseTiming();
        screen->closePanel();
        client.frames(2);
        state.ResumeTiming();
    }
}
BENCHMARK(openMineMarches)->Unit(benchmark::kMillisecond);

static void scrollMineMarches(benchmark::State& state) {
    TestClient client;
    fillMine(client);
    const auto screen = openedMine();
    std::vector<int64_t> ids;
    for (const MarchRecord* march :
         marchesAt(Realm::running(), landBuildingOf(Realm::running(), allianceIdOf(Realm::running(), Realm::running().uid()), farm)->id))
        ids.push_back(march->id);
    MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE all;
    for (const int64_t id : ids) all.queues.push_back(marchViewOf(Realm::running(), *findMarch(Realm::running(), id)));
    VeskDSendMessage(all);  // every page
    auto& list = *screen->node().find<engine::VirtualList>("Top_Size_ScrollView_troops");
    client.command("draw");
    client.frames(2);
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});
        stepMine();
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
    state.counters["rows"] = list.count();
}
BENCHMARK(scrollMineMarches)->Unit(benchmark::kMillisecond);
