#include "ui/developer.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

#include "app/console.h"
#include "app/testClient.h"
#include "base/settings.h"
#include "engine/dev/commands.h"
#include "engine/dev/log.h"
#include "engine/dev/stage.h"
#include "engine/store/files.h"

using testing::HasSubstr;

TEST(Developer, AFaultIsReportedAndPlayGoesOn) {
    std::string heard;
    EXPECT_FALSE(VeskDSafeCall([] { throw std::runtime_error("broken"); }, [&](const std::string& fault) { heard = fault; }));
    EXPECT_EQ(heard, "broken");
    EXPECT_FALSE(VeskDSafeCall([] { throw std::runtime_error("broken too"); }));
    EXPECT_THAT(engine::recentLog().back(), HasSubstr("EXCEPTION: broken too"));
    EXPECT_TRUE(VeskDSafeCall([] {}));
    TestClient client;
    EXPECT_THAT(VeskDDebugDone(std::vector<std::string>{"tap", "nobody"}), testing::StartsWith("error: "));
    EXPECT_EQ(VeskDDebugDone(std::vector<std::string>{"panels"}), "");
}

TEST(Developer, OnlyThePlayerCanReadTheSecretOfTheConsole) {
    TestClient client;
    int port = 20000 + getpid() % 20000;
    while (engine::findFile("console.secret").empty()) VeskDOpenConsole(++port);
    const auto secret = engine::readFile("console.secret");
    VeskDOpenConsole(port);
    EXPECT_NE(engine::readFile("console.secret"), secret) << "each opening has its own";
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(engine::findFile("console.secret")).permissions(), perms::owner_read | perms::owner_write);
    engine::closeConsole();
}

TEST(Developer, SeesWhichPanelsCameAndWent) {
    TestClient client;
    EXPECT_FALSE(client.sees("_displayStatus")) << "players don't";
    VeskDConfigSet(Config::GameDevelopMode, true);
    client.open("itemSingleUse");
    EXPECT_EQ(VeskDGetPanelStackStr(), "mainCityView/itemSingleUse");
    EXPECT_EQ(client.text("_displayStatus"), "[itemSingleUse] open");
    for (int i = 0; i < 6; ++i) VeskDShowCurrentViewName("basePanel", true, std::to_string(i));
    client.tap("_displayStatusLayout");
    EXPECT_EQ(client.text("_displayStatus"),
              "[basePanel-5] open\n[basePanel-4] open\n[basePanel-3] open\n[basePanel-2] open\n[basePanel-1] open");
    VeskDConfigSet(Config::GameDevelopMode, false);
}

TEST(Developer, TheMapsProjectionIsTried) {
    engine::Stage stage(960, "en");
    EXPECT_EQ(testTile({153728, 76864}), engine::Vec2(600.5f, 600.5f)) << "the middle of the map";
    const engine::Vec2 left = uvToWp({0, 0}, {0, 0}, {1, 1}), right = uvToWp({1, 1}, {0, 0}, {1, 1});
    EXPECT_FLOAT_EQ(right.x - left.x, 1024);
    EXPECT_EQ(left.y, 1024);
    EXPECT_EQ(right.y, 0);
}

TEST(Developer, MeshesAreMeasured) {
    engine::setPlayerFolder(testing::TempDir());
    const std::string all = VeskDGetMeshBounds();
    EXPECT_THAT(all, HasSubstr("bigWaterFallMeshData.json\nbounds={\nmaxPos={"));
    EXPECT_THAT(engine::readFile("meshData/bigWaterFallMeshData").value_or(""), testing::StartsWith("bounds={\nmaxPos={"));

    engine::writeFile("updatePackage/a", "1");
    VeskDFixUpdateData();
    EXPECT_FALSE(engine::readFile("updatePackage/a"));
}
