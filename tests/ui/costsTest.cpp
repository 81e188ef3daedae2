#include "ui/costs.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/records/scenes.h"
#include "state/city/city.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/items/storesCtrl.h"
#include "state/player/lord.h"
#include "state/research/technologies.h"
#include "state/worldMap/marches/stages.h"
#include "ui/panels/dialogs.h"

namespace {
struct Costs : testing::Test {
    TestClient client;
    int refusals = 0;
    Costs() {
        VeskDAddMessage<MESSAGE_MAIN_TROOPS_NUM>(engine::ownerKey("test"), [this](const MESSAGE_MAIN_TROOPS_NUM&) { ++refusals; });
    }
    ~Costs() override { VeskDRemoveMessageByTarget(engine::ownerKey("test")); }
    /// So many are under way, and the castle, research and VIP points allow as many as they do.
    void marches(int used, int castle, int technologies, int64_t vipPoints) {
        client.realm()->perform("test", [=](Realm& realm) {
            while (std::ssize(marchesOf(realm, realm.uid())) < used) launchMarch(realm, {.lord = realm.uid()});
            return 0;
        });
        for (BuildCell& cell : client.realm()->player<City>().cells)
            if (cell.bid == BUILDID::CASTLE) cell.lv = castle;
        client.realm()->player<Lord>().vipUntil = serverTime() + 1000;
        client.realm().give(gIDDef::VIP_POINT, vipPoints - client.realm().count(gIDDef::VIP_POINT));
        auto& known = client.realm()->player<Technologies>().levels = {};
        for (int i = 0; i < technologies; ++i) known[std::array{24011, 24017, 24033}[size_t(i)]] = 1;
    }
};
}  // namespace

TEST_F(Costs, WhatIsMissingIsComparedWithWhatIsHeld) {
    const int64_t gold = VeskDGetGold(), food = client.realm().count(gIDDef::FOOD);
    EXPECT_EQ(VeskDEnoughRes(gIDDef::FOOD, food), (Affordable{true, food}));
    EXPECT_EQ(VeskDEnoughRes(gIDDef::FOOD, food + 1), (Affordable{false, food}));
    EXPECT_EQ(VeskDEnoughRes(gIDDef::ARENA_VOUCHER, gold + 1), (Affordable{false, gold})) << "no city stocks it";
    EXPECT_TRUE(VeskDEnoughGold(gold));
    EXPECT_FALSE(VeskDEnoughGold(gold + 1, true));
    EXPECT_EQ(client.panels(), "");
    EXPECT_FALSE(VeskDEnoughGold(gold + 1));
    EXPECT_EQ(client.panels(), "commonPromptBox");
}

TEST_F(Costs, WhatFollowsCostsNoMoreThanHeWasAskedFor) {
    auto& merchant = VeskDGetCtrl<storesCtrl>();
    client.command("cheat city 16");
    client.realm().give(gIDDef::GOLD, 1000);
    merchant.refresh();
    merchant.refresh();  // the first two are free
    client.frames(2);
    const int64_t gold = VeskDGetGold(), price = merchant.updateRefreshGold();
    ASSERT_GT(price, 0);
    VeskDEnoughGold(price - 1);
    merchant.refresh();
    client.frames(2);
    EXPECT_EQ(VeskDGetGold(), gold);
    VeskDEnoughGold(price - 1);
    VeskDShowMsgBox({}, "yes", {}, [&](int, commonPromptBox&) { merchant.refresh(); });
    client.tap("commonPromptBox/Button_yes");
    client.frames(2);
    EXPECT_EQ(VeskDGetGold(), gold) << "also when he was asked more meanwhile";
    VeskDEnoughGold(price);
    merchant.refresh();
    client.frames(2);
    EXPECT_EQ(VeskDGetGold(), gold - price);
}

TEST_F(Costs, TheMarchLimitLeadsToItsTechnology) {
    client.command("cheat building 113 9");
    client.command("cheat tutorials");
    marches(4, 1, 1, 90000);
    EXPECT_FALSE(VeskDEnoughTroops());
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "collegeStudyingView");
    EXPECT_TRUE(client.sees("technology_24017/shouzhi"));
    EXPECT_FALSE(client.sees("technology_24001/Button_touch")) << "the tree's top is far away";
    client.wait(3);
    EXPECT_FALSE(client.sees("technology_24017/shouzhi"));
}

TEST_F(Costs, AMarchThatCannotLeaveIsExplained) {
    marches(0, 1, 0, 0);
    EXPECT_TRUE(VeskDEnoughTroops());
    marches(1, 10, 1, 0);
    EXPECT_TRUE(VeskDEnoughTroops());
    EXPECT_EQ(refusals, 0);

    marches(4, 1, 1, 90000);
    EXPECT_FALSE(VeskDEnoughTroops());
    EXPECT_EQ(client.text("commonPromptBox/Text_msg"),
              "All your marches are under way. Research " + collegeDesRead::getName(24017) + " to send another one.");
    EXPECT_EQ(client.text("commonPromptBox/Button_yes"), "Research");
    EXPECT_FALSE(client.sees("commonPromptBox/Button_no"));
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "") << "there is no college yet";

    marches(4, 1, 3, 0);
    EXPECT_FALSE(VeskDEnoughTroops());
    EXPECT_EQ(client.text("commonPromptBox/Button_yes"), "VIP Centre");
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "vipCenterView");

    marches(6, 20, 3, 90000);
    EXPECT_FALSE(VeskDEnoughTroops());
    EXPECT_EQ(client.text("commonPromptBox/Text_msg"), "All your marches are under way.");
    EXPECT_EQ(refusals, 3);
}

TEST(CostLists, ReadPairsAndTriples) {
    EXPECT_EQ(VeskDArrary2Table("1001,5,1002,7,9"), (std::vector<ItemStack>{{1001, 5}, {1002, 7}}));
    const std::vector<int64_t> list = {1, 2, 3, 4, 5};
    EXPECT_EQ(VeskDIntArr2Table(list), (std::map<ItemId, int64_t>{{1, 2}, {3, 4}}));
    EXPECT_EQ(VeskDIntArr2FormatTable(list).size(), 2u);
    const auto weighted = VeskDIntArr2FormatTable(list, true);
    ASSERT_EQ(weighted.size(), 2u);
    EXPECT_EQ(weighted[0].weight, 3);
    EXPECT_EQ(weighted[1].count, 5);
    EXPECT_FALSE(weighted[1].weight);
    EXPECT_EQ(VeskDValToKey(std::map<int, int>{{1, 7}, {2, 8}}, 8), 2);
    EXPECT_FALSE(VeskDValToKey(std::map<int, int>{}, 8));
}
