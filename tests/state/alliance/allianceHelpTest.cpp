#include "state/alliance/allianceHelp.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/scenes.h"
#include "state/alliance/allianceMgr.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/queues/queues.h"

TEST(AllianceHelp, ShortensWorkOnceForEachAllyAndOnlyForMembers) {
    TestClient client;
    constexpr int64_t type = gQueueTypeDef::free_build_queue, hour = 3600;
    auto& help = VeskDGetCtrl<allianceHelp>();
    auto& queues = Realm::running().player<Queues>();
    queues.start(type, 10 * hour, {.bid = BUILDID::FARM, .iid = 1});
    EXPECT_FALSE(help.getCanBeHelped(type)) << "without an alliance there are no allies";
    client.command("cheat alliance OAS");
    ASSERT_TRUE(help.getCanBeHelped(type));
    EXPECT_TRUE(help.getIsCanHelp());

    const int64_t before = queues.find(type)->endTime;
    help.reqAllianceHelp(type);
    client.frames(2);
    EXPECT_FALSE(help.getCanBeHelped(type)) << "asked once";
    Realm::running().moveClock(hour);
    client.frames(2);
    EXPECT_EQ(before - queues.find(type)->endTime, 10 * (10 * hour / 100)) << "ten allies, a hundredth each";
    Realm::running().moveClock(hour);
    client.frames(2);
    EXPECT_EQ(queues.find(type)->helps, 10);

    help.reqHelpAll();
    client.frames(2);
    EXPECT_FALSE(help.getIsCanHelp());
    Realm::running().moveClock(3 * hour);
    EXPECT_TRUE(help.getIsCanHelp()) << "they go on building";
    client.command("cheat rank 5");
    client.command("cheat members 1");
    EXPECT_FALSE(help.getIsCanHelp()) << "he is alone";
}

TEST(AllianceHelp, ComesTooLateWithoutARefusalAndWithTheNewList) {
    TestClient client;
    client.command("cheat alliance OAS");
    auto& help = VeskDGetCtrl<allianceHelp>();
    const HelpRequest known = help.getHelpList().front();
    Realm::running().moveClock(3 * 3600);  // others have finished it
    client.frames(2);
    const auto isKnown = [&](const HelpRequest& each) { return each.uid == known.uid && each.queueTp == known.queueTp; };
    ASSERT_TRUE(std::ranges::none_of(help.getHelpList(), isKnown));
    bool isRefused = false, hasNewList = false;
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(engine::ownerKey("test"), [&](auto&) { isRefused = true; });
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS>(engine::ownerKey("test"), [&](auto&) { hasNewList = true; });
    help.reqHelpOne(known.uid, known.queueTp);
    client.frames(2);
    EXPECT_FALSE(isRefused);
    EXPECT_TRUE(hasNewList);
}

TEST(AllianceHelp, ComesToWhoJoinsAnAlliance) {
    TestClient client;
    client.tap("Button_alliance");
    client.tap("allianceFirstJoinView/Button_join");
    client.tap("text:Golden Palms");
    EXPECT_FALSE(VeskDGetCtrl<allianceHelp>().getIsCanHelp());
    client.tap("Button_join");
    client.wait(0.5f);
    EXPECT_TRUE(VeskDGetCtrl<allianceMgr>().hasJoinAlliance());
    EXPECT_TRUE(VeskDGetCtrl<allianceHelp>().getIsCanHelp());
}

TEST(AllianceHelp, IsAskedForResearchByThoseWhoHaveACollege) {
    TestClient client;
    client.command("cheat alliance OAS 5");
    client.command("cheat members 1");
    Realm& realm = Realm::running();
    const std::vector<Uid> newcomers = lordsOfSize(realm, 1, 20);
    ASSERT_TRUE(std::ranges::all_of(newcomers, [&](Uid lord) { return researchOf(realm, lord).empty(); }));
    realm.perform("test", [&](Realm&) {
        for (const Uid lord : newcomers) addMember(realm, allianceIdOf(realm, realm.uid()), lord);
        return gErrDef::Err_None;
    });
    int64_t calls = 0;
    for (int turn = 0; turn < 12; ++turn, realm.moveClock(3600)) {
        const std::vector<HelpRequest> list = VeskDGetCtrl<allianceHelp>().getHelpList();
        calls += std::ssize(list);
        EXPECT_EQ(std::ranges::count(list, gAHelpType::TECH_RESEARCH, &HelpRequest::helpTp), 0);
    }
    EXPECT_GT(calls, 12);
}
