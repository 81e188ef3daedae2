#include "opening.h"

#include "engine/render/damage.h"
#include "engine/render/target.h"

static void lookAround(TestClient& client) {
    constexpr int seconds = 5;
    for (int second = 0; second < seconds; ++second) {
        client.wait(1);
        client.command("draw");
        engine::finishBackground();
    }
}

void measureOpening(benchmark::State& state, TestClient& client, const std::function<void()>& open, int frames) {
    lookAround(client);
    static engine::Batch batch;
    for (auto _ : state) {
        open();
        for (int frame = 0; frame < frames; ++frame) {
            engine::step();
            engine::writeDown(engine::scene(), engine::frameTarget(), batch);
        }
    }
}

void firstOpening(benchmark::internal::Benchmark* measurement) { measurement->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime(); }
