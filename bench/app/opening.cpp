/*
 * Holds what the benchmarks of screens share: clocks, a frame without its pixels, and the ways to
 * measure an opening, a movement and a fling. Openings and movements both begin by looking around,
 * so that painting and drawing left over from the setup don't fall into the measured time. A fling
 * is a movement whose every step pushes a list further.
 */
#include "opening.h"

#include <GLES3/gl3.h>

#include <ctime>

#include "engine/list/virtualList.h"
#include "engine/loop/loop.h"
#include "engine/loop/window.h"
#include "engine/render/target.h"
#include "engine/time/clock.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/worldMapView.h"

double threadSeconds() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return double(used.tv_sec) + double(used.tv_nsec) / 1e9;
}

void writeFrame() {
    // Shared by all calls, so that its room is kept from one frame to the next.
    static engine::Batch batch;
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

void lookAround(TestClient& client) {
    constexpr int seconds = 5;
    for (int second = 0; second < seconds; ++second) {
        client.wait(1);
        client.command("draw");
        // Waits for what the drawing has just set going, so that the next second starts with it
        // done.
        engine::finishBackground();
    }
    writeFrame();  // as the frames before, it leaves room for the next one's pieces
    glFinish();    // the renderer has only noted down what it was to draw
    engine::notePlayer();
}

void measureOpening(benchmark::State& state, TestClient& client, const std::function<void()>& open, int frames) {
    lookAround(client);
    for (auto _ : state) {
        open();
        for (int frame = 0; frame < frames; ++frame) writeFrame();
    }
}

void firstOpening(benchmark::internal::Benchmark* measurement) { measurement->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime(); }

void measureMovement(benchmark::State& state, TestClient& client, const std::function<void()>& begin, const std::function<void()>& next) {
    lookAround(client);
    // Both clocks start before `begin`, so the first frame's counters include what `begin` itself
    // does. The loop's own timing starts only after that.
    const double begun = engine::steadySeconds(), usedBefore = threadSeconds();
    begin();
    writeFrame();
    state.counters["first"] = 1000 * (engine::steadySeconds() - begun);
    state.counters["first used"] = 1000 * (threadSeconds() - usedBefore);
    for (auto _ : state) {
        next();
        writeFrame();
    }
}

void firstMovement(benchmark::internal::Benchmark* measurement) { measurement->Unit(benchmark::kMillisecond)->Iterations(300); }

void measureFling(benchmark::State& state, TestClient& client, std::string_view name, const std::function<void()>& meanwhile) {
    // Looked up once, before looking around: the list must be open already and must stay open
    // through all frames.
    auto* list = dynamic_cast<engine::ScrollView*>(play::find(name));
    if (!list) return state.SkipWithError(("open are: " + client.panels()).c_str());
    const auto scroll = [&] {
        constexpr float eachFrame = 45;
        meanwhile();
        // Offsets rise from a negative value at the top to 0 at the end. A list that starts at
        // -8,100 gets there after 180 frames and then begins anew.
        if (list->offset().y >= 0) list->scrollTo(engine::ScrollView::Edge::Top);
        list->setOffset({0, list->offset().y + eachFrame});
    };
    measureMovement(state, client, scroll, scroll);
}

void expectRows(benchmark::State& state, std::string_view name, int least) {
    const auto* list = dynamic_cast<engine::VirtualList*>(play::find(name));
    // A name that isn't found, or belongs to another kind of node, counts as 0 rows and so fails
    // whenever at least one is expected.
    const int rows = list ? list->count() : 0;
    state.counters["rows"] = rows;
    if (rows < least) state.SkipWithError((std::string(name) + " has " + std::to_string(rows) + " rows").c_str());
}

void flingMap(worldMapView& map, int frame, int framesEachWay) {
    constexpr float framesEachSecond = 60;
    constexpr engine::Vec2 eachFrame{18, 60};  // points
    // Acts only on the frame where a stretch begins; the scroll started there fills the others.
    // With framesEachWay 6, frame 0 moves by 108 and 360 points within 0.1 seconds, frames 1 to 5
    // do nothing, and frame 6 goes back. So frames must be counted from 0 without gaps, and
    // framesEachWay can't be 0.
    if (frame % framesEachWay) return;
    const engine::Vec2 way = eachFrame * float(frame / framesEachWay % 2 ? -framesEachWay : framesEachWay);
    map.viewScrollView->scrollToOffset(map.viewScrollView->offset() + way, float(framesEachWay) / framesEachSecond, false);
}
