/*
 * Measures a fling through a long mobilization log. A cheat writes the lines, and the view is
 * shown and loaded page by page before the measurement begins.
 */
#include "opening.h"
#include "screens/alliance/mobilization/tasks/allianceTaskLogScrollView.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"

/// 2,000 lines. At most 2 ms a frame.
static void scrollMobilizationLog(benchmark::State& state) {
    constexpr int lines = 2000;
    TestClient client;
    client.command("cheat city 16");
    client.command("cheat alliance OAS");
    client.command("cheat mobilizationLog " + std::to_string(lines));
    const auto log = engine::create<allianceTaskLogScrollView>();
    log->show();
    log->init();
    constexpr int page = 20;
    // Starts at 20, as the first page is left to the view. The last request is for 1,980, which
    // makes 99 of them.
    for (int held = page; held < lines; held += page) {
        VeskDGetCtrl<playerMobilizationCtrl>().reqOperateLog(held);
        client.frames(2);
    }
    measureFling(state, client, "Size_ScrollView_Log");
    expectRows(state, "Size_ScrollView_Log", lines);
}
BENCHMARK(scrollMobilizationLog)->Apply(firstMovement);
