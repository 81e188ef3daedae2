#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineTask.h"
#include "state/daily/dailyLoginRead.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/daily/everydayTaskRead.h"
#include "state/daily/loginRewardCtrl.h"
#include "state/daily/timeRewardCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/ruleBook.h"

TEST_F(RuleBook, OfDailyTasks) {
    using namespace gEverydayTaskType;
    using everydayTaskRead::fastPassGood;
    client->command("cheat city 16");
    client->realm().give(gIDDef::GOLD, 10'000 - client->realm().count(gIDDef::GOLD));
    client->realm().give(everydayTaskRead::fastPass, 5);
    auto& tasks = VeskDGetCtrl<everydayTaskCtrl>();
    auto& cards = VeskDGetCtrl<loginRewardCtrl>();
    also["Points"] = [&] { return tasks.calCurPoint(); };
    const auto pass = [&](int type, std::optional<int64_t> good = {}) { return [&, type, good] { tasks.sendUseFastPassMsg(type, good); }; };
    const auto open = [&](int box) { return [&, box] { tasks.sendReceiveNormalMsg(box); }; };
    const auto refresh = [&](int chest, int times) {
        return [&, chest, times] {
            for (int i = 0; i < times; ++i) tasks.sendRefreshMsg(chest);
        };
    };
    check({
        {"food by passes",
         "",
         pass(COLLECT_FOOD),
         {"+15 Points, -5 Fast Pass; after 1: You have taken this reward already.", "4 Fast Pass: You don't have enough of it.",
          "dailyTask 1 4: +3 Points, -1 Fast Pass", "dailyTask 1 5: You have taken this reward already.",
          "clock 86400: +15 Points, -5 Fast Pass"},
         "dailyTask 1 4; dailyTask 1 5; clock 86400"},
        {"iron by passes",
         "",
         pass(COLLECT_IRON),
         {"+15 Points, -5 Fast Pass; after 1: You have taken this reward already.", "4 Fast Pass: You don't have enough of it.",
          "city 10: +15 Points, -5 Fast Pass", "city 9: Raise your castle's level first."},
         "city 10; city 9"},
        {"monsters by passes and gold",
         "",
         pass(ATTACK_MONSTER, fastPassGood),
         {"+50 Points, -300 Gold, -5 Fast Pass; after 1: You have taken this reward already.", "299 Gold: You don't have enough gold.",
          "4 Fast Pass: +50 Points, -360 Gold, -4 Fast Pass", "city 3: +50 Points, -300 Gold, -5 Fast Pass",
          "city 2: Raise your castle's level first.", "dailyTask 5 3: +12 Points, -4 Fast Pass"},
         "city 3; city 2; dailyTask 5 3"},
        {"by another good", "", pass(ATTACK_MONSTER, 1001001), {"That can't be done now."}},
        {"the card by passes", "", pass(LOGIN_REWARD), {"That can't be done now."}},
        {"the first box",
         "dailyTask 17",
         open(1),
         {"+4 1,000 Food, +4 1,000 Wood, +3 Speed-up: 1 minute; after 1: You have taken this reward already.",
          "clock 86400: You don't meet the requirements yet."},
         "clock 86400"},
        {"the first box of a great castle",
         "city 130; dailyTask 17",
         open(1),
         {"+20 10,000 Food, +20 10,000 Wood, +3 Speed-up: 1 minute; after 1: You have taken this reward already."}},
        {"with too few points", "dailyTask 1 3", open(1), {"You don't meet the requirements yet."}},
        {"the last box",
         "dailyTask 1; dailyTask 2; dailyTask 5; dailyTask 6; dailyTask 7; dailyTask 3; dailyTask 4; dailyTask 11; "
         "dailyTask 12; dailyTask 13; dailyTask 14; dailyTask 15; dailyTask 17; dailyTask 22",
         open(8),
         {"+50 Auction Token, +1 50 Gold, +2 War Badge, +2 Speed-up: 1 hour, +3 Fast Pass; after 1: You have taken this reward already."}},
        {"another offer of a chest", "dailyTask 5; dailyTask 17", refresh(1, 1), {"free ... -120 Gold"}},
        {"three others",
         "dailyTask 5; dailyTask 17",
         refresh(1, 3),
         {"-15 Gold ... -915 Gold; after 21: You don't have enough gold.", "14 Gold: You don't have enough gold."}},
        {"with too few points for the chest", "dailyTask 5; dailyTask 1 3", refresh(1, 1), {"You don't meet the requirements yet."}},
        {"a chest",
         "dailyTask 5; dailyTask 17",
         [&] { tasks.sendReceiveChestMsg(1, tasks.getChestRewardByIndex(1)); },
         {"-35 Gold, +1 Healing Speed-up: 1 hour; after 1: You have taken this reward already.", "34 Gold: You don't have enough gold."}},
        {"one whose offer has changed meanwhile",
         "dailyTask 5; dailyTask 17",
         [&] {
             const ChestOffer seen = tasks.getChestRewardByIndex(1);
             refresh(1, 1)(), client->frames(2);
             tasks.sendReceiveChestMsg(1, seen);
         },
         {"The offer has changed. Please look again."}},
        {"a login's card", "", [&] { cards.receiveReward(6); }, {"That can't be done now."}},
        {"a second card",
         "",
         [&] { cards.receiveReward(1), client->frames(2), cards.receiveReward(2); },
         {"You have taken this reward already."}},
        {"a star's task",
         "city 90",
         pass(UPGRADESTAR_BUILD, fastPassGood),
         {"+25 Points, -60 Gold, -5 Fast Pass; after 1: You have taken this reward already.", "59 Gold: You don't have enough gold.",
          "4 Fast Pass: +30 Points, -120 Gold, -4 Fast Pass", "city 89: Raise your castle's level first."},
         "city 89"},
        {"a cargo under way", "", [] { VeskDGetCtrl<timeRewardCtrl>().receiveReward(); }, {"You don't meet the requirements yet."}},
    });
    const auto offersOfFirstChest = [&] {
        std::set<ItemId> offers;
        for (int i = 0; i < 60; ++i) refresh(1, 1)(), client->frames(2), offers.insert(tasks.getChestRewardByIndex(1).item);
        return std::ssize(offers);
    };
    const auto offerOutgrown = [&] {
        constexpr ItemId food = 300102;  // offered up to castle 12
        for (int i = 0; i < 60 && tasks.getChestRewardByIndex(1).item != food; ++i) refresh(1, 1)(), client->frames(2);
        client->command("cheat city 13");
        return tasks.getChestRewardByIndex(1).item;
    };
    const auto heldBy = [](const ItemStack& packs) { return backpackltCtrl::getResult(packs.id).front().count * packs.count; };
    const auto firstCargo = [&] {
        auto& ship = VeskDGetCtrl<timeRewardCtrl>();
        ship.receiveReward(), client->frames(2);
        const auto cargo = ship.getTimeRewardData().value();
        return heldBy({cargo.itemID, cargo.num});
    };
    checkFigures(
        {{"food on the first card",
          [&] { return heldBy(cards.getReward(*dailyLoginRead::getLoginAwardByDay(1))); },
          {{"city 10", 3'000}, {"city 130", 310'000}}},
         {"what the day's first ship brings", firstCargo, {{"city 10; clock 86400", 1'000}, {"city 130; clock 86400", 100'000}}},
         {"whether a box waits", [&] { return tasks.isBoxWaiting(); }, {{"dailyTask 1 3", 0}, {"dailyTask 17", 1}}},
         {"whether one waits when the first is open",
          [&] { return open(1)(), client->frames(2), tasks.isBoxWaiting(); },
          {{"dailyTask 17", 0}}},
         {"tasks of the day", [&] { return std::ssize(tasks.getCurTaskIDS()); }, {{"", 23}, {"city 130 120", 22}}},
         {"seconds until they begin anew", [&] { return tasks.getLeftTime() + client->realm()->now() % 86400; }, {{"", 86400}}},
         {"those that passes can end",
          [&] {
              return std::ranges::count_if(tasks.getCurTaskIDS(), [&](int64_t id) { return tasks.getEventInfoByTaskID(id).isCanPass; });
          },
          {{"", 15}}},
         {"whether food is collected", [&] { return tasks.isTaskCompleted(COLLECT_FOOD); }, {{"dailyTask 1 4", 0}, {"dailyTask 1 5", 1}}},
         {"the next day whose card is shown beforehand",
          [] { return dailyLoginRead::getNextShow(7).day * 100 + dailyLoginRead::getNextShow(8).day; },
          {{"", 714}}},
         {"what the first chest may offer",
          offersOfFirstChest,
          {{"city 12; dailyTask 5; dailyTask 17", 10}, {"city 13; dailyTask 5; dailyTask 17", 7}}},
         {"what it offered before he outgrew it", offerOutgrown, {{"city 12; dailyTask 5; dailyTask 17", 300102}}}});
}
