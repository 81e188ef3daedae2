/*
 * Checks the rules for buying, holding and collecting dresses by running controller actions
 * against a table of expected outcomes. The setup puts three dresses on offer, hands out gold and
 * a one-day dress item, and marks two dresses in the cart. Two extra figures, the days left of one
 * look and the size of the cart, are registered before the table, so that its outcomes can name
 * them beside gold and items. Prices are read from the offer when an action runs, so a sale begun
 * by a case's own setup is the price that the action states.
 */
#include "base/constants/gameIDDef.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/kingdom/periods.h"
#include "state/ruleBook.h"
#include "state/wardrobe/dressCtrl.h"
#include "state/wardrobe/dressShop.h"

TEST_F(RuleBook, OfTheWardrobe) {
    constexpr int64_t coral = 9002101, coralDay = 9002131, ruby = 9002102;
    // Without a number of seconds the offer stands at full price, 2500 for coral. The cases that
    // add 60 seconds expect 1750 instead, and 2500 again after "clock 60".
    for (const int64_t dress : {coral, coralDay, ruby}) client->command("cheat dressSale " + std::to_string(dress));
    client->realm().give(gIDDef::GOLD, 20'000);
    const ItemId day = backpackltCtrl::getDressItemID(coralDay);
    // Needed by the case near the end that uses a one-day item on a look already held for good.
    client->realm().give(day, 1);
    auto& shop = VeskDGetCtrl<shopCtrl>();
    auto& wardrobe = VeskDGetCtrl<dressCtrl>();
    // Dereferences the offer, so it must be asked only about a dress that has one. The case with
    // dress 9002125 therefore passes a price of 0 itself.
    const auto priceOf = [](int64_t dress) { return dressOfferOf(Realm::seen(), dress)->price(); };
    // A negative time means not held and 0 means held for good, which is shown as 1000 so that the
    // two differ. Part days are cut off: 129600 seconds count as 1.
    also["Days of coral"] = [&] {
        const int64_t left = wardrobe.getRemainTimeOfDress(coral);
        return left < 0 ? 0 : left ? left / span::day : 1000;
    };
    also["Dresses in the cart"] = [] { return std::ssize(Realm::seen().player<DressCart>().dresses); };
    const auto buyDressOf = [&](int64_t dress, int64_t count, bool active, bool wear) {
        // The parameters are copied because they are gone when the case runs; the shop and priceOf
        // outlive it and stay references. The price is for one piece: three days state 50 and cost
        // 150.
        return [&, dress, count, active, wear] { shop.buyInDressShop(dress, count, count ? priceOf(dress) : 0, active, wear); };
    };
    const auto buyMarked = [&](std::map<int64_t, int64_t> counts, int64_t discount = 0) {
        // The total is added up when the case runs. Three days of coral and one ruby make 3 * 50 +
        // 8000 = 8150, and a discount of 1 states a total that no longer matches the offers.
        return [&, counts, discount] {
            int64_t total = -discount;
            for (const auto& [dress, count] : counts) total += priceOf(dress) * count;
            shop.buyInDressShoppingCart(counts, total);
        };
    };
    // Coral itself stays unmarked, so buying it through the cart is refused. Its day is marked,
    // and getting the look for good takes that mark away, hence "-1 Dresses in the cart".
    for (const int64_t dress : {coralDay, ruby}) shop.addToShoppingCart(dress);
    client->frames(2);
    // A case holds a name, commands that set the stage, the action, and the outcomes; a fifth
    // field lists further commands, and the outcomes under them start with the same words. Amounts
    // such as "2499 Gold" lie one below the price.
    check({
        {"a look for ever",
         "",
         buyDressOf(coral, 1, false, false),
         {"-1 Dresses in the cart, -2500 Gold, +1 Coral Castle; after 1: You already own this look for good.",
          "2499 Gold: You don't have enough gold.", "dress 9002101: You already own this look for good.",
          "dress 9002131 86400: -1 Dresses in the cart, -2500 Gold, +1 Coral Castle",
          "dressSale 9002101 60: -1 Dresses in the cart, -1750 Gold, +1 Coral Castle"},
         "dress 9002101; dress 9002131 86400; dressSale 9002101 60"},
        {"two of it", "", buyDressOf(coral, 2, false, false), {"That is more than you need."}},
        {"none of it", "", buyDressOf(coral, 0, false, false), {"This look is not for sale now."}},
        {"a look that can't be bought", "", [&] { shop.buyInDressShop(9002125, 1, 0); }, {"This look is not for sale now."}},
        {"the same, put on at once",
         "",
         buyDressOf(coral, 1, true, true),
         {"+1000 Days of coral, -1 Dresses in the cart, -2500 Gold; after 1: You already own this look for good.",
          "2499 Gold: You don't have enough gold."}},
        {"a day of it, held at once",
         "",
         buyDressOf(coralDay, 1, true, false),
         {"+1 Days of coral, -50 Gold", "49 Gold: You don't have enough gold.", "dress 9002101: You already own this look for good."},
         "dress 9002101"},
        {"three days", "", buyDressOf(coralDay, 3, true, false), {"+3 Days of coral, -150 Gold", "149 Gold: You don't have enough gold."}},
        {"another price than he saw",
         "",
         [&] { shop.buyInDressShop(coral, 1, priceOf(coral) - 1, false, false); },
         {"The offer has changed. Please look again."}},
        {"the same on sale",
         "dressSale 9002101 60",
         buyDressOf(coral, 1, false, false),
         {"-1 Dresses in the cart, -1750 Gold, +1 Coral Castle; after 1: You already own this look for good.",
          "1749 Gold: You don't have enough gold.", "clock 60: -1 Dresses in the cart, -2500 Gold, +1 Coral Castle"},
         "clock 60"},
        {"all that he has marked",
         "",
         buyMarked({{coralDay, 3}, {ruby, 1}}),
         {"-2 Dresses in the cart, -8150 Gold, +1 Ruby Castle, +3 Coral Castle (1 day); after 1: You already own this look for good.",
          "8149 Gold: You don't have enough gold.", "dress 9002102: You already own this look for good."},
         "dress 9002102"},
        {"for less", "", buyMarked({{ruby, 1}}, 1), {"The offer has changed. Please look again."}},
        {"what he hasn't marked", "", buyMarked({{coral, 1}}), {"This look is not for sale now."}},
        {"none of it", "", buyMarked({{ruby, 0}}), {"This look is not for sale now."}},
        {"nothing", "", buyMarked({}), {"That can't be done now."}},
        {"a mark for a look instead of its day",
         "",
         [&] { shop.addToShoppingCart(coral); },
         {"free", "dress 9002101: You already own this look for good."},
         "dress 9002101"},
        {"what is held",
         "dress 9002131 129600",
         [&] { wardrobe.selectDress(coral); },
         {"free", "undress 9002101: You don't own this look."},
         "undress 9002101"},
        {"a day of a look that he has for ever",
         "dress 9002101",
         [&] { VeskDGetCtrl<backpackCtrl>().reqUseItem(day, 1); },
         {"You already own this look for good."}},
        {"the reward for a castle",
         "dress 9002101",
         [&] { wardrobe.illustrateReceive(1); },
         {"+200 Gold; after 1: You have taken this reward already.", "dress 9002131 86400: You don't own this look.",
          "undress 9002101: You don't own this look."},
         "dress 9002131 86400; undress 9002101"},
        {"for three castles",
         "dress 9002101; dress 9002102; dress 9002103",
         [&] { wardrobe.illustrateReceive(2); },
         {"+2 Peace Shield: 8 hours; after 1: You have taken this reward already.", "undress 9002103: You don't own this look."},
         "undress 9002103"},
    });
}
