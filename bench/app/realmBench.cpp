#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>

#include "app/MyApp.h"
#include "app/play.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "opening.h"
#include "startedClient.h"
#include "state/city/cityCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"

namespace {
constexpr int64_t day = 86400, year = 365;

/// What features leave behind: chat lines, reports, scores.
struct Trace {
    static constexpr std::string_view name = "benchTrace";
    Uid lord = 0;
    std::string text;
    KEPT(lord, text)
};
const LordEvent someday("benchSomeday", [](Realm&, Uid, int64_t) {});

struct Folder {
    explicit Folder(const std::string& name) : path(std::filesystem::temp_directory_path() / (name + std::to_string(getpid()))) {}
    ~Folder() { std::filesystem::remove_all(path); }
    std::string path;
};

void startIn(const Folder& folder) {
    MyApp::run({.playerFolder = folder.path, .realm = {.clockByHand = true}});
    engine::step();
}

/// A veteran, among lords whose habits are all awake.
void foundIn(const Folder& folder) {
    startIn(folder);
    play::leadTo("veteran");
    play::command("habits all");
}

/// The player collects his harvest; the habits play two hours; 300 more lords change, leave a trace and plan something.
void playADay(Realm& realm) {
    realm.moveClock(day);
    VeskDGetCtrl<cityCtrl>().collectResReq(BUILDID::FARM, 1);
    realm.request("aDayOfTheLords", {}, [](Realm& realm) {
        std::vector<Uid> everybody;
        for (int64_t kid = 1; kid <= kingdomCount; ++kid) std::ranges::copy(lordsOf(realm, kid), std::back_inserter(everybody));
        for (int turn = 0; turn < 300; ++turn) {
            const Uid lord = realm.dice().pick(everybody);
            gain(realm, lord, {{gIDDef::WOOD, 100}});
            realm.of<Trace>(realm.newId("traces")) = {lord, std::string(200, 'x')};
            someday.at(realm, realm.now() + realm.roll(day, 30 * day), lord);
        }
        return ErrCode{0};
    });
    engine::step();
}

const Folder& oldRealm() {
    static const Folder folder("oldRealm");
    if (std::filesystem::exists(folder.path)) return folder;
    foundIn(folder);
    for (int each = 0; each < year; ++each) playADay(Realm::running());
    return folder;
}

/// The middle one of some hundred: every hour and a half the save takes in its log, as at the end of play.
void requestWithItsSaving(benchmark::State& state) {
    startIn(oldRealm());
    Realm& realm = Realm::running();
    VesDRemoveAllMessage();                                 // what screens make of the answer is theirs
    realm.request("emptyTheStores", {}, [](Realm& realm) {  // after a year they hold all that they can
        spend(realm, realm.uid(), {{gIDDef::FOOD, countOf(realm, realm.uid(), gIDDef::FOOD)}});
        return ErrCode{0};
    });
    std::array<double, 301> seconds;
    for (double& each : seconds) {
        realm.moveClock(60);
        realm.step();  // what the lords do meanwhile is no part of it
        const int64_t food = countOf(realm, realm.uid(), gIDDef::FOOD);
        const double begun = threadSeconds();
        VeskDGetCtrl<cityCtrl>().collectResReq(BUILDID::FARM, 1);
        realm.step();
        each = threadSeconds() - begun;
        if (countOf(realm, realm.uid(), gIDDef::FOOD) == food) return state.SkipWithError("it was refused");
    }
    std::ranges::nth_element(seconds, seconds.begin() + seconds.size() / 2);
    for (auto _ : state) state.SetIterationTime(seconds[seconds.size() / 2]);
}
BENCHMARK(requestWithItsSaving)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

/// The time that a client's own process takes up to its first picture of the city. Nothing when it failed.
std::optional<double> processorSecondsOfStart(StartedClient& client, const Folder& saved) {
    std::filesystem::create_directories(client.player());
    std::filesystem::remove(client.player() / "realm");
    std::filesystem::create_directory_symlink(saved.path + "/realm", client.player() / "realm");
    return client.secondsUntil("draw");
}

/// The quickest start of each: whatever else the machine does only ever adds.
void startOfAnOldRealm(benchmark::State& state) {
    const Folder young("youngRealm");
    oldRealm();
    foundIn(young);
    Realm::running().stop();
    StartedClient client;
    double ofOld = INFINITY, ofYoung = INFINITY;
    for (auto _ : state) {
        const auto old = processorSecondsOfStart(client, oldRealm()), fresh = processorSecondsOfStart(client, young);
        if (!old || !fresh) return state.SkipWithError("build/client could not show the city");
        ofOld = std::min(ofOld, *old);
        ofYoung = std::min(ofYoung, *fresh);
    }
    state.counters["times"] = ofOld / ofYoung;
    state.counters["old ms"] = 1000 * ofOld;
}
BENCHMARK(startOfAnOldRealm)->Iterations(30)->Unit(benchmark::kMillisecond);

/// The file takes its log in, is looked through and copied.
void endOfAnOldRealm(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        startIn(oldRealm());
        playADay(Realm::running());
        state.ResumeTiming();
        Realm::running().stop();
    }
}
BENCHMARK(endOfAnOldRealm)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();

void saveOfAnOldRealm(benchmark::State& state) {
    const std::filesystem::path save = oldRealm().path + "/realm";
    for (auto _ : state) {
        uintmax_t bytes = 0;
        for (const auto& file : std::filesystem::directory_iterator(save)) bytes += file.file_size();
        state.counters["MB"] = double(bytes) / 1e6;
    }
}
BENCHMARK(saveOfAnOldRealm)->Iterations(1);

void writesOfAQuietMinute(benchmark::State& state) {
    startIn(oldRealm());
    play::wait(60);  // he is told what his last day has earned him, line by line, and that he has seen it is kept
    int64_t writes = 0;
    for (auto _ : state) {
        for (int step = 0; step < 60 * 60; ++step) {
            const Realm::Statistics before = Realm::running().statistics();
            engine::step();
            const Realm::Statistics after = Realm::running().statistics();
            if (after.events == before.events) writes += after.transactions - before.transactions;
        }
    }
    state.counters["writes"] = double(writes);
}
BENCHMARK(writesOfAQuietMinute)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
