#include <benchmark/benchmark.h>

#include "app/game/bagView/halloweenView/halloweenActionView.h"
#include "app/game/bagView/halloweenView/halloweenSendView.h"
#include "app/game/bagView/waxLetterView.h"
#include "app/records/player.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

namespace {
void stepAndWriteDown() {
    static engine::Batch batch;
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

void scroll(benchmark::State& state, engine::VirtualList& list) {
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});  // a hard fling: 2,700 points a second
        stepAndWriteDown();
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
}
}  // namespace

/// One frame while all four pranks and a hundred names fly over the city that the player sees. At most 2 ms.
static void flyPranks(benchmark::State& state) {
    TestClient client;
    client.command("draw");
    engine::Ref<halloweenActionView> overlay;
    const auto begin = [&] {
        overlay = engine::create<halloweenActionView>();
        overlay->initData(false, {.fromData = std::vector<std::string>(100, "Samira")});
        overlay->show();
        client.frames(30);
    };
    begin();
    for (auto _ : state) {
        stepAndWriteDown();
        if (overlay->node().inScene()) continue;
        state.PauseTiming();
        begin();
        state.ResumeTiming();
    }
}
BENCHMARK(flyPranks)->Unit(benchmark::kMillisecond);

/// One frame while 2,000 players scroll, on one of whom a prank is to be played. At most 2 ms.
static void scrollRecipients(benchmark::State& state) {
    TestClient client;
    client.realm().give(827901, 20);
    const auto screen = engine::create<halloweenSendView>();
    screen->open({});
    screen->show();
    client.frames(5);
    PlayerPage page;
    for (int i = 1; i <= 2000; ++i)
        page.uinfolist.push_back(
            {.uid = 900000 + i, .nickName = "Lord " + std::to_string(i), .totalFc = 1000 * i, .cityLevel = i % 130 + 1});
    VeskDSendMessage(MESSAGE_ITEM_LORD_SEARCH_BACK{page});
    scroll(state, *screen->node().find<engine::VirtualList>("Top_Size_ScrollView_list"));
}
BENCHMARK(scrollRecipients)->Unit(benchmark::kMillisecond);

/// The same for 2,000 items that may be a present. At most 2 ms.
static void scrollPresents(benchmark::State& state) {
    TestClient client;
    for (int64_t i = 0; i < 2000; ++i) client.realm().give(300101 + i * 50, 1 + i);
    const auto screen = engine::create<waxLetterView>();
    screen->initData(1, 0);
    screen->show();
    client.frames(30);
    scroll(state, *screen->node().find<engine::VirtualList>("Top_Size_ScrollView_items"));
}
BENCHMARK(scrollPresents)->Unit(benchmark::kMillisecond);
