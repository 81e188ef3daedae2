/*
 * Measures a panel that lists the marches at an alliance's farm: first its opening, then a fling
 * through its rows. Both benchmarks have the farm filled with marches before the panel opens, and
 * realm and panel find the building by the same land number.
 */
#include "base/records/territory.h"
#include "opening.h"
#include "state/alliance/territory/buildings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panels.h"

namespace {
constexpr int marchCount = 100;
constexpr int64_t farm = 3721;

/// The player's allies gather at the farm of his alliance.
void fillMine(TestClient& client) {
    play::leadTo("veteran");
    Realm::running().perform("fillMine", [](Realm& realm) {
        const int64_t aid = allianceIdOf(realm, realm.uid());
        const std::vector<Uid> allies = membersOf(realm, aid);
        const auto mine = findObject(realm, landBuildingOf(realm, aid, farm)->id);
        for (int i = 0; i < marchCount; ++i) {
            // Allies take turns: with 30 of them, march 30 belongs to allies[0] again. There must
            // be at least one, or the remainder divides by zero.
            const Uid ally = allies[size_t(i) % allies.size()];
            MarchRecord march{.lord = ally, .purpose = worldMapDefine::worldMapTipButtonType_caiji, .goal = mine.value()};
            march.troops = {{401, 1000}, {501, 1000}, {601, 1000}};
            finishStage(realm, launchMarch(realm, march));
        }
        return 0;
    });
    client.frames(3);
}

void openMine() { VeskDOpenPanel("allianceBuildInfoView", {{"bid", farm}}); }
}  // namespace

/// Until its first page has come: two steps. At most 8 ms.
static void openMineMarches(benchmark::State& state) {
    TestClient client;
    fillMine(client);
    measureOpening(state, client, openMine, 2);
    // Fewer than the hundred marches launched, because only the first page is awaited here.
    expectRows(state, "Top_Size_ScrollView_troops", 8);
}
BENCHMARK(openMineMarches)->Apply(firstOpening);

/// With every page loaded. At most 2 ms a frame.
static void scrollMineMarches(benchmark::State& state) {
    TestClient client;
    fillMine(client);
    openMine();
    // Lets the panel's own first page arrive, which takes two steps, before the message below
    // brings the whole list.
    client.frames(2);
    const Realm& realm = Realm::running();
    // One message with all the marches takes the place of loading page after page, so the fling
    // meets the full list from its first frame.
    MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE all;
    for (const MarchRecord* march : marchesAt(realm, landBuildingOf(realm, allianceIdOf(realm, realm.uid()), farm)->id))
        all.queues.push_back(marchViewOf(realm, *march));
    VeskDSendMessage(all);
    measureFling(state, client, "Top_Size_ScrollView_troops");
    expectRows(state, "Top_Size_ScrollView_troops", marchCount);
}
BENCHMARK(scrollMineMarches)->Apply(firstMovement);
