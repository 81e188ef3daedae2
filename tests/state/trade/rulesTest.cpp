#include <ranges>
#include <set>

#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/records/serverTime.h"
#include "base/records/trade.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/ruleBook.h"
#include "state/trade/auctions.h"
#include "state/trade/fbTreasureCtrl.h"
#include "state/trade/resourceAid.h"
#include "state/trade/salesRoomAgCtrl.h"

TEST_F(RuleBook, OfAuctions) {
    for (const char* cheat :
         {"city 16", "activity 9001760 open", "phase 9001760", "activity 9001794 open", "phase 9001794", "listings 2 3", "listings 1 2"})
        client->command(std::string("cheat ") + cheat);
    client->realm().give(gIDDef::BORE, 1'000 - client->realm().count(gIDDef::BORE));
    client->realm().give(gIDDef::GOLD, 5'000 - client->realm().count(gIDDef::GOLD));
    auto& boards = VeskDGetCtrl<salesRoomAgCtrl>();
    const int64_t newer = boards.getSalesRoomData().back().shopID, earlier = boards.getAllItemsInfo().back().shopID;
    const Listing won = *std::prev(boards.getAllItemsInfo().end(), 2);
    boards.sendAddPlusMsg(won.shopID, won.nextPrice());
    client->frames(2);
    const auto bidOnNewer = [&](int64_t price) { return [&, price] { boards.sendNewAddPlusMsg(newer, price); }; };
    check({
        {"the least bid",
         "",
         bidOnNewer(49),
         {"-49 Auction Token; after 1: Your own bid is that high already.", "48 Auction Token: You don't have enough resources.",
          "city 6: -49 Auction Token", "city 5: Raise your castle's level first.", "clock 72000: This auction is over."},
         "city 6; city 5; clock 72000"},
        {"a lower one", "", bidOnNewer(48), {"Another lord has bid as much already."}},
        {"a step higher each time",
         "",
         [&] {
             if (const Listing* listing = auctions::findListing(Realm::seen(), newer))
                 boards.sendNewAddPlusMsg(newer, listing->nextPrice());
             else boards.sendNewAddPlusMsg(newer, 1000);
         },
         {"-49 Auction Token ... -4 Auction Token, +1 1,500,000 Food; after 16: This auction is over.",
          "48 Auction Token: You don't have enough resources."}},
        {"the fixed price",
         "",
         bidOnNewer(300),
         {"-165 Auction Token, +1 1,500,000 Food; after 1: This auction is over.", "164 Auction Token: You don't have enough resources.",
          "bagRoom 0: -165 Auction Token"},
         "bagRoom 0"},
        {"a bid in gold",
         "",
         [&] { boards.sendAddPlusMsg(earlier, auctions::findListing(Realm::seen(), earlier)->nextPrice()); },
         {"-1020 Gold ... -170 Gold; after 17: You don't have enough gold.", "1019 Gold: You don't have enough gold."}},
        {"gold that came back",
         "lordBids",
         [&] { boards.sendReceiveGold(); },
         {"+1130 Gold; after 1: You have taken this reward already."}},
    });
    const auto ofTheSale = [&](auto tell) { return [&, tell] { return tell(boards.getSalesRoomData()); }; };
    const auto minutesCalled = [&](int64_t later) {
        return [&, later] {
            const std::vector<Listing> sale = boards.getSalesRoomData();
            Realm::running().moveClock(std::ranges::max(sale, {}, &Listing::price).end - serverTime() - 10 * span::minute + later);
            client->frames(2);
            const Realm& realm = Realm::seen();
            const auto calls = realm.owners<ChatLine>() | std::views::transform([&](int64_t line) {
                                   const std::string words = realm.read<ChatLine>(line).content.json();
                                   const size_t found = words.find("\"remainTime\":");
                                   return found == words.npos ? 0 : std::atoi(&words[found + 13]);
                               });
            return std::ranges::max(calls);
        };
    };
    constexpr std::string_view anew = "activity 9001760 close; activity 9001760 open; phase 9001760";
    const auto minutes = [](const Listing& listing) { return (listing.end - listing.begin) / span::minute; };
    const auto returnsOnAPageOf = [&](int64_t count) {
        return [&, count] {
            int64_t told = 0;
            VeskDAddMessage<MESSAGE_MARKET_TRADEBOARDRETURN_GOLDRECORD>(
                engine::ownerKey("test"), [&](auto& page) { told = 100 * std::ssize(page.datalog) + 10 * page.idx + page.wget; });
            change([=](Realm& realm) { realm.player<auctions::BidderRecords>().returns.assign(size_t(count), GoldReturn{}); });
            boards.sendGoldLogMsg(1), client->frames(2);
            return told;
        };
    };
    checkFigures({
        {"listings of a day", ofTheSale([](const auto& sale) { return std::ssize(sale); }), {{anew, 12}}},
        {"minutes until the first of them ends", ofTheSale([=](const auto& sale) { return minutes(sale.front()); }), {{anew, 600}}},
        {"minutes until the last of them ends", ofTheSale([=](const auto& sale) { return minutes(sale.back()); }), {{anew, 1150}}},
        {"how often a late bid prolongs one", ofTheSale([](const auto& sale) { return sale.front().delayTime; }), {{anew, 5}}},
        {"minutes that the chat gives the dearest at its last call", minutesCalled(0), {{anew, 10}}},
        {"at no earlier one", minutesCalled(-5), {{anew, 0}}},
        {"bids are taken on the earlier board",
         [&] { return boards.getTimeAndStatus().status == gSalesRoomStatus::WILL_END_STATUS; },
         {{"activity 9001794 close", 0}, {"activity 9001794 close; activity 9001794 open", 0}, {"", 1}}},
        {"a listing there can be bought at once",
         [&] { return boards.getAllItemsInfo().front().fixedPrice.has_value(); },
         {{"activity 9001794 close; activity 9001794 open", 0}}},
        {"has as many tokens", [&] { return boards.checkEnoughRes(1'000, gIDDef::BORE); }, {{"", 1}, {"give 1045 -1", 0}}},
        {"a full page of returns, the next one's number, no more", returnsOnAPageOf(20), {{"", 2020}}},
        {"a full page, the next one's number, more", returnsOnAPageOf(21), {{"", 2021}}},
    });
}

TEST_F(RuleBook, OfFriends) {
    auto& chest = VeskDGetCtrl<fbTreasureCtrl>();
    const auto friends = [] {
        std::vector<Uid> lords;
        for (const SocialFriend& each : friendNetwork::friendsPage(Realm::seen(), 0).friendList) lords.push_back(std::stoll(each.fID));
        return lords;
    }();
    const auto nextChestAfter = [&](int seconds) {
        return [&, seconds] {
            chest.sendGetReward(), client->frames(2);
            client->command("clock " + std::to_string(seconds));
            client->command("cheat friendHelps 5");
            chest.sendGetReward();
        };
    };
    also["Helpers"] = [&] { return chest.getData().cur; };
    const auto help = [&](size_t place) { return [&, place] { chest.sendHelp(friends.at(place)); }; };
    check({
        {"a chest",
         "friendHelps 5",
         [&] { chest.sendGetReward(); },
         {"-5 Helpers, +3 1,000 Food, +3 1,000 Wood; after 1: That can't be done now.", "bagRoom 0: Your bag is full."},
         "bagRoom 0"},
        {"one helper too few",
         "friendHelps 4",
         [&] { chest.sendGetReward(); },
         {"That can't be done now.", "friendHelps 9: -5 Helpers, +3 1,000 Food, +3 1,000 Wood"},
         "friendHelps 9"},
        {"help", "", help(5), {"free; after 1: That can't be done now.", "clock 86400: free"}, "clock 86400"},
        {"the next chest after eight hours",
         "friendHelps 5",
         nextChestAfter(28'800),
         {"-5 Helpers, +1 Stamina, +7 1,000 Food, +7 1,000 Wood, +2 Speed-up: 5 minutes; after 1: That can't be done now."}},
        {"the next chest a little earlier", "friendHelps 5", nextChestAfter(28'700), {"That can't be done now."}},
        {"help for who doesn't play", "", help(6), {"That can't be done now."}},
        {"a friend who is called comes within ten minutes",
         "",
         [&] {
             friendNetwork::callForHelp(std::to_string(friends.at(0))), client->frames(2);
             client->command("clock 600");
         },
         {"+1 Helpers, +1 Stamina ... free"}},
    });
    const auto friendsWho = [](bool play) {
        return [=] {
            std::set<std::string> found;
            for (int page = 0; page < 5; ++page)
                for (const SocialFriend& each : friendNetwork::friendsPage(Realm::seen(), page).friendList)
                    if (!play || each.fUserID) found.insert(each.fID);
            return std::ssize(found);
        };
    };
    checkFigures({
        {"friends on all pages", friendsWho(false), {{"", 40}}},
        {"friends who play", friendsWho(true), {{"", 6}}},
        {"the chest waits for friends 0, can be opened 1", [&] { return chest.getData().state; }, {{"", 0}, {"friendHelps 5", 1}}},
        {"the next one isn't there yet 2",
         [&] { return chest.sendGetReward(), client->frames(2), chest.getData().state; },
         {{"friendHelps 5", 2}}},
    });
}

TEST_F(RuleBook, OfTheMarket) {
    client->command("cheat city 16");
    client->command("cheat alliance OAS 5");
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL}) client->realm().give(id, 1'000'000);
    const Uid me = Realm::running().uid();
    const Uid ally = lordsOfSize(Realm::seen(), 15, 1).front();
    auto allowance = leftToReceive(Realm::seen(), ally);
    const auto lordOf = [](int castle) { return lordsOfSize(Realm::seen(), castle, 1).front(); };
    const auto send = [&](int castle, std::vector<ItemStack> goods) {
        return [=] { Realm::running().request("send", {}, [=](Realm& realm) { return checkAid(realm, me, lordOf(castle), goods); }); };
    };
    also["Food for the ally"] = [&] { return allowance[gIDDef::FOOD] - leftToReceive(Realm::seen(), ally)[gIDDef::FOOD]; };
    also["Iron for the ally"] = [&] { return allowance[gIDDef::IRON] - leftToReceive(Realm::seen(), ally)[gIDDef::IRON]; };
    const auto arrive = [&](std::vector<ItemStack> load, int64_t tax) {
        return [=] {
            Realm::running().request("arrive", {}, [=](Realm& realm) {
                std::vector<ItemStack> left = load;
                return receiveAid(realm, ally, left, tax), ErrCode();
            });
        };
    };
    check({
        {"what arrives after the tax",
         "",
         arrive({{gIDDef::FOOD, 600'001}, {gIDDef::IRON, 100'000}}, 100),
         {"+540000 Food for the ally, +90000 Iron for the ally ... free"}},
        {"more than he may be sent in a day",
         "",
         arrive({{gIDDef::FOOD, 2'000'000}, {gIDDef::IRON, 300'000}}, 100),
         {"+1500000 Food for the ally, +250000 Iron for the ally ... free"}},
        {"food", "", send(9, {{gIDDef::FOOD, 1000}}), {"free"}},
        {"iron", "", send(10, {{gIDDef::IRON, 1000}}), {"free"}},
        {"iron for a small castle", "", send(9, {{gIDDef::IRON, 1000}}), {"Your ally's castle level is too low for these resources."}},
        {"mithril", "", send(15, {{gIDDef::MITHRIL, 1000}}), {"free"}},
        {"mithril for a small castle",
         "",
         send(14, {{gIDDef::MITHRIL, 1000}}),
         {"Your ally's castle level is too low for these resources."}},
        {"all that the carts carry", "", send(15, {{gIDDef::MITHRIL, 1000}, {gIDDef::IRON, 1000}, {gIDDef::FOOD, 150'000}}), {"free"}},
        {"one more",
         "",
         send(15, {{gIDDef::MITHRIL, 1000}, {gIDDef::IRON, 1000}, {gIDDef::FOOD, 150'001}}),
         {"That is more than your market can send."}},
        {"a single piece", "", send(15, {{gIDDef::FOOD, 1}}), {"free"}},
        {"his last", "give 1002 -10000000; give 1002 1000", send(15, {{gIDDef::FOOD, 1000}}), {"free"}},
        {"the same twice", "", send(15, {{gIDDef::FOOD, 1}, {gIDDef::FOOD, 1}}), {"That can't be done now."}},
        {"nothing", "", send(15, {{gIDDef::FOOD, 0}}), {"That can't be done now."}},
        {"more than he has", "", send(15, {{gIDDef::FOOD, 9'000'000}}), {"You don't have enough resources."}},
        {"gold", "", send(15, {{gIDDef::GOLD, 1}}), {"That can't be done now."}},
    });
}
