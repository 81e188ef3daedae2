#include "ui/panels/awaitedPage.h"

#include <gtest/gtest.h>

#include "app/play/script.h"
#include "app/testClient.h"

/// A screen, what it asks for, and what it says when there is nothing.
struct Page {
    const char *screen, *request, *none;
};

TEST(AwaitedPage, SaysThatThereIsNothingOnlyWhenAnAnswerDoes) {
    const Page pages[] = {
        {"reinforcementsView", "reqArmyHelpList", "key:common_text_553"},
        {"embassyView", "reqAllianceHelpData", "key:common_text_578"},
        {"marketView", "reqGetCastleMapInfo", "key:common_text_577"},
        {"arenaMainView", "req4battleInfo", "key:arena_text_08"},
        {"allianceStoreHouseRecordView", "reqRecord", "key:common_text_1464"},
        {"allianceDonateRankingsView", "reqDonateRank", "key:common_text_827"},
        {"allianceTaskRankingsView", "reqGroupRankInfo", "key:common_text_827"},
        {"djView", "checkAndSendPrivilegeDebut", "key:Anchor_text_quiet"},
        {"alliancePBLHonorPersonalRankView", "newGloryRankReq", "key:herobattle_text_05"},
        {"atlantisTeamView", "reqCampPlayerList", "text:(0)"},
    };
    for (const auto& [screen, request, none] : pages) {
        SCOPED_TRACE(screen);
        TestClient client;
        ASSERT_TRUE(play::leadTo("member").ok);
        client.command("cheat lose " + std::string(request));
        client.open(screen);
        client.wait(1);
        EXPECT_TRUE(client.sees("commonLoading"));
        EXPECT_FALSE(client.sees(none));
        client.wait(14);
        EXPECT_TRUE(client.sees("key:common_text_cantShow"));
        EXPECT_FALSE(client.sees(none));
        client.tap("Button_again");
        client.wait(0.5f);
        EXPECT_FALSE(client.sees("key:common_text_cantShow"));
    }
}
