#include "engine/dev/log.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/dev/stage.h"

using namespace engine;

namespace {
struct Log : testing::Test {
    ~Log() override { filterLog(2); }
    /// The first letters of the levels that are written.
    static std::string written(int level, std::vector<std::string> tags = {}) {
        filterLog(level, std::move(tags));
        forgetLog();
        for (const LogLevel each : {LogLevel::Debug, LogLevel::Info, LogLevel::Warning, LogLevel::Error})
            log(each, "fw.util", "100%s %n {}");
        std::string letters;
        for (const std::string& line : recentLog()) {
            letters += line[5];
            EXPECT_TRUE(line.ends_with("][fw.util] 100%s %n {}")) << "a text is never a format: " << line;
        }
        return letters;
    }
};
}  // namespace

TEST_F(Log, WritesWhatIsWantedAndEveryError) {
    const char* const byLevel[] = {"E", "IE", "IWE", "DIWE", "DE", "DIWE"};
    for (int level = 0; level <= 5; ++level) EXPECT_EQ(written(level), byLevel[level]) << level;
    EXPECT_EQ(written(5, {"net"}), "E");
    EXPECT_EQ(written(5, {"net", "util"}), "DIWE");
}

TEST_F(Log, TakesTheLinesOfOtherThreadsInTheNextStep) {
    Stage stage;
    forgetLog();
    std::set<std::thread::id> heardOn;
    followLog([&](const std::string&) { heardOn.insert(std::this_thread::get_id()); });
    std::vector<std::thread> writers;
    for (int i = 0; i < 3; ++i)
        writers.emplace_back([] {
            for (int line = 0; line < 10; ++line) logOnce(LogLevel::Error, "test", std::to_string(line));
        });
    for (std::thread& each : writers) each.join();
    stage.steps();
    followLog(nullptr);
    EXPECT_EQ(recentLog().size(), 10u);
    EXPECT_EQ(heardOn, std::set{std::this_thread::get_id()}) << "who follows the log belongs to the loop, too";
}
