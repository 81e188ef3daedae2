#include <benchmark/benchmark.h>

#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/game/commonUIWidget/controls/commonSlider.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "engine/widget/widgets.h"

namespace {
/// A screen of the city's care when it is as full as it can get.
struct FullScreen {
    const char *panel, *list;
    std::vector<const char*> cheats;
    int rows;
};
const FullScreen hospital{"hospitalView", "Top_Size_scrollViewHospital", {"wound 100 all"}, 50};
const FullScreen helps{"embassyView", "Top_Size_ScrollView_embassy", {"members 100", "helpCalls 200"}, 200};
const FullScreen parties{"reinforcementsView", "Top_Size_ScrollView_army", {"members 100", "station 50"}, 50};

/// Texts are laid out when they are first drawn: the frame's batch counts too, only not its pixels.
void stepAndWriteDown() {
    static engine::Batch batch;
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

void leadTo(TestClient& client, const FullScreen& screen) {
    play::leadTo("veteran");
    for (const char* cheat : screen.cheats) client.command(std::string("cheat ") + cheat);
    client.frames(60);
}

engine::VirtualList* opened(const FullScreen& screen) {
    VeskDOpenPanel(screen.panel);
    stepAndWriteDown();
    return engine::scene().find<engine::VirtualList>(screen.list);
}
}  // namespace

/// From the tap to the first frame. At most 8 ms.
static void openCare(benchmark::State& state, const FullScreen& screen) {
    TestClient client;
    leadTo(client, screen);
    for (auto _ : state) {
        opened(screen);
        state.PauseTiming();
        client.frames(5);
        const auto* list = engine::scene().find<engine::VirtualList>(screen.list);
        if (!list || list->count() < screen.rows) return state.SkipWithError(("open are: " + client.panels()).c_str());
        VeskDRemoveAllPanelFromManager();
        client.frames(2);
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(openCare, hospital, hospital)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openCare, helps, helps)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openCare, parties, parties)->Unit(benchmark::kMillisecond);

/// One frame of a fast scroll. At most 2 ms.
static void scrollCare(benchmark::State& state, const FullScreen& screen) {
    TestClient client;
    leadTo(client, screen);
    opened(screen);
    client.frames(5);
    auto* list = engine::scene().find<engine::VirtualList>(screen.list);
    if (!list || list->count() < screen.rows) return state.SkipWithError(("open are: " + client.panels()).c_str());
    for (auto _ : state) {
        list->setOffset({0, list->offset().y + 45});  // a hard fling: 2,700 points a second
        stepAndWriteDown();
        if (list->offset().y >= 0) list->scrollTo(engine::ScrollView::Edge::Top);
    }
}
BENCHMARK_CAPTURE(scrollCare, hospital, hospital)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(scrollCare, helps, helps)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(scrollCare, parties, parties)->Unit(benchmark::kMillisecond);

/// One frame while a finger drags the slider of the wounded to heal. At most 2 ms.
static void slideWounded(benchmark::State& state) {
    TestClient client;
    leadTo(client, hospital);
    auto* list = opened(hospital);
    client.frames(5);
    const auto* place = list ? list->find<engine::Node>("CCS_commonSlider_dismissslider") : nullptr;
    if (!place) return state.SkipWithError(("open are: " + client.panels()).c_str());
    auto& slider = *place->attached<commonSlider>();
    int64_t value = 0;
    for (auto _ : state) {
        slider.updateSlier(value = (value + 7) % 100);
        stepAndWriteDown();
    }
}
BENCHMARK(slideWounded)->Unit(benchmark::kMillisecond);
