// Crystals and treasure maps, and where they lead.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/items/timeLimitedItemCtrl.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "state/items/treasures/collectSalaryRead.h"
#include "state/items/treasures/fragmentWishes.h"
#include "state/items/treasures/mapLeads.h"
#include "state/items/treasures/treasureCrystalCtrl.h"
#include "state/items/treasures/treasureMapCtrl.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
constexpr ItemId wellMap = 826001, wellFragment = 826011, firstCrystal = 819101, lastCrystal = 819105, starChest = 819201,
                 foundMap = 810301, pandoraBox = 810201;

struct Treasures : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("member").ok;
    const Uid me = realm.uid();

    std::vector<int64_t> endsOf(ItemId item, std::optional<int64_t> BagItem::*which) const {
        std::vector<int64_t> ends;
        for (const BagItem& copy : realm.read<Bag>(me).cells())
            if (copy.id == item && copy.*which) ends.push_back(*(copy.*which));
        return ends;
    }
    std::vector<int64_t> unused(ItemId item) const { return endsOf(item, &BagItem::isLimitedItem); }
    std::vector<int64_t> inUse(ItemId item) const { return endsOf(item, &BagItem::isInUseLimitedItem); }
    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }
    /// Sends troops to what a copy leads to, and lets them work there and come home.
    void seek(ItemId item, int64_t ends, int purpose) {
        const MapLead* lead = findLead(realm, me, item, ends);
        ASSERT_TRUE(lead);
        sendTo(lead->objId, purpose);
    }
    void sendTo(int64_t target, int purpose) {
        int64_t id = 0;
        ASSERT_EQ(realm.perform("test", [&](Realm&) { return sendBestTroops(realm, me, {.purpose = purpose, .goal = target}, 0.5, &id); }),
                  0);
        while (findMarch(realm, id)) pass(findMarch(realm, id)->ends - realm.now());
    }
    void begin(int64_t copy, bool isWish = false) {
        VeskDGetCtrl<collectSalaryCtrl>().reqGetBeginTaskData({isWish, wellMap, copy});
        client.frames(2);
    }
};
using namespace worldMapDefine;

TEST_F(Treasures, EachCopyHasItsOwnPlaceWhichGoesWithIt) {
    client.realm().give(wellMap, 3);
    const std::vector<int64_t> copies = unused(wellMap);
    ASSERT_EQ(std::set(copies.begin(), copies.end()).size(), 3u);
    for (const int64_t copy : copies) begin(copy);
    const std::vector<int64_t> searches = inUse(wellMap);
    ASSERT_EQ(searches.size(), 3u);
    std::set<int64_t> targets;
    for (const int64_t ends : searches) {
        const MapLead lead = *findLead(realm, me, wellMap, ends);
        const auto target = findObject(realm, lead.objId);
        ASSERT_TRUE(target);
        EXPECT_EQ(target->onlyFor, me);
        EXPECT_LE(distanceBetween(tileOf(realm, me), target->getTilePoint()), 15);
        EXPECT_EQ(VeskDGetCtrl<collectSalaryCtrl>().getTaskInfo(wellMap, ends), (Tile{target->x + 1, target->y + 1}));
        targets.insert(lead.objId);
    }
    EXPECT_EQ(targets.size(), 3u);
    pass(3700);
    EXPECT_EQ(client.realm().count(wellMap), 0);
    for (const int64_t target : targets) EXPECT_FALSE(findObject(realm, target));
}

TEST_F(Treasures, WhoBeganToDigInTimeIsPaidOnceAndAtHome) {
    client.realm().give(wellMap, 1);
    begin(unused(wellMap).front());
    const int64_t ends = inUse(wellMap).front();
    const int64_t target = findLead(realm, me, wellMap, ends)->objId;
    pass(3500);
    int64_t id = 0;
    ASSERT_EQ(
        realm.perform(
            "test", [&](Realm&) { return sendBestTroops(realm, me, {.purpose = worldMapTipButtonType_wajue, .goal = target}, 0.5, &id); }),
        0);
    pass(findMarch(realm, id)->ends - realm.now());
    ASSERT_EQ(findMarch(realm, id)->stage, MarchRecord::Stage::AtWork);
    pass(200);
    EXPECT_EQ(client.realm().count(wellMap), 0) << "its time is up";
    const ItemStack food = VeskDGetCtrl<collectSalaryCtrl>().getPrizes(*collectSalaryRead::find(wellMap)).front();
    const int64_t before = client.realm().count(food.id);
    pass(findMarch(realm, id)->ends - realm.now());
    EXPECT_EQ(client.realm().count(food.id), before);
    pass(findMarch(realm, id)->ends - realm.now());
    EXPECT_EQ(client.realm().count(food.id), before + food.count);
    EXPECT_FALSE(findObject(realm, target));
}

TEST_F(Treasures, ALongSearchCostsGoldAndNobodyPaysForNothing) {
    client.realm().give(wellMap, 2);
    const std::vector<int64_t> copies = unused(wellMap);
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    begin(copies[0], true);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold - 100);
    EXPECT_GT(inUse(wellMap).front(), realm.now() + 10000);
    begin(copies[0], true);
    client.realm().give(gIDDef::GOLD, 99 - client.realm().count(gIDDef::GOLD));
    begin(copies[1], true);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), 99);
    EXPECT_EQ(inUse(wellMap).size(), 1u);
}

TEST_F(Treasures, EveryCrystalTaskBringsTheNextCrystalAndTheLastOneTheChest) {
    play::command("cheat monsterLevel 20");
    const int purposes[] = {worldMapTipButtonType_gongji, worldMapTipButtonType_tansuo, worldMapTipButtonType_caiji,
                            worldMapTipButtonType_caiji, worldMapTipButtonType_caiji};
    client.realm().give(firstCrystal, 1);
    for (int kind = gTreasureCrystalTaskType::KILL_MONSTER; kind <= gTreasureCrystalTaskType::COLL_GOLD; ++kind) {
        const ItemId crystal = firstCrystal + kind - 1;
        ASSERT_EQ(unused(crystal).size(), 1u) << kind;
        play::command("cheat crystalTask " + std::to_string(kind));
        VeskDGetCtrl<backpackCtrl>().reqUseItem(crystal, 1, {.time = unused(crystal).front()});
        client.frames(2);
        ASSERT_EQ(inUse(crystal).size(), 1u) << kind;
        const int64_t ends = inUse(crystal).front();
        const CrystalTask task = VeskDGetCtrl<treasureCrystalCtrl>().getTaskInfo(crystal, ends).value();
        EXPECT_EQ(task.taskType, kind);
        EXPECT_EQ(task.taskEndTime, ends);
        seek(crystal, ends, purposes[kind - 1]);
        EXPECT_EQ(client.realm().count(crystal), 0) << kind;
        client.realm().give(gIDDef::STAMINA, 50);
    }
    EXPECT_EQ(client.realm().count(starChest), 1);
}

TEST_F(Treasures, ACrystalsTaskChangesOnceInAWhile) {
    client.realm().give(firstCrystal, 1);
    VeskDGetCtrl<backpackCtrl>().reqUseItem(firstCrystal, 1, {.time = unused(firstCrystal).front()});
    client.frames(2);
    const int64_t ends = inUse(firstCrystal).front();
    auto& ctrl = VeskDGetCtrl<treasureCrystalCtrl>();
    const auto change = [&] {
        const CrystalTask task = ctrl.getTaskInfo(firstCrystal, ends).value();
        ctrl.sendReqRefresh({firstCrystal, task.refreshTime, task.objId, task.x, task.y});
        client.frames(2);
        return std::pair(task, ctrl.getTaskInfo(firstCrystal, ends).value());
    };
    const auto [first, same] = change();
    EXPECT_EQ(first.objId, same.objId) << "too early";
    pass(16);
    const auto [before, after] = change();
    EXPECT_NE(before.taskType, after.taskType);
    EXPECT_FALSE(findObject(realm, before.objId));
    EXPECT_TRUE(findObject(realm, after.objId));

    play::command("cheat crystalTask 3");
    pass(16);
    const MarchOrder gathering{.purpose = worldMapTipButtonType_caiji, .goal = change().second.objId};
    ASSERT_EQ(realm.perform("test", [&](Realm&) { return sendBestTroops(realm, me, gathering); }), 0);
    pass(60);
    const auto [sought, kept] = change();
    EXPECT_EQ(sought.objId, kept.objId) << "his troops are at it";
}

TEST_F(Treasures, APandoraBoxKeepsWhatItHolds) {
    client.realm().give(pandoraBox, 2);
    const auto& copies = VeskDGetCtrl<timeLimitedItemCtrl>();
    const BagItem box = *std::ranges::find(realm.read<Bag>(me).cells(), pandoraBox, &BagItem::id);
    const auto held = copies.getPandoraBoxData(pandoraBox, *box.isLimitedItem, *box.pandoraIndex).value();
    ASSERT_EQ(held.size(), 3u);
    const int64_t before = client.realm().count(held.front().id);
    const ItemUse riches{.time = *box.isLimitedItem, .effect = gPandoraBoxUseEffect::GET_REWARD, .idx = *box.pandoraIndex};
    VeskDGetCtrl<backpackCtrl>().reqUseItem(pandoraBox, 1, riches);
    VeskDGetCtrl<backpackCtrl>().reqUseItem(pandoraBox, 1, riches);
    client.frames(2);
    EXPECT_EQ(client.realm().count(held.front().id), before + held.front().count);
    EXPECT_EQ(client.realm().count(pandoraBox), 1);
    EXPECT_FALSE(copies.getPandoraBoxData(pandoraBox, *box.isLimitedItem, *box.pandoraIndex));

    const int64_t gold = client.realm().count(gIDDef::GOLD);  // what asks for a choice isn't used as it is bought
    VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(VeskDGetCtrl<shopCtrl>().getShopItemByItemID(pandoraBox)->shopItemID, 1, true);
    client.frames(2);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold);
}

TEST_F(Treasures, AFoundMapGetsItsPlaceWhenItIsLookedAt) {
    client.realm().give(foundMap, 2);
    auto& maps = VeskDGetCtrl<treasureMapCtrl>();
    const auto page = [&](int number) { return maps.getTreasureMapDataByIndex(number); };
    EXPECT_FALSE(page(1));
    maps.sendTreasureMapByRange(1, 2);
    client.frames(2);
    EXPECT_EQ(page(1)->x, treasureMapCtrl::noPlace);
    maps.sendRefresh(1);
    client.frames(2);
    const auto first = page(1).value();
    EXPECT_TRUE(first.isEndCD) << "it was placed, not moved";
    EXPECT_EQ(first.disappearLeftTime, unused(foundMap).front() - realm.now());
    const Tile city = tileOf(realm, me);
    const double across = (first.x - city.x) - (first.y - city.y), up = -(first.x - city.x) - (first.y - city.y);
    EXPECT_EQ(first.treasureMapType <= 4, up >= 0);
    EXPECT_EQ(first.treasureMapType <= 2 || first.treasureMapType >= 7, across >= 0);
    maps.sendRefresh(1);
    client.frames(2);
    const auto moved = page(1).value();
    EXPECT_NE((Tile{moved.x, moved.y}), (Tile{first.x, first.y}));
    EXPECT_EQ(moved.refreshLeftTime, 600);
    maps.sendRefresh(1);
    client.frames(2);
    EXPECT_EQ((Tile{page(1)->x, page(1)->y}), (Tile{moved.x, moved.y}));
    EXPECT_EQ(page(2)->x, treasureMapCtrl::noPlace);

    const Tile away[] = {{0, -20}, {-12, -20}, {-15, -9}, {-20, 0}, {0, 20}, {12, 20}, {20, 12}, {20, 0}};  // from his city
    for (const Tile& tile : away) {
        client.command(fmt::format("cheat mapCity me {} {}", moved.x - tile.x, moved.y - tile.y));
        EXPECT_EQ(page(1)->treasureMapType, &tile - away + 1);
    }
}

TEST_F(Treasures, OfMapsThatTheShopSellsDontGrowWithTheCastle) {
    client.command("cheat city 130");
    const auto food = [&] {
        int64_t sum = 0;
        for (const BagItem& pack : realm.read<Bag>(me).cells())
            for (const ItemStack& held : backpackltCtrl::getResult(pack.id))
                if (held.id == gIDDef::FOOD) sum += pack.count * held.count;
        return sum;
    };
    client.realm().give(foundMap, 1);
    VeskDGetCtrl<treasureMapCtrl>().sendTreasureMapByRange(1, 1);
    VeskDGetCtrl<treasureMapCtrl>().sendRefresh(1);
    client.frames(2);
    const int64_t before = food();
    seek(foundMap, unused(foundMap).front(), worldMapTipButtonType_wajue);
    EXPECT_GT(food(), before);
    EXPECT_LE(food(), before + 500'000);
}

TEST_F(Treasures, AWishIsGrantedOnceByWhoHasThePiece) {
    const std::vector<Uid> allies = Circle::Allies(realm);
    ASSERT_GE(allies.size(), 2u);
    const auto perform = [&](auto work) { return realm.perform("test", [&](Realm&) { return work(); }); };
    const auto ask = [&](Uid lord, ItemId fragment) { return perform([&] { return askForFragment(realm, lord, fragment); }); };
    const auto grant = [&](Uid lord, int64_t wish) { return perform([&] { return grantWish(realm, lord, wish); }); };

    EXPECT_EQ(ask(me, wellMap), gErrDef::Err_ILLEGAL_PARAMS);
    ASSERT_EQ(ask(me, wellFragment), 0);
    EXPECT_EQ(ask(me, wellFragment), gErrDef::ERR_REQ_FREQUENTLY);
    const int64_t mine = realm.owners<FragmentWish>().back();
    EXPECT_EQ(grant(me, mine), gErrDef::ERR_NO_PERMISSION);
    const int64_t had = countOf(realm, allies[0], wellFragment);
    EXPECT_EQ(grant(allies[0], mine), 0);
    EXPECT_EQ(grant(allies[1], mine), treasureErrors::wishGranted);
    EXPECT_EQ(client.realm().count(wellFragment), 1);
    EXPECT_EQ(countOf(realm, allies[0], wellFragment), had - 1);

    ASSERT_EQ(ask(allies[0], wellFragment), 0);
    const int64_t his = realm.owners<FragmentWish>().back();
    ASSERT_EQ(ask(allies[1], wellFragment), 0);
    EXPECT_EQ(grant(me, his), 0);
    EXPECT_EQ(client.realm().count(wellFragment), 0);
    EXPECT_EQ(grant(me, realm.owners<FragmentWish>().back()), gErrDef::Err_ITEM_IS_NOT_ENOUGH);

    for (int wish = 2; wish <= FragmentAsking::mostPerDay; ++wish) {
        pass(60);
        EXPECT_EQ(ask(me, wellFragment), 0) << wish;
    }
    pass(61);
    EXPECT_EQ(ask(me, wellFragment), treasureErrors::wishesUsedUp);
    EXPECT_EQ(VeskDGetCtrl<collectSalaryCtrl>().getAlreadyRequestNums(), 10);
    pass(86400);
    EXPECT_EQ(ask(me, wellFragment), 0);
}

TEST_F(Treasures, AboutHalfOfHisWishesAreGrantedWithinFiveMinutes) {
    int granted = 0;
    constexpr int days = 4;
    for (int wish = 0; wish < days * FragmentAsking::mostPerDay; ++wish) {
        VeskDGetCtrl<collectSalaryCtrl>().reqGetRequestData(wellFragment);
        client.frames(2);
        pass(300);
        const int64_t came = client.realm().count(wellFragment);
        granted += int(came);
        client.realm().give(wellFragment, -came);
        if (wish % FragmentAsking::mostPerDay == FragmentAsking::mostPerDay - 1) pass(86400);
    }
    EXPECT_GE(granted, 12);
    EXPECT_LE(granted, 28);
}

TEST_F(Treasures, MonstersDropFragmentsInTheirSeasonOnly) {
    play::command("cheat monsterLevel 20");
    const auto fragments = [&] {
        int64_t count = 0;
        for (const auto& map : collectSalaryRead::getTreasureMapInfo())
            for (const ItemId fragment : map.fragment) count += client.realm().count(fragment);
        return count;
    };
    const auto hunt = [&] {
        for (int kill = 0; kill < 12; ++kill) {
            client.realm().give(gIDDef::STAMINA, 50);
            const auto monster = nearestObject(realm, cityPlaceOf(realm, me).mapId, tileOf(realm, me), [](const MapObject& object) {
                return object.type == gMapObjTypeDef::mapObjTypeNpc && object.level < 5;
            });
            sendTo(monster->id, worldMapTipButtonType_gongji);
        }
    };
    play::command("cheat activity 9001626 close");
    hunt();
    EXPECT_EQ(fragments(), 0);
    play::command("cheat activity 9001626 open");
    hunt();
    EXPECT_GT(fragments(), 0);
}
}  // namespace
