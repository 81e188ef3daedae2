#include <benchmark/benchmark.h>

#include "app/common/core/gameMessageManager.h"
#include "app/records/platform.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

/// A hard fling, 2,700 points a second, for as long as the measurement lasts. A frame counts with its batch, without its pixels.
static void fling(benchmark::State& state, const char* name) {
    auto& list = *dynamic_cast<engine::VirtualList*>(play::find(name));
    engine::Batch batch;
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
    state.counters["rows"] = list.count();
}

/// The lords of the kingdom bid meanwhile. At most 2 ms.
static void scrollListings(benchmark::State& state) {
    TestClient client;
    for (const char* line : {"cheat city 130", "cheat activity 9001760 close", "cheat activity 9001760 open", "cheat phase 9001760",
                             "cheat listings 2 488", "habits bidAtAuction", "open newTradeBoardView"})
        client.command(line);
    client.frames(30);
    client.command("draw");
    fling(state, "Top_Size_ScrollView_list");
}
BENCHMARK(scrollListings)->Unit(benchmark::kMillisecond);

/// At most 2 ms.
static void scrollFriends(benchmark::State& state) {
    TestClient client;
    client.command("open faceTreasureInviteView");
    client.frames(30);
    SocialFriends friends{.flag = 1};
    for (int i = 0; i < 2000; ++i) friends.friendList.push_back({std::to_string(i), "أمير " + std::to_string(i)});
    VeskDSendMessage(MESSAGE_FACEBOOK_FLAGBACK_ALLFRIENDS{friends});
    client.frames(3);
    client.command("draw");
    fling(state, "Top_Size_ScrollView_friends");
}
BENCHMARK(scrollFriends)->Unit(benchmark::kMillisecond);
