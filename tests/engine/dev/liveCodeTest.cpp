#include "engine/dev/liveCode.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/dev/reload.h"
#include "engine/store/files.h"
#include "liveCodeSample.h"

namespace {
const std::string sample = "tests/engine/dev/liveCodeSample.cpp";

int registrations = 0;

/// Goes on with the sample's text after these replacements.
std::string goOnWith(std::initializer_list<std::pair<std::string, std::string>> replacements) {
    const std::filesystem::path project = std::filesystem::path(engine::resourceFolder()).parent_path();
    const std::filesystem::path folder = testing::TempDir() + "liveCode";
    std::filesystem::create_directories(folder);
    std::filesystem::copy_file(project / "tests/engine/dev/liveCodeSample.h", folder / "liveCodeSample.h",
                               std::filesystem::copy_options::overwrite_existing);
    std::stringstream text;
    text << std::ifstream(project / sample).rdbuf();
    std::string changed = text.str();
    for (const auto& [old, fresh] : replacements) {
        EXPECT_NE(changed.find(old), std::string::npos) << old;
        changed.replace(changed.find(old), old.size(), fresh);
    }
    std::ofstream(folder / "liveCodeSample.cpp") << changed;
    std::string fault = engine::compileAlone(sample, folder / "sample.o", folder / "liveCodeSample.cpp");
    if (fault.empty()) fault = engine::replaceCode(folder / "sample.o");
    return fault;
}
}  // namespace

bool registerSample() { return ++registrations; }

TEST(LiveCode, AChangedSourceGoesOnWithItsStateKept) {
    LiveCodeSample open;
    LiveCodeSample* const seen = &open;  // called through its table of functions, as screens are
    const auto handler = open.handler();
    EXPECT_EQ(seen->greet(0), "good day, someone red 1");
    EXPECT_EQ(countCalls(), 1);
    EXPECT_EQ(countOnceMade(), 101);
    const int registered = registrations;

    ASSERT_EQ(goOnWith({{"\"good \"", "\"a better \""},
                        {"\"red\"", "\"blue\""},
                        {"++calls", "calls += 10"},
                        {"a stone", "a feather"},
                        {"\"handled: \"", "\"seen: \""}}),
              "");
    EXPECT_EQ(seen->greet(0), "a better day, someone blue 2");
    EXPECT_EQ(countCalls(), 11);
    EXPECT_EQ(countOnceMade(), 102);
    EXPECT_EQ(registrations, registered + 1) << "what registers itself does so again";
    EXPECT_EQ(whatIsThrown(), "a feather");
    EXPECT_EQ(handler(), "handled: a better day, someone green 3") << "an older handler calls the new functions";
    EXPECT_EQ(open.handler()(), "seen: a better day, someone green 4");

    ASSERT_EQ(goOnWith({{"int calls = 0;", "int calls = 0, more = 7;"}, {"++calls", "++calls + more++"}}), "");
    EXPECT_EQ(countCalls(), 12 + 7) << "a new variable starts as written";
    EXPECT_EQ(countCalls(), 13 + 8);
    ASSERT_EQ(goOnWith({{"int calls = 0;", "int calls = 0, more = 7;"}, {"++calls", "++calls - more++"}}), "");
    EXPECT_EQ(countCalls(), 14 - 9) << "and is kept from then on";
    EXPECT_EQ(seen->greet(0), "good day, someone red 5");
}

TEST(LiveCode, AFaultySourceChangesNothing) {
    EXPECT_NE(goOnWith({{"return ++calls", "return ++cals"}}).find("cals"), std::string::npos);
    EXPECT_NE(goOnWith({{"int countCalls() {", "int missing();\nint countCalls() { return missing();"}}).find("missing"),
              std::string::npos);
    EXPECT_GT(countCalls(), 0);
}

TEST(LiveCode, ASourceComesWithTheNeighboursThatItIsCompiledWith) {
    const std::filesystem::path object = testing::TempDir() + "neighbours.o";
    EXPECT_EQ(engine::compileAlone("src/base/text/util_utf8.cpp", object), "");
    EXPECT_EQ(engine::replaceCode(object), "");
}
