#include <gtest/gtest.h>

#include <chrono>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/news.h"
#include "base/records/player.h"
#include "screens/items/festive/halloweenActionView.h"
#include "screens/items/festive/halloweenSendView.h"
#include "screens/items/presents/waxLetterView.h"
#include "state/chat/mailCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/exchangeDataModuleAPI.h"
#include "state/items/festive/propCtrl.h"
#include "state/items/presents.h"
#include "state/items/treasures/fragmentWishes.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/rechargeExchangeCtrl.h"

namespace items {
constexpr ItemId candy = 827901, pumpkin = 827801, clownBox = 820901, packet = 835401, ticket = 828001, waxLetter = 501901, food = 300101;
}

static size_t lines(const engine::Node& overlay, std::string_view name) {
    return size_t(std::ranges::count(overlay.find("Node_stage")->children(), name, [](const auto& child) { return child->name; }));
}

TEST(PrankOverlay, EachSenderBringsAnEffectUntilAllWereSeen) {
    constexpr size_t spiders = 35, pumpkinRain = 60, butterflies = 100, pumpkinSwarm = 60;
    const std::vector<std::string> five(5, "Samira");
    TestClient client;
    const auto usual = engine::create<halloweenActionView>();
    usual->initData(false, {.fromData = five});
    EXPECT_EQ(lines(usual->node(), "name"), 5u);
    EXPECT_EQ(lines(usual->node(), ""), spiders + pumpkinRain + butterflies + pumpkinSwarm);
    usual->initData(false, {.fromData = {"Tariq"}});
    EXPECT_EQ(lines(usual->node(), ""), spiders + pumpkinRain + butterflies + pumpkinSwarm) << "a sixth brings only his name";

    const auto away = engine::create<halloweenActionView>();
    away->initData(false, {.fromData = five, .isAFK = true, .noShowName = true});
    EXPECT_EQ(lines(away->node(), ""), spiders + pumpkinRain / 2 + butterflies);
    EXPECT_EQ(lines(away->node(), "name"), 0u) << "the names wait";
    away->initData(false, {.fromData = {"Tariq"}, .isAFK = true});
    EXPECT_EQ(lines(away->node(), "name"), 6u);
    EXPECT_EQ(lines(away->node(), "afk"), 1u);
}

TEST(PrankOverlay, ATapLeavesTheNamesAndEndsAnEmptyOne) {
    TestClient client;
    const auto overlay = engine::create<halloweenActionView>();
    overlay->initData(false, {.fromData = {"Samira", "Tariq"}, .isShowWarning = true});
    overlay->show();
    client.wait(0.5f);
    client.command("tap 320 100");
    EXPECT_EQ(lines(overlay->node(), ""), 0u);
    EXPECT_EQ(lines(overlay->node(), "name"), 2u);
    client.wait(3);
    EXPECT_FALSE(overlay->node().inScene());

    const auto empty = engine::create<halloweenActionView>();
    empty->initData(false, {});
    empty->show();
    client.wait(5);
    EXPECT_TRUE(empty->node().inScene());
    client.command("tap 320 100");
    EXPECT_FALSE(empty->node().inScene());
}

TEST(ClownBox, TellsWhatItHeldAlsoToWhoLeavesEarly) {
    TestClient client;
    for (const char* leave : {"tap 320 100", "back"}) {
        client.command("cheat clownBox two");
        client.realm().give(items::clownBox, 1);
        VeskDGetCtrl<backpackCtrl>().reqUseItem(items::clownBox, 1);
        client.frames(3);
        EXPECT_EQ(client.panels(), "clowBoxView");
        EXPECT_EQ(client.realm().count(items::clownBox), 0);
        client.wait(0.3f);
        client.command(leave);
        client.frames(3);
        EXPECT_EQ(client.panels(), "commonOpenGiftView") << leave;
        client.command("back");
        client.frames(30);
    }
}

TEST(PumpkinCandy, LiesInTheBagOnceADayAroundHalloween) {
    TestClient client;
    const int64_t before = client.realm().count(items::candy);
    const auto look = [&] {
        client.command("open bagView");
        client.frames(3);
        client.command("back");
        client.frames(3);
        return client.realm().count(items::candy) - before;
    };
    EXPECT_EQ(look(), 0);
    const std::chrono::sys_seconds now{std::chrono::seconds(client.realm()->now())};
    std::chrono::year_month_day halloween{floor<std::chrono::days>(now)};
    halloween = halloween.year() / 10 / 31;
    if (std::chrono::sys_days(halloween) <= now) halloween += std::chrono::years(1);
    client.realm()->moveClock((std::chrono::sys_days(halloween) - now).count() + 3600);
    client.frames(3);
    EXPECT_EQ(look(), 1);
    EXPECT_EQ(look(), 1);
}

static PlayerPage pageOf(std::initializer_list<Uid> uids, std::optional<int64_t> next = {}) {
    PlayerPage page{.nextindex = next};
    for (const Uid uid : uids) page.uinfolist.push_back({.uid = uid, .nickName = "Lord " + std::to_string(uid), .cityLevel = 20});
    return page;
}

TEST(PrankSending, TheChosenStayInFrontAndNoMoreCanBeChosenThanThereAreItems) {
    TestClient client;
    client.realm().give(items::candy, 2);
    const auto screen = engine::create<halloweenSendView>();
    screen->initData(items::candy, {6});
    screen->show();
    client.frames(2);
    for (const char* search : {"tap TextField_search", "type Lord", "tap Button_search"}) client.command(search);
    client.frames(2);
    VeskDSendMessage(MESSAGE_ITEM_LORD_SEARCH_BACK{pageOf({11, 12, 13})});
    client.frames(2);
    const auto row = [](int index, const char* part) { return "Top_Size_ScrollView_list/row:" + std::to_string(index) + "/" + part; };
    client.tap(row(2, "Panel_touch"));
    client.tap(row(3, "Panel_touch"));
    EXPECT_FALSE(client.sees(row(1, "CheckBox_choose")));
    client.tap(row(1, "Panel_touch"));
    VeskDSendMessage(MESSAGE_ITEM_LORD_SEARCH_BACK{pageOf({13, 14})});
    client.frames(2);
    EXPECT_EQ(client.text(row(1, "Text_name")), "Lord 12");
    EXPECT_EQ(client.text(row(2, "Text_name")), "Lord 13");
    EXPECT_EQ(client.text(row(3, "Text_name")), "Lord 14");
    client.tap(row(1, "Panel_touch"));
    EXPECT_TRUE(client.sees(row(3, "CheckBox_choose"))) << "there is room again";
}

TEST(Pranks, AreRefusedWhole) {
    TestClient client;
    client.realm().give(items::candy, 5);
    const Uid own = client.realm()->uid();
    auto& bag = VeskDGetCtrl<backpackCtrl>();
    bag.reqUseItem(items::candy, 1, {.targets = {own}});
    bag.reqUseItem(items::candy, 2, {.targets = {own, own}});
    bag.reqUseItem(items::candy, 1);
    client.frames(3);
    EXPECT_EQ(client.realm().count(items::candy), 5);

    client.realm().give(items::pumpkin, 1);
    bag.reqUseItem(items::pumpkin, 1, {.targets = {own}});
    client.frames(3);
    EXPECT_EQ(client.realm().count(items::pumpkin), 0);
    client.realm()->moveClock(3);
    client.frames(3);
    EXPECT_EQ(client.panels(), "halloweenActionView");
}

TEST(Pranks, OfAnAbsenceAreSeenTogetherOnce) {
    TestClient client;
    client.command("cheat prank");
    client.realm()->moveClock(5 * 86400);
    client.wait(2);
    client.realm()->moveClock(3);
    client.frames(3);
    client.command("logout");  // before they had their turn
    client.command("login");
    client.wait(4);
    ASSERT_EQ(client.panels(), "halloweenActionView");
    const engine::Node& overlay = *play::find("halloweenActionView");
    EXPECT_GE(lines(overlay, "name"), 7u);
    EXPECT_EQ(lines(overlay, "afk"), 1u);
    client.wait(15);
    EXPECT_EQ(client.panels(), "");
    client.command("logout");
    client.command("login");
    client.wait(4);
    EXPECT_EQ(client.panels(), "");
}

TEST(RedPackets, ItemAndGoldLeaveTogetherOrNotAtAll) {
    struct Case {
        PacketOrder order;
        bool isSent;
    };
    const Case cases[] = {{{.gold = 100, .num = 10, .type = 2}, true},
                          {{.gold = 49, .num = 10, .type = 2}, false},
                          {{.gold = 100, .num = 51, .type = 2}, false},
                          {{.gold = 100, .num = 10, .type = 1}, false},    // he has no alliance
                          {{.gold = 5000, .num = 10, .type = 2}, false}};  // nor so much gold
    for (const auto& [order, isSent] : cases) {
        TestClient client;
        client.realm().give(gIDDef::GOLD, 1000 - client.realm().count(gIDDef::GOLD));
        client.realm().give(items::packet, 1);
        VeskDGetCtrl<backpackCtrl>().reqUseItem(items::packet, 1, {.packet = order});
        client.frames(3);
        EXPECT_EQ(client.realm().count(items::packet), isSent ? 0 : 1) << order.gold << " in " << order.num;
        EXPECT_EQ(client.realm().count(gIDDef::GOLD), isSent ? 1000 - order.gold : 1000);
    }
}

TEST(RedPackets, ThoseThatArePaidForBringTheirGoodsAndCostNoGold) {
    constexpr int64_t product = 7201001, price = 50;
    TestClient client;
    client.command("cheat activity 9001069 open");
    client.command("cheat CLEAR_BACKPACK");
    client.realm().give(TOKEN_ITEM, 2 * price);
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    const auto buy = [&](int64_t shares) {
        VeskDGetCtrl<rechargeExchangeCtrl>().reqRechargeExchangBuy(product, {{"chatChannel", 2}, {"giftCount", shares}});
        client.frames(3);
    };
    buy(9);
    buy(201);
    EXPECT_EQ(client.realm().count(TOKEN_ITEM), 2 * price);
    buy(200);
    EXPECT_EQ(client.realm().count(TOKEN_ITEM), price);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold);
    for (const ItemId each : propCtrl::getPacketGoods()) EXPECT_EQ(client.realm().count(each), 1) << each;
}

TEST(LordSearch, BringsPageAfterPageAndFindsNobodyUnderIdZero) {
    TestClient client;
    PlayerPage page;
    const engine::OwnerId listener = engine::ownerKey("lordSearchTest");
    VeskDAddMessage<MESSAGE_ITEM_LORD_SEARCH_BACK>(listener, [&](auto& answer) { page = answer.data; });
    auto& lords = VeskDGetCtrl<lordInfoCtrl>();
    lords.searchLordInThisKingdomsReq("a", 1, {}, 1);
    client.frames(2);
    const PlayerPage first = page;
    ASSERT_EQ(first.nextindex, 2);
    lords.searchLordInThisKingdomsReq("a", 1, {}, 1, *first.nextindex);
    client.frames(2);
    ASSERT_FALSE(page.uinfolist.empty());
    for (const PlayerCard& lord : page.uinfolist) EXPECT_EQ(std::ranges::count(first.uinfolist, lord.uid, &PlayerCard::uid), 0);
    lords.searchLordInThisKingdomsReq("", 1, 0, 1);
    client.frames(2);
    EXPECT_TRUE(page.uinfolist.empty());
    VeskDRemoveMessageByTarget(listener);
}

TEST(FestivalExchange, KeepsToItsLimitUntilTheNextWeek) {
    TestClient client;
    client.realm().give(items::ticket, 100);
    auto& exchange = VeskDGetCtrl<exchangeDataModuleAPI>();
    const Exchange limited = exchange.getExchangeList(items::ticket).front();
    exchange.exchange(limited.exchangeID, *limited.limit + 1);
    client.frames(2);
    EXPECT_EQ(client.realm().count(items::ticket), 100);
    for (int i = 0; i < 2; ++i) {
        exchange.exchange(limited.exchangeID, *limited.limit);
        client.frames(2);
    }
    const int64_t price = limited.useItem.front().count * *limited.limit;
    EXPECT_EQ(client.realm().count(items::ticket), 100 - price);
    client.realm()->moveClock(7 * 86400);
    exchange.exchange(limited.exchangeID, 1);
    client.frames(2);
    EXPECT_EQ(client.realm().count(items::ticket), 100 - price - limited.useItem.front().count);
}

TEST(WaxLetter, OffersWhatIsLeftForAPresentInBothEditions) {
    TestClient client;
    client.command("cheat CLEAR_BACKPACK");
    client.realm().give(items::food, 150);
    const auto open = [&](int64_t letters, int64_t taken) {
        client.realm().give(items::waxLetter, letters - client.realm().count(items::waxLetter));
        const auto dialog = engine::create<waxLetterView>();
        dialog->initData(1, taken, {{items::food, 5}});
        dialog->show();
        client.wait(0.5f);
        return dialog;
    };
    const auto first = open(2, 2);
    client.tap("item_300101");
    EXPECT_FALSE(client.sees("frame_pick")) << "no letter is left";
    first->closePanel();
    client.wait(0.5f);
    open(40, 0);
    client.tap("item_300101");
    client.drag("Slider_slider", 1);
    EXPECT_EQ(client.text("TextField_value"), IsArClient() ? "40" : "10");
}

TEST(Presents, TakeALetterForEachPieceAndGoToOthersOnly) {
    TestClient client;
    client.command("cheat CLEAR_BACKPACK");
    client.realm().give(items::food, 20);
    client.realm().give(items::waxLetter, 5);
    const Uid own = client.realm()->uid(), other = Circle::Kingdom(Realm::running()).front();
    struct Case {
        Uid target;
        std::vector<ItemStack> presents;
        int64_t foodLeft;
    };
    const Case cases[] = {{own, {{items::food, 1}}, 20},
                          {0, {{items::food, 1}}, 20},
                          {other, {}, 20},
                          {other, {{items::food, -1}}, 20},
                          {other, {{items::food, 3}, {items::food, 3}}, 20},
                          {other, {{items::waxLetter, 1}}, 20},
                          {other, {{items::food, 3}, {items::food, 1}}, 16}};
    for (const Case& each : cases) {
        VeskDGetCtrl<mailCtrl>().sendPresents(each.target, each.presents);
        client.frames(2);
        EXPECT_EQ(client.realm().count(items::food), each.foodLeft);
    }
    EXPECT_EQ(client.realm().count(items::waxLetter), 1);
}

TEST(Presents, NameWhoHasSentThem) {
    constexpr ItemId fragment = 826011;
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid(), giver = Circle::Kingdom(realm).front();
    const engine::OwnerId ears = engine::ownerKey("test");
    std::string said;
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWS>(ears, [&](auto& told) { said += told.take(); });
    realm.perform("test", [&](Realm&) {
        EXPECT_EQ(presents::send(realm, giver, player, {{items::food, 2}}), 0);
        EXPECT_EQ(askForFragment(realm, player, fragment), 0);
        return grantWish(realm, giver, realm.owners<FragmentWish>().back());
    });
    client.frames(2);
    VeskDRemoveMessageByTarget(ears);
    EXPECT_EQ(said, cardOf(realm, giver).nickName + " has sent you \u20661,000 Food\u2069 ×2, \u2066Lost Cistern Fragment 1\u2069");
}
