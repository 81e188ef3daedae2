#include "engine/dev/watch.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/dev/stage.h"

using namespace engine;

TEST(FileWatch, HearsOnceOfEachBurstOfChanges) {
    const std::filesystem::path folder = testing::TempDir() + "watch";
    std::filesystem::create_directories(folder / "layouts");
    const auto write = [&](const std::string& file) { std::ofstream(folder / file) << "text"; };
    write("layouts/old.xml");

    Stage stage;
    std::vector<FileWatch::Files> heard;
    auto watch = create<FileWatch>(folder, [&](const FileWatch::Files& files) { heard.push_back(files); });
    const auto next = [&] {
        heard.clear();
        stage.steps(30);
        return heard;
    };
    EXPECT_TRUE(next().empty());
    write("layouts/b.xml");
    write("layouts/a.xml.tmp");
    write("layouts/b.xml");
    std::filesystem::rename(folder / "layouts/a.xml.tmp", folder / "layouts/a.xml");
    EXPECT_EQ(next(), (std::vector<FileWatch::Files>{{"layouts/a.xml", "layouts/a.xml.tmp", "layouts/b.xml"}}));
    std::filesystem::create_directories(folder / "new/deeper");
    EXPECT_TRUE(next().empty());
    write("new/deeper/c.csv");
    std::filesystem::remove(folder / "layouts/old.xml");
    EXPECT_EQ(next(), (std::vector<FileWatch::Files>{{"layouts/old.xml", "new/deeper/c.csv"}}));
    watch = nullptr;
    write("layouts/b.xml");
    EXPECT_TRUE(next().empty());
}
