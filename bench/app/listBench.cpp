/*
 * Measures two pieces of the interface on a bare stage, without a client: scrolling a very long
 * list, and laying out chat lines that mix scripts, an emoji and a link. The list benchmark drives
 * steps and drawing itself, while the chat benchmark only computes layouts and draws nothing.
 */
#include <benchmark/benchmark.h>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

using namespace engine;

namespace {
// The order of the children matters: the icon is 0 and the two texts are 1 and 2, and the list's
// callback casts them by these numbers.
Ref<Node> row() {
    auto made = create<Node>();
    made->setSize({640, 115});
    auto& icon = made->add(create<Sprite>("icon_food"));
    icon.setPosition({580, 57});
    for (const float y : {80.f, 36.f}) {
        auto& words = made->add(create<Text>());
        words.setFit(Fit::Shrink, {300, 30});
        words.setPosition({340, y});
    }
    return made;
}

/// Half a row further in every frame, so that rows come and go all the time; they were shown once, by the frame that starts the renderer.
void scrollTenThousandRows(benchmark::State& state) {
    Stage stage;
    auto& place = stage.root().add(create<VirtualList>());
    place.setSize({640, 880});
    auto& list = place.attach<commonAutoScrollList>();
    list.setSingleCreate(row);
    std::vector<int> players(10'000);
    for (size_t i = 0; i < players.size(); ++i) players[i] = int(i);
    list.updateScrollView({640, 115}, players, [](Node& cell, int player) {
        static_cast<Text&>(*cell.children()[1]).setText("الأمير سالم " + std::to_string(player));
        static_cast<Text&>(*cell.children()[2]).setText("القوة: " + std::to_string(player * 977));
    });
    stage.steps();
    drawFrame();
    for (auto _ : state) {
        const float next = place.offset().y + 57;
        // The offset is negative at the top and rises towards 0 at the end. With 10,000 rows of
        // 115 points and no gaps it starts at 880 - 1,150,000 = -1,149,120, and once the next step
        // would reach 0 it goes back there.
        place.setOffset({0, next < 0 ? next : place.size().h - place.contentSize().h});
        stage.steps();
        drawFrame();
    }
    // Counts the cells that exist at the end, to be compared with the 10,000 players.
    state.counters["cells"] = double(place.content().children().size());
}
BENCHMARK(scrollTenThousandRows)->Unit(benchmark::kMillisecond);

void layOutThousandChatLines(benchmark::State& state) {
    Stage stage;
    int line = 0;
    for (auto _ : state)
        for (int i = 0; i < 1000; ++i) {
            // The number runs on through all iterations, the second starting at 1001, so no line
            // is ever laid out twice and no cache of whole texts could answer.
            const std::string number = std::to_string(++line);
            benchmark::DoNotOptimize(layoutText("أحمد: Hello 你好 🔥 نلتقي عند البوابة " +
                                                    Markup::span("(" + number + ",20)", {.underline = true, .link = "posXY"}) +
                                                    " قبل الغروب ومعنا كل الجنود!",
                                                {.size = 22, .byPlayer = true}, {420, 0}, Fit::Wrap));
        }
}
BENCHMARK(layOutThousandChatLines)->Unit(benchmark::kMillisecond);
}  // namespace
