#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "screens/seasonalBattle/points/atlantisBattlePointRankSingle.h"
#include "state/realm/realm.h"
#include "ui/login.h"
#include "ui/panels/panelManager.h"
#include "ui/widgets/digitClock.h"

TEST(SeasonalWarScreens, TheClockHasThreePlacesForHoursFromAHundredOn) {
    TestClient client;
    const std::pair<int64_t, const char*> cases[] = {
        {99 * 3600 + 3599, " 995959"}, {100 * 3600, "1000000"}, {1234 * 3600 + 62, "9990102"}, {0, " 000000"}, {-1, "       "}};
    for (const auto& [seconds, digits] : cases) EXPECT_EQ(DigitClock::digitsOf(seconds), digits) << seconds;
}

TEST(SeasonalWarScreens, AWeightedTotalIsRoundedDown) {
    const PointRank row{.killPlayerScore = 100, .killBossScore = 200, .occupyScore = 301};
    EXPECT_EQ(totalPointsOf(row), 601);
    EXPECT_EQ(totalPointsOf(row, 1.5), 901);
}

TEST(SeasonalWarScreens, TheNextResultCanBeClosedAlsoWhenAllPanelsWereClosed) {
    TestClient client;
    client.open("atlantisKingdomResultView");
    client.wait(1);
    VeskDRemoveAllPanelFromManager();
    client.wait(1);
    EXPECT_EQ(VeskDCurrentTopPanelNameFromManager(), "atlantisResultView");
    client.command("back");
    client.wait(1);
    EXPECT_EQ(VeskDCurrentTopPanelNameFromManager(), "atlantisPersonResultView");
    client.command("back");
    client.wait(1);
    EXPECT_EQ(VeskDCurrentTopPanelNameFromManager(), "");
}

TEST(SeasonalWarScreens, ALogoutOpensNoResult) {
    TestClient client;
    client.open("atlantisKingdomResultView");
    client.wait(1);
    VeskDShowLoginView();
    client.wait(1);
    EXPECT_FALSE(client.sees("atlantisResultView"));
}

TEST(SeasonalWarScreens, APageThatFailedOrGotLostComesAtTheNextCall) {
    TestClient client;
    client.open("atlantisRankView");
    client.wait(1);
    for (const bool isLost : {false, true}) {
        client.realm()->befallNextRequest(
            {.request = "reqPersonRank", .refusal = isLost ? 0 : gErrDef::ERR_NO_PERMISSION, .isLost = isLost});
        client.tap("key:pyramid_btn_35");
        client.wait(16);
        EXPECT_FALSE(client.sees("atlantisPersonalRankNode/Node_RankSingle")) << isLost;
        client.tap("key:lord_title_01");
    }
    client.tap("key:pyramid_btn_35");
    client.wait(1);
    EXPECT_EQ(client.text("atlantisPersonalRankNode/Size_ScrollView_rank/row:1/Text_rank"), "4");
    EXPECT_TRUE(client.sees("atlantisPersonalRankNode/Node_rank_1/Node_holder"));
}

TEST(SeasonalWarScreens, ARefusedEntryBringsTheFlagsBack) {
    TestClient client;
    for (const char* preparation : {"cheat city 120", "cheat season battle"}) client.command(preparation);
    client.open("atlantisWarActivity");
    client.wait(1);
    client.realm()->befallNextRequest({.request = "reqEnterBattlefield", .refusal = gErrDef::ERR_NO_PERMISSION});
    client.tap("Button_enter");
    client.wait(2);
    EXPECT_FALSE(client.sees("Node_KingdomList/Node_Flag"));
    client.wait(3);
    EXPECT_TRUE(client.sees("Node_KingdomList/Node_Flag"));
}
