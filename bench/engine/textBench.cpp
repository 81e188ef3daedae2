#include <benchmark/benchmark.h>

#include "engine/dev/stage.h"
#include "engine/text/text.h"

namespace engine {
namespace {
/// A countdown: a text that is new every second.
void changedText(benchmark::State& state) {
    const Stage stage;
    Text& text = scene().add(create<Text>());
    int seconds = 0;
    for (auto _ : state) {
        ++seconds;
        text.setText(std::to_string(seconds / 60 % 60) + ":" + std::to_string(seconds % 60));
        benchmark::DoNotOptimize(text.size());
        destroyUnreferenced();
    }
}
BENCHMARK(changedText);

void wrappedChatLine(benchmark::State& state) {
    const Stage stage;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            layoutText("أحمد: Hello 你好 🔥 نلتقي عند البوابة, then we ride to the old gate together", {}, {300, 0}, Fit::Wrap));
}
BENCHMARK(wrappedChatLine);
}  // namespace
}  // namespace engine
