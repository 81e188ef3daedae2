#include <benchmark/benchmark.h>

#include "engine/dev/stage.h"
#include "engine/list/virtualList.h"
#include "engine/loop/loop.h"

using namespace engine;

/// One step while a list of 10,000 rows of mixed heights scrolls fast. At most 2 ms.
static void scrollTenThousandRows(benchmark::State& state) {
    Stage stage;
    auto& list = stage.root().add(create<VirtualList>());
    list.setSize({640, 960});
    list.setSource({
        .count = [] { return 10000; },
        .measure =
            [](int i) {
                return Size{620, 60 + float(i * 37 % 120)};
            },
        .make =
            [](int) {
                auto row = create<Node>();
                for (int i = 0; i < 4; ++i) row->add(create<Text>()).name = "text" + std::to_string(i);
                row->add(create<Sprite>("icon_" + std::to_string(7)));
                return row;
            },
        .fill =
            [](Node& row, int i) {
                row.setSize({620, 60 + float(i * 37 % 120)});
                for (const auto& child : row.children()) {
                    auto* text = dynamic_cast<Text*>(child.get());
                    if (!text) continue;
                    text->setText("الصف " + std::to_string(i) + " " + text->name);
                    benchmark::DoNotOptimize(text->drawnSize());  // shaped here rather than while it is drawn
                }
            },
    });
    list.refresh();
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});  // a hard fling: 2,700 points a second
        step();
        if (list.offset().y >= 0) list.scrollTo(ScrollView::Edge::Top);
    }
}
BENCHMARK(scrollTenThousandRows)->Unit(benchmark::kMillisecond);

/// Asking ten thousand rows anew, as when a page arrives.
static void refreshTenThousandRows(benchmark::State& state) {
    Stage stage;
    auto& list = stage.root().add(create<VirtualList>());
    list.setSize({640, 960});
    list.setSource({
        .count = [] { return 10000; },
        .measure =
            [](int i) {
                return Size{620, 60 + float(i * 37 % 120)};
            },
        .make = [](int) { return create<Node>(); },
    });
    for (auto _ : state) list.refresh();
}
BENCHMARK(refreshTenThousandRows)->Unit(benchmark::kMillisecond);
