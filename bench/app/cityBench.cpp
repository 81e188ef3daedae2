#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "app/testClient.h"
#include "engine/store/files.h"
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
        if (!city.at(index))
            city.cells.push_back(
                {.index = index, .bid = 201 + index % 6, .iid = index, .lv = int(index % 30), .curres = 500.0 * double(index % 7)});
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

/// The client as a player starts it, with a folder of its own.
class StartedClient {
public:
    explicit StartedClient(std::string_view script) {
        std::filesystem::create_directories(folder_);
        setScript(script);
    }
    void setScript(std::string_view script) { std::ofstream(folder_ / "commands") << script; }
    ~StartedClient() { std::filesystem::remove_all(folder_); }
    std::string player() const { return folder_ / "player"; }
    /// Plays the script to its end; what that took, if it went well.
    std::optional<rusage> play() const {
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "client", realm = player(),
                          commands = folder_ / "commands";
        const char* arguments[] = {program.c_str(), "--realm", realm.c_str(), "--commands", commands.c_str(), nullptr};
        pid_t client = 0;
        posix_spawn_file_actions_t quiet;
        posix_spawn_file_actions_init(&quiet);
        posix_spawn_file_actions_addopen(&quiet, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
        const int failed = posix_spawn(&client, program.c_str(), &quiet, nullptr, const_cast<char**>(arguments), environ);
        posix_spawn_file_actions_destroy(&quiet);
        if (failed) return {};
        int status = 1;
        rusage used{};
        while (wait4(client, &status, WNOHANG, &used) == 0) {
            sample(client);
            usleep(1000);
        }
        return status == 0 ? std::optional(used) : std::nullopt;
    }

    /// What it held in memory when it was last looked at, a moment before its end.
    double heldMB() const { return heldMB_; }

private:
    void sample(pid_t client) const {
        std::ifstream status("/proc/" + std::to_string(client) + "/status");
        for (std::string line; std::getline(status, line);)
            if (line.starts_with("VmRSS:")) heldMB_ = std::strtod(line.c_str() + 6, nullptr) / 1024;
    }
    mutable double heldMB_ = 0;
    std::filesystem::path folder_ = std::filesystem::temp_directory_path() / ("measured" + std::to_string(getpid()));
};

/// Processor time of all threads from the start of the program until all that is in view of the city is painted, as at every start but the
/// first.
static void startToCity(benchmark::State& state) {
    StartedClient client("");
    client.setScript("screenshot " + client.player() + ".png\n");  // waits for all that is painted at the first start and kept
    const auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
    auto used = client.play();
    client.setScript("draw\nwait 0.02\ndraw\n");  // the ground comes with the second picture
    for (auto _ : state) {
        used = client.play();
        if (!used) return state.SkipWithError("build/client could not show the city");
        state.SetIterationTime(seconds(used->ru_utime) + seconds(used->ru_stime));
    }
}
BENCHMARK(startToCity)->Unit(benchmark::kMillisecond)->UseManualTime();

/// What the client holds with a full city and two screens drawn: its own memory, the textures and all of every library that it uses.
/// A third belongs to the software renderer, which compiles its programs.
static void memory(benchmark::State& state) {
    const StartedClient client("login full city\nwait 1\ndraw\nopen bagView\nwait 1\ndraw\nopen soldiersCampView\nwait 1\ndraw\nwait 1\n");
    {
        TestClient builder;
        MyApp::login("full city");
        fillCity();
        builder.command("give 500501 1");  // an accepted request is saved
        std::filesystem::copy(engine::playerFolder(), client.player(), std::filesystem::copy_options::recursive);
    }
    for (auto _ : state) {
        const auto used = client.play();
        if (!used) return state.SkipWithError("build/client could not show its screens");
        state.counters["MB"] = client.heldMB();
    }
}
BENCHMARK(memory)->Iterations(1);
