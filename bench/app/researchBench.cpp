/*
 * Measures a research tree of 300 technologies, once while it opens and once while it scrolls. A
 * shared helper makes the branches, lets a collegeScrollView grow from them and puts it into the
 * scene. The first benchmark passes that helper on as the step to be timed, the second calls it
 * beforehand and times the fling.
 */
#include "engine/scene/part.h"
#include "opening.h"
#include "screens/research/collegeScrollView.h"
#include "state/descriptions/collegeDesRead.h"

static engine::ScrollView& scrollOfTree(const collegeScrollView& tree) {
    return engine::part<engine::ScrollView>(tree.node(), "Size_ScrollView");
}

/// 300 technologies, three in a row, with 400 lines. The military ones stand in it again and again.
static engine::Ref<collegeScrollView> showLargeTree() {
    constexpr size_t count = 300, across = 3, withTwoLines = 103;
    // 100 rows and one spare: 184 * 101 = 18584. The first row stands at 18400 and the last at
    // 184, so neither lies on an edge.
    constexpr float row = 184, height = row * (count / across + 1);
    const std::vector<int64_t> ids = collegeDesRead::getTree("military");
    std::vector<collegeScrollView::Branch> branches;
    for (size_t i = 0; i < count; ++i) {
        branches.push_back({ids[i % ids.size()], {120 + 200 * float(i % across), height - row * float(i / across + 1)}});
        // All but the first row get one prerequisite, which makes 297 lines; the last 103
        // technologies get a second, which makes 400.
        if (i >= across) branches.back().prerequisites.push_back(branches[i - across].tid);
        if (i >= count - withTwoLines) branches.back().prerequisites.push_back(branches[i - across + 1].tid);
    }
    const auto tree = engine::create<collegeScrollView>("collegeWarScrollView");
    scrollOfTree(*tree).setContentSize({640, height}, engine::ScrollView::Hold::Start);
    tree->grow(branches);
    engine::scene().add(tree);
    return tree;
}

/// At most 8 ms.
static void openResearchTree(benchmark::State& state) {
    TestClient client;
    measureOpening(state, client, [] { showLargeTree(); });
}
BENCHMARK(openResearchTree)->Apply(firstOpening);

/// At most 2 ms a frame; `nodes` is how many technologies ever got one.
static void scrollResearchTree(benchmark::State& state) {
    TestClient client;
    const auto tree = showLargeTree();
    measureFling(state, client, "Size_ScrollView");
    const auto isTechnology = [](const auto& node) { return node->name.starts_with("technology_"); };
    state.counters["nodes"] = double(std::ranges::count_if(scrollOfTree(*tree).content().children(), isTechnology));
}
BENCHMARK(scrollResearchTree)->Apply(firstMovement);
