#include "engine/dev/log.h"

#include <gtest/gtest.h>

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
