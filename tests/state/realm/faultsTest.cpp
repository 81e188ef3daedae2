#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "app/console.h"
#include "app/play.h"
#include "base/constants/errDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/dev/commands.h"
#include "state/city/city.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/queues/queues.h"
#include "state/realm/database.h"
#include "state/realm/disk.h"
#include "state/realm/savedRealm.h"
#include "state/worldMap/marches/stages.h"
#include "ui/mainScene.h"
#include "ui/panels/panels.h"

namespace {
namespace fs = std::filesystem;
using testing::AllOf;
using testing::HasSubstr;

const Event gift("testGift", [](Realm& realm, int64_t) { gain(realm, realm.uid(), {{gIDDef::GOLD, 10}}); });

/// A player who has earned some gold, and has closed his client.
struct Play : SavedRealm {
    Play() {
        play::wait(0.1f);
        earn();
        saved = gold();
        realm.stop();
    }
    ErrCode earn() {
        return perform([&] { gain(realm, realm.uid(), {{gIDDef::GOLD, 1}}); });
    }
    int64_t gold() const { return countOf(realm, realm.uid(), gIDDef::GOLD); }
    void edit(const char* sql) const {
        Database database;
        ASSERT_TRUE(database.open(file, Database::Access::Write) && database.script(sql)) << database.fault();
    }
    static std::string told() {
        play::wait(0.5f);
        return play::command("text commonPromptBox/Text_msg").text;
    }
    void expectNothingLost() {
        ASSERT_EQ(start(), Realm::Opening::Opened);
        EXPECT_EQ(gold(), saved);
    }
    using SavedRealm::folder, SavedRealm::logged, SavedRealm::perform, SavedRealm::realm, SavedRealm::reopen, SavedRealm::start;

    const std::string realmFolder = folder + "/realm", file = realmFolder + "/kingdom.db";
    int64_t saved = 0;
};

void unreadableSave(Play& play) {
    fs::permissions(play.realmFolder, fs::perms::all);
    for (const char* ending : {"", "-copy.gz"}) fs::permissions(play.file + ending, fs::perms::none);
    {
        const WithoutPrivilege user;
        EXPECT_EQ(play.start(), Realm::Opening::Unreadable);
    }
    EXPECT_TRUE(play.logged("kingdom.db can't be opened"));
    EXPECT_EQ(play.told(), i18n("realm_text_unreadable"));
    for (const char* ending : {"", "-copy.gz"}) fs::permissions(play.file + ending, fs::perms::owner_all);
    play.expectNothingLost();
}

void fullDisk(Play& play) {
    play.start();
    play.perform([&] { gift.at(play.realm, play.realm.now()); });
    ErrCode refusal = 0;
    bool isHeardOf = false;
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(engine::ownerKey("faultsTest"), [&](auto& message) { refusal = message.err; });
    play.realm.request("reqEarn", {}, [&](Realm& realm) {
        gain(realm, realm.uid(), {{gIDDef::GOLD, 1}});
        realm.afterSaving([&] { isHeardOf = true; });
        return gErrDef::Err_None;
    });
    FullDisk(), play.realm.step();
    VeskDRemoveMessageByTarget(engine::ownerKey("faultsTest"));
    EXPECT_EQ(refusal, gErrDef::Err_REALM_NOT_SAVED);
    EXPECT_FALSE(isHeardOf);
    EXPECT_EQ(play.gold(), play.saved);
    EXPECT_TRUE(play.logged("can't be written"));

    int looks = 0;  // the one that was lost with the save doesn't hold back later ones
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(engine::ownerKey("faultsTest"), [&](auto&) { ++looks; });
    EXPECT_EQ(play.perform([&] {
        for (int i = 0; i < 3; ++i) gain(play.realm, play.realm.uid(), {{gIDDef::FOOD, 1}});
    }),
              gErrDef::Err_None);
    EXPECT_EQ(looks, 1);
    VeskDRemoveMessageByTarget(engine::ownerKey("faultsTest"));
    EXPECT_EQ(play.earn(), gErrDef::Err_None);
    play::wait(5.1f);
    play.saved += 1 + 10;  // the event has tried again
    play.expectNothingLost();
}

void folderThatCannotBeWritten(Play& play) {
    fs::permissions(play.realmFolder, fs::perms(0555));
    fs::permissions(play.file, fs::perms(0444));
    {
        const WithoutPrivilege user;
        play.reopen();
        EXPECT_EQ(play.earn(), gErrDef::Err_REALM_PROTECTED);
        EXPECT_EQ(play.gold(), play.saved);
        EXPECT_GT(play.realm.player<City>().cells.size(), 0u);
    }
    fs::permissions(play.realmFolder, fs::perms::owner_all);
    fs::permissions(play.file, fs::perms::owner_all);
    EXPECT_EQ(play.earn(), gErrDef::Err_None);
    ++play.saved;
    play.expectNothingLost();
}

void secondClient(Play& play) {
    const int first = open(play.realmFolder.c_str(), O_RDONLY);
    play.reopen();
    EXPECT_NE(flock(first, LOCK_EX | LOCK_NB), 0) << "a running client holds the folder";
    play.realm.stop();
    ASSERT_EQ(flock(first, LOCK_EX | LOCK_NB), 0);
    EXPECT_EQ(play.start(), Realm::Opening::InUse);
    EXPECT_EQ(play.told(), i18n("realm_text_inUse"));
    close(first);
    play.expectNothingLost();
}

void fieldOfTheWrongType(Play& play) {
    play.edit(R"(REPLACE INTO parts VALUES ('city', 100001, '{"cells": "none"}'), ('army', 100001, '{"activeDefence": 1e999}'))");
    play.expectNothingLost();
    EXPECT_THAT(play.told(), AllOf(HasSubstr("City"), HasSubstr("Troops")));
    EXPECT_TRUE(play.logged("city.cells is no list"));
    EXPECT_GT(play.realm.player<City>().cells.size(), 0u);
    play.earn();
    play.realm.stop();
    Database database;
    std::string kept;
    database.open(play.file, Database::Access::Write);
    database.run("SELECT fields FROM damaged WHERE part = 'city'", {}, [&](const Database::Row& row) { kept = row.text(0); });
    EXPECT_EQ(kept, R"({"cells": "none"})");
}

void threeDamagedSavesInOneSecond(Play& play) {
    for (const std::string number : {"1", "2", "3"}) {
        play.realm.stop();
        const std::string rubbish = "rubbish " + number + std::string(5000, '.');
        std::ofstream(play.file) << rubbish;
        EXPECT_EQ(play.start(), Realm::Opening::Opened);
        EXPECT_THAT(play.told(), HasSubstr("damaged-" + number + ".db"));
        EXPECT_EQ(contentOf(play.realmFolder + "/damaged-" + number + ".db"), rubbish);
    }
    EXPECT_FALSE(fs::exists(play.realmFolder + "/damaged-1.db")) << "the newest two are kept";
}

void damagedPageOfParts(Play& play) {
    int64_t offset = 0;
    {
        Database database;
        database.open(play.file, Database::Access::Write);
        database.run("SELECT (rootpage - 1) * page_size FROM sqlite_master, pragma_page_size WHERE name = 'parts'", {},
                     [&](const Database::Row& row) { offset = row.number(0); });
    }
    std::fstream(play.file).seekp(offset) << "rubbish";
    const std::string damaged = contentOf(play.file);
    play.start();
    play.realm.stop();  // before anybody could tell him
    play.expectNothingLost();
    EXPECT_THAT(play.told(), HasSubstr("damaged-1.db"));
    EXPECT_EQ(contentOf(play.realmFolder + "/damaged-1.db"), damaged);
    EXPECT_EQ(play.earn(), gErrDef::Err_None);
}

void fileThatBreaksInPlay(Play& play) {
    play.start();
    const std::string whole = contentOf(play.file);
    constexpr size_t firstPage = 4096;
    std::fstream(play.file).seekp(firstPage) << std::string(whole.size() - firstPage, 'x');
    play.realm.forEachSaved([](auto...) {});
    EXPECT_EQ(play.told(), i18n("realm_text_saveBroke"));
    EXPECT_EQ(play.earn(), gErrDef::Err_REALM_DISK_FAILED);
    std::ofstream(play.file) << whole;
    play.expectNothingLost();
}

void savedByALaterVersion(Play& play) {
    play.edit("PRAGMA user_version = 2");
    const std::string later = contentOf(play.file);
    EXPECT_EQ(play.start(), Realm::Opening::Newer);
    EXPECT_EQ(play.told(), i18n("realm_text_newer"));
    EXPECT_EQ(contentOf(play.file), later);
}

void timesBeyondAllReason(Play& play) {
    play.edit("UPDATE realm SET time = 9223372036854775807; UPDATE agenda SET time = -9223372036854775808, turn = 9223372036854775807");
    play.expectNothingLost();
    play::wait(0.1f);
    EXPECT_TRUE(play.logged("is no time"));
}

void levelBeyondTheTables(Play& play) {
    play.edit(R"(REPLACE INTO parts VALUES ('city', 100001, '{"cells": [{"index": 1050, "bid": 101, "lv": 999, "state": 2}]}'))");
    play.reopen();
    play.perform([&] { play.realm.player<Queues>().start(gQueueTypeDef::free_build_queue, 0, {.bid = 101}); });
    play.realm.step();
    EXPECT_EQ(play.realm.player<City>().at(1050)->state, 0);
}

void lostHalfOfAMembership(Play& play) {
    play.start();
    const Uid lord = play.realm.uid();
    int64_t aid = 0;
    play.perform([&] { aid = foundAlliance(play.realm, lord, "ABC", "Early Birds"); });
    play.realm.stop();
    play.edit("DELETE FROM parts WHERE part = 'membership'");
    play.start();
    EXPECT_EQ(allianceIdOf(play.realm, lord), aid);
    EXPECT_EQ(membershipOf(play.realm, lord).post, gAllianceOfficial::LEADER);
    play.realm.stop();
    play.edit("DELETE FROM parts WHERE part = 'alliance'");
    play.start();
    EXPECT_EQ(allianceIdOf(play.realm, lord), 0) << "else he could join no other";
}

void lostMarches(Play& play) {
    play.start();
    const Uid lord = play.realm.uid();
    constexpr int64_t member = 8, leader = 9;
    play.perform(
        [&] { changeMarch(play.realm, member) = {.id = member, .lord = lord, .rally = leader, .stage = MarchRecord::Stage::Waiting}; });
    play.start();
    EXPECT_EQ(findMarch(play.realm, member)->stage, MarchRecord::Stage::Back);
}

void lostQueues(Play& play) {
    play.edit(R"(REPLACE INTO parts VALUES ('city', 100001, '{"cells": [{"index": 1050, "bid": 101, "lv": 2, "state": 2}]}');
                 DELETE FROM parts WHERE part = 'queues')");
    play.reopen();
    play.realm.step();
    EXPECT_EQ(play.realm.player<City>().at(1050)->state, 0) << "else nobody could ever build there again";
    EXPECT_EQ(play.realm.player<City>().at(1050)->lv, 3);
}

void saveOfTheEarlierKind(Play& play) {
    std::ofstream(play.realmFolder + "/kingdom.json") << "{}";
    play.expectNothingLost();
    EXPECT_TRUE(play.logged("kingdom.json"));
    EXPECT_EQ(contentOf(play.realmFolder + "/kingdom.json"), "{}");
}

void filesAndServicesThroughTheConsole(Play& play) {
    play.start();
    VeskDOpenConsole();
    engine::closeConsole();  // its commands stay
    for (const std::string& file : {play.folder + "/other.png", std::string("../other.png"), std::string("../realm/kingdom.db")})
        EXPECT_THAT(engine::runCommand("done repeat 1 screenshot " + file), HasSubstr("the console writes only into")) << file;
    EXPECT_FALSE(fs::exists(play.folder + "/other.png"));
    std::ofstream(play.folder + "/other.play") << "text of others";
    for (const std::string& line : {"play " + play.folder + "/other.play", std::string("service GAME_PACKAGE_KEY / x")})
        EXPECT_THAT(engine::runCommand("done repeat 1 " + line), HasSubstr("is for scripts only"));
    engine::runCommand("done screenshot city.png");
    EXPECT_TRUE(fs::exists(play.folder + "/screenshots/city.png"));
}

void recordsThatCannotBeShown(Play& play) {
    play.start();
    EXPECT_FALSE(VeskDOpenPanel("buildCreateResBuy", {{"kind", 0}}));
    EXPECT_FALSE(VeskDOpenPanel("treasureMapTask", {{"id", INT32_MAX}}));
    EXPECT_FALSE(VeskDOpenPanel("commonScrollIndicatorNumber", {{"count", INT32_MAX}}));
    EXPECT_TRUE(play::command("expect see key:common_text_cantShow").ok);
    MainScene::running()->showView({.viewType = VIEW_TYPE_MAP});
    play::wait(2);
    EXPECT_FALSE(VeskDOpenPanel("cityBuildFirstFight", {}));
    EXPECT_TRUE(play.logged("cityBuildFirstFight doesn't open"));
}

struct Fault {
    const char* name;
    void (*tryOn)(Play& play);
};
struct RealmFaults : Play, testing::WithParamInterface<Fault> {};
TEST_P(RealmFaults, AreToldAndLoseNothing) { GetParam().tryOn(*this); }

#define FAULT(name) \
    Fault { #name, name }
INSTANTIATE_TEST_SUITE_P(Each, RealmFaults,
                         testing::Values(FAULT(unreadableSave), FAULT(fullDisk), FAULT(folderThatCannotBeWritten), FAULT(secondClient),
                                         FAULT(fieldOfTheWrongType), FAULT(threeDamagedSavesInOneSecond), FAULT(damagedPageOfParts),
                                         FAULT(fileThatBreaksInPlay), FAULT(savedByALaterVersion), FAULT(timesBeyondAllReason),
                                         FAULT(levelBeyondTheTables), FAULT(lostHalfOfAMembership), FAULT(lostMarches), FAULT(lostQueues),
                                         FAULT(saveOfTheEarlierKind), FAULT(filesAndServicesThroughTheConsole),
                                         FAULT(recordsThatCannotBeShown)),
                         [](const auto& each) { return each.param.name; });
}  // namespace
