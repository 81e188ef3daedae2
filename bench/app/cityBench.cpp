#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "app/testClient.h"
#include "state/army/army.h"
#include "state/city/city.h"

extern char** environ;

/// A city in which a building stands on every site, and troops on the whole parade ground.
static void fillCity() {
    City& city = Realm::running().player<City>();
    constexpr int64_t inner[] = {113, 105, 111, 112, 116, 117, 118, 119, 120, 121, 122, 115, 114};
    constexpr int64_t innerSites[] = {1051, 1056, 1057, 1058, 1059, 1060, 1061, 1062, 1063, 1064, 1065, 1066, 1067};
    for (size_t i = 0; i < std::size(inner); ++i)
        if (!city.at(innerSites[i])) city.cells.push_back({.index = innerSites[i], .bid = inner[i], .lv = 20});
    for (int64_t index = 1100; index < 1135; ++index)
        if (!city.at(index)) city.cells.push_back({.index = index, .bid = 201 + index % 6, .iid = index, .lv = int(index % 30), .curres = 500.0 * double(index % 7)});
    city.openAreas = {1220, 1221, 1222, 1223};
    Realm::running().player<Army>().healthy = {{401, 9000}, {501, 9000}, {601, 9000}, {701, 9000}, {906, 900}};
}

static void cityFrame(benchmark::State& state) {
    TestClient client;
    fillCity();
    MyApp::login("full city");
    fillCity();
    MyApp::login("full city");
    client.wait(2);
    if (!client.sees("build_1120")) state.SkipWithError("the city is not full");
    for (auto _ : state) engine::step();
}
BENCHMARK(cityFrame)->Unit(benchmark::kMicrosecond);

/// From the start of the program to the first picture of the city, as at every start but the first.
static void startToCity(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / ("startToCity" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "commands") << "draw\n";
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "client", realm = folder / "player", commands = folder / "commands";
    const auto start = [&] {
        const char* arguments[] = {program.c_str(), "--realm", realm.c_str(), "--commands", commands.c_str(), nullptr};
        pid_t client = 0;
        if (posix_spawn(&client, program.c_str(), nullptr, nullptr, const_cast<char**>(arguments), environ) != 0) return false;
        int status = 1;
        waitpid(client, &status, 0);
        return status == 0;
    };
    bool started = start();
    for (auto _ : state) started = start() && started;
    if (!started) state.SkipWithError("build/client could not show the city");
    std::filesystem::remove_all(folder);
}
BENCHMARK(startToCity)->Unit(benchmark::kMillisecond)->UseRealTime();
