#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "engine/list/virtualList.h"
#include "screens/items/shops/shopSingleBuy.h"
#include "state/guide/guideCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/limitTimeDiscountShopAPI.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"

namespace items {
constexpr ItemId food1K = 300101, gift = 700101, crystal = 819102, silverChest = 720103, silverKey = 720203,
                 lampParts[] = {740201, 740202, 740203}, lamp = 740101, coffee = 300401, hour = 510104, artifactSeal = 829301,
                 newcomersPack = 700102, artifact = 20001;
}

static int cellsOf(const engine::VirtualList& list) {
    int cells = 0;
    for (int i = 0; i < list.count(); ++i) cells += list.cell(i) != nullptr;
    return cells;
}

static std::string timeOf(const char* cell) { return play::find(cell)->find<engine::Text>("Text_Time")->text(); }

TEST(Bag, OpensAGiftFromItsPanel) {
    TestClient client;
    const int64_t wood = client.realm().count(gIDDef::WOOD), had = client.realm().count(items::gift);
    client.open("bagView", {{"itemID", items::gift}});
    EXPECT_EQ(client.text("Text_title"), "Newcomer's Gift");
    client.tap("Button_use");
    client.frames(3);
    EXPECT_EQ(client.realm().count(items::gift), had - 1);
    EXPECT_EQ(client.realm().count(gIDDef::WOOD), wood + 20000);
    EXPECT_TRUE(client.sees("CCS_itemSingleInfo_info")) << "the use is still being shown";
    EXPECT_EQ(client.text("Text_owned"), "You have: " + std::to_string(had - 1));
    client.wait(1.2f);
    EXPECT_FALSE(client.sees("CCS_itemSingleInfo_info"));
}

TEST(Bag, WhatWorksOnceIsNotUsedUpInNumbers) {
    constexpr ItemId wallKit = 502101, joke = 802601, cityMove = 500402;
    TestClient client;
    client.command("cheat wallDefence 5");
    for (const ItemId item : {wallKit, joke, cityMove}) {
        client.realm().give(item, 3);
        const int64_t had = client.realm().count(item);
        for (const int64_t count : {3, 1}) {
            VeskDGetCtrl<backpackCtrl>().reqUseItem(item, count);
            client.frames(2);
            EXPECT_EQ(had - client.realm().count(item), count == 1 ? 1 : 0) << item;
        }
    }
}

TEST(Bag, ATapClosesWhatAnotherOpened) {
    TestClient client;
    client.open("bagView");
    client.tap("item_300101");
    EXPECT_EQ(client.text("Text_title"), "1,000 Food");
    client.tap("item_300102");
    EXPECT_FALSE(client.sees("CCS_itemSingleInfo_info"));
    client.tap("item_300102");
    EXPECT_EQ(client.text("Text_title"), "10,000 Food");
}

TEST(Bag, SaysWhyAThingIsOfNoUseNow) {
    TestClient client;
    client.open("bagView", {{"itemID", items::hour}});
    const auto& use = dynamic_cast<engine::Button&>(*play::find("itemSingleInfo/Button_use"));
    EXPECT_FALSE(use.bright());
    EXPECT_TRUE(client.text("itemSingleInfo/Text_des").ends_with("\nNothing that this could speed up is under way."));
}

TEST(Bag, EachCopyThatLastsForAWhileStandsForItself) {
    TestClient client;
    client.realm().give(items::crystal, 1);
    client.realm()->moveClock(86400);
    client.frames(2);
    client.realm().give(items::crystal, 1);
    client.open("bagView", {{"itemID", items::crystal}});
    client.frames(2);
    const std::set<std::string> left{timeOf("item_819102"), timeOf("item_819102#2")};
    EXPECT_EQ(left, (std::set<std::string>{"2d 00:00:00", "3d 00:00:00"}));
    client.realm()->moveClock(2 * 86400);
    client.wait(1.5f);
    EXPECT_EQ(client.realm().count(items::crystal), 1) << "the older one is gone";
    EXPECT_FALSE(client.sees("item_819102#2"));
}

TEST(Bag, MakesNoMoreCellsForManyItems) {
    TestClient client;
    for (int i = 0; i < 2000; ++i) client.realm().give(400001 + i, 1);
    client.open("bagView");
    auto& list = static_cast<engine::VirtualList&>(*play::find("Size_ScrollView_bag"));
    EXPECT_GE(list.count(), 2000);
    list.setOffset({0, list.offset().y / 2});
    client.frames(2);
    EXPECT_LE(cellsOf(list), 2 * 4 * (760 / 155 + 2));
}

TEST(Merging, MakesOneOfItsPiecesAndSaysWhatIsMissing) {
    TestClient client;
    for (const ItemId part : items::lampParts) client.realm().give(part, 1);
    const int64_t pieces = client.realm().count(items::lampParts[0]);
    client.open("itemCompoundView", {{"id", items::lampParts[1]}});
    client.tap("Button_all");
    client.frames(3);
    EXPECT_EQ(client.realm().count(items::lamp), pieces);
    client.wait(1);
    client.tap("Button_compound");
    client.frames(2);
    EXPECT_EQ(client.realm().count(items::lamp), pieces) << "nothing is left to merge";
}

TEST(Opening, TakesTheKeyAndSellsThoseForAllThatAreLeft) {
    TestClient client;
    client.realm().give(gIDDef::GOLD, 10000);
    client.realm().give(items::silverChest, 3);
    client.realm().give(items::silverKey, 1);
    client.open("itemActivationView", {{"id", items::silverChest}});
    client.tap("Button_compound");
    client.wait(1);
    EXPECT_EQ(client.realm().count(items::silverChest), 2);
    EXPECT_EQ(client.realm().count(items::silverKey), 0);
    client.tap("Button_all");
    EXPECT_EQ(client.text("shopSingleBuy/Text_name"), "Silver Key");
    client.tap("shopSingleBuy/Button_Buy");
    client.wait(0.5f);
    EXPECT_EQ(client.realm().count(items::silverKey), 2);
}

TEST(Shop, SellsForGoldUntilTheDaysShareIsGone) {
    TestClient client;
    client.realm().give(gIDDef::GOLD, 100000);
    const int64_t had = client.realm().count(items::coffee), gold = client.realm().count(gIDDef::GOLD);
    client.open("bagView", {{"shop", true}, {"itemID", items::coffee}});
    client.tap("buy_300401");
    client.hold("shopSingleBuy/Button_plus", 3);
    client.tap("shopSingleBuy/Button_Buy");
    client.wait(0.5f);
    EXPECT_EQ(client.realm().count(items::coffee), had + 10);
    EXPECT_EQ(gold - client.realm().count(gIDDef::GOLD), 2 * 40 + 3 * 42 + 5 * 44) << "the third and the sixth cost more";
    client.tap("buy_300401");
    client.frames(5);
    EXPECT_EQ(client.panels().find("shopSingleBuy"), std::string::npos);
    constexpr int64_t offer = 1001022;
    VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(offer, 1);
    client.frames(3);
    EXPECT_EQ(client.command("expect see key:err_text_55001"), "") << "a late order is told why it failed";
    client.realm()->moveClock(86400);
    client.frames(30);
    client.tap("buy_300401");
    EXPECT_NE(client.panels().find("shopSingleBuy"), std::string::npos) << "a new day, on the same shelf";
}

TEST(Shop, ANewcomersGoodLeavesTheOpenShopWhenItsDaysAreOver) {
    TestClient client("en", 1386);
    client.realm().give(gIDDef::GOLD, 1000);
    client.open("bagView", {{"shop", true}, {"itemID", items::newcomersPack}});
    client.tap("buy_700102");
    client.frames(30);
    client.realm()->moveClock(7 * 86400);
    client.wait(1);
    EXPECT_EQ(client.panels(), "bagView") << "nor can it be bought any more";
    EXPECT_FALSE(client.sees("buy_700102"));
    constexpr int64_t offer = 1004022;
    VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(offer, 1);
    client.frames(3);
    EXPECT_EQ(client.command("expect see key:err_text_4"), "") << "who asks for it is told";
}

TEST(Shop, WhatIsBoughtFliesOutOfItsCellOnAnyScreen) {
    TestClient client("en", 1386);
    client.open("bagView", {{"shop", true}, {"itemID", items::food1K}});
    client.frames(40);
    const auto middleOf = [](const char* path) {
        const engine::Node* picture = play::find(path);
        return picture->toWorld({picture->size().w / 2, picture->size().h / 2});
    };
    client.tap("buy_300101");
    const engine::Vec2 cell = middleOf("buy_300101") + engine::Vec2{-146, 46};  // its picture
    const engine::Vec2 start = middleOf("shopSingleBuy/flying");
    EXPECT_LT(glm::distance(start, cell), 60) << start.x << " " << start.y << " for " << cell.x << " " << cell.y;
    client.wait(0.5f);
    EXPECT_TRUE(client.sees("shopSingleBuy/CCS_commonItems_item"));
}

TEST(Shop, SellsNothingForUseAtOnceThatWouldGiveNothing) {
    TestClient client;
    client.realm().give(gIDDef::GOLD, 100000);
    const int64_t gold = client.realm().count(gIDDef::GOLD), food = client.realm().count(gIDDef::FOOD);
    const auto order = [&](ItemId id) {
        const auto good = VeskDGetCtrl<shopCtrl>().getShopItemByItemID(id);
        ASSERT_TRUE(good) << id;
        VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(good->shopItemID, 1, true);
        client.frames(3);
    };
    order(items::hour);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold) << "no work would be an hour shorter";
    order(items::food1K);
    EXPECT_LT(client.realm().count(gIDDef::GOLD), gold);
    EXPECT_EQ(client.realm().count(gIDDef::FOOD), food + 1000);
}

TEST(Shop, AsksOnceADayBeforeGoldGoesOnResources) {
    TestClient client;
    client.realm().give(gIDDef::GOLD, 100000);
    const int64_t had = client.realm().count(items::food1K);
    const auto order = [&] {
        client.open("shopSingleBuy", {{"itemID", items::food1K}});
        client.tap("shopSingleBuy/Button_Buy");
        client.wait(0.5f);
    };
    order();
    EXPECT_EQ(client.realm().count(items::food1K), had) << "the dialog waits behind the question";
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.5f);
    EXPECT_EQ(client.realm().count(items::food1K), had + 1);
    EXPECT_EQ(client.panels().find("shopSingleBuy"), std::string::npos);
    order();
    EXPECT_EQ(client.realm().count(items::food1K), had + 2) << "not again today";
    client.realm()->moveClock(86400);
    order();
    EXPECT_EQ(client.realm().count(items::food1K), had + 2) << "a new day";
}

TEST(Shop, AsksBeforeAnArtifactIsBoughtThatThePlayerHas) {
    TestClient client;
    client.realm().give(gIDDef::GOLD, 100000);
    const auto good = *VeskDGetCtrl<shopCtrl>().getShopItemByItemID(items::coffee);
    const int64_t had = client.realm().count(items::coffee);
    const auto order = [&] {
        ShopGood seal = good;
        seal.id = items::artifactSeal, seal.upperLimit = true, seal.limitNum = 5;
        const auto dialog = engine::create<shopSingleBuy>();
        dialog->initData(seal);
        dialog->show();
        client.tap("shopSingleBuy/Button_Buy");
        client.wait(0.5f);
    };
    order();
    EXPECT_EQ(client.realm().count(items::coffee), had + 1) << "he has none yet";
    client.realm().give(items::artifact, 1);
    order();
    client.tap("commonPromptBox/Button_no");
    client.wait(0.5f);
    EXPECT_EQ(client.realm().count(items::coffee), had + 1);
    order();
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.5f);
    EXPECT_EQ(client.realm().count(items::coffee), had + 2);
}

TEST(Shop, ExchangesOnlyWhatThePlayerMayStillGain) {
    TestClient client;
    std::vector<int64_t> exchanged;
    const auto order = [&] {
        const auto dialog = engine::create<shopSingleBuy>();
        dialog->initExchangeData({.targetID = items::artifactSeal, .exchangeID = gIDDef::PURPLE_AGATE, .singCount = 800, .curNum = 2.5});
        dialog->setExchangeHandler([&](int64_t count) { exchanged.push_back(count); });
        dialog->show();
        client.hold("shopSingleBuy/Button_plus", 1);
        EXPECT_EQ(client.text("shopSingleBuy/Text_needPay"), "800") << "one in all his life";
        client.tap("shopSingleBuy/Button_Buy");
        client.wait(0.5f);
    };
    order();
    EXPECT_EQ(exchanged, std::vector<int64_t>{1});
    client.realm().give(items::artifactSeal, 1);
    order();
    EXPECT_EQ(exchanged.size(), 1u) << "he has had it";
}

TEST(Shop, AsksForTheCurrencyThatItSellsFor) {
    TestClient client;
    const auto good = *VeskDGetCtrl<shopCtrl>().getShopItemByItemID(items::coffee);
    const auto order = [&] {
        const auto dialog = engine::create<shopSingleBuy>();
        dialog->initData(good, {.exchangeID = gIDDef::JADE_STONE});
        dialog->show();
        client.wait(0.5f);
        const bool opens = dynamic_cast<engine::Button&>(*play::find("shopSingleBuy/Button_Buy")).bright();
        client.command("back");
        client.wait(0.5f);
        return opens;
    };
    client.realm().give(gIDDef::GOLD, 100000);
    EXPECT_FALSE(order());
    client.realm().give(gIDDef::JADE_STONE, good.price);
    EXPECT_TRUE(order());
}

TEST(Shop, CoversANeedUntilThePlayerChoosesOtherwise) {
    TestClient client;
    client.realm().give(gIDDef::GOLD, 100000);
    const auto dialog = engine::create<shopSingleBuy>();
    dialog->initData(*VeskDGetCtrl<shopCtrl>().getShopItemByItemID(items::food1K));
    dialog->setNeedResCount({{gIDDef::FOOD, client.realm().count(gIDDef::FOOD) + 3800}});
    dialog->show();
    EXPECT_EQ(client.text("shopSingleBuy/TextField_value"), "4");
    EXPECT_NE(client.text("shopSingleBuy/Text_notice").find("4,000/3,800"), std::string::npos);
    client.tap("shopSingleBuy/Button_minus");
    client.realm().give(gIDDef::FOOD, 100);
    client.frames(3);
    EXPECT_EQ(client.text("shopSingleBuy/TextField_value"), "3");
    EXPECT_NE(client.text("shopSingleBuy/Text_notice").find("3,000/3,700"), std::string::npos);
}

TEST(Sale, ClosesWithAllThatStandsAboveItWhenItsTimeIsUp) {
    TestClient client;
    client.realm().give(gIDDef::GOLD, 100000);
    client.frames(3);
    client.open("discountShopView");
    client.tap("buy_510105");
    client.tap("shopSingleBuy/Button_Buy");
    client.wait(0.5f);
    EXPECT_EQ(VeskDGetCtrl<limitTimeDiscountShopAPI>().getShopItemList()[0].cur, 4);
    client.tap("buy_510105");
    client.realm()->moveClock(VeskDGetCtrl<limitTimeDiscountShopAPI>().getActivityInfo().remaining);
    client.wait(1.5f);
    EXPECT_EQ(client.panels(), "");
}

TEST(Sale, BringsOtherGoodsEachDayAndAllOfThemInThree) {
    TestClient client;
    std::set<ItemId> seen;
    for (int day = 0; day < 3; ++day) {
        const auto goods = VeskDGetCtrl<limitTimeDiscountShopAPI>().getShopItemList();
        EXPECT_GE(goods.size(), 3u);
        for (const ShopGood& good : goods) EXPECT_TRUE(seen.insert(good.itemId).second) << "on day " << day;
        client.realm()->moveClock(VeskDGetCtrl<limitTimeDiscountShopAPI>().getActivityInfo().remaining);
        client.frames(2);
    }
    EXPECT_EQ(seen.size(), 11u);
}

TEST(Sale, IsNotOfferedToWhoHasLeftTheKingdom) {
    TestClient client;
    client.open("bagView", {{"shop", true}});
    EXPECT_TRUE(client.sees("Button_discount"));
    client.command("cheat mapMode remains");
    client.wait(1.2f);
    EXPECT_FALSE(client.sees("Button_discount"));
}

TEST(Bag, CountsAsNewWhatHeHasNotSeen) {
    TestClient client;
    auto& bag = VeskDGetCtrl<backpackCtrl>();
    bag.resetNewItemInfoByType(gItemClassifyType::ALL);
    EXPECT_EQ(bag.getNewItemTotal(), 0);
    for (const ItemId id : {items::food1K, items::coffee}) client.realm().give(id, 2);
    EXPECT_EQ(bag.getNewItemTotal(), 2);
    bag.clickNewItem(items::food1K);
    EXPECT_EQ(bag.getNewItemTotal(), 1);
}

TEST(Bag, TeachesANewPlayerToUseHisGiftOnce) {
    TestClient client;
    VeskDGetCtrl<guideCtrl>().setSkipFirstFight(true);
    client.tap("mainUI/Button_items");
    client.wait(1.5f);  // she has said it all
    EXPECT_EQ(client.text("gameGuideView/Text_msg"), "A gift is waiting in your bag. Tap it.");
    client.command("back");
    EXPECT_EQ(client.panels(), "bagView") << "what the guide points at stays";
    client.tap("item_700101");
    client.wait(0.5f);
    client.tap("Button_use");
    client.wait(1);
    EXPECT_EQ(client.realm().count(items::gift), 0);
    EXPECT_FALSE(client.sees("gameGuideView"));

    client.command("back");
    client.realm().give(items::gift, 1);
    client.open("bagView");
    client.wait(0.5f);
    EXPECT_FALSE(client.sees("gameGuideView"));
}
