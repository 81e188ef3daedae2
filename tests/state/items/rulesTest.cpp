#include "app/constdef/gameIDDef.h"
#include "state/items/backpackCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/ruleBook.h"

TEST_F(RuleBook, OfShops) {
    client->realm().give(gIDDef::GOLD, 10'000);
    constexpr int64_t chestOfTime = 1004021, food = 1001001;
    check({
        {"a chest",
         "",
         [&] { VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(chestOfTime, 1); },
         {"-90 Gold, +1 Chest of Time; after 3: You have reached today's purchase limit for this item.",
          "89 Gold: You don't have enough gold."}},
        {"food",
         "",
         [&] { VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(food, 1); },
         {"-5 Gold, +1 1,000 Food", "4 Gold: You don't have enough gold."}},
    });
}

TEST_F(RuleBook, OfTheBag) {
    constexpr ItemId food = 300101;
    check({
        {"a pack of food",
         "",
         [&] { VeskDGetCtrl<backpackCtrl>().reqUseItem(food, 1); },
         {"+1000 Food, -1 1,000 Food; after 10: You don't have enough of it.", "0 1,000 Food: You don't have enough of it."}},
    });
}
