/*
 * Measures the hospital, the embassy's helps and the reinforcements, each described by a
 * FullScreen, so that the same two functions can open and scroll all three. leadTo() makes the
 * player a veteran and runs the screen's cheats before its panel opens. A last benchmark drags the
 * slider in the hospital.
 */
#include "opening.h"
#include "ui/panels/panels.h"
#include "ui/widgets/controls/commonSlider.h"

namespace {
/// A screen of the city's care when it is as full as it can get.
struct FullScreen {
    // The panel to open and the list in it whose rows are checked. The cheats are written without
    // the leading word "cheat", which leadTo() adds, and run in the order given; rows is the
    // number expected once they have run.
    const char *panel, *list;
    std::vector<const char*> cheats;
    int rows;
};
const FullScreen hospital{"hospitalView", "Top_Size_scrollViewHospital", {"wound 100 all"}, 50};
const FullScreen helps{"embassyView", "Top_Size_ScrollView_embassy", {"members 100", "helpCalls 200"}, 200};
const FullScreen parties{"reinforcementsView", "Top_Size_ScrollView_army", {"members 100", "station 50"}, 50};

void leadTo(TestClient& client, const FullScreen& screen) {
    play::leadTo("veteran");
    for (const char* cheat : screen.cheats) client.command(std::string("cheat ") + cheat);
}
}  // namespace

/// At most 8 ms.
static void openCare(benchmark::State& state, const FullScreen& screen) {
    TestClient client;
    leadTo(client, screen);
    measureOpening(state, client, [&] { VeskDOpenPanel(screen.panel); });
    expectRows(state, screen.list, screen.rows);
}
// The first "hospital" only names the run in the results, the second is the FullScreen that is
// passed.
BENCHMARK_CAPTURE(openCare, hospital, hospital)->Apply(firstOpening);
BENCHMARK_CAPTURE(openCare, helps, helps)->Apply(firstOpening);
BENCHMARK_CAPTURE(openCare, parties, parties)->Apply(firstOpening);

/// At most 2 ms a frame.
static void scrollCare(benchmark::State& state, const FullScreen& screen) {
    TestClient client;
    leadTo(client, screen);
    client.open(screen.panel);
    measureFling(state, client, screen.list);
    expectRows(state, screen.list, screen.rows);
}
BENCHMARK_CAPTURE(scrollCare, hospital, hospital)->Apply(firstMovement);
BENCHMARK_CAPTURE(scrollCare, helps, helps)->Apply(firstMovement);
BENCHMARK_CAPTURE(scrollCare, parties, parties)->Apply(firstMovement);

/// A finger drags the slider of the wounded to heal. At most 2 ms a frame.
static void slideWounded(benchmark::State& state) {
    TestClient client;
    leadTo(client, hospital);
    client.open(hospital.panel);
    client.frames(5);
    // Looked up once and kept by reference, so the panel has to stay open for as long as it is
    // measured.
    auto& slider = *play::find("CCS_commonSlider_dismissslider")->attached<commonSlider>();
    int64_t value = 0;
    // Goes 7, 14, up to 98, then 5, since (98 + 7) % 100 is 5; the value differs from frame to
    // frame.
    const auto slide = [&] { slider.updateSlier(value = (value + 7) % 100); };
    measureMovement(state, client, slide, slide);
}
BENCHMARK(slideWounded)->Apply(firstMovement);
