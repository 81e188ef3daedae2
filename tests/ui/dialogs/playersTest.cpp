#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "engine/input/touch.h"
#include "engine/list/virtualList.h"
#include "screens/player/combinationView.h"
#include "screens/player/commonFriendListView.h"
#include "screens/player/lordView.h"
#include "state/army/armyCtrl.h"
#include "state/player/combinationCtrl.h"
#include "state/player/contactCtrl.h"
#include "state/player/lord.h"
#include "state/warGems/warGemCtrl.h"
#include "ui/dialogs/commonSourceGuideView.h"
#include "ui/dialogs/lordSelectView.h"

class Players : public testing::Test {
protected:
    Players() {
        own = client.realm()->uid();
        for (const char* account : {"lina", "sami", "noor"}) others.push_back(known(account));
        client.realm()->login("player");
    }
    Uid known(const char* account) {
        client.realm()->login(account);
        client.realm()->player<Lord>().nickName = account;
        return client.realm()->uid();
    }
    /// That part of the first row.
    static void tapFirst(const baseView& view, const char* list, const char* part) {
        const engine::Node& node = *view.node().find<engine::VirtualList>(list)->cell(0)->find(part);
        const engine::Vec2 middle = node.toWorld({node.size().w / 2, node.size().h / 2});
        play::drag(middle, middle, 0.05f);
    }
    TestClient client;
    Uid own = 0;
    std::vector<Uid> others;
};

TEST_F(Players, AProfileOffersFriendship) {
    lordView::ask(others[0]);
    client.wait(0.5f);
    ASSERT_EQ(client.panels(), "lordView");
    client.tap("lordView/Button_2");
    client.wait(0.1f);
    EXPECT_TRUE(VeskDGetCtrl<contactCtrl>().isFriend(others[0]));
    client.tap("lordView/Button_2");
    client.wait(0.1f);
    EXPECT_FALSE(VeskDGetCtrl<contactCtrl>().isFriend(others[0]));
}

TEST_F(Players, AreFoundAndPicked) {
    auto view = engine::create<lordSelectView>();
    std::vector<Uid> picked;
    view->setShieldMap({others[0]});
    view->setHandle([&](const std::vector<Uid>& uids, int, lordSelectView&) { picked = uids; });
    view->initData(gSearchStyle::LORD_KINGDOM, 1);
    view->show();
    client.wait(0.5f);
    EXPECT_THROW(client.tap("Button_ok"), std::runtime_error) << "nobody is chosen yet";
    tapFirst(*view, "Size_VirtualList_lords", "CheckBox_choose");
    client.tap("Button_ok");
    client.wait(0.5f);
    ASSERT_EQ(picked.size(), 1u);
    EXPECT_TRUE(picked[0] != own && picked[0] != others[0]);
    EXPECT_EQ(client.panels(), "");
}

TEST_F(Players, FriendsAreSentSomethingOnce) {
    client.command("cheat friends 200004 200011 200018");
    std::vector<Uid> sent;
    auto picker = engine::create<commonFriendListView>();
    picker->setHand([&](Uid uid) { sent.push_back(uid); });
    picker->updateData();
    picker->show();
    client.wait(0.5f);
    const auto friends = VeskDGetCtrl<contactCtrl>().getContactList();
    const auto strongest = std::ranges::max_element(friends, {}, [](const PlayerCard& lord) { return lord.sourceKid ? 0 : lord.totalFc; });
    for (int tap = 0; tap < 2; ++tap) tapFirst(*picker, "Top_Size_ScrollView_list", "Button_send");
    EXPECT_EQ(sent, std::vector<Uid>{strongest->uid});
}

static void searchForSultan(TestClient& client) {
    client.open("lordSelectView");
    client.tap("lordSelectView/TextField_name");
    client.type("sultan");
    client.command("back");
    client.tap("lordSelectView/Button_search");
    client.wait(0.3f);
}

TEST_F(Players, NeighboursAreFoundByName) {
    searchForSultan(client);
    EXPECT_EQ(client.text("lordSelectView/Text_name"), "[PLM] Little Sultan");
}

TEST_F(Players, AnswerThatASearchHasOvertakenDoesNotReplaceIt) {
    client.realm()->befallNextRequest({.request = "searchLordInKingdomReq", .delay = 5});
    searchForSultan(client);
    client.realm()->moveClock(6);
    client.wait(0.3f);
    EXPECT_EQ(client.text("lordSelectView/Text_name"), "[PLM] Little Sultan");
}

TEST(Sources, TheShopIsAWayToWhatItSells) {
    TestClient client;
    client.open("commonSourceGuideView", {{"itemID", 500801}});
    client.tap("commonSourceGuideView/Button_go");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "shopSingleBuy");
}

class Combinations : public testing::Test {
protected:
    void save(const Combination& sets) {
        ctrl().reqCombinationSet(1, sets);
        client.frames(2);
    }
    /// Taking it out again costs 5,000 mithril.
    void inlayGem() {
        constexpr ItemId ruby = 12000105;
        client.realm().give(ruby, 1);
        VeskDGetCtrl<warGemCtrl>().reqMountInPanel(1, ruby, 0, 2);
        client.frames(2);
    }
    static int64_t gemsInUse() { return VeskDGetCtrl<warGemCtrl>().getActPanelId(); }
    static combinationCtrl& ctrl() { return VeskDGetCtrl<combinationCtrl>(); }
    TestClient client;
};

TEST_F(Combinations, ArePutOnForTheMithrilThatOtherGemsCost) {
    client.realm().give(gIDDef::EXP, 100000000);  // high enough for every set
    inlayGem();
    client.command("cheat heroes 1");
    VeskDGetCtrl<armyCtrl>().setDefendCompileInfo(3, {}, {{.heroID = 1701}});
    VeskDGetCtrl<armyCtrl>().activeDefendCompile(1);
    client.frames(2);
    save({.warGemSetId = 2, .defendSetId = 3});
    client.realm().give(gIDDef::MITHRIL, 5000 - client.realm().count(gIDDef::MITHRIL));
    client.open("combinationCostView", {{"index", 1}});
    client.tap("Button_ok");
    client.frames(3);
    EXPECT_EQ(gemsInUse(), 2);
    EXPECT_EQ(VeskDGetCtrl<armyCtrl>().getActiveDefCompile(), 3);
    EXPECT_EQ(client.realm().count(gIDDef::MITHRIL), 0);
    EXPECT_EQ(ctrl().getUseCost(1).count, 0);
}

TEST_F(Combinations, GoldReplacesMithrilAfterAQuestion) {
    client.realm().give(gIDDef::EXP, 100000000);
    client.realm().give(gIDDef::GOLD, 100000);
    client.realm().give(gIDDef::MITHRIL, -client.realm().count(gIDDef::MITHRIL));
    inlayGem();
    save({.warGemSetId = 3});
    client.open("combinationCostView", {{"index", 1}});
    client.tap("Button_ok");
    client.wait(0.5f);
    EXPECT_EQ(gemsInUse(), 1);
    client.tap("buildCreateResBuy/CCS_commonGoldNormalBtn_now");
    client.wait(1);
    EXPECT_EQ(gemsInUse(), 3);
    EXPECT_EQ(client.panels(), "");
}

TEST_F(Combinations, LockedSetsAreRefused) {
    save({.warGemSetId = 6});
    save({.defendSetId = 2});  // nobody stands in it
    EXPECT_FALSE(ctrl().getCombinationData(1));
}

TEST_F(Combinations, ChangeTheGemsThoughTheLineUpIsEmptyNow) {
    client.realm().give(gIDDef::EXP, 100000000);
    client.command("cheat heroes 1");
    auto& army = VeskDGetCtrl<armyCtrl>();
    army.setDefendCompileInfo(3, {}, {{.heroID = 1701}});
    client.frames(2);
    save({.warGemSetId = 2, .defendSetId = 3});
    army.setDefendCompileInfo(3, {}, {});
    army.activeDefendCompile(1);
    client.frames(2);
    ASSERT_FALSE(ctrl().checkSetUnLock(combinationCtrl::DEFEND, 3));
    client.open("combinationCostView", {{"index", 1}});
    client.tap("Button_ok");
    client.frames(3);
    EXPECT_EQ(gemsInUse(), 2);
    EXPECT_EQ(army.getActiveDefCompile(), 1);
}

TEST_F(Combinations, TakeANameOfThePlayersOwn) {
    const auto name = [] { return ctrl().getSetName(combinationCtrl::COMBINATION, 1); };
    const std::string numbered = name();
    const auto rename = [&](int erased, std::string_view typed) {
        client.tap("combinationView/Button_rename");
        client.tap("TextField_text");
        for (; erased > 0; --erased) engine::input::key(engine::input::Key::Backspace);
        engine::input::type(typed);
        client.command("back");  // gives up the keyboard
        client.tap("lordEquipRename/Button_ok");
        client.wait(0.5f);
    };
    client.open("combinationView", {{"index", 1}});
    rename(20, "War <b>1</b> and more");
    EXPECT_EQ(name(), "War <b>1</b>") << "as long as allowed, and plain text";
    EXPECT_EQ(client.text("combinationView/Text_title"), name());
    rename(20, "");
    EXPECT_EQ(name(), numbered);
}
