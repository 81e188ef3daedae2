#include "state/developer/cheats.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/cheatTypeDef.h"
#include "base/constants/gameIDDef.h"
#include "engine/phone/phone.h"
#include "engine/time/clock.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/developer/cheatCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/player/contactCtrl.h"

using namespace testing;

namespace {
class Cheats : public Test {
protected:
    ~Cheats() override { engine::setBuild(engine::Build::Developer); }
    static cheatCtrl& ctrl() { return VeskDGetCtrl<cheatCtrl>(); }
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();
};

TEST_F(Cheats, WithWrongArgumentsAreRefusedWithTheirHelp) {
    client.frames(2);
    const int64_t written = realm.statistics().rowsWritten;
    for (const std::string line : {"city",
                                   "city x",
                                   "city 5x",
                                   "city 0",
                                   "city 131",
                                   "city 5 1 1",
                                   "city 99999999999999999999",
                                   "building 999 1",
                                   "building 104 31",
                                   "building 104 5 1",
                                   "troops 1002 5",
                                   "troops 401 -1",
                                   "troops 401 9223372036854775807",
                                   "vip 99",
                                   "lord 0",
                                   "lord 2 999999",
                                   "alliance XYZ",
                                   "alliance OAS 6",
                                   "members 0",
                                   "late -1",
                                   "habits"}) {
        const play::Answer answer = play::command("cheat " + line);
        EXPECT_FALSE(answer.ok) << line;
        EXPECT_EQ(answer.text, Cheat::named(line.substr(0, line.find(' ')))->helpLine()) << line;
    }
    EXPECT_THAT(play::command("cheat flyAway").text, HasSubstr("no cheat is called flyAway"));
    EXPECT_EQ(realm.statistics().rowsWritten, written);
    EXPECT_THAT(client.command("cheat help"), HasSubstr("city LEVEL [STARS]: "));
}

/// Whatever cheats there are: each argument in turn, while the others are harmless.
TEST_F(Cheats, TakeNumbersOfAnySize) {
    play::leadTo("member");
    for (const Cheat* cheat : Cheat::all()) {
        const std::string help = cheat->helpLine(), name = help.substr(0, help.find_first_of(" :"));
        if (name == "refuse" || name == "late" || name == "lose") continue;
        std::vector<std::string> harmless;
        CheatWords arguments(cheat->arguments());
        for (std::string word; arguments.take(word);) {
            std::erase(word, '[');
            const bool isChoice = std::islower(word.front());
            harmless.push_back(isChoice ? word.substr(0, word.find_first_of("|]")) : "1");
        }
        for (size_t place = 0; place < harmless.size(); ++place)
            for (const char* number : {"-1", "2147483647", "-2147483648", "1000000000000", "-1000000000000", "1e999"}) {
                std::string line = "cheat " + name;
                for (size_t each = 0; each < harmless.size(); ++each) line += " " + (each == place ? number : harmless[each]);
                const play::Answer answer = play::command(line);
                EXPECT_TRUE(answer.ok || answer.text.ends_with(help)) << line << ": " << answer.text;
            }
    }
    for (const char* line : {"give 1001 1e300", "give 1e300 1", "clock 1e300", "wait 1e300"}) EXPECT_FALSE(play::command(line).ok) << line;
}

TEST_F(Cheats, TakeHimOutOfHisAllianceAsIfHeHadQuit) {
    play::leadTo("member");
    client.open("bagView");
    client.command("cheat alliance none");
    EXPECT_EQ(allianceIdOf(realm, player), 0);
    client.command("expect see key:alliance_society_left");
}

TEST_F(Cheats, AreAnsweredThroughTheLoopbackConsoleToo) {
    play::Answer answer{false};
    engine::scheduler().once(engine::ownerKey("cheatsTest"), 0, [&] { answer = play::consoleCommand("cheat vip 5"); });
    client.frames(2);
    EXPECT_TRUE(answer.ok) << answer.text;
    EXPECT_EQ(vipOf(realm, player).level, 5);
}

TEST_F(Cheats, AreForDevelopersOnly) {
    for (const auto build : {engine::Build::Beta, engine::Build::Release}) {
        engine::setBuild(build);
        const int64_t gold = ownCount(gIDDef::GOLD);
        ctrl().reqAddGameItem({{gIDDef::GOLD, 5}});
        EXPECT_FALSE(play::command("cheat city 9").ok);
        EXPECT_FALSE(play::command("give 1001 5").ok);
        EXPECT_EQ(ownCount(gIDDef::GOLD), gold);
        EXPECT_EQ(castleLevelOf(realm, player), 1);
    }
}

TEST_F(Cheats, ComeFromTheConsoleByNameOrWithCommas) {
    ctrl().reqCheat(gCheatTypeDef::CHANGE_LORD_LEVEL_EXP, {{"level", 12}, {"exp", 3}});
    ctrl().reqCheat(gCheatTypeDef::CHANGE_LORD_LEVEL_EXP, {{"level", 30}, {"epx", 3}});
    ctrl().reqCheat(cheatCtrl::Command{"troops", "401,20,"});
    ctrl().reqCheat(gCheatTypeDef::CLEAR_BACKPACK);
    client.frames(1);
    EXPECT_EQ(lordLevelOf(realm, player), 12);
    EXPECT_EQ(troopsOf(realm, player), (TroopCounts{{401, 20}}));
    EXPECT_THAT(realm.read<Bag>(player).cells(), IsEmpty());
}

TEST_F(Cheats, GrantAllOfAListOrNothing) {
    constexpr ItemId speedUp = 510103, noItem = 999998;
    ctrl().reqAddGameItem({{speedUp, 2}, {gIDDef::GOLD, -99999}, {501, 10}});
    ctrl().reqAddGameItem({{speedUp, 2}, {noItem, 1}});
    client.frames(1);
    EXPECT_EQ(ownCount(speedUp), 2);
    EXPECT_EQ(ownCount(gIDDef::GOLD), 0);
    EXPECT_EQ(troopsOf(realm, player), (TroopCounts{{501, 10}}));
}

TEST_F(Cheats, SpoilTheNextRequestOnly) {
    auto& contacts = VeskDGetCtrl<contactCtrl>();
    auto tryAnother = [&, lord = Uid{200100}]() mutable {
        contacts.addFriendReq(++lord);
        client.frames(2);
        return contacts.isFriend(lord);
    };
    for (const std::string mishap : {"refuse", "lose", "late 5"}) {
        client.command("cheat " + mishap);
        client.command("cheat vip 1");  // a cheat is no request of the game's
        EXPECT_FALSE(tryAnother()) << mishap;
        EXPECT_TRUE(tryAnother()) << mishap;
    }
    const size_t friends = contacts.getContactList().size();
    client.wait(6);
    EXPECT_EQ(contacts.getContactList().size(), friends + 1) << "the late one";
}

TEST_F(Cheats, LeadToAMember) {
    ASSERT_EQ(play::leadTo("member").text, "");
    EXPECT_EQ(castleLevelOf(realm, player), 16);
    EXPECT_EQ(membershipOf(realm, player).rank, gAllianceRank::R2);
}

TEST_F(Cheats, LeadToAVeteran) {
    ASSERT_EQ(play::leadTo("veteran").text, "");
    const AllianceRecord& alliance = *findAlliance(realm, allianceIdOf(realm, player));
    EXPECT_EQ(alliance.leader(), player);
    EXPECT_THAT(alliance.members, SizeIs(60));
    EXPECT_FALSE(isFull(realm, alliance.aid));
    for (const auto& building : cityltCtrl::buildings())
        if (building.maxlv) EXPECT_EQ(buildingLevelOf(realm, player, building.bid), building.maxlv) << building.bid;
}
}  // namespace
