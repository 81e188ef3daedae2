#include <benchmark/benchmark.h>

#include "app/testClient.h"
#include "engine/loop/loop.h"
#include "engine/render/target.h"

/// One frame of the fountain while thirty icons and the results of ten wishes fly, its water's look through the screen included. At most
/// 2 ms; the pixels are drawn apart.
static void wishTenTimes(benchmark::State& state) {
    TestClient client;
    for (const char* line : {"cheat city 16", "cheat tutorials", "cheat privilege 12", "give 1001 1000000000", "open treasureHuntView"})
        client.command(line);
    client.wait(3);
    client.tap("btn_tenClick");
    const auto wish = [&] {
        client.command("cheat freeWishes 10");
        client.tap("treasureHuntSingle/Button_resSingle");
        client.frames(2);
        if (client.sees("commonPromptBox/Button_yes")) client.tap("commonPromptBox/Button_yes");
        client.frames(3);
    };
    static engine::Batch batch;
    const auto writeDown = [] { engine::writeDown(engine::scene(), engine::frameTarget(), batch); };
    wish();
    for (int i = 0; i < 120; ++i) engine::step(), writeDown();  // pictures and programs are made once
    constexpr int framesOfResults = 100;
    int frame = framesOfResults;
    for (auto _ : state) {
        if (frame++ == framesOfResults) {
            state.PauseTiming();
            while (client.panels().find("endlessTreasureGainView") != std::string::npos) client.tap("Button_ok"), client.frames(30);
            wish();
            frame = 0;
            state.ResumeTiming();
        }
        engine::step();
        writeDown();
    }
}
BENCHMARK(wishTenTimes)->Unit(benchmark::kMillisecond);
