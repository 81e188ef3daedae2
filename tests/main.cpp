#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"

// Each test has a process of its own, a copy of one in which no client has ever started. So it finds nothing that another test has left
// behind, whatever the order, and a crash ends no other.
namespace {
/// Writes the names of the tests that are to run, in their order, and ends the process before the first one begins.
struct Teller : testing::EmptyTestEventListener {
    explicit Teller(int out) : out(out) {}
    void OnTestIterationStart(const testing::UnitTest& all, int) override {
        for (int i = 0; i < all.total_test_suite_count(); ++i)
            for (int j = 0; j < all.GetTestSuite(i)->total_test_count(); ++j)
                if (const testing::TestInfo& test = *all.GetTestSuite(i)->GetTestInfo(j); test.should_run())
                    dprintf(out, "%s.%s\n", test.test_suite_name(), test.name());
        _exit(0);
    }
    const int out;
};

/// Lets the usual printer speak of the test alone, not of the run around it.
struct TestPrinter : testing::EmptyTestEventListener {
    explicit TestPrinter(testing::TestEventListener* printer) : printer(printer) {}
    void OnTestStart(const testing::TestInfo& test) override { printer->OnTestStart(test); }
    void OnTestPartResult(const testing::TestPartResult& result) override { printer->OnTestPartResult(result); }
    void OnTestEnd(const testing::TestInfo& test) override { printer->OnTestEnd(test); }
    const std::unique_ptr<testing::TestEventListener> printer;
};

/// What a rule does wrong unseen, as to take more than somebody has, fails whichever test comes upon it.
struct RuleFaults : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        for (const std::string& line : engine::recentLog())
            if (line.starts_with("[SCR:ERROR][rules]")) ADD_FAILURE() << line;
    }
};

testing::TestEventListeners& listeners() { return testing::UnitTest::GetInstance()->listeners(); }
testing::TestEventListener* takePrinter() { return listeners().Release(listeners().default_result_printer()); }

/// Takes all temporary files while it stands, and goes with them.
class TestFolder {
public:
    TestFolder() {
        if (mkdtemp(path_.data())) use(path_);
    }
    ~TestFolder() {
        std::error_code failed;
        std::filesystem::remove_all(path_, failed);
        use(std::filesystem::path(path_).parent_path());
    }

private:
    static void use(const std::string& path) {
        setenv("TMPDIR", path.c_str(), true);
        setenv("TEST_TMPDIR", (path + "/").c_str(), true);
    }
    std::string path_ = std::filesystem::temp_directory_path() / "test-XXXXXX";
};

int runHere() {
    const engine::BackgroundEnd end;
    listeners().Append(new RuleFaults);
    engine::liveBySteps();
    return RUN_ALL_TESTS();
}

/// What filter, shares and shuffling leave.
std::vector<std::string> chosenTests() {
    int ends[2];
    if (pipe(ends) != 0) return {};
    if (fork() == 0) {
        delete takePrinter();
        listeners().Append(new Teller(ends[1]));
        _exit(RUN_ALL_TESTS());
    }
    close(ends[1]);
    std::vector<std::string> names;
    FILE* told = fdopen(ends[0], "r");
    for (char name[512]; fscanf(told, "%511s", name) == 1;) names.emplace_back(name);
    fclose(told);
    wait(nullptr);
    return names;
}

constexpr unsigned longest = 900;  // s by the clock: one that waits for ever needs no processor

bool passes(const std::string& name) {
    std::fflush(nullptr);
    const TestFolder folder;
    const pid_t child = fork();
    if (child == 0) {
        setpgid(0, 0);  // and with it all copies that it makes of itself
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        alarm(longest);
        for (const char* share : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"}) unsetenv(share);
        GTEST_FLAG_SET(filter, name);
        listeners().Append(new TestPrinter(takePrinter()));
        std::exit(runHere());
    }
    int status = 0;
    waitpid(child, &status, 0);
    kill(-child, SIGKILL);  // copies that still run
    if (WIFSIGNALED(status)) fmt::print("{}\n[  FAILED  ] {} (0 ms)\n", strsignal(WTERMSIG(status)), name);
    return status == 0;
}
}  // namespace

int main(int argc, char** argv) {
    const TestFolder folder;
    setenv("LOG_LEVEL", "2", false);            // many tests read the warnings
    setenv("SDL_AUDIODRIVER", "dummy", false);  // without a device a clip has no length of its own
    testing::InitGoogleTest(&argc, argv);
    if (GTEST_FLAG_GET(list_tests) || !GTEST_FLAG_GET(internal_run_death_test).empty()) return runHere();
    const std::vector<std::string> names = chosenTests();
    if (names.size() < 2) return runHere();  // where a debugger can follow
    std::vector<std::string> failed;
    for (const std::string& name : names)
        if (!passes(name)) failed.push_back(name);
    fmt::print("[==========] {} tests ran.\n[  PASSED  ] {} tests.\n", names.size(), names.size() - failed.size());
    for (const std::string& name : failed) fmt::print("[  FAILED  ] {}\n", name);
    return failed.empty() ? 0 : 1;
}
