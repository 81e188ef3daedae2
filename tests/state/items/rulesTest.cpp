#include "base/constants/activityDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/items.h"
#include "base/records/serverTime.h"
#include "state/activities/timetable.h"
#include "state/chat/mailCtrl.h"
#include "state/items/activityExchangeMallCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/exchangeDataModuleAPI.h"
#include "state/items/festive/jokes.h"
#include "state/items/festive/propCtrl.h"
#include "state/items/itemLogic.h"
#include "state/items/limitTimeDiscountShopAPI.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/items/storesCtrl.h"
#include "state/items/timeLimitedItemCtrl.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "state/items/treasures/fragmentWishes.h"
#include "state/items/treasures/treasureCrystalCtrl.h"
#include "state/items/treasures/treasureMapCtrl.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/answers.h"
#include "state/ruleBook.h"

namespace {
auto usingItem(ItemId id, int64_t count = 1, ItemUse how = {}) {
    return [=] { VeskDGetCtrl<backpackCtrl>().reqUseItem(id, count, how); };
}
auto buying(int64_t good, int64_t count = 1, bool usesAtOnce = false) {
    return [=] { VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(good, count, usesAtOnce); };
}
auto merging(ItemId whole) {
    return [=] { VeskDGetCtrl<backpackCtrl>().mergeItem(whole); };
}
}  // namespace

TEST_F(RuleBook, OfShops) {
    client->realm().give(gIDDef::GOLD, 10'000);
    constexpr int64_t chestOfTime = 1004021, food = 1001001, stamina = 1001022, shield = 1002001, newcomersPack = 1004022, day = 2000003,
                      vipPoints = 1004004;
    constexpr int64_t speedUp = 1003001;
    also["Hours of peace"] = [] {
        const int64_t ends = shieldEndOf(Realm::seen(), Realm::seen().uid());
        return ends ? (ends - serverTime() + 1800) / 3600 : 0;
    };
    const auto threeAndOneMore = [&](int64_t secondsFromMidnight) {
        return [&, secondsFromMidnight] {
            buying(chestOfTime, 3)(), client->frames(2);
            client->command("clock " + std::to_string(86400 - serverTime() % 86400 + secondsFromMidnight));
            buying(chestOfTime)();
        };
    };
    const auto buyReduced = [](int64_t good, int64_t count) { return [=] { VeskDGetCtrl<limitTimeDiscountShopAPI>().buy(good, count); }; };
    check({
        {"a chest",
         "",
         buying(chestOfTime),
         {"-90 Gold, +1 Chest of Time; after 3: You have reached today's purchase limit for this item.",
          "89 Gold: You don't have enough gold."}},
        {"food", "", buying(food), {"-5 Gold, +1 1,000 Food", "4 Gold: You don't have enough gold."}},
        {"none of it", "", buying(food, 0), {"This offer is no longer there."}},
        {"another three after midnight",
         "",
         threeAndOneMore(0),
         {"-9 Hours of peace, -360 Gold, +1 Stamina, +4 Chest of Time; after 1: You have reached today's purchase limit for this item.",
          "359 Gold: You don't have enough gold."}},
        {"a fourth before it",
         "",
         threeAndOneMore(-10),
         {"You have reached today's purchase limit for this item.", "269 Gold: You don't have enough gold.",
          "no more than that: You have reached today's purchase limit for this item."}},
        {"a speed-up", "", buying(speedUp), {"-2 Gold, +1 Speed-up: 1 minute", "1 Gold: You don't have enough gold."}},
        {"a speed-up that is used at once", "", buying(speedUp, 1, true), {"That can't be done now."}},
        {"VIP points as long as a level follows",
         "vip 25; give 1009 998900",
         buying(vipPoints),
         {"-480 Gold, +1 500 VIP Points; after 2: You already have as many as you need.", "479 Gold: You don't have enough gold."}},
        {"four times as many as are missing", "vip 25; give 1009 998900", buying(vipPoints, 4), {"That is more than you need."}},
        {"the last experience",
         "lord 79; give 1008 1398900; give 300701 1",
         usingItem(300701),
         {"+1000 Experience, -1 Lord's Scroll; after 1: You don't have enough of it.", "0 Lord's Scroll: You don't have enough of it.",
          "give 1008 1100: You have reached the highest level, so this would add nothing."},
         "give 1008 1100"},
        {"two scrolls at once",
         "lord 70; give 300701 2",
         usingItem(300701, 2),
         {"+2000 Experience, -2 Lord's Scroll; after 1: You don't have enough of it.", "1 Lord's Scroll: You don't have enough of it."}},
        {"food that is eaten at once", "", buying(food, 10, true), {"-50 Gold, +10000 Food", "49 Gold: You don't have enough gold."}},
        {"stamina",
         "",
         buying(stamina),
         {"-40 Gold, +1 Cup of Coffee ... -44 Gold, +1 Cup of Coffee; after 10: You have reached today's purchase limit for this item.",
          "39 Gold: You don't have enough gold."}},
        {"ten of it",
         "",
         buying(stamina, 10),
         {"-426 Gold, +10 Cup of Coffee; after 1: You have reached today's purchase limit for this item.",
          "425 Gold: You don't have enough gold.", "clock 86400: -426 Gold, +10 Cup of Coffee"},
         "clock 86400"},
        {"eleven of it", "", buying(stamina, 11), {"You have reached today's purchase limit for this item."}},
        {"a shield",
         "city 6",
         buying(shield),
         {"-250 Gold, +1 Peace Shield: 8 hours", "249 Gold: You don't have enough gold.",
          "city 5: Nobody attacks or scouts you before castle level 6."},
         "city 5"},
        {"a shield that is put up at once",
         "city 6",
         buying(shield, 1, true),
         {"+8 Hours of peace, -250 Gold", "249 Gold: You don't have enough gold.",
          "city 5: Nobody attacks or scouts you before castle level 6."},
         "city 5"},
        {"a newcomer's pack",
         "",
         buying(newcomersPack),
         {"-99 Gold, +1 Caravan's Pack; after 1: You have reached the purchase limit for this item.",
          "98 Gold: You don't have enough gold.", "clock 604798: -99 Gold, +1 Caravan's Pack",
          "clock 604799: This offer is no longer there."},
         "clock 604798; clock 604799"},
        {"a good at a reduced price",
         "",
         buyReduced(day, 1),
         {"-360 Gold, +1 Speed-up: 8 hours; after 5: You have reached today's purchase limit for this item.",
          "359 Gold: You don't have enough gold.", "clock 86400: This offer is no longer there.",
          "clock 259200: -360 Gold, +1 Speed-up: 8 hours"},
         "clock 86400; clock 259200"},
        {"five at once",
         "",
         buyReduced(day, 5),
         {"-1800 Gold, +5 Speed-up: 8 hours; after 1: You have reached today's purchase limit for this item.",
          "1799 Gold: You don't have enough gold."}},
        {"five for the price of four", "", [&] { agreeTo(1440), buyReduced(day, 5)(); }, {"The offer has changed. Please look again."}},
        {"six at once", "", buyReduced(day, 6), {"You have reached today's purchase limit for this item."}},
    });
    const auto& shop = VeskDGetCtrl<shopCtrl>();
    const auto isSold = [&](ItemId id) { return [&, id] { return shop.getShopItemByItemID(id).has_value(); }; };
    const auto goodsInTheShop = [&] {
        const auto [resource, battle, gain, other] = shop.getShopItemList();
        return std::ssize(resource) + std::ssize(battle) + std::ssize(gain) + std::ssize(other);
    };
    checkFigures({
        {"goods in the shop", goodsInTheShop, {{"", 121}, {"clock 604800", 120}}},
        {"it has the newcomer's pack", isSold(700102), {{"", 1}, {"clock 604800", 0}}},
        {"it has what is only offered where it is missing", isSold(808501), {{"", 0}}},
        {"seconds until other goods are reduced",
         [] { return VeskDGetCtrl<limitTimeDiscountShopAPI>().getActivityInfo().remaining + serverTime() % 86400; },
         {{"", 86400}}},
    });
}

TEST_F(RuleBook, OfTheMerchant) {
    client->command("cheat city 16");
    for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD}) client->realm().give(id, 1'000'000 - client->realm().count(id));
    client->command("cheat merchant 8 11 15 17 30 49");
    auto& merchant = VeskDGetCtrl<storesCtrl>();
    merchant.refresh();
    client->frames(2);
    const std::vector<StoreOffer> offers = merchant.getShopItemArray();
    const auto take = [&](size_t place) { return [&, place] { merchant.purchase(offers.at(place)); }; };
    check({
        {"other offers",
         "",
         [&] { merchant.refresh(); },
         {"free ... -120 Gold", "city 4: free", "city 3: Raise your castle's level first.", "clock 86400: free"},
         "city 4; city 3; clock 86400"},
        {"others for his last gold",
         "give 1001 -999986",
         [&] { merchant.refresh(); },
         {"free ... -5 Gold; after 2: You don't have enough gold."}},
        {"food for gold",
         "",
         take(0),
         {"-160 Gold, +60000 Food; after 1: This offer is no longer there.", "159 Gold: You don't have enough gold.",
          "bagRoom 0: -160 Gold, +60000 Food", "city 3: Raise your castle's level first.",
          "merchantBought 1002 499940000: -160 Gold, +60000 Food", "merchantBought 1002 499940001: That can't be done now.",
          "give 1002 1498940000: -160 Gold, +60000 Food", "give 1002 1498940001: Your stores can't hold more of this resource."},
         "bagRoom 0; city 3; merchantBought 1002 499940000; merchantBought 1002 499940001; give 1002 1498940000; give 1002 1498940001"},
        {"stamina for gold",
         "",
         take(1),
         {"-32 Gold, +1 Cup of Coffee; after 1: This offer is no longer there.", "31 Gold: You don't have enough gold.",
          "bagRoom 0: Your bag is full."},
         "bagRoom 0"},
        {"what takes its place, for mithril",
         "give 1005 100000; merchant 24",
         [&] {
             take(1)(), client->frames(2);
             merchant.purchase(merchant.getShopItemArray().at(1));
         },
         {"-32 Gold, -4200 Mithril, +1 Cup of Coffee, +1 Speed-up: 1 hour; after 1: This offer is no longer there.",
          "31 Gold: You don't have enough gold.", "4199 Mithril: You don't have enough resources."}},
        {"iron for wood",
         "",
         take(2),
         {"-54000 Wood, +12000 Iron; after 1: This offer is no longer there.", "53999 Wood: You don't have enough resources."}},
        {"gems for wood",
         "",
         take(3),
         {"-21600 Wood, +3 Wishing Coin; after 1: This offer is no longer there.", "21599 Wood: You don't have enough resources."}},
        {"a shield for less",
         "",
         take(4),
         {"-150 Gold, +1 Peace Shield: 8 hours; after 1: This offer is no longer there.", "149 Gold: You don't have enough gold."}},
        {"the best of a visit",
         "",
         take(5),
         {"-450 Gold, +1 Speed-up: 1 day; after 1: This offer is no longer there.", "449 Gold: You don't have enough gold."}},
    });
    checkFigures({
        {"steel for an hour of speed-up",
         [&] {
             client->command("cheat merchant 86");
             merchant.refresh(), client->frames(2);
             return merchant.getShopItemArray().front().price;
         },
         {{"city 30", 450}, {"city 130", 3'825}}},
        {"offers when he comes", [&] { return std::ssize(merchant.getShopItemArray()); }, {{"clock 28800", 6}}},
        {"offers when he is asked for others",
         [&] { return merchant.refresh(), client->frames(2), std::ssize(merchant.getShopItemArray()); },
         {{"", 6}}},
        {"seconds until he brings others", [&] { return merchant.getRefreshRemainTime() + serverTime() % 28'800; }, {{"", 28'800}}},
    });
}

TEST_F(RuleBook, OfTheBag) {
    constexpr ItemId food = 300101, threeSeals = 840101, growth = 700201, speedUp = 510101, element = 200101, greaterElement = 200102,
                     chooser = 722901, joke = 802601, royalChest = 720105, amber = 311001;
    for (const ItemId seal : {808501, 808502, 808503}) client->realm().give(seal, 2);
    client->realm().give(element, 9);
    for (const ItemId id : {threeSeals, chooser, speedUp, joke}) client->realm().give(id, 3);
    client->realm().give(growth, 1);
    int64_t heard = 0;
    VeskDAddMessage<MESSAGE_ITEM_JOKE_BACK>(engine::ownerKey("test"), [&](auto& told) { heard = told.joke.jokeID; });
    usingItem(joke)();
    client->frames(2);
    also["Dislikes"] = [heard] { return jokeOf(Realm::seen(), heard).unlikeNum; };
    also["Likes"] = [heard] { return jokeOf(Realm::seen(), heard).likeNum; };
    check({
        {"a pack of food",
         "",
         usingItem(food),
         {"+1000 Food, -1 1,000 Food; after 10: You don't have enough of it.", "0 1,000 Food: You don't have enough of it."}},
        {"none of them", "", usingItem(food, 0), {"That can't be done now."}},
        {"two boxes with three seals",
         "",
         usingItem(threeSeals, 2),
         {"+2 100,000 Food, +2 100,000 Wood, +2 100 Gold, +2 Speed-up: 1 hour, -2 Lantern Oil, -2 Lantern Wick, -2 Lantern Glass, -2 "
          "Lantern of Wishes; after 1: You don't have enough of it.",
          "1 Lantern Oil: You don't have enough of it.", "1 Lantern Wick: You don't have enough of it.",
          "1 Lantern Glass: You don't have enough of it.", "1 Lantern of Wishes: You don't have enough of it."}},
        {"a box with three seals",
         "",
         usingItem(threeSeals),
         {"+1 100,000 Food, +1 100,000 Wood, +1 100 Gold, +1 Speed-up: 1 hour, -1 Lantern Oil, -1 Lantern Wick, -1 Lantern Glass, -1 "
          "Lantern of Wishes; after 2: You don't have enough of it.",
          "0 Lantern Oil: You don't have enough of it.", "0 Lantern Wick: You don't have enough of it.",
          "0 Lantern Glass: You don't have enough of it.", "0 Lantern of Wishes: You don't have enough of it."}},
        {"a pack for a grown castle",
         "city 3",
         usingItem(growth),
         {"+30 Gold, +18000 Food, +18000 Wood, +1 100 VIP Points, +3 Speed-up: 5 minutes, -1 Castle 3 Gift; after 2: You don't have enough "
          "of it.",
          "0 Castle 3 Gift: You don't have enough of it.", "city 2: Raise your castle's level first."},
         "city 2"},
        {"a speed-up without a work", "", usingItem(speedUp), {"That can't be done now."}},
        {"an element",
         "city 10",
         merging(greaterElement),
         {"-4 Raw Leather, +1 Good Leather; after 2: You don't have enough of it.", "3 Raw Leather: You don't have enough of it.",
          "city 9: Raise your castle's level first."},
         "city 9"},
        {"as many as there can be",
         "city 10",
         [&] { VeskDGetCtrl<backpackCtrl>().mergeItemAsPossible(greaterElement); },
         {"-8 Raw Leather, +2 Good Leather; after 1: You don't have enough of it.", "7 Raw Leather: -4 Raw Leather, +1 Good Leather"}},
        {"what isn't merged", "", merging(food), {"That can't be done now."}},
        {"a joke",
         "",
         usingItem(joke),
         {"-1 Joke of the Night; after 2: You don't have enough of it.", "0 Joke of the Night: You don't have enough of it."}},
        {"two jokes at once", "", usingItem(joke, 2), {"That can't be done now."}},
        {"a vote on the joke that he heard",
         "",
         [&] { VeskDGetCtrl<propCtrl>().likeJoke(heard); },
         {"+1 Likes; after 1: That can't be done now."}},
        {"a vote against it", "", [&] { VeskDGetCtrl<propCtrl>().unlikeJoke(heard); }, {"+1 Dislikes; after 1: That can't be done now."}},
        {"a vote on another", "", [&] { VeskDGetCtrl<propCtrl>().likeJoke(heard + 1); }, {"That can't be done now."}},
        {"a clown's empty box",
         "clownBox empty; give 820901 1",
         usingItem(820901),
         {"-1 Clown's Box; after 1: You don't have enough of it.", "0 Clown's Box: You don't have enough of it."}},
        {"two of the clown's boxes", "give 820901 2", usingItem(820901, 2), {"That can't be done now."}},
        {"a box whose content is chosen",
         "",
         usingItem(chooser, 1, {.idx = 7}),
         {"-1 Box of Enchanting Stones, +1 Orange Enchanting Stone; after 3: You don't have enough of it.",
          "0 Box of Enchanting Stones: You don't have enough of it."}},
        {"its first",
         "",
         usingItem(chooser, 1, {.idx = 1}),
         {"-1 Box of Enchanting Stones, +1 White Enchanting Stone; after 3: You don't have enough of it.",
          "0 Box of Enchanting Stones: You don't have enough of it."}},
        {"its eighth of seven", "", usingItem(chooser, 1, {.idx = 8}), {"That can't be done now."}},
        {"its none", "", usingItem(chooser), {"That can't be done now."}},
    });
    const auto placesFreedBy = [&](int64_t count) {
        return [=, this] {
            const auto places = [] { return std::ssize(Realm::seen().player<Bag>().cells()); };
            const int64_t before = places();
            usingItem(food, count)(), client->frames(2);
            return before - places();
        };
    };
    const auto canUse = [](ItemId id) { return [=] { return itemLogic::checkUseCond(id); }; };
    const auto packsWithoutAQuestion = [=, this] {
        client->realm().give(gIDDef::FOOD, 490'000 - client->realm().count(gIDDef::FOOD));
        int64_t packs = 0;
        while (packs < 20 && itemLogic::checkResUseLowCastle(food, packs + 1)) ++packs;
        return packs;
    };
    checkFigures({{"places that nine of ten packs of food free", placesFreedBy(9), {{"", 0}}},
                  {"places that all of them free", placesFreedBy(10), {{"", 1}}},
                  {"found maps in one place of it",
                   [] { return VeskDGetCtrl<backpackCtrl>().getItemsByEffect(gItemEffectDef::TREASUREMAP).at(0).count; },
                   {{"give 810301 2", 2}}},
                  {"packs of food that lie safe in a low castle", packsWithoutAQuestion, {{"city 9", 10}, {"city 10", 20}}},
                  {"a grown castle's gift can be used", canUse(growth), {{"city 2", 0}, {"city 3", 1}}},
                  {"a box with three seals can be used", canUse(threeSeals), {{"give 808502 -1", 1}, {"give 808502 -2", 0}}},
                  {"what a royal chest may hold",
                   [] { return std::ssize(itemLogic::getContents(royalChest)); },
                   {{"city 79", 11}, {"city 80", 12}, {"city 90", 13}}},
                  {"whether a hundred of them hold amber",
                   [this] { return usingItem(royalChest, 100)(), client->frames(2), client->realm().count(amber) > 0; },
                   {{"city 89; give 720105 100; give 720205 100", 0}, {"city 90; give 720105 100; give 720205 100", 1}}},
                  {"war gems can be given away", [] { return backpackltCtrl::canGive(303101); }, {{"city 30", 0}, {"city 31", 1}}}});
}

TEST_F(RuleBook, OfMapsAndCrystals) {
    constexpr ItemId map = 826001, lastFragment = 826014, crystal = 819101;
    client->command("cheat city 10");
    client->realm().give(gIDDef::GOLD, 1'000);
    for (ItemId fragment = 826011; fragment <= lastFragment; ++fragment) client->realm().give(fragment, 2);
    auto& maps = VeskDGetCtrl<collectSalaryCtrl>();
    auto& copies = VeskDGetCtrl<timeLimitedItemCtrl>();
    const auto search = [&](bool isWish) {
        return [&, isWish] { maps.reqGetBeginTaskData({isWish, map, copies.getLimitedItem(map).value_or(1)}); };
    };
    const auto later = [&](int seconds) { client->frames(2), client->command("clock " + std::to_string(seconds)); };
    const auto moveAfter = [&](int seconds) {
        return [&, seconds] {
            auto& found = VeskDGetCtrl<treasureMapCtrl>();
            found.sendTreasureMapByRange(1, 1), found.sendRefresh(1);  // it has its first place
            found.sendRefresh(1), later(seconds), found.sendRefresh(1);
        };
    };
    const auto changeAfter = [&](int seconds) {
        return [&, seconds] {
            auto& crystals = VeskDGetCtrl<treasureCrystalCtrl>();
            usingItem(crystal, 1, {.time = copies.getLimitedItem(crystal).value_or(1)})(), later(seconds);
            const auto task = crystals.getTaskInfo(crystal, copies.getInUseLimitedItem(crystal).value_or(1));
            crystals.sendReqRefresh({.itemId = crystal, .objId = task.value_or(CrystalTask{}).objId});
        };
    };
    check({
        {"a map of fragments",
         "",
         [&] { maps.reqGetComposeData(map); },
         {"+1 Map of the Lost Cistern, -1 Lost Cistern Fragment 1, -1 Lost Cistern Fragment 2, -1 Lost Cistern Fragment 3, -1 Lost Cistern "
          "Fragment 4; after 2: You don't have enough of it.",
          "0 Lost Cistern Fragment 1: You don't have enough of it.", "0 Lost Cistern Fragment 2: You don't have enough of it.",
          "0 Lost Cistern Fragment 3: You don't have enough of it.", "0 Lost Cistern Fragment 4: You don't have enough of it.",
          "mapMode conquest: That is in another kingdom."},
         "mapMode conquest"},
        {"a map of what is a fragment", "", [&] { maps.reqGetComposeData(lastFragment); }, {"That can't be done now."}},
        {"a search",
         "give 826001 2",
         search(false),
         {"free; after 2: You don't have enough of it.", "mapMode conquest: That is in another kingdom.", "give 1001 -9999: free"},
         "mapMode conquest; give 1001 -9999"},
        {"a quick search",
         "give 826001 2",
         search(true),
         {"-100 Gold; after 2: You don't have enough of it.", "99 Gold: You don't have enough gold."}},
        {"a wish for a fragment",
         "",
         [&] { maps.reqGetRequestData(lastFragment); },
         {"free; after 1: Slow down a little and try again.", "mapMode conquest: That is in another kingdom.",
          "mute 60: You are muted in the chat for now.", "alliance OAS 5: free"},
         "mapMode conquest; mute 60; alliance OAS 5"},
        {"a wish for a whole map", "", [&] { maps.reqGetRequestData(map); }, {"That can't be done now."}},
        {"another place for a found map in ten minutes",
         "give 810301 1",
         moveAfter(600),
         {"+1 Stamina; after 1: Slow down a little and try again.", "mapMode conquest: That is in another kingdom."},
         "mapMode conquest"},
        {"another place a little earlier", "give 810301 1", moveAfter(590), {"Slow down a little and try again."}},
        {"another task for a crystal in a quarter of a minute",
         "give 819101 1",
         changeAfter(15),
         {"free; after 1: You don't have enough of it."}},
        {"another task a little sooner", "give 819101 1", changeAfter(13), {"Slow down a little and try again."}},
        {"a lord's wish",
         "alliance OAS 5; fragmentWish 826014",
         [&] {
             const int64_t wish = Realm::seen().owners<FragmentWish>().back();
             maps.reqGetSendData(Realm::seen().read<FragmentWish>(wish).asker, lastFragment, wish);
         },
         {"-1 Lost Cistern Fragment 4; after 1: That lord no longer needs it.", "0 Lost Cistern Fragment 4: You don't have enough of it.",
          "mapMode conquest: That is in another kingdom.", "alliance none: You don't have permission to do that."},
         "mapMode conquest; alliance none"},
    });
    const auto minutesForACrystal = [&](ItemId id) {
        return [&, id] {
            client->realm().give(id, 1);
            usingItem(id, 1, {.time = copies.getLimitedItem(id).value_or(1)})(), client->frames(2);
            return VeskDGetCtrl<treasureCrystalCtrl>().getTaskInfo(id, copies.getInUseLimitedItem(id).value_or(1))->taskAim / 60;
        };
    };
    const auto foodOfTreasure = [&] {
        const ItemStack packs = maps.getPrizes(*collectSalaryRead::find(map)).front();
        return backpackltCtrl::getResult(packs.id).front().count * packs.count;
    };
    checkFigures({{"food in the treasure of fragments", foodOfTreasure, {{"", 1'000'000}, {"city 130", 102'000'000}}},
                  {"minutes of gathering for a first crystal", minutesForACrystal(819101), {{"crystalTask 5", 10}}},
                  {"minutes for a last one", minutesForACrystal(819105), {{"crystalTask 5", 30}}}});
}

TEST_F(RuleBook, OfExchanges) {
    constexpr ItemId token = 828001;
    client->realm().give(token, 100);
    client->realm().give(gIDDef::PURPLE_AGATE, 10'000);
    const auto exchange = [](int64_t id, int64_t count = 1) { return [=] { VeskDGetCtrl<exchangeDataModuleAPI>().exchange(id, count); }; };
    const auto trade = [](int64_t id, int64_t count = 1) {
        return [=] { VeskDGetCtrl<activityExchangeMallCtrl>().reqActivityExchange(id, count); };
    };
    client->command("cheat city 16");
    client->command("cheat activity 9001366 open");
    const auto weekLater = [&] { client->frames(2), client->command("clock 604800"); };
    check({
        {"an hour for tokens",
         "",
         exchange(1),
         {"+1 Speed-up: 1 hour, -3 Festival Ticket; after 5: You have reached the limit for this item.",
          "2 Festival Ticket: You don't have enough of it.", "clock 604800: +1 Speed-up: 1 hour, -3 Festival Ticket"},
         "clock 604800"},
        {"five of them",
         "",
         exchange(1, 5),
         {"+5 Speed-up: 1 hour, -15 Festival Ticket; after 1: You have reached the limit for this item.",
          "14 Festival Ticket: You don't have enough of it."}},
        {"six of them", "", exchange(1, 6), {"You have reached the limit for this item."}},
        {"the sixth a week later",
         "",
         [&] { exchange(1, 5)(), weekLater(), exchange(1)(); },
         {"+1 Stamina, +6 Speed-up: 1 hour, -18 Festival Ticket; after 1: You have reached the limit for this item.",
          "17 Festival Ticket: You don't have enough of it."}},
        {"food for tokens", "", exchange(2), {"+1 10,000 Food, -2 Festival Ticket", "1 Festival Ticket: You don't have enough of it."}},
        {"an hour for agates",
         "",
         trade(1102),
         {"-100 Purple Agate, +5 Speed-up: 1 hour; after 20: You have reached the limit for this item.",
          "99 Purple Agate: You don't have enough of it.", "activity 9001366 close: This event isn't open now."},
         "activity 9001366 close"},
        {"twenty of them",
         "",
         trade(1102, 20),
         {"-2000 Purple Agate, +100 Speed-up: 1 hour; after 1: You have reached the limit for this item.",
          "1999 Purple Agate: You don't have enough of it."}},
        {"21 of them", "", trade(1102, 21), {"You have reached the limit for this item."}},
        {"an artifact for agates",
         "",
         trade(1101),
         {"-800 Purple Agate, +1 Seal of the Sun Spear; after 1: You already have as many as you need.",
          "799 Purple Agate: You don't have enough of it.", "give 829301 1: You already have as many as you need."},
         "give 829301 1"},
    });
    int64_t told = 0;
    VeskDAddMessage<MESSAGE_ITEM_EXCHANGE_REFRESH>(engine::ownerKey("test"), [&](auto& answer) { told = answer.result.count; });
    const auto& mall = VeskDGetCtrl<activityExchangeMallCtrl>();
    const auto remindersOfAnHour = [&] {
        VeskDGetCtrl<activityExchangeMallCtrl>().reqExchangeRemind(1102, 1), client->frames(2);
        return mall.getReceiveStatusAndNum(9001366).count;
    };
    /// A digit for each of so many days or weeks from a Monday on.
    const auto isOpenIn = [&](int64_t activity, int64_t step, int times) {
        return [=, this] {
            Realm::running().moveClock(nextTurn(Period::Week, serverTime()) - serverTime());
            int64_t open = 0;
            for (int i = 0; i < times; ++i, Realm::running().moveClock(step)) {
                client->frames(2);
                open = 10 * open + timetable::isOpen(Realm::seen(), activity, Realm::seen().uid());
            }
            return open;
        };
    };
    checkFigures({
        {"hours that he is told to have got", [&] { return exchange(1, 5)(), client->frames(2), told; }, {{"", 5}}},
        {"exchanges for tickets", [] { return std::ssize(VeskDGetCtrl<exchangeDataModuleAPI>().getExchangeList(token)); }, {{"", 9}}},
        {"reminders of what he can pay", remindersOfAnHour, {{"give 1629 -9900", 1}, {"give 1629 -9901", 0}}},
        {"days of a week with paid packets", isOpenIn(gActivityTimeActivityID::RED_PACKAGE_ACTIVITY, span::day, 7), {{"", 11}}},
        {"weeks with fragments", isOpenIn(gActivityTimeActivityID::COLLECT_SALARY_ACTIVITY, span::week, 6), {{"", 101101}}},
    });
}

TEST_F(RuleBook, OfPresents) {
    constexpr ItemId waxLetter = 501901, food = 300101, chest = 720104, key = 720204, gems = 303101, prank = 827901, own = 827801,
                     packet = 835401;
    client->command("cheat city 16");
    for (const ItemId id : {waxLetter, food, chest, key, gems}) client->realm().give(id, 100 - client->realm().count(id));
    for (const ItemId id : {prank, own, packet}) client->realm().give(id, 30);
    client->realm().give(gIDDef::GOLD, 10'000);
    const std::vector<Uid> lords = lordsOfSize(Realm::seen(), 16, 30), small = lordsOfSize(Realm::seen(), 5, 1);
    const auto give = [&](std::vector<ItemStack> items) {
        return [&, items] { VeskDGetCtrl<mailCtrl>().sendPresents(lords.front(), items); };
    };
    const auto tease = [&](ItemId id, std::vector<Uid> targets) { return usingItem(id, std::ssize(targets), {.targets = targets}); };
    const auto first = [&](int count) { return std::vector(lords.begin(), lords.begin() + count); };
    const auto share = [&](int64_t gold, int64_t portions, int to = gChatTypeDef::chat_kingDom_type, size_t letters = 60) {
        return usingItem(packet, 1, {.packet = PacketOrder{.gold = gold, .num = portions, .text = std::string(letters, 'A'), .type = to}});
    };
    check({
        {"food and a chest",
         "",
         give({{food, 10}, {chest, 2}}),
         {"-10 1,000 Food, -12 Wax Letter, -2 Golden Chest; after 8: You don't have enough of it.",
          "9 1,000 Food: You don't have enough of it.", "11 Wax Letter: You don't have enough of it.",
          "1 Golden Chest: You don't have enough of it.", "city 6: -10 1,000 Food, -12 Wax Letter, -2 Golden Chest",
          "city 5: You don't have permission to do that."},
         "city 6; city 5"},
        {"the same in two places", "", give({{food, 60}, {food, 60}}), {"You don't have enough of it."}},
        {"a hundred in one place", "", give({{food, 100}}), {"That can't be done now."}},
        {"what a higher castle gives",
         "",
         give({{gems, 1}}),
         {"You don't have permission to do that.", "city 31: -1 Chest of Common Gems, -1 Wax Letter",
          "city 30: You don't have permission to do that."},
         "city 31; city 30"},
        {"four kinds, one of them as often as a place holds",
         "give 501901 2; give 300102 1; give 300103 1",
         give({{food, 99}, {chest, 1}, {300102, 1}, {300103, 1}}),
         {"-99 1,000 Food, -1 10,000 Food, -1 100,000 Food, -102 Wax Letter, -1 Golden Chest; after 1: You don't have enough of it.",
          "98 1,000 Food: You don't have enough of it.", "0 10,000 Food: You don't have enough of it.",
          "0 100,000 Food: You don't have enough of it.", "101 Wax Letter: You don't have enough of it.",
          "0 Golden Chest: You don't have enough of it."}},
        {"five kinds", "", give({{food, 1}, {chest, 1}, {key, 1}, {waxLetter, 1}, {food, 1}}), {"That can't be done now."}},
        {"nothing", "", give({}), {"That can't be done now."}},
        {"a prank on twenty lords",
         "",
         tease(prank, first(20)),
         {"-20 Pumpkin Candy; after 1: You don't have enough of it.", "19 Pumpkin Candy: You don't have enough of it."}},
        {"a prank on 21", "", tease(prank, first(21)), {"You have reached the limit for this item."}},
        {"a prank on one of castle level 6",
         "",
         tease(prank, lordsOfSize(Realm::seen(), 6, 1)),
         {"-1 Pumpkin Candy", "0 Pumpkin Candy: You don't have enough of it."}},
        {"a prank on one of a small castle", "", tease(prank, small), {"Raise your castle's level first."}},
        {"a prank on himself", "", tease(prank, {Realm::running().uid()}), {"That can't be done now."}},
        {"what he may play on himself",
         "",
         tease(own, {Realm::running().uid()}),
         {"-1 Masked Pumpkin", "0 Masked Pumpkin: You don't have enough of it."}},
        {"twice on the same", "", tease(prank, {lords[0], lords[0]}), {"That can't be done now."}},
        {"a packet of gold",
         "",
         share(5000, 50),
         {"-5000 Gold, -1 Lucky Packet; after 2: You don't have enough gold.", "4999 Gold: You don't have enough gold.",
          "0 Lucky Packet: You don't have enough of it."}},
        {"a larger one", "", share(5001, 50), {"That can't be done now."}},
        {"a small one",
         "",
         share(50, 10),
         {"-50 Gold, -1 Lucky Packet", "49 Gold: You don't have enough gold.", "0 Lucky Packet: You don't have enough of it."}},
        {"a smaller one", "", share(49, 10), {"That can't be done now."}},
        {"in more parts", "", share(5000, 51), {"That can't be done now."}},
        {"in fewer", "", share(5000, 9), {"That can't be done now."}},
        {"one for his alliance",
         "alliance OAS 5",
         share(50, 10, gChatTypeDef::chat_alliance_type),
         {"-50 Gold, -1 Lucky Packet", "49 Gold: You don't have enough gold.", "0 Lucky Packet: You don't have enough of it.",
          "alliance none: You are not in an alliance."},
         "alliance none"},
        {"one for nobody", "", share(50, 10, 99), {"That can't be done now."}},
        {"one with a longer text", "", share(50, 10, gChatTypeDef::chat_kingDom_type, 61), {"That can't be done now."}},
    });
}
