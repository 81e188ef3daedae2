#include <benchmark/benchmark.h>

#include "engine/action/action.h"
#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/time/clock.h"

using namespace engine;

// What a step costs apart from drawing. A full city has some 3,000 nodes, a few hundred of them moving: 2 ms in all.
namespace {
Node& plant(Node& parent, int count) {
    Node& group = parent.add(create<Node>());
    for (int i = 0; i < count; ++i) {
        Node& node = group.add(create<Node>());
        node.setSize({40, 40});
        node.setPosition({float(i % 64) * 10, float(i / 64 % 96) * 10});
    }
    return group;
}

void stepAtRest(benchmark::State& state) {
    Stage stage;
    for (const auto& node : plant(stage.root(), int(state.range(0))).children()) scheduler().every(node->id(), 1000, [](float) {});
    for (auto _ : state) mainClock().step(1 / 60.f);
}
BENCHMARK(stepAtRest)->ArgName("nodes")->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);

void stepMoving(benchmark::State& state) {
    Stage stage;
    for (const auto& node : plant(stage.root(), int(state.range(0))).children())
        node->run(forever(sequence({moveBy(1, {10, 0}).ease(Ease::SineInOut), moveBy(1, {-10, 0}).ease(Ease::SineInOut)})));
    for (auto _ : state) mainClock().step(1 / 60.f);
}
BENCHMARK(stepMoving)->ArgName("nodes")->Arg(300)->Unit(benchmark::kMicrosecond);

void timersOfEachStep(benchmark::State& state) {
    Scheduler timers;
    for (int i = 0; i < state.range(0); ++i) timers.every(OwnerId(1'000'000'000 + i), 0, [](float) {});
    for (auto _ : state) timers.step(1 / 60.f);
}
BENCHMARK(timersOfEachStep)->ArgName("timers")->Arg(300)->Unit(benchmark::kMicrosecond);

void endTimersOfOneOwner(benchmark::State& state) {
    Scheduler timers;
    for (int i = 0; i < state.range(0); ++i) timers.every(OwnerId(1'000'000'000 + i), 1, [](float) {});
    for (auto _ : state) {
        timers.once(1, 1, [] {});
        timers.cancelAll(1);
    }
}
BENCHMARK(endTimersOfOneOwner)->ArgName("others")->Arg(10)->Arg(100'000);

/// Dragging the city: every node below stands elsewhere.
void scrollAll(benchmark::State& state) {
    Stage stage;
    Node& city = plant(stage.root(), int(state.range(0)));
    float x = 0;
    for (auto _ : state) {
        city.setPosition({++x, 0});
        for (const auto& node : city.children()) benchmark::DoNotOptimize(node->worldMatrix());
    }
}
BENCHMARK(scrollAll)->ArgName("nodes")->Arg(3'000)->Unit(benchmark::kMicrosecond);

void press(benchmark::State& state) {
    Stage stage;
    for (const auto& node : plant(stage.root(), int(state.range(0))).children()) onTap(*node, [](Touch&) {});
    for (auto _ : state) {
        input::press({300, 300});
        input::lift({300, 300});
    }
}
BENCHMARK(press)->ArgName("nodes")->Arg(3'000)->Unit(benchmark::kMicrosecond);

void enterAndLeave(benchmark::State& state) {
    Stage stage;
    for (auto _ : state) {
        plant(stage.root(), int(state.range(0))).remove();
        destroyUnreferenced();
    }
}
BENCHMARK(enterAndLeave)->ArgName("nodes")->Arg(100)->Arg(3'000)->Unit(benchmark::kMicrosecond);
}  // namespace
