#include "base/constants/warGemDef.h"
#include "opening.h"
#include "screens/warGems/wargemView.h"
#include "state/warGems/warGemltCtrl.h"
#include "ui/panels/panels.h"

/// As many piles as the bag shows cells at most.
static void fillGemBag(TestClient& client) {
    client.command("cheat tutorials");
    const auto& families = warGemltCtrl::families();
    for (int64_t i = 0; i < WAR_GEM_BAG_CELL_MAX; ++i) {
        const ItemId family = families[size_t(i) % families.size()].family;
        const int64_t level = i / std::ssize(families) % warGemltCtrl::highestLevel() + 1;
        client.realm().give(family + level, WAR_GEM_BAG_CELL_OVERLAP_MAX);
    }
}

/// The gems' screen, with those that are set in. At most 8 ms.
static void openGems(benchmark::State& state) {
    TestClient client;
    fillGemBag(client);
    measureOpening(state, client, [] { VeskDOpenPanel("wargemView"); });
}
BENCHMARK(openGems)->Apply(firstOpening);

/// From there to the bag with 500 entries. At most 8 ms.
static void openGemBag(benchmark::State& state) {
    TestClient client;
    fillGemBag(client);
    client.open("wargemView");
    measureOpening(state, client, [] { play::find("wargemView")->attached<wargemView>()->initShowBtn(true); });
    expectRows(state, "Size_ScrollView_bag", 100);
}
BENCHMARK(openGemBag)->Apply(firstOpening);

/// At most 2 ms a frame.
static void scrollGemBag(benchmark::State& state) {
    TestClient client;
    fillGemBag(client);
    client.open("wargemView");
    client.tap("Button_gem");
    measureFling(state, client, "Size_ScrollView_bag");
}
BENCHMARK(scrollGemBag)->Apply(firstMovement);
