#include <benchmark/benchmark.h>

#include "app/constdef/lordDef.h"
#include "app/game/allianceView/allianceGroupView/allianceGroupRankView.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

/// A frame of the pinnacle season's bracket with all of its legions and ways. At most 2 ms.
static void showFullBracket(benchmark::State& state) {
    TestClient client;
    client.command("draw");
    client.open("alliancePBLMatchView");  // of the last season, which is over
    client.frames(60);
    engine::Batch batch;
    for (auto _ : state) {
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
    }
}
BENCHMARK(showFullBracket)->Unit(benchmark::kMillisecond);

/// One step of a hard fling through the ranks of 2,000 legions, with its batch, in which texts are laid out. At most 2 ms.
static void scrollLegionRanks(benchmark::State& state) {
    constexpr int legions = 2000;
    TestClient client;
    client.command("draw");
    const auto screen = engine::create<allianceGroupRankView>();
    screen->show();
    client.frames(30);
    LegionRanking ranking;
    for (int i = 0; i < legions; ++i)
        ranking.data.push_back(
            {.allianceAbbr = "SUN", .legionName = "Legion " + std::to_string(i), .flag = i % 9 + 1, .ranking = 1'000'000 - i});
    VeskDSendMessage(MESSAGE_RANKINGS_SUCCESS{lordRankingsDef::allianceLegionPower, ranking});
    auto& list = *screen->node().find<engine::VirtualList>("Size_ScrollView_list");
    engine::Batch batch;
    for (auto _ : state) {
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
        list.setOffset({0, list.offset().y + 45});
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
    }
    state.counters["rows"] = list.count();
}
BENCHMARK(scrollLegionRanks)->Unit(benchmark::kMillisecond);
