#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/text/text.h"
#include "screens/city/buffs/citybuffProgressBar.h"
#include "state/city/cityCtrl.h"

TEST(CityBoosts, OfTheMapAndASkillTheStrongerIsShown) {
    struct Case {
        int ofMap;  // per mille; the skill gives 100
        bool showsMap;
    };
    for (const auto& [ofMap, showsMap] : {Case{99, false}, Case{100, false}, Case{101, true}}) {
        TestClient client;
        client.command("cheat mapMode atlantis");
        client.command("cheat atlantisSkill 101");
        client.command("cheat atlantisMap 1 " + std::to_string(ofMap));
        client.open("citybuffView");
        client.tap("key:buff_title_01");
        client.wait(0.3f);
        EXPECT_EQ(client.sees("key:atlantisSkill_des_101"), !showsMap) << ofMap;
        EXPECT_TRUE(client.sees("key:atlantisSkill_name_101")) << "the map's boost is called like the skill that gives it";
    }
}

TEST(CityBoosts, ATabGoesWithItsLastBoostAndTheOthersStayWhereTheyAre) {
    for (const bool endsUnseen : {false, true}) {
        TestClient client;
        client.command("cheat atlantisBoost me 1 50 60");
        client.command("cheat mapMode atlantis");
        client.open("citybuffView");
        if (!endsUnseen) client.tap("key:buff_title_01");
        client.command("clock 61");
        client.wait(1.5f);
        if (endsUnseen) client.tap("key:buff_title_01"), client.wait(1.5f);
        EXPECT_FALSE(client.sees("key:buff_title_01"));
        EXPECT_TRUE(client.sees("key:cityBuff_name_20"));

        client.tap("key:guide_text_159");
        client.command("cheat atlantisMap 1 0");
        client.wait(1.5f);
        EXPECT_TRUE(client.sees("key:cityBuff_name_new16")) << "nothing of another tab changed";
    }
}

TEST(CityBoosts, OfTheRemainsWarSayWhatTheyGive) {
    using namespace gBuffEffect;
    TestClient client;
    const int64_t now = serverTime();
    const auto worded = [&](int64_t effect, auto value) {
        const auto bar = engine::create<citybuffProgressBar>();
        bar->initRemainsWarBuff({effect, value, now - 60, now + 60});
        const auto& text = *bar->node().find<engine::Text>("Text_int");
        return text.visible() ? text.text() : "";
    };
    EXPECT_EQ(worded(TROOP_ATTACK_REDUCE, 50.), "-5%");
    EXPECT_EQ(worded(TROOP_ATTACK_BOOST, 55.), "+5.5%");
    EXPECT_EQ(worded(TROOP_ATTACK_BOOST, true), i18n("common_text_246"));
    EXPECT_EQ(worded(RUINS_WAR_SEND_ROME, 50.), i18n("common_text_246"));
    EXPECT_EQ(worded(RUINS_WAR_OCCUPY_DOUBLE_POINTS, 50.), "");
}

TEST(CityBoosts, AVictoryAndATrickChangeWhatGrowsInTheFieldsWhileTheyLast) {
    TestClient client;
    client.command("cheat city 8");
    auto& city = VeskDGetCtrl<cityCtrl>();
    const auto grownInHours = [&](int hours, const std::string& happening = "") {
        const BuildCell farm = city.getBuildCellList(BUILDID::FARM).front();
        city.collectResReq(farm.bid, farm.iid);
        client.frames(2);
        if (!happening.empty()) client.command(happening);
        client.command("clock " + std::to_string(hours * 3600));
        client.frames(2);
        return city.getBuildCellList(BUILDID::FARM).front().curres;
    };
    const double anHour = grownInHours(1);
    EXPECT_NEAR(grownInHours(2, "cheat conquestWon 3600"), 2.15 * anHour, 0.01 * anHour);
    EXPECT_NEAR(grownInHours(5, "cheat trick 1"), 4.6 * anHour, 0.01 * anHour);  // it lasts four hours
}
