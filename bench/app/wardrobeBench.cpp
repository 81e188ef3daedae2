/*
 * Measures the castle wardrobe with 300 castles: opening it, trying one on, turning the wheel and
 * scrolling the collection. Each benchmark holds a fixture that writes two tables, reloads them
 * and logs in, and that removes them again at its end, so that later benchmarks don't meet them.
 * The panels must therefore open after the fixture is made.
 */
#include "base/records/wardrobe.h"
#include "engine/list/virtualList.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "opening.h"
#include "ui/panels/panels.h"

namespace {
constexpr int64_t firstCastle = 9002101;
constexpr int castles = 300, models = 56;

/// The wardrobe with 300 castles, each in four variants.
class FullWardrobe {
public:
    FullWardrobe() {
        std::string looks = "subType,kind,quality,sort,icon,model,own,use,collection\n", dresses = "id,subType,days,price\n";
        for (int i = 0; i < castles; ++i) {
            // The 300 castles share 56 models: castle 55 has model 56, and castle 56 begins again
            // with 1.
            const std::string subType = std::to_string(10'000 + i), model = std::to_string(i % models + 1);
            looks += subType + ",1," + std::to_string(i % 5) + "," + std::to_string(i) + ",dress_castle_" + model + "," + model +
                     ",7:20|5:15|11:20|13:20,1:10|3:10|28:10|33:30,yes\n";
            // Four ids in a row belong to a castle. Castle 1 with variant 2 gets 9002101 + 4 + 2 =
            // 9002107 and 14 days; variant 0 has 0 days.
            for (int variant = 0; variant < 4; ++variant)
                dresses += std::to_string(firstCastle + i * 4 + variant) + "," + subType + "," + std::to_string(variant * 7) + ",500\n";
        }
        engine::writeFile("tables/dressLooks.csv", looks);
        engine::writeFile("tables/dresses.csv", dresses);
        engine::reloadTables();
        client.command("login");  // reads those that the city needs
    }
    // The body runs before the member client is destroyed, so the tables are reloaded while it
    // still lives.
    ~FullWardrobe() {
        engine::removeFiles("tables");
        engine::reloadTables();
    }

    TestClient client;
};

/// At most 8 ms.
void openWardrobe(benchmark::State& state) {
    FullWardrobe wardrobe;
    measureOpening(state, wardrobe.client, [] { VeskDOpenPanel("castleChangeView"); });
    expectRows(state, "Top_ScrollView_castle", castles);
}
BENCHMARK(openWardrobe)->Apply(firstOpening);

/// Another castle, all but the painting of it, which another thread does. At most 8 ms.
void tryDressOn(benchmark::State& state) {
    FullWardrobe wardrobe;
    wardrobe.client.open("castleChangeView");
    // Four ids further is the first variant of the second castle, so the look changes and not just
    // the variant.
    measureOpening(state, wardrobe.client, [] { VeskDSendMessage(MESSAGE_CASTLE_SKIN_CHANGE{.skinID = firstCastle + 4}); });
}
BENCHMARK(tryDressOn)->Apply(firstOpening);

/// From castle to castle. At most 2 ms a frame.
void turnWardrobe(benchmark::State& state) {
    FullWardrobe wardrobe;
    wardrobe.client.open("castleChangeView");
    wardrobe.client.frames(1);
    // Holds a reference to the wheel, so the panel has to stay open as long as this is called.
    const auto turn = [&wheel = *dynamic_cast<engine::VirtualList*>(play::find("Top_ScrollView_castle"))] {
        wheel.setOffset(wheel.offset() + engine::Vec2(37, 0));
    };
    measureMovement(state, wardrobe.client, turn, turn);
}
BENCHMARK(turnWardrobe)->Apply(firstMovement);

/// At most 2 ms a frame.
void scrollCollection(benchmark::State& state) {
    FullWardrobe wardrobe;
    wardrobe.client.open("castleChangeIllustrated");
    measureFling(state, wardrobe.client, "ScrollView_Size");
    expectRows(state, "ScrollView_Size", 100);
}
BENCHMARK(scrollCollection)->Apply(firstMovement);
}  // namespace
