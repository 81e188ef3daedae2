#include <benchmark/benchmark.h>

#include "app/common/gameMessageManager.h"
#include "app/records/city.h"

static void messageToOneSubscriber(benchmark::State& state) {
    int64_t heard = 0;
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(engine::ownerKey("bench"), [&](auto&) { ++heard; });
    for (auto _ : state) VeskDSendMessage(MESSAGE_RESOURCE_UPDATE{});
    benchmark::DoNotOptimize(heard);
    VeskDRemoveMessageByTarget(engine::ownerKey("bench"));
}
BENCHMARK(messageToOneSubscriber);
