/*
 * Measures how long a screen takes from its layout file to its nodes, with or without drawing it.
 * The layout is generated, written to a temporary folder and added as a layer, from which it is
 * loaded by name. One round before the timing warms up what is kept between loads.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/dev/stage.h"
#include "engine/layout/layout.h"
#include "engine/loop/loop.h"
#include "engine/store/files.h"

using namespace engine;

namespace {
/// 100 nodes as on an ordinary screen: 14 rows of a picture, two texts, a bar and a button, in boxes that place them.
std::string screenOfAHundred() {
    std::string xml =
        R"(<Layout name="hundred" width="640" height="960"><Image name="bg" frame="bg_panel" x="320" y="480" width="640" height="960"/>
        <Text name="Text_title" x="320" y="920" size="27" font="heading" text="الحقيبة Bag"/>
        <Button name="Button_close" frame="btn_close" x="40" y="920" width="46" height="46"/>
        <Column name="rows" x="320" y="450" gap="8">)";
    // The markup has 5 elements outside the rows and 6 in each: 5 + 14 * 6 = 89. The counter below
    // shows how many nodes they become.
    for (int i = 0; i < 14; ++i)
        xml += R"(<Row gap="8"><Sprite name="icon" frame="icon_food" width="60" height="60"/><Text name="name" text="تسريع )" +
               std::to_string(i) + R"( ساعات" width="150" height="28" fit="shrink"/><Text name="count" text=")" + std::to_string(1000 + i) +
               R"(" size="17" width="80" height="24" fit="shrink"/><ProgressBar name="bar" percent="40" width="120" height="20"/>
               <Button name="use" title="استخدام" frame="btn_green" width="130" height="56"/></Row>)";
    return xml + "</Column></Layout>";
}

void openScreen(benchmark::State& state) {
    Stage stage;
    const std::string folder = std::filesystem::temp_directory_path() / "layoutBench";
    std::filesystem::create_directories(folder + "/layouts");
    std::ofstream(folder + "/layouts/hundred.xml") << screenOfAHundred();
    addLayer(folder);
    forgetLayouts();
    // A std::function, because the lambda calls itself by this name. A node counts itself and all
    // below it.
    std::function<int(const Node&)> count = [&](const Node& node) {
        int all = 1;
        for (const auto& child : node.children()) all += count(*child);
        return all;
    };
    stage.root().add(loadLayout("hundred"));  // pictures and letters are drawn once
    drawFrame();
    stage.root().removeChildren();
    for (auto _ : state) {
        Ref<Node> screen = loadLayout("hundred");
        stage.root().add(screen);
        stage.steps();
        // Argument 0 times loading and the steps alone, argument 1 the drawing as well.
        if (state.range(0)) drawFrame();
        // Counting and taking down are not timed. The screen leaves the root and its reference is
        // dropped before the steps run, so each round starts without the previous screen.
        state.PauseTiming();
        state.counters["nodes"] = count(*screen);
        screen->remove();
        screen = nullptr;
        stage.steps();
        state.ResumeTiming();
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(openScreen)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
}  // namespace
