#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>

#include "base/lists.h"
#include "engine/loop/loop.h"

// Prints one line for each budget: name, measured, budget, "ok" or "over". With any option it is the plain benchmark program instead.

namespace {
struct Budget {
    const char* measure;  // the benchmark's name
    const char* what;
    double most;
    const char* unit = "ms";     // any other is the name of the benchmark's counter
    bool startsClients = false;  // which share a player: those are measured together, all others in a process of their own
};
constexpr Budget budgets[] = {
    {"startToCity", "start to the city, through the login, by the clock", 1000, "ms", true},
    {"startToCity", "start to the city, processor time of all threads", 1000, "ms used", true},
    {"startAfterAnAbsence", "the same after a month away, with every habit awake", 1000, "ms", true},
    {"stillScreen", "a window in which nothing moves", 0.05, "cores", true},
    {"cityAtRest", "the full city at rest, drawing included", 1, "cores", true},
    {"cityAtNight", "the same while its lamps are lit", 1, "cores", true},
    {"cityFrame", "one frame in the full city, its batch included, pixels apart", 2},
    {"openScreen/drawn:0", "opening a screen of 100 nodes", 8},
    {"scrollTenThousandRows", "scrolling a list of 10,000 rows, one frame", 2},
    {"openAllianceMain", "opening the alliance with a log of 2,000 entries", 8},
    {"openAllianceLog", "showing that log", 8},
    {"reopenAllianceLog", "showing it again with every page loaded", 8},
    {"openDailyTasks", "opening the daily tasks", 8},
    {"scrollListings", "scrolling 500 listings of an auction while lords bid, one frame", 2},
    {"scrollFriends", "scrolling 2,000 friends, one frame", 2},
    {"scrollAllianceLog", "scrolling it, one frame", 2},
    {"openScoreBoard", "opening a league battle's score board with 60 players", 8},
    {"scrollLegionRanks", "scrolling the ranks of 2,000 legions, one frame", 2},
    {"scrollAllianceRanks", "scrolling the earlier league's ranks of 2,000 alliances, one frame", 2},
    {"openWarTeam", "opening a kingdom's war team", 8},
    {"openWarTeamPlayers", "showing its 150 players", 8},
    {"scrollMobilizationLog", "scrolling the 2,000 lines of a mobilization, one frame", 2},
    {"showFullBracket", "a frame of the full bracket of the pinnacle season", 2},
    {"openResearchTree", "opening a tree of 300 technologies with 400 lines", 8},
    {"scrollResearchTree", "scrolling it, one frame", 2},
    {"openConsole", "opening the developers' console", 16},
    {"autoFight", "a frame of the demonstration of a battle", 2},
    {"searchItems", "a search through the names of 10,000 items", 8},
    {"openBag", "opening the bag with 2,000 kinds of items", 8},
    {"scrollBag", "scrolling it, one frame", 2},
    {"openGems", "opening the war gems", 8},
    {"openGemBag", "turning to the gem bag with 500 piles", 8},
    {"scrollGemBag", "scrolling it, one frame", 2},
    {"openTroops", "opening the army with every kind of soldier and trap", 8},
    {"scrollTroops", "scrolling it, one frame", 2},
    {"openPresetEditor", "opening the preset editor with 57 kinds", 8},
    {"scrollPresetEditor", "scrolling it, one frame", 2},
    {"dragPresetShare", "dragging its percentage, one frame", 2},
    {"catchUpHunting", "catching up eight hours of automatic hunting", 100},
    {"openEventCentre", "opening the activity centre with every activity open", 8},
    {"scrollEventCentre", "scrolling it, one frame", 2},
    {"tickEventCentre", "the frame in which its countdowns tick", 2},
    {"openMembers", "opening a list of 100 members with every group unfolded", 8},
    {"scrollMembers", "scrolling it, one frame", 2},
    {"openTerritory", "opening the alliance's land with 200 flags and 100 ranked members", 8},
    {"scrollTerritory", "scrolling it, one frame", 2},
    {"openWarList", "opening the war list with 500 lines", 8},
    {"scrollWarList", "scrolling it with 50 changes a second, one frame", 2},
    {"openMineMarches", "opening a resource building with 100 marches", 8},
    {"scrollMineMarches", "scrolling it with every page loaded, one frame", 2},
    {"openWatchTower", "opening the watch tower with 200 marches", 8},
    {"scrollWatchTower", "scrolling it, one frame", 2},
    {"openCare/hospital", "opening the hospital with every kind of wounded", 8},
    {"scrollCare/hospital", "scrolling it, one frame", 2},
    {"slideWounded", "dragging one of its sliders, one frame", 2},
    {"openCare/helps", "opening the embassy with 200 calls for help", 8},
    {"scrollCare/helps", "scrolling it, one frame", 2},
    {"openCare/parties", "opening the reinforcements with 50 parties", 8},
    {"scrollCare/parties", "scrolling it, one frame", 2},
    {"scrollArenaRanking", "scrolling an arena's ranking of 5,000, one frame", 2},
    {"openArenaTeam", "opening an arena's team with soldiers of every kind", 8},
    {"wishTenTimes", "a frame of the fountain during ten wishes, drawing apart", 2},
    {"huntInStrafeMode", "a hunt in rapid fire with 30 prey, one frame", 2},
    {"openBeast/fed", "opening the alliance's beast while it is fed", 8},
    {"openBeast/tried", "the same in its trial", 8},
    {"openBeast/awaited", "opening the wait for the next one", 8},
    {"openBeast/chosen", "opening the choice of a beast", 8},
    {"flyPranks", "a frame with every prank and 100 names", 2},
    {"scrollRecipients", "scrolling 2,000 whom a present may reach, one frame", 2},
    {"scrollPresents", "scrolling 2,000 presents, one frame", 2},
    {"openWardrobe", "opening the wardrobe with 300 castles", 8},
    {"turnWardrobe", "turning its wheel, one frame", 2},
    {"tryDressOn", "trying another castle on", 8},
    {"scrollCollection", "scrolling the collection of castles, one frame", 2},
    {"openChat", "opening the chat's window", 8},
    {"fillChat", "the frame in which a full chat stands there", 8},
    {"scrollChat", "scrolling a full chat, one frame", 2},
    {"hearInChat", "the frame in which it gets another one", 2},
    {"hearLiveRoom", "a live room of 2,000 lines that gets 20 lines and 5 gifts a second, one frame", 2},
    {"openLiveRanks", "opening an anchor's ranking of 100", 8},
    {"foundKingdoms", "founding the lords of twelve kingdoms", 50},
    {"populationMemory", "what they hold", 10, "MB"},
    {"catchUpAMonth", "catching up a month away, with every habit awake", 300},
    {"startOfAnOldRealm", "the start in a realm a year old, against a new one", 1.1, "times"},
    {"endOfAnOldRealm", "the end of play there, with the copy of its save", 1000},
    {"saveOfAnOldRealm", "what the save of a realm a year old takes", 50, "MB"},
    {"requestWithItsSaving", "an accepted request with its saving, in a realm a year old", 1},
    {"writesOfAQuietMinute", "a minute, apart from what is due in it", 0, "writes"},
    {"realmAtRest", "the realm in a frame in which nothing is due", 0.001},
    {"decideGreatBattle", "a battle of 25 armies a side", 1},
    {"readRankingPage", "a page of a ranking of 5,000, with the own place", 0.1},
    {"scoreInRanking", "points in a ranking of 5,000, with their saving", 1},
    {"layOutThousandChatLines", "laying out 1,000 chat lines", 60},
    {"messageToOneSubscriber", "a message to one subscriber", 0.0001},
    {"mapFling", "one frame of a fling over the map at zoom 0.75, drawing apart", 2},
    {"mapFlingAmongMarches", "the same among 1,000 marches, 100 of them in sight", 2},
    {"battlefieldFrame", "one of the seasonal battlefield with 300 cities, 100 marches and its bars", 2},
    {"cityToMap", "from the city to the painted map, by the clock", 300},
    {"mapMemory", "all that the process holds after the city and a look around 1,000 marches", 200, "MB"},
    {"memory", "all that the process holds with the city and two screens", 200, "MB", true},
    {"memoryAfterEveryScreen", "the same after every screen was opened once", 200, "MB", true},
};

/// What one process tells another.
struct Measured {
    const Budget* budget;
    double value;
    double first;  // ms that the first frame of a movement took; 0: it is none
    char fault[100];

    static constexpr double mostAtFirst = 8;
    bool isOver() const { return fault[0] || value > budget->most || first > mostAtFirst; }
    /// How far it is from its budgets, to be ordered by.
    double share() const { return std::max(value / budget->most, first / mostAtFirst); }
};

/// Sends what its process has measured.
class Sender : public benchmark::BenchmarkReporter {
public:
    explicit Sender(int pipe) : pipe_(pipe) {}
    bool ReportContext(const Context&) override { return true; }
    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) {
            const std::string name = run.run_name.function_name + (run.run_name.args.empty() ? "" : "/" + run.run_name.args);
            for (const Budget& budget : budgets) {
                if (budget.measure != name) continue;
                Measured result{&budget, run.error_occurred ? 0 : measuredIn(run, budget), firstIn(run), ""};
                if (run.error_occurred) run.error_message.copy(result.fault, sizeof result.fault - 1);
                if (write(pipe_, &result, sizeof result) != sizeof result) std::exit(1);
            }
        }
    }

private:
    static double measuredIn(const Run& run, const Budget& budget) {
        if (const auto counter = run.counters.find(budget.unit); counter != run.counters.end()) return counter->second.value;
        const bool byTheClock = run.run_name.time_type == "manual_time" || run.run_name.time_type.ends_with("real_time");
        return 1000 * (byTheClock ? run.real_accumulated_time : run.cpu_accumulated_time) / double(run.iterations ? run.iterations : 1);
    }
    static double firstIn(const Run& run) { return valueIn(run.counters, "first").value; }
    int pipe_;
};

using Group = std::vector<const Budget*>;

void runBenchmarks(const Group& group, int pipe) {
    const engine::BackgroundEnd end;
    std::string filter = "--benchmark_filter=^(";
    for (const Budget* budget : group) filter += std::string(budget == group.front() ? "" : "|") + budget->measure;
    filter += ")(/iterations:[0-9]+|/repeats:[0-9]+|/[a-z]+_time)*$";
    std::string program = "measure", briefly = "--benchmark_min_time=0.1";
    char* settings[] = {program.data(), filter.data(), briefly.data()};
    int settingCount = std::size(settings);
    benchmark::Initialize(&settingCount, settings);
    Sender sender(pipe);
    benchmark::RunSpecifiedBenchmarks(&sender);
}

/// In a fresh process: nothing that another measurement has painted, read or compiled helps it. Hands over each result as it comes.
void measureApart(const Group& group, const std::function<void(const Measured&)>& hear) {
    int ends[2];
    if (pipe(ends) != 0) return;
    const pid_t child = fork();
    if (child == 0) {
        close(ends[0]);
        runBenchmarks(group, ends[1]);
        std::exit(0);
    }
    close(ends[1]);
    for (Measured result; read(ends[0], &result, sizeof result) == sizeof result;) hear(result);
    close(ends[0]);
    waitpid(child, nullptr, 0);
}

/// Those that are measured together.
std::vector<Group> grouped(const Group& all) {
    std::vector<Group> groups;
    std::map<std::string, size_t> places;
    for (const Budget* budget : all) {
        const auto [place, isNew] = places.emplace(budget->startsClients ? "clients" : budget->measure, groups.size());
        if (isNew) groups.emplace_back();
        groups[place->second].push_back(budget);
    }
    return groups;
}

/// Prints each line as soon as it is settled. Whatever else the machine does only ever adds: what was within its budget once keeps it,
/// and only what was not is measured again, three times, of which the middle one counts.
class Budgets {
public:
    void measure() {
        Group all;
        for (const Budget& budget : budgets) all.push_back(&budget);
        for (const Group& group : grouped(all))
            measureApart(group, [this](const Measured& result) {
                if (result.fault[0] || !result.isOver()) settle(result);
                else doubtful_.push_back(result.budget);
            });
        for (const Group& group : grouped(std::exchange(doubtful_, {}))) measureAgain(group);
    }
    /// How many are over their budget, or failed.
    int finish() const {
        for (const Budget& budget : budgets)
            if (!done_.contains(&budget)) std::printf("%-62s not yet\n", budget.what);
        return over_;
    }

private:
    void measureAgain(const Group& group) {
        constexpr size_t times = 3;
        std::map<const Budget*, std::vector<Measured>> results;
        for (size_t time = 0; time < times; ++time)
            measureApart(group, [&](const Measured& result) { results[result.budget].push_back(result); });
        for (const Budget* budget : group) {
            std::vector<Measured>& all = results[budget];
            std::ranges::sort(all, {}, &Measured::share);
            if (!all.empty()) settle(all[all.size() / 2]);
        }
    }
    void settle(const Measured& result) {
        const auto& [budget, value, first, fault] = result;
        if (fault[0]) std::printf("%-62s %s\n", budget->what, fault);
        else {
            std::printf("%-62s %10.5g of %g %s", budget->what, value, budget->most, budget->unit);
            if (first > 0) std::printf(", the first %.3g of %g", first, Measured::mostAtFirst);
            std::printf("  %s\n", result.isOver() ? "over" : "ok");
        }
        std::fflush(stdout);
        done_.insert(budget);
        over_ += result.isOver();
    }

    std::set<const Budget*> done_;
    Group doubtful_;
    int over_ = 0;
};
}  // namespace

int main(int count, char** arguments) {
    if (count > 1) {
        const engine::BackgroundEnd end;
        benchmark::Initialize(&count, arguments);
        benchmark::RunSpecifiedBenchmarks();
        return 0;
    }
    Budgets reporter;
    reporter.measure();
    return reporter.finish() ? 1 : 0;
}
