#include <benchmark/benchmark.h>

#include "engine/dev/stage.h"
#include "engine/list/virtualList.h"

using namespace engine;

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
