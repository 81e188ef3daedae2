#include <gtest/gtest.h>

#include "app/play/script.h"
#include "app/testClient.h"
#include "base/text/format.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"

TEST(MobilizationRankings, BringEarlierPlacesUpToDateWithEachFurtherPage) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("member").ok);
    client.open("allianceTaskRankingsView");
    client.wait(1);
    const char* const fifth = "Top_Size_ScrollView_alliance/row:5/Text_score_alliance";
    const std::string before = client.text(fifth);
    client.command("clock 40000");
    auto& mobilization = VeskDGetCtrl<playerMobilizationCtrl>();
    mobilization.reqGroupRankInfo(11);
    client.wait(1);
    const std::string now = formatnumberthousands(mobilization.getGroupRankInfo().rankdata[4].score);
    EXPECT_NE(now, before);
    EXPECT_EQ(client.text(fifth), now);
}
