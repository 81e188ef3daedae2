#include <cmath>

#include "base/constants/wholeDefineItem.h"
#include "state/items/festive/propCtrl.h"
#include "state/kingdom/periods.h"
#include "state/player/lord.h"
#include "state/purchases/exclusiveVipRead.h"
#include "state/purchases/luckyGiftCtrl.h"
#include "state/purchases/orders.h"
#include "state/purchases/privilegeGiftCtrl.h"
#include "state/purchases/privilegeGiftRead.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/purchases/rechargeExchangeCtrl.h"
#include "state/ruleBook.h"

TEST_F(RuleBook, OfPurchases) {
    client->realm().give(TOKEN_ITEM, 2'000);
    constexpr int64_t gold = 1001;
    const auto pay = [](int64_t offer) { return [=] { VeskDGetCtrl<rechargeExchangeCtrl>().reqRechargeExchangBuy(offer, {}); }; };
    const auto share = [](int64_t shares, int to = 2, size_t letters = 60) {
        return [=] { VeskDGetCtrl<propCtrl>().checkRechargeGoldGift(to, shares, std::string(letters, 'A'), 7201001); };
    };
    const auto order = [](int64_t offer) {
        return [=] { Realm::running().request("order", {}, [=](Realm& realm) { return placeOrder(realm, offer); }); };
    };
    const auto levelGift = [](int64_t gift) { return [=] { VeskDGetCtrl<privilegeGiftCtrl>().sendBuyMsg(gift); }; };
    also["Days of the card"] = [] { return (VeskDGetCtrl<rechargeActivityCtrl>().getRechargeLeftTime(11486) + 3600) / span::day; };
    check({
        {"gold for tokens",
         "",
         pay(gold),
         {"+80 Gold, -10 Purchase Tokens", "9 Purchase Tokens: You don't have enough of it.",
          "tokenDiscount 33: +80 Gold, -4 Purchase Tokens"},
         "tokenDiscount 33"},
        {"a week's card",
         "",
         pay(11486),
         {"+7 Days of the card, +300 Gold, -50 Purchase Tokens", "49 Purchase Tokens: You don't have enough of it."}},
        {"a pack",
         "",
         pay(10005),
         {"+5 100,000 Food, +30 Seed of the Tree of Revival, +10 Speed-up: 15 minutes, -50 Purchase Tokens",
          "49 Purchase Tokens: You don't have enough of it."}},
        {"an unknown offer", "", pay(1), {"That can't be done now."}},
        {"one in a store", "", order(1), {"That can't be done now."}},
        {"the gift of castle level 5",
         "city 5",
         levelGift(7101005),
         {"+100 Gold, +2 10,000 Food, +2 10,000 Wood, +1 Builder Contract, +4 Speed-up: 15 minutes; after 1: That can't be done now.",
          "city 4: You don't meet the requirements yet.",
          "city 10: +100 Gold, +2 10,000 Food, +2 10,000 Wood, +1 Builder Contract, +4 Speed-up: 15 minutes"},
         "city 4; city 10"},
        {"the gift of castle level 40",
         "city 40",
         levelGift(7101040),
         {"+1200 Gold, +8 1,500,000 Food, +8 1,500,000 Wood, +2 Builder Contract, +2 Speed-up: 1 day; after 3: That can't be done now.",
          "city 39: You don't meet the requirements yet."},
         "city 39"},
        {"the gift of the wall's level 10",
         "building 102 10",
         levelGift(7102010),
         {"+100 Gold, +2 10,000 Food, +2 10,000 Wood, +1 Builder Contract, +4 Speed-up: 15 minutes; after 1: That can't be done now.",
          "building 102 9: You don't meet the requirements yet."},
         "building 102 9"},
        {"a bag",
         "luckyGift 7 300101 5",
         [] { VeskDGetCtrl<luckyGiftCtrl>().sendReceiveReward(7); },
         {"+5 1,000 Food; after 1: That can't be done now."}},
        {"a packet that is paid with tokens",
         "activity 9001069 open",
         [] {
             VeskDGetCtrl<rechargeExchangeCtrl>().reqRechargeExchangBuy(7201001, {{"chatChannel", 2}, {"giftCount", 10}, {"message", "A"}});
         },
         {"+1 Cartload of Wood, +1 Cartload of Food, +1 Cartload of Iron, +1 Cartload of Mithril, +1 10,000 Iron, +1 Book of the Wise, +1 "
          "Tome of the Wise, +1 Gatherers' Song: 1 day, +1 Flask of Cool Water, +1 VIP Purse, -50 Purchase Tokens",
          "49 Purchase Tokens: You don't have enough of it."}},
        {"a paid packet of ten shares",
         "activity 9001069 open",
         share(10),
         {"free", "activity 9001069 close: That can't be done now."},
         "activity 9001069 close"},
        {"of nine", "activity 9001069 open", share(9), {"That can't be done now."}},
        {"of 200", "activity 9001069 open", share(200), {"free"}},
        {"of 201", "activity 9001069 open", share(201), {"That can't be done now."}},
        {"one with a longer text", "activity 9001069 open", share(10, 2, 61), {"That can't be done now."}},
        {"one for nobody", "activity 9001069 open", share(10, 99), {"That can't be done now."}},
        {"one for his allies",
         "activity 9001069 open; alliance OAS",
         share(10, 1),
         {"free", "alliance none: You are not in an alliance."},
         "alliance none"},
    });
    const auto hasACardAfter = [=, this](int64_t seconds) {
        return [=, this] {
            pay(11486)(), client->frames(2);
            Realm::running().moveClock(seconds);
            return VeskDGetCtrl<rechargeActivityCtrl>().checkHasbuyNewWeekcard();
        };
    };
    const auto giftFor = [](int64_t dollars) {
        return [=] {
            return exclusiveVipRead::getRechargeGiftInfo(dollars).empty() ? 0 : exclusiveVipRead::getRechargeGiftInfo(dollars)[0].count;
        };
    };
    checkFigures({
        {"what who spent 499 dollars is given", giftFor(499), {{"", 6}}},
        {"what who spent 500 dollars is given", giftFor(500), {{"", 12}}},
        {"gifts for the castle's levels",
         [] { return std::ssize(VeskDGetCtrl<privilegeGiftCtrl>().getCurCanBuyRechargeID()); },
         {{"city 4", 0}, {"city 5", 1}}},
        {"those that are left when one was bought",
         [=, this] {
             levelGift(7101005)(), client->frames(2);
             return std::ssize(VeskDGetCtrl<privilegeGiftCtrl>().getCurCanBuyRechargeID());
         },
         {{"city 5", 0}}},
        {"its discount in per cent",
         [] { return std::llround(privilegeGiftRead::getRechargeGiftByID(7101005)->discount.value); },
         {{"", 80}}},
        {"offers of things", [] { return std::ssize(VeskDGetCtrl<rechargeActivityCtrl>().getHotActivityList()); }, {{"", 11}}},
        {"a week's card holds", hasACardAfter(7 * span::day - 1), {{"", 1}}},
        {"it holds a week later", hasACardAfter(7 * span::day), {{"", 0}}},
        {"those with one that he left",
         [] {
             change([](Realm& realm) { realm.player<LevelGifts>().left = {7101005}; });
             return std::ssize(VeskDGetCtrl<privilegeGiftCtrl>().getCurCanBuyRechargeID());
         },
         {{"city 10", 2}}},
        {"the latest of them",
         [] { return VeskDGetCtrl<privilegeGiftCtrl>().getCurCanBuyRechargeID().at(0); },
         {{"city 9", 7101005}, {"city 10", 7101010}}},
    });
}
