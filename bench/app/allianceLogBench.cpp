#include "engine/list/virtualList.h"
#include "opening.h"
#include "screens/alliance/allianceMainScroll.h"
#include "ui/panels/panels.h"

namespace {
void keepLongLog(TestClient& client) {
    client.command("cheat alliance OAS");
    client.command("cheat allianceLog 2000");
}

allianceMainScroll& allianceBody() { return *play::find("CCS_allianceMainScroll_scroll")->attached<allianceMainScroll>(); }

void openWholeLog(TestClient& client) {
    client.open("allianceMainView");
    client.frames(30);
    allianceBody().showLog();
    auto& list = *dynamic_cast<engine::VirtualList*>(play::find("ScrollView_log"));
    for (int loaded = 0; std::exchange(loaded, list.count()) < list.count();) {
        list.scrollTo(engine::ScrollView::Edge::Bottom);
        client.command("drag 320 200 320 600");
        client.wait(1);
    }
}
}  // namespace

/// The alliance's main screen, until a log of 2,000 entries has arrived: two steps. At most 8 ms.
static void openAllianceMain(benchmark::State& state) {
    TestClient client;
    keepLongLog(client);
    measureOpening(
        state, client, [] { VeskDOpenPanel("allianceMainView"); }, 2);
}
BENCHMARK(openAllianceMain)->Apply(firstOpening);

/// From its menu to that log. At most 8 ms.
static void openAllianceLog(benchmark::State& state) {
    TestClient client;
    keepLongLog(client);
    client.open("allianceMainView");
    measureOpening(state, client, [] { allianceBody().showLog(); });
    expectRows(state, "ScrollView_log", 20);  // a page
}
BENCHMARK(openAllianceLog)->Apply(firstOpening);

/// The same when he has scrolled to its end before. At most 8 ms.
static void reopenAllianceLog(benchmark::State& state) {
    TestClient client;
    keepLongLog(client);
    openWholeLog(client);
    allianceBody().showMenu();
    measureOpening(state, client, [] { allianceBody().showLog(); });
    expectRows(state, "ScrollView_log", 2000);
}
BENCHMARK(reopenAllianceLog)->Apply(firstOpening);

/// All of it. At most 2 ms.
static void scrollAllianceLog(benchmark::State& state) {
    TestClient client;
    keepLongLog(client);
    openWholeLog(client);
    measureFling(state, client, "ScrollView_log");
    expectRows(state, "ScrollView_log", 2000);
}
BENCHMARK(scrollAllianceLog)->Apply(firstMovement);
