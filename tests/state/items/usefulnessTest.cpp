#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/city/buffs.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/itemLogic.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/items/storesCtrl.h"
#include "state/realm/answers.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "state/wardrobe/dresses.h"
#include "state/wardrobe/dressShop.h"

// What would have no effect is refused before it costs anything.

namespace {
constexpr int64_t coral = 9002101, coralDay = 9002131;  // a look for ever, and for a day
constexpr ErrCode opensLater = gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED;
constexpr ItemId coralItem = 770101, coralPart = 770901;

/// Why the realm refuses what is asked; Err_None when it accepts.
ErrCode answerTo(TestClient& client, const std::function<void()>& ask) {
    ErrCode refusal = gErrDef::Err_None;
    const engine::OwnerId ears = engine::ownerKey("useless");
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(ears, [&](auto& refused) { refusal = refused.err; });
    ask();
    client.frames(2);
    VeskDRemoveMessageByTarget(ears);
    return refusal;
}

void use(ItemId id) { VeskDGetCtrl<backpackCtrl>().reqUseItem(id, 1); }
void buy(ItemId id) {
    auto& shop = VeskDGetCtrl<shopCtrl>();
    shop.reqBuyInItemShop(shop.getShopItemByItemID(id)->shopItemID, 1, false);
}
void mergeAll(ItemId whole) { VeskDGetCtrl<backpackCtrl>().mergeItemAsPossible(whole); }
void buyLook(int64_t dress) { VeskDGetCtrl<shopCtrl>().buyInDressShop(dress, 1, dressOfferOf(Realm::seen(), dress)->price()); }
void bidForCrystal() {
    auto& auction = VeskDGetCtrl<salesRoomAgCtrl>();
    for (const Listing& listing : auction.getSalesRoomData())
        if (listing.item.id == 301003) return auction.sendNewAddPlusMsg(listing.shopID, listing.nextPrice());
}
void buyCart() {
    auto& shop = VeskDGetCtrl<shopCtrl>();
    shop.buyInDressShoppingCart({{coral, 1}}, dressOfferOf(Realm::seen(), coral)->price());
}

struct Useless {
    const char* what;
    std::vector<const char*> before;
    std::vector<ItemId> used;  // until then
    ItemStack cost;
    void (*ask)();
    ErrCode why;
};
const std::vector<const char*> attacking = {
    "cheat city 16",         "cheat troops 401 2000",        "cheat mapCity me 300 300", "cheat mapCity 200003 305 300",
    "cheat shield 200003 0", "cheat march me attack 305 300"};
const Useless cases[] = {
    {"a look for a day, held for ever", {}, {coralItem}, {gIDDef::GOLD, 9000}, [] { buyLook(coralDay); }, dressErrors::heldForEver},
    {"a second one for ever", {}, {coralItem}, {gIDDef::GOLD, 9000}, [] { buyLook(coral); }, dressErrors::heldForEver},
    {"one from the cart", {}, {coralItem}, {gIDDef::GOLD, 9000}, buyCart, dressErrors::heldForEver},
    {"its fragments", {}, {coralItem}, {coralPart, 10}, [] { mergeAll(coralItem); }, dressErrors::heldForEver},
    {"a call for a hero who serves", {"cheat city 40"}, {}, {750101, 30}, [] { mergeAll(750201); }, itemErrors::heroServes},
    {"a box of fragments when all heroes serve",
     {"cheat heroes 1"},
     {},
     {gIDDef::ALLIANCE_HUNTING_POINT, 9000},
     [] { VeskDGetCtrl<allianceHuntCtrl>().reqBuy(10, 1); },
     itemErrors::hasEnough},
    {"an artifact that is held", {}, {829301}, {829301, 1}, [] { use(829301); }, itemErrors::artifactHeld},
    {"VIP time without a VIP level", {"cheat vip 0"}, {}, {300901, 1}, [] { use(300901); }, itemErrors::vipBeginsLater},
    {"points beyond the highest VIP level", {"cheat vip 26"}, {}, {300801, 1}, [] { use(300801); }, itemErrors::highestLevel},
    {"VIP time in the shop", {"cheat vip 0"}, {}, {gIDDef::GOLD, 9000}, [] { buy(300901); }, itemErrors::vipBeginsLater},
    {"what work needs that opens later", {"cheat city 29"}, {}, {gIDDef::GOLD, 9000}, [] { buy(301101); }, opensLater},
    {"a shield before anybody attacks", {"cheat city 5"}, {}, {500701, 1}, [] { use(500701); }, itemErrors::nobodyAttacksYet},
    {"another one for the bag", {"cheat city 5"}, {}, {gIDDef::GOLD, 9000}, [] { buy(500701); }, itemErrors::nobodyAttacksYet},
    {"rations without soldiers", {}, {}, {501801, 1}, [] { use(501801); }, buffErrors::nobodyEats},
    {"a boost of building where all is built",
     {"cheat city 130 120"},
     {},
     {gIDDef::GOLD, 9000},
     [] { buy(502601); },
     buffErrors::allIsBuilt},
    {"a bid for what opens later",
     {"cheat city 16", "cheat activity 9001760 open", "cheat phase 9001760", "cheat listings 2 40"},
     {},
     {gIDDef::GOLD, 9000},
     bidForCrystal,
     opensLater},
    {"mist under a longer shield", {"cheat city 16"}, {500703}, {500801, 1}, [] { use(500801); }, itemErrors::protectedAnyway},
    {"mist of a day under a shield that ends minutes earlier",
     {"cheat city 16", "cheat shield me 86000"},
     {},
     {500801, 1},
     [] { use(500801); },
     itemErrors::protectedAnyway},
    {"a repair of a whole wall", {"cheat city 16"}, {}, {502101, 1}, [] { use(502101); }, itemErrors::wallIsWhole},
    {"a hidden army in a ghost town",
     {"cheat city 16", "cheat shield me 0"},
     {502401},
     {502301, 1},
     [] { use(502301); },
     itemErrors::scoutsAreDeceived},
    {"a shield over who attacks", attacking, {}, {500701, 1}, [] { use(500701); }, buffErrors::attacks},
};
}  // namespace

TEST(WhatWouldBeUseless, IsRefusedBeforeItCostsAnything) {
    for (const Useless& each : cases) {
        SCOPED_TRACE(each.what);
        TestClient client;
        for (const char* line : each.before) client.command(line);
        for (const ItemId item : each.used) client.realm().give(item, 1), use(item), client.frames(2);
        client.realm().give(each.cost.id, each.cost.count);
        const int64_t had = client.realm().count(each.cost.id);
        EXPECT_EQ(answerTo(client, each.ask), each.why);
        EXPECT_EQ(client.realm().count(each.cost.id), had);
    }
}

TEST(WhatIsNeededOnlySoOften, IsSoldNoOftener) {
    constexpr ItemId fragment = 750101, vipPoints = 300803, fewVipPoints = 302601;
    struct Case {
        const char *what, *before;
        ItemStack has;
        ItemId item;
        int64_t most;
    };
    const Case cases[] = {{"fragments of a hero", "cheat city 4", {fragment, 12}, fragment, 18},
                          {"a look for ever", "cheat city 4", {coralPart, 5}, coralItem, 1},
                          {"its fragments", "cheat city 4", {coralPart, 4}, coralPart, 6}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        TestClient client;
        client.command(each.before);
        client.realm().give(each.has.id, each.has.count);
        const auto why = [&](int64_t times) { return whyUseless(Realm::seen(), Realm::seen().uid(), {{each.item, 1}}, times); };
        EXPECT_EQ(why(each.most), gErrDef::Err_None);
        EXPECT_EQ(why(each.most + 1), itemErrors::moreThanNeeded);
        client.realm().give(each.item, each.most);
        EXPECT_NE(why(1), gErrDef::Err_None);
    }
    TestClient client;
    client.command("cheat vip 25");
    const int64_t gives = backpackltCtrl::getResult(vipPoints).front().count, most = itemLogic::getUsefulCount({vipPoints, 1});
    client.realm().give(gIDDef::VIP_POINT, gives * (most - 1));
    EXPECT_EQ(itemLogic::getUsefulCount({vipPoints, 1}), 1);
    client.realm().give(gIDDef::VIP_POINT, gives - 150);
    EXPECT_EQ(whyUseless(Realm::seen(), Realm::seen().uid(), vipPoints), itemErrors::moreThanNeeded);
    EXPECT_EQ(whyUseless(Realm::seen(), Realm::seen().uid(), fewVipPoints), gErrDef::Err_None);
    client.realm().give(gIDDef::VIP_POINT, 150);
    EXPECT_EQ(whyUseless(Realm::seen(), Realm::seen().uid(), vipPoints), itemErrors::highestLevel);
}

TEST(WhatHasChangedSinceItWasSeen, IsNotPaidFor) {
    TestClient client;
    for (const char* line : {"cheat city 16", "cheat dailyTask 1", "cheat dailyTask 2", "cheat dailyTask 6"}) client.command(line);
    client.realm().give(gIDDef::GOLD, 5000);
    auto& tasks = VeskDGetCtrl<everydayTaskCtrl>();
    auto& merchant = VeskDGetCtrl<storesCtrl>();
    const ChestOffer chest = tasks.getChestRewardByIndex(1);
    const StoreOffer ware = merchant.getShopItemArray().front();
    const int64_t had = ownCount(gIDDef::GOLD), price = VeskDGetCtrl<shopCtrl>().getShopItemByItemID(500301)->price;
    ChestOffer other = chest;
    StoreOffer smaller = ware;
    ++other.num, --smaller.price;
    EXPECT_EQ(answerTo(client, [&] { tasks.sendReceiveChestMsg(1, other); }), offerChanged);
    EXPECT_EQ(answerTo(client, [&] { merchant.purchase(smaller); }), offerChanged);
    EXPECT_EQ(answerTo(client, [&] { agreeTo(price - 1), buy(500301); }), offerChanged);
    EXPECT_EQ(ownCount(gIDDef::GOLD), had);
    EXPECT_EQ(answerTo(client, [&] { agreeTo(price), buy(500301); }), gErrDef::Err_None);
    EXPECT_EQ(answerTo(client, [&] { tasks.sendReceiveChestMsg(1, chest); }), gErrDef::Err_None);
    EXPECT_EQ(ownCount(gIDDef::GOLD), had - price - chest.offPrice);
}

TEST(PointsBeyondTheHighestLevel, StayInTheBag) {
    for (const auto& [item, almost] : {std::pair(ItemId{300704}, "cheat lord 79"), {300803, "cheat vip 25"}}) {
        TestClient client;
        client.command(almost);
        client.realm().give(item, 2000);
        VeskDGetCtrl<backpackCtrl>().reqUseItem(item, 2000);
        client.frames(2);
        EXPECT_GT(client.realm().count(item), 0);
        EXPECT_EQ(whyIdle(Realm::running(), Realm::running().uid(), item), itemErrors::highestLevel);
    }
}

TEST(WhatIsNeededOnce, IsMergedOnce) {
    TestClient client;
    client.realm().give(coralPart, 25);
    mergeAll(coralItem);
    client.frames(2);
    EXPECT_EQ(client.realm().count(coralItem), 1);
    EXPECT_EQ(client.realm().count(coralPart), 15);
}

TEST(TheMerchant, BringsALowCastleWhatItKnows) {
    constexpr int visits = 30;
    TestClient client;
    client.command("cheat city 4");
    for (int visit = 0; visit < visits; ++visit, client.command("clock 28800"))
        for (const StoreOffer& offer : VeskDGetCtrl<storesCtrl>().getShopItemArray())
            for (const ItemId id : {offer.itemId, offer.pricetype})
                EXPECT_TRUE(id != gIDDef::IRON && id != gIDDef::MITHRIL && backpackltCtrl::getItemType(id) != gItemType::MATERIAL) << id;
}

TEST(TheMerchant, BringsWhatHeTellsToWatchFor) {
    constexpr int refreshes = 100, atLeast = 4;  // some 10 are to be expected
    TestClient client;
    client.command("cheat city 16");
    client.realm().give(gIDDef::GOLD, 1'000'000);
    auto& merchant = VeskDGetCtrl<storesCtrl>();
    const int64_t best = merchant.getBestShopItem().shopItemID;
    int seen = 0;
    for (int i = 0; i < refreshes; ++i, merchant.refresh(), client.frames(2))
        seen += std::ranges::count(merchant.getShopItemArray(), best, &StoreOffer::shopItemID) > 0;
    EXPECT_GE(seen, atLeast);
}
