/*
 * Measures what a message costs with one subscriber and with a thousand, and what it costs to
 * subscribe and leave again. Subscriptions are held under owner keys and outlast the function that
 * made them, so each benchmark removes its own at the end. In the first two this is vital, as
 * their handlers refer to a local counter.
 */
#include <benchmark/benchmark.h>

#include "base/gameMessageManager.h"
#include "base/records/city.h"

static void messageToOneSubscriber(benchmark::State& state) {
    VesDRemoveAllMessage();  // of the clients that were measured before
    int64_t heard = 0;
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(engine::ownerKey("bench"), [&](auto&) { ++heard; });
    for (auto _ : state) VeskDSendMessage(MESSAGE_RESOURCE_UPDATE{});
    benchmark::DoNotOptimize(heard);
    VeskDRemoveMessageByTarget(engine::ownerKey("bench"));
}
BENCHMARK(messageToOneSubscriber);

static void messageToAThousand(benchmark::State& state) {
    int64_t heard = 0;
    // The same number gives the same key again, which is how the last loop finds what the first
    // one subscribed.
    const auto view = [](int i) { return engine::ownerKey("bench" + std::to_string(i)); };
    for (int i = 0; i < 1000; ++i) VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(view(i), [&](auto&) { ++heard; });
    for (auto _ : state) VeskDSendMessage(MESSAGE_RESOURCE_UPDATE{});
    benchmark::DoNotOptimize(heard);
    for (int i = 0; i < 1000; ++i) VeskDRemoveMessageByTarget(view(i));
}
BENCHMARK(messageToAThousand);

/// A view comes and goes, while others hold as many subscriptions as the argument says.
static void viewSubscribesAndLeaves(benchmark::State& state) {
    const auto view = [](int64_t i) { return engine::ownerKey("bench" + std::to_string(i)); };
    for (int64_t i = 0; i < state.range(0); ++i) VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(view(i), [](auto&) {});
    // Made once before the loop, so that building the key isn't measured.
    const engine::OwnerId leaving = engine::ownerKey("leaving");
    for (auto _ : state) {
        VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(leaving, [](auto&) {});
        VeskDRemoveMessageByTarget(leaving);
    }
    for (int64_t i = 0; i < state.range(0); ++i) VeskDRemoveMessageByTarget(view(i));
}
// Comparing both runs shows whether leaving gets slower with the number of subscriptions that
// stay.
BENCHMARK(viewSubscribesAndLeaves)->Arg(0)->Arg(10000);
