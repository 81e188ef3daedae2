#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "state/league/pyramidWarCtrl.h"

namespace {
struct HonoursScreensTest : testing::Test {
    TestClient client;
    void SetUp() override {
        client.command("cheat city 30");
        client.command("cheat alliance SQR 3");
        client.command("cheat legionRank 1");
        client.command("cheat legionChampion");
    }
    void write(const std::string& words) {
        client.tap("Button_edit");
        client.type(words);
    }
};
}  // namespace

TEST_F(HonoursScreensTest, AnotherAnswerLeavesWhatIsBeingTyped) {
    for (const char* card : {"alliancePBLHonorGroupInfoView", "alliancePBLHonorPersonalInfoView"}) {
        client.open(card, {{"season", 2}, {"uid", Realm::running().uid()}});
        client.wait(0.3f);
        write("We won");
        VeskDGetCtrl<pyramidWarCtrl>().newGloryRankReq(gGloryRankTypeDef::ALSTAR_PLAYER, 2);
        client.wait(0.3f);
        EXPECT_TRUE(client.sees("TextField_edit")) << card;
        client.tap("Button_edit");
        client.tap("commonPromptBox/Button_yes");
        client.wait(0.3f);
        EXPECT_EQ(client.text("Text_words"), "We won") << card;
        client.command("back");
    }
}

TEST_F(HonoursScreensTest, RefusedWordsAreTakenBack) {
    client.open("alliancePBLHonorGroupInfoView", {{"season", 2}});
    client.wait(0.3f);
    write("You idiot");
    client.tap("Button_edit");
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.3f);
    EXPECT_EQ(client.text("Text_words"), i18n("pyramid_text_99"));
    EXPECT_TRUE(client.sees("Button_edit"));
}

TEST_F(HonoursScreensTest, ADragOverTheSeasonsChoosesNone) {
    client.open("alliancePBLHonorView");
    client.wait(0.3f);
    client.command("drag 140 838 100 838");
    EXPECT_EQ(client.text("Text_chosenSeason"), "2");
    client.tap("Top_VirtualList_seasons/row:1");
    EXPECT_EQ(client.text("Text_chosenSeason"), "1");
}
