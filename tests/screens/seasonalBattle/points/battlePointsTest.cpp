#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/atlantisWarDef.h"
#include "engine/list/virtualList.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"

TEST(BattlePoints, AListTakesOnlyThePagesThatItAskedFor) {
    constexpr int page = 20;
    TestClient client;
    client.command("cheat season battle");
    client.command("cheat seasonalStage 6");
    client.open("atlantisBattlePointRank", {{"inOutWar", true}});
    client.tap("key:pyramid_btn_35");
    client.wait(0.3f);
    const auto& players = dynamic_cast<engine::VirtualList&>(*play::find("atlantisBattlePointPersonal/Size_ScrollView"));
    EXPECT_EQ(players.count(), page);
    auto& war = VeskDGetCtrl<atlantisWarCtrl>();
    war.reqPlayerRankData(page + 1, 1);
    war.reqTitleRankData(gAtlantisTitleType::killer, 1, -1);
    client.wait(0.3f);
    EXPECT_EQ(players.count(), page) << "other lists asked for these";
    client.tap("key:lord_title_01");
    client.wait(0.3f);
    client.tap("key:pyramid_btn_35");
    client.wait(0.3f);
    EXPECT_EQ(players.count(), page) << "who comes back sees it from its start";
}

TEST(BattlePoints, WhoeverWatchesSeesThemGrow) {
    TestClient client;
    client.command("cheat season battle");
    client.command("cheat seasonalStage 6");
    client.open("atlantisBattlePointRank", {{"inOutWar", true}});
    for (const auto& [tab, list] : {std::pair("key:common_text_479", "atlantisBattlePointKindom"),
                                    {"key:pyramid_btn_35", "atlantisBattlePointPersonal"},
                                    {"key:lord_title_01", "atlantisBattlePointTitle"}}) {
        client.tap(tab);
        client.wait(0.5f);
        const std::string row = std::string(list) + "/Size_ScrollView/row:1", before = client.text(row);
        client.command("clock 600");
        client.wait(2);
        EXPECT_NE(client.text(row), before) << list;
    }
}
