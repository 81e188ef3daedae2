#include <gtest/gtest.h>

#include <ranges>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/gameMessageManager.h"
#include "base/records/marches.h"
#include "base/records/scenes.h"
#include "state/kingdom/cities.h"
#include "state/realm/realm.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/raids.h"

TEST(MainInterface, CountsUpWhatComesIn) {
    TestClient client;
    client.frames(2);
    client.realm().give(gIDDef::FOOD, 980000);
    std::set<std::string> seen;
    for (int i = 0; i < 30; ++i) {
        client.wait(0.1f);
        seen.insert(client.text("Button_food/Text_num"));
    }
    EXPECT_GT(seen.size(), 4u) << "it rolls";
    EXPECT_EQ(client.text("Button_food/Text_num"), "1M");
}

TEST(MainInterface, LeadsToTheScreensOfThePlayer) {
    struct Way {
        const char *button, *screen;
    };
    for (const Way& way : {Way{"Button_items", "bagView"},
                           {"Button_messages", "chatView"},
                           {"Button_army", "troopFlagView"},
                           {"Button_alliance", "allianceJoinView"},
                           {"Button_vip", "vipBuyView"},
                           {"Button_gold", "rechargeView"},
                           {"CCS_commonHead_head", "lordView"},
                           {"Button_chapter", "newPlayerQuestView"},
                           {"Button_EventCenterView", "EventCenterView"}}) {
        SCOPED_TRACE(way.button);
        TestClient client;
        client.frames(2);
        client.tap(way.button);
        client.frames(2);
        EXPECT_TRUE(client.sees(way.screen) || client.panels().find(way.screen) != std::string::npos) << client.panels();
    }
}

TEST(MainInterface, ItsAllianceButtonCountsWhateverWaitsThere) {
    TestClient client;
    client.command("cheat alliance LEO 5");
    client.command("cheat members 30");
    client.wait(1);
    const auto count = [&] { return std::stoi(client.text("CCS_commonRedPoint_alliance/Text_number")); };
    const int before = count();
    client.command("cheat applicants 3");
    EXPECT_EQ(count(), before + 3);
    client.command("cheat allyInvite SUN");
    client.wait(1);
    EXPECT_EQ(count(), before + 4);
}

/// After a night with the game open a march's defeat and its return are told at once.
TEST(MainInterface, OfManyReportsItTellsTheGravestAndWhatTheOthersCost) {
    TestClient client;
    client.wait(1.1f);  // until he looks at his city
    const auto hear = [](const Losses& losses, bool isHome) {
        Realm::running().perform("test", [&](Realm& realm) -> ErrCode {
            reportMarch(realm, realm.uid(), {.ending = MarchEnding::Defeat, .losses = losses, .isHome = isHome});
            return 0;
        });
    };
    hear({.dead = 7}, false);
    hear({.wounded = 45, .dead = 123}, false);
    hear({.wounded = 45}, true);
    hear({.dead = 9}, false);
    client.wait(0.1f);
    for (const char* told : {"123", "16"}) EXPECT_NE(client.text("Text_message").find(told), std::string::npos) << told;
    client.wait(10);
    hear({.wounded = 46}, true);
    client.wait(0.3f);  // by then the last one has left
    EXPECT_NE(client.text("Text_message").find("46"), std::string::npos);
    client.wait(10);
    for (const bool isHome : {false, true})
        Realm::running().perform("test", [&](Realm& realm) -> ErrCode {
            reportMarch(realm, realm.uid(), {.ending = MarchEnding::Shielded, .isHome = isHome});
            return 0;
        });
    client.wait(0.3f);
    EXPECT_NE(client.text("Text_message").find("shield"), std::string::npos) << "why they bring nothing";
}

TEST(MainInterface, WhatAlliesHaveSentIsToldBesideABattle) {
    TestClient client;
    client.wait(1.1f);  // until he looks at his city
    Realm::running().perform("test", [](Realm& realm) -> ErrCode {
        const Uid ally = lordsNear(realm, realm.uid(), 100).front();
        reportMarch(realm, realm.uid(), {.ending = MarchEnding::Received, .goods = {{gIDDef::FOOD, 777}}, .other = ally});
        reportMarch(realm, realm.uid(), {.ending = MarchEnding::Defeat, .losses = {.dead = 123}});
        return 0;
    });
    client.wait(0.1f);
    for (const char* told : {"123\u00a0dead", "777\u00a0Food"})
        EXPECT_NE(client.text("Text_message").find(told), std::string::npos) << told;
}

TEST(MainInterface, WhatSeveralAlliesHaveSentIsToldInOneSum) {
    TestClient client;
    Realm::running().perform("test", [](Realm& realm) -> ErrCode {
        for (const Uid ally : lordsNear(realm, realm.uid(), 100) | std::views::take(3))
            reportMarch(realm, realm.uid(), {.ending = MarchEnding::Received, .goods = {{gIDDef::FOOD, 200}}, .other = ally});
        return 0;
    });
    client.wait(1.4f);
    EXPECT_EQ(client.text("Text_message"), "Allies have sent you: 600\u00a0Food");
}

TEST(MainInterface, OfManyRaidsItTellsTheGravestAndWhatTheOthersCost) {
    TestClient client;
    client.wait(1.1f);  // until he looks at his city
    Realm::running().perform("test", [](Realm& realm) -> ErrCode {
        const Uid stranger = lordsNear(realm, realm.uid(), 100).front();
        for (const int64_t dead : {812, 11, 623, 22})
            reportRaid(realm, realm.uid(), {stranger, true, {.dead = dead}, {{gIDDef::FOOD, dead}}});
        return 0;
    });
    client.wait(0.1f);
    for (const char* told : {"812", "623", "33\u00a0dead, 33\u00a0Food"})
        EXPECT_NE(client.text("Text_message").find(told), std::string::npos) << told;
}

TEST(MainInterface, OnlyWhoseSpringsAreOpenHearsThatTheyFlow) {
    for (const int castle : {5, 6}) {
        TestClient client;
        client.command("cheat city " + std::to_string(castle));
        client.command("cheat revival springs");
        client.command("home");
        Realm::running().perform("test", [](Realm& realm) -> ErrCode {
            reportMarch(realm, realm.uid(), {.ending = MarchEnding::Defeat, .losses = {.dead = 2}});
            return 0;
        });
        bool isComforted = false;
        for (int tenths = 0; tenths < 150; ++tenths) {
            client.wait(0.1f);
            isComforted |= client.sees("key:march_text_springs");
        }
        EXPECT_EQ(isComforted, castle == 6) << castle;
    }
}
