#include <gtest/gtest.h>

#include <sys/wait.h>

#include <filesystem>
#include <fstream>

#include "engine/store/files.h"
#include "engine/store/settings.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {
struct Folder {
    std::string path = testing::TempDir() + "settings";
    Folder() { reopen(); }
    void reopen() { setPlayerFolder(path); }
};
}  // namespace

TEST(Settings, KeepTheirTypesAndTellAbsentFromFalse) {
    Folder folder;
    EXPECT_EQ(getSetting<bool>("sound"), std::nullopt);
    setSetting("sound", false);
    setSetting("volume", 0.5);
    setSetting("name", std::string("سالم"));
    writeSettings();
    EXPECT_EQ(Value::parse(readFile("settings.json").value_or(""))->fields().size(), 3u);
    folder.reopen();
    EXPECT_EQ(getSetting<bool>("sound"), false);
    EXPECT_EQ(getSetting<double>("volume"), 0.5);
    EXPECT_EQ(getSetting<std::string>("name"), "سالم");
}

TEST(Settings, OfAPlayerNeverLandOnTheDevice) {
    Folder folder;
    setScopeId(Scope::Player, "");
    setSetting("level", 3, Scope::Player);
    EXPECT_EQ(getSetting<int>("level", Scope::Player), std::nullopt);
    EXPECT_EQ(getSetting<int>("level"), std::nullopt);
    setScopeId(Scope::Player, "7");
    setSetting("level", 3, Scope::Player);
    setScopeId(Scope::Player, "8");
    EXPECT_EQ(getSetting<int>("level", Scope::Player), std::nullopt);
    setScopeId(Scope::Player, "7");
    EXPECT_EQ(getSetting<int>("level", Scope::Player), 3);
    setScopeId(Scope::Player, "");
}

TEST(Settings, WaitForRoomOnTheDisk) {
    Folder folder;
    const std::string inTheWay = folder.path + "/settings.json.unfinished";
    fs::create_directories(inTheWay + "/full");
    setSetting("music", 0.25);
    writeSettings();
    fs::remove_all(inTheWay);
    folder.reopen();
    EXPECT_EQ(getSetting<double>("music"), 0.25);
}

TEST(Settings, ADamagedFileIsSetAsideNotOverwritten) {
    Folder folder;
    fs::create_directories(folder.path);
    std::ofstream(folder.path + "/settings.json") << "{\"gold\": 12";
    setSetting("sound", true);
    writeSettings();
    int aside = 0;
    for (const std::string& name : listFiles(".")) aside += name.starts_with("settings.json.damaged-");
    EXPECT_EQ(aside, 1);
    folder.reopen();
    EXPECT_EQ(getSetting<bool>("sound"), true);
}

TEST(Files, NothingIsWrittenOrRemovedOutsideThePlayersFolder) {
    Folder folder;
    for (const char* path : {"../x", "a/../../x", "/tmp/x", "", "a/..", "./"}) {
        EXPECT_FALSE(writeFile(path, "1")) << path;
        EXPECT_FALSE(removeFiles(path)) << path;
    }
    EXPECT_TRUE(writeFile("a/b", "1"));
    EXPECT_EQ(readFile("a/b"), "1");
    EXPECT_TRUE(removeFiles("a"));
    EXPECT_FALSE(removeFiles("a"));
}

TEST(Files, AWriteThatWasKilledLeavesTheOldFile) {
    Folder folder;
    const std::string old(1'000'000, 'a'), fresh(1'000'000, 'b');
    ASSERT_TRUE(writeFile("save", old));
    int cutShort = 0;
    for (int i = 0; i < 300 && cutShort < 5; ++i) {
        const pid_t child = fork();
        if (child == 0) {
            while (true) writeFile("save", fresh), writeFile("save", old);
        }
        usleep(useconds_t(500 + i * 200));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        const auto found = readFile("save");
        ASSERT_TRUE(found == old || found == fresh) << "a torn file of " << found.value_or("").size() << " bytes";
        EXPECT_EQ(listFiles("."), std::vector<std::string>{"save"});
        cutShort += fs::remove(folder.path + "/save.unfinished");
    }
    EXPECT_GT(cutShort, 0) << "no write was interrupted, so nothing was tested";
}
