/*
 * Measures the list of an alliance's wars with 500 marches, while it opens and while it scrolls. A
 * shared helper launches the marches in one request to the realm and returns their ids. The
 * scrolling benchmark needs these to change marches under the moving list.
 */
#include "engine/list/scrollView.h"
#include "opening.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panels.h"

/// The player's allies march against that many lords, and one in five leads a rally.
static std::vector<int64_t> fillWarHall(TestClient& client) {
    play::leadTo("veteran");
    constexpr int lines = 500;
    Realm& realm = Realm::running();
    std::vector<int64_t> marches;
    realm.perform("fillWarHall", [&](Realm& realm) {
        constexpr int wholeMap = 1800, rallies = 5;
        const std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, realm.uid()));
        std::vector<Uid> strangers = lordsNear(realm, realm.uid(), wholeMap);
        // Only lords outside the alliance are left as goals. At least 500 must remain, and each
        // needs some troops, since both are used below without a check.
        std::erase_if(strangers, [&](Uid lord) { return areAllies(realm, lord, realm.uid()); });
        for (int i = 0; i < lines; ++i) {
            using namespace worldMapDefine;
            // Every fifth march, beginning with the first, is of the other purpose: 100 of the
            // 500. Allies are taken in turn, so one lord may lead several.
            const int purpose = i % rallies ? worldMapTipButtonType_gongji : worldMapTipButtonType_jijie;
            const Uid ally = allies[size_t(i) % allies.size()];
            MarchRecord march{.lord = ally, .purpose = purpose, .goal = cityObjectOf(realm, strangers[size_t(i)])};
            march.troops = {{troopsOf(realm, strangers[size_t(i)]).begin()->first, 1000}};
            marches.push_back(launchMarch(realm, march));
        }
        return 0;
    });
    client.frames(3);
    return marches;
}

/// With 500 lines, two steps after the tap. At most 8 ms.
static void openWarList(benchmark::State& state) {
    TestClient client;
    fillWarHall(client);
    measureOpening(
        state, client, [] { VeskDOpenPanel("allianceWarView"); }, 2);
    state.counters["height"] = engine::scene().find<engine::ScrollView>("Top_Size_ScrollView_war")->contentSize().h;
}
BENCHMARK(openWarList)->Apply(firstOpening);

/// While 50 marches change in a second. At most 2 ms a frame.
static void scrollWarList(benchmark::State& state) {
    constexpr int frames = 60, changes = 50;
    TestClient client;
    const std::vector<int64_t> marches = fillWarHall(client);
    client.open("allianceWarView");
    // The counter lives in the lambda and goes on from call to call, hence mutable.
    measureFling(state, client, "Top_Size_ScrollView_war", [&, frame = 0]() mutable {
        // Spreads 50 changes evenly over 60 frames: frame 1 gives 50 and is left out, frames 2 to
        // 6 give 40, 30, 20, 10 and 0 and go on, then it repeats.
        if (++frame * changes % frames >= changes) return;
        Realm::running().perform("changeMarch", [&](Realm& realm) {
            MarchRecord& march = changeMarch(realm, marches[size_t(frame) % marches.size()]);
            // The difference is all the time that this march has left.
            hastenMarch(realm, march, march.ends - realm.now());
            return 0;
        });
    });
}
BENCHMARK(scrollWarList)->Apply(firstMovement);
