#include <gmock/gmock.h>

#include <filesystem>

#include "app/MyApp.h"
#include "app/testClient.h"
#include "engine/store/files.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
using PlayersRows = std::map<std::string, std::string, std::less<>>;

struct Absence : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();

    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }
    /// All that is kept of the player after so long and another day, which shows what is still to come.
    PlayersRows live(const std::string& folder, int64_t seconds, bool isAway) {
        EXPECT_EQ(realm.start({.folder = folder, .clockByHand = true}), Realm::Opening::Opened);
        if (isAway) realm.moveClock(seconds);
        realm.login(MyApp::account());
        client.frames(2);
        if (!isAway) pass(seconds);
        pass(span::day);
        PlayersRows rows;
        realm.forEachSaved([&](std::string_view part, int64_t owner, std::string_view fields) {
            if (owner == realm.uid() && part != "lastLogin") rows.emplace(part, fields);
        });
        return rows;
    }
};
}  // namespace

TEST_F(Absence, LeavesHimWithWhatHeWouldHaveHadLoggedIn) {
    play::leadTo("member");
    for (const char* command : {"cheat vip 9 18000", "cheat trick 1", "cheat activePoints 1", "give 1002 100000000"})
        client.command(command);
    realm.stop();
    const std::filesystem::path folder = engine::playerFolder();
    std::filesystem::copy(folder / "realm", folder / "twin", std::filesystem::copy_options::recursive);
    for (const int64_t absence : {30 * span::hour, 10 * span::day})
        EXPECT_THAT(live("twin", absence, true), testing::ContainerEq(live("realm", absence, false)));
}

TEST_F(Absence, IsNoneForANewcomer) {
    realm.logout();
    realm.moveClock(10 * span::day);
    realm.login("newcomer");
    client.frames(2);
    EXPECT_GE(shieldEndOf(realm, realm.uid()), realm.now() + 3 * span::day - 1);
}
