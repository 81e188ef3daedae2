#include "opening.h"
#include "ui/panels/panels.h"

/// From the tap to the frame in which the beast's record stands there: two steps. At most 8 ms.
static void openBeast(benchmark::State& state, const char* panel, const char* cheat, const char* shown) {
    TestClient client;
    play::leadTo("veteran");
    client.command(std::string("cheat beast ") + cheat);
    measureOpening(
        state, client, [&] { VeskDOpenPanel(panel); }, 2);
    if (!client.sees(shown)) state.SkipWithError(("open are: " + client.panels()).c_str());
}
BENCHMARK_CAPTURE(openBeast, fed, "alliancePetMainView", "donate 5", "Text_curPoint")->Apply(firstOpening);
BENCHMARK_CAPTURE(openBeast, tried, "alliancePetMainView", "trial 10", "Button_call")->Apply(firstOpening);
BENCHMARK_CAPTURE(openBeast, awaited, "alliancePetReduceTimeView", "call 1 9000", "btn_donate")->Apply(firstOpening);
BENCHMARK_CAPTURE(openBeast, chosen, "alliancePetSelectView", "call 1 0", "Top_Size_ScrollView_pet")->Apply(firstOpening);
