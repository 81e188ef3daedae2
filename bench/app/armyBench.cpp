/*
 * Measures the army's screens and the automatic hunt. The screens are opened, scrolled and dragged
 * after gatherEveryKind() has given the lord a thousand of every kind, which makes their lists
 * long. The hunt is measured differently: a fresh client is prepared with the timer stopped, and
 * the frame that has to catch up on hours of absence runs with the timer on.
 */
#include "opening.h"
#include "state/army/army.h"
#include "state/army/armyltCtrl.h"
#include "state/city/buffs.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/autokillCtrl.h"
#include "ui/panels/panels.h"
#include "ui/widgets/controls/commonSlider.h"

/// A lord with soldiers and traps of every kind there is.
static void gatherEveryKind(TestClient& client) {
    play::leadTo("veteran");
    for (const auto& troop : armyltCtrl::troops()) client.command("cheat troops " + std::to_string(troop.armyID) + " 1000");
}

/// At most 8 ms.
static void openTroops(benchmark::State& state) {
    TestClient client;
    gatherEveryKind(client);
    measureOpening(state, client, [] { VeskDOpenPanel("troopFlagView"); });
    expectRows(state, "Top_Size_ScrollView_troop", 15);  // with several kinds in each
}
BENCHMARK(openTroops)->Apply(firstOpening);

/// With a row for each kind that marches, two steps after the tap. At most 8 ms.
static void openPresetEditor(benchmark::State& state) {
    TestClient client;
    gatherEveryKind(client);
    measureOpening(
        state, client, [] { VeskDOpenPanel("troopFlagTeams"); }, 2);
    expectRows(state, "Top_Size_ScrollView_go", 40);
}
BENCHMARK(openPresetEditor)->Apply(firstOpening);

static void scrollTroops(benchmark::State& state) {
    TestClient client;
    gatherEveryKind(client);
    client.open("troopFlagView");
    measureFling(state, client, "Top_Size_ScrollView_troop");
}
BENCHMARK(scrollTroops)->Apply(firstMovement);

static void scrollPresetEditor(benchmark::State& state) {
    TestClient client;
    gatherEveryKind(client);
    client.open("troopFlagTeams");
    measureFling(state, client, "Top_Size_ScrollView_go");
}
BENCHMARK(scrollPresetEditor)->Apply(firstMovement);

static void dragPresetShare(benchmark::State& state) {
    TestClient client;
    gatherEveryKind(client);
    client.open("troopFlagTeams");
    int64_t percent = 0;
    // The share goes 3, 6, up to 99, then 2, 5 and so on, since (99 + 3) % 100 is 2. As 3 and 100
    // have no common divisor, it passes through all hundred values before one repeats, and no two
    // frames in a row set the same one.
    const auto drag = [&] { play::find("CCS_commonSlider_slider")->attach<commonSlider>().updateSlier(percent = (percent + 3) % 100); };
    measureMovement(state, client, drag, drag);
}
BENCHMARK(dragPresetShare)->Apply(firstMovement);

/// Three marches hunt while the player is away for a working day.
static void catchUpHunting(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        TestClient client;
        play::leadTo("veteran");
        Realm& realm = Realm::running();
        realm.perform("bench", [](Realm& realm) {
            const TroopCounts army = troopsOf(realm, realm.uid());
            // Puts a thousand of the last kind in the army's counts into preset 1. The order to
            // hunt below uses the same index, and the same thousand of item 300403 that are gained
            // here, so this has to be done before it.
            realm.player<Army>().presets[1].troops = {{army.rbegin()->first, 1000}};
            startBuff(realm, buffFrom(huntingTimeBuff, 1));
            gain(realm, realm.uid(), {{300403, 1000}});
            return 0;
        });
        VeskDGetCtrl<autokillCtrl>().reqAutokillStart({.autoState = true,
                                                       .compileIndex = 1,
                                                       .minLevel = 1,
                                                       .maxLevel = 30,
                                                       .userQueueNum = 3,
                                                       .itemList = {{300403, 1000}},
                                                       .autoUseItem = true});
        // The hunt gets a few frames before the clock leaps, so that the time away falls after its
        // start.
        client.frames(3);
        // 28,800 seconds pass in one leap, which leaves all that happened in them to the next
        // frame.
        realm.moveClock(8 * 3600);
        state.ResumeTiming();
        client.frames(1);
    }
}
BENCHMARK(catchUpHunting)->Unit(benchmark::kMillisecond)->Iterations(3);
