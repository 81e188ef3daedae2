#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/text/colours.h"
#include "screens/league/pyramidBattleNewWinPopView.h"
#include "state/alliance/allianceMgr.h"

TEST(LeagueBattleResult, MarksTheSideThatWon) {
    TestClient client;
    client.command("cheat alliance SQR 3");
    const int64_t own = VeskDGetCtrl<allianceMgr>().getOwnAid(), other = own + 1, third = own + 2;
    struct Case {
        const char* title;
        LeagueResult::Camp attacker, defender;
        bool isWin, attackerWon;
    };
    const Case cases[] = {
        {"he attacked and won, with fewer points", {.aid = own, .point = 1}, {.aid = other, .point = 2}, true, true},
        {"he defended and lost", {.aid = other, .point = 1}, {.aid = own, .point = 2}, false, true},
        {"his alliance wasn't there: the attacker has more", {.aid = other, .point = 2}, {.aid = third, .point = 1}, false, true},
        {"his alliance wasn't there: the defender has more", {.aid = other, .point = 1}, {.aid = third, .point = 2}, true, false}};
    for (const Case& each : cases) {
        const auto box = engine::create<pyramidBattleNewWinPopView>();
        box->initData({.attacker = each.attacker, .defender = each.defender, .isWin = each.isWin});
        const auto isMarked = [&](const char* points) { return box->node().find<engine::Text>(points)->colour() == COLOR3::YELLOW; };
        EXPECT_EQ(isMarked("Text_leftPoint"), each.attackerWon) << each.title;
        EXPECT_EQ(isMarked("Text_rightPoint"), !each.attackerWon) << each.title;
    }
}
