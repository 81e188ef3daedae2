#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/mapDef.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "screens/seasonalBattle/atlantisBossResultView.h"
#include "screens/seasonalBattle/atlantisKingdomScroe.h"
#include "screens/seasonalBattle/atlantisWarBatteryStateView.h"
#include "screens/seasonalBattle/worldMapAtlantisWarInfo.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"

using engine::part;
using engine::Text;

namespace {
struct BattlefieldScreens : testing::Test {
    TestClient client;
    BattlefieldScreens() {
        client.tap("Button_map");
        for (const char* step : {"cheat city 120", "cheat season battle", "cheat seasonalEnter"}) client.command(step);
        client.wait(0.5f);
    }
    int ownCamp() const { return VeskDGetCtrl<atlantisWarCtrl>().getSelfCamp().value(); }
};

std::vector<std::string> texts(engine::Node& rows, std::string_view name) {
    std::vector<std::string> all;
    for (const auto& row : rows.children()) all.push_back(part<Text>(*row, name).text());
    return all;
}
}  // namespace

TEST_F(BattlefieldScreens, EqualPointsRankByTheirTimeThenByTheHigherCamp) {
    const auto bars = engine::create<atlantisKingdomScroe>();
    engine::Node& rows = part(bars->node(), "Node_content");
    const auto percent = [&](size_t row) { return part<engine::ProgressBar>(*rows.children()[row], "LoadingBar_1").percent(); };
    bars->setScoreMax(1000);
    bars->initData({{1, 101, 200, 9}, {2, 102, 400, 5}, {3, 103, 200, 9}, {4, 104, 200, 2}});
    EXPECT_EQ(texts(rows, "Text_kid"), (std::vector<std::string>{"#102", "#104", "#103", "#101"}));
    EXPECT_FLOAT_EQ(percent(0), 40);
    bars->initData({{1, 101, 1500, 1}, {2, 102, 750, 1}});
    EXPECT_FLOAT_EQ(percent(0), 100);
    EXPECT_FLOAT_EQ(percent(1), 50);
    EXPECT_TRUE(part(bars->node(), "Image_first").visible());
    bars->initData({{1, 101, 0, 0}});
    EXPECT_FALSE(part(bars->node(), "Image_first").visible());
}

TEST_F(BattlefieldScreens, TheFightOfTheOwnCampComesFirstAndBarsShareThePoints) {
    BossFightResult result;
    for (const int64_t boss : {929, 930, 931}) {
        const int other = int(boss) - 900;  // nobody's camp
        result[boss][other] = {.camp = other};
    }
    const int own = ownCamp();
    const int64_t fought = own <= 2 ? 929 : own <= 4 ? 930 : 931;
    const int first = (own - 1) / 2 * 2 + 1;
    result[fought] = {{first, {.camp = first, .killBossScore = 300}}, {first + 1, {.camp = first + 1, .killBossScore = 100}}};

    const auto popup = engine::create<atlantisBossResultView>();
    popup->initData(result);
    const auto& rows = part<engine::ScrollView>(popup->node(), "ScrollView_1").content().children();
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(part<Text>(*rows[0], "Text_score1").text(), "300");
    EXPECT_FLOAT_EQ(part(*rows[0], "Image_bar1").size().w, 282);
    EXPECT_FLOAT_EQ(part(*rows[0], "Image_bar2").size().w, 94);
    EXPECT_FLOAT_EQ(part(*rows[1], "Image_bar1").size().w, 188);  // nobody has points
    EXPECT_FALSE(part(*rows[0], "Sprite_win").visible());
}

TEST_F(BattlefieldScreens, ABuildingTakesOnlyTheAnswerAboutItself) {
    client.open("atlantisWarFortStateView", {{"siteClassID", 902}});
    client.wait(0.5f);
    const auto answer = [](int64_t site, std::string name) {
        VeskDSendMessage(MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK{{.uid = 5, .name = std::move(name), .fromKid = 7}, site});
    };
    answer(902, "Sami");
    answer(903, "Layla");
    EXPECT_EQ(client.text("atlantisWarFortStateView/Text_name"), "Sami#7");
    EXPECT_EQ(client.text("atlantisWarFortStateView/Text_kingdom"), "Kingdom");
    EXPECT_FALSE(client.sees("Text_army"));
}

TEST_F(BattlefieldScreens, AFoldedPanelShowsNewPointsOnceItIsOpened) {
    const auto fold = [&] { client.tap("worldMapAtlantisWarInfo/Button_arrow"); };
    EXPECT_EQ(client.text("worldMapAtlantisWarInfo/Text_score"), "0");
    fold();
    EXPECT_FALSE(
        part(engine::create<worldMapAtlantisWarInfo>()->node(), "Node_show").visible());  // the next one begins as he left this one
    client.command("cheat seasonalStage 2");
    client.wait(1);
    client.tap("atlantisBossAppear/Button_close");
    client.wait(0.5f);
    EXPECT_FALSE(client.sees("worldMapAtlantisWarInfo/Text_score"));
    fold();
    EXPECT_NE(client.text("worldMapAtlantisWarInfo/Text_score"), "0");
}
