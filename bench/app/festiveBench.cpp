#include "base/records/player.h"
#include "opening.h"
#include "screens/items/festive/halloweenActionView.h"
#include "ui/panels/panels.h"

/// All four pranks and a hundred names fly over the city that the player sees. At most 2 ms a frame.
static void flyPranks(benchmark::State& state) {
    TestClient client;
    engine::Ref<halloweenActionView> overlay;
    const auto begin = [&] {
        overlay = engine::create<halloweenActionView>();
        overlay->initData(false, {.fromData = std::vector<std::string>(100, "Samira")});
        overlay->show();
    };
    measureMovement(state, client, begin, [] {});
    if (!overlay->node().inScene()) state.SkipWithError("they ended before");
}
BENCHMARK(flyPranks)->Apply(firstMovement);

/// 2,000 players, on one of whom a prank is to be played. At most 2 ms a frame.
static void scrollRecipients(benchmark::State& state) {
    TestClient client;
    client.realm().give(827901, 20);
    client.open("halloweenSendView");
    client.frames(5);
    for (const char* search : {"tap TextField_search", "type Lord", "tap Button_search"}) client.command(search);
    client.frames(5);
    PlayerPage page;
    for (int i = 1; i <= 2000; ++i)
        page.uinfolist.push_back(
            {.uid = 900000 + i, .nickName = "Lord " + std::to_string(i), .totalFc = 1000 * i, .cityLevel = i % 130 + 1});
    VeskDSendMessage(MESSAGE_ITEM_LORD_SEARCH_BACK{page});
    measureFling(state, client, "Top_Size_ScrollView_list");
    expectRows(state, "Top_Size_ScrollView_list", 2000);
}
BENCHMARK(scrollRecipients)->Apply(firstMovement);

/// 2,000 items that may be a present, five in a row. At most 2 ms a frame.
static void scrollPresents(benchmark::State& state) {
    TestClient client;
    for (int64_t i = 0; i < 2000; ++i) client.realm().give(300101 + i * 50, 1 + i);
    client.open("waxLetterView");
    measureFling(state, client, "Top_Size_ScrollView_items");
    expectRows(state, "Top_Size_ScrollView_items", 400);
}
BENCHMARK(scrollPresents)->Apply(firstMovement);
