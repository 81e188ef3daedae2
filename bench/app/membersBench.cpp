#include <benchmark/benchmark.h>

#include "app/game/allianceView/allianceMemberView/allianceMemberList.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

namespace {
/// Texts are laid out when they are first drawn: the frame's batch counts too, only not its pixels.
void writeMembersDown() {
    static engine::Batch batch;
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

/// The list of an alliance of 100, as it stands once both answers have come.
engine::Ref<allianceMemberList> openMemberList(TestClient& client) {
    const auto screen = engine::create<allianceMemberList>();
    screen->initData();
    screen->show();
    client.frames(3);
    writeMembersDown();
    return screen;
}

engine::VirtualList& rowsOf(allianceMemberList& screen) { return *screen.node().find<engine::VirtualList>("Top_Size_ScrollView_member"); }

/// The screen remembers that its groups are unfolded.
void leadHundredUnfolded(TestClient& client) {
    play::leadTo("veteran");
    client.command("cheat members 100");
    client.command("draw");
    const auto screen = openMemberList(client);
    // From the lowest head up to the officials', so that the others keep their rows. The leader's is open already.
    for (int row = rowsOf(*screen).count(); row >= 3; --row) client.tap("Top_Size_ScrollView_member/row:" + std::to_string(row));
    screen->closePanel();
    client.frames(30);
}
}  // namespace

/// The member list opens and is filled: three steps. At most 8 ms.
static void openMembers(benchmark::State& state) {
    TestClient client;
    leadHundredUnfolded(client);
    for (auto _ : state) {
        const auto screen = openMemberList(client);
        state.PauseTiming();
        state.counters["lines"] = rowsOf(*screen).count();
        screen->closePanel();
        client.frames(1);
        state.ResumeTiming();
    }
}
BENCHMARK(openMembers)->Unit(benchmark::kMillisecond);

/// One step while it scrolls fast. At most 2 ms.
static void scrollMembers(benchmark::State& state) {
    TestClient client;
    leadHundredUnfolded(client);
    const auto screen = openMemberList(client);
    auto& list = rowsOf(*screen);
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});  // a hard fling: 2,700 points a second
        engine::step();
        writeMembersDown();
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
}
BENCHMARK(scrollMembers)->Unit(benchmark::kMillisecond);
