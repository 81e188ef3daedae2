/*
 * Checks the rules for opening weapon chips, merging them and awakening the merged weapon, with
 * the costs and refusals expected at each step. Actions go through the controller as requests, and
 * the tables compare what they cost with what the rule book expects. A second part measures
 * waiting times and power, and a third starts from awakenings already made, since saving and
 * cancelling need candidates to act on.
 */
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "state/queues/queues.h"
#include "state/ruleBook.h"
#include "state/weapons/miraculousWeaponCtrl.h"
#include "state/weapons/weapons.h"

TEST_F(RuleBook, OfMiraculousWeapons) {
    client->command("cheat city 60");
    client->realm().give(gIDDef::GOLD, 100'000);
    // Enough for two senior batches of five, at 5 * 2 = 10 and 5 * 3 = 15 stones. The 2 that
    // remain can't pay for a third.
    for (const ItemId stone : {awakeStoneID, seniorStoneID}) client->realm().give(stone, 27);
    auto& weapons = VeskDGetCtrl<miraculousWeaponCtrl>();
    const auto unlock = [&](int64_t weapon, int kind) {
        return [=, &weapons] {
            // Finds the first chip that isn't open yet, so repeating the action walks through the
            // chips in order. After the tenth it asks for an eleventh, which is how the case
            // reaches its refusal.
            int next = 1;
            while (weapons.getWeaponChipsInfo(weapon, next).status == gWeaponChipStatus::UNLOCKED) ++next;
            weapons.reqUnlock(weapon, next, kind);
        };
    };
    const auto awake = [&](int count, int kind) { return [=, &weapons] { weapons.reqAwake(1, count, kind); }; };
    // In "weapons 0 9" the first number counts merged weapons and the second the open chips of the
    // next one. Chips of the first weapon cost 150 up to 825 gold, those of the second twice as
    // much. Normal awakenings stop after 17: 7 are free, and the 27 stones pay for 10 more.
    check({
        {"chips for gold",
         "",
         unlock(1, gUnlockOpType::GOLD),
         {"-150 Gold ... -825 Gold; after 10: You don't meet the requirements yet.", "149 Gold: You don't have enough gold.",
          "city 39: You don't meet the requirements yet.", "building 101 40: -150 Gold"},
         "city 39; building 101 40"},
        {"the last one",
         "weapons 0 9",
         unlock(1, gUnlockOpType::GOLD),
         {"-825 Gold; after 1: You don't meet the requirements yet.", "824 Gold: You don't have enough gold.",
          "building 101 48: You don't meet the requirements yet.", "building 101 49: -825 Gold"},
         "building 101 48; building 101 49"},
        {"one with time", "", unlock(1, gUnlockOpType::NORMAL), {"free; after 1: You don't meet the requirements yet."}},
        {"chips in no way", "", unlock(1, 3), {"That can't be done now."}},
        {"the second weapon's",
         "weapons 1",
         unlock(2, gUnlockOpType::GOLD),
         {"-300 Gold ... -1650 Gold; after 10: You don't meet the requirements yet.", "299 Gold: You don't have enough gold."}},
        {"merging", "weapons 0 10", [&] { weapons.reqMerge(1); }, {"free; after 1: You don't meet the requirements yet."}},
        {"merging too soon", "weapons 0 9", [&] { weapons.reqMerge(1); }, {"You don't meet the requirements yet."}},
        {"awakenings",
         "weapons 1",
         awake(1, gAwakeOpType::NORMAL),
         {"free ... -3 Awakening Stone; after 17: You don't have enough of it."}},
        {"five at once",
         "weapons 1",
         awake(5, gAwakeOpType::SENIOR),
         {"-10 Greater Awakening Stone ... -15 Greater Awakening Stone; after 2: You don't have enough of it.",
          "9 Greater Awakening Stone: You don't have enough of it."}},
        {"six at once", "weapons 1", awake(6, gAwakeOpType::SENIOR), {"That can't be done now."}},
        {"one of no kind", "weapons 1", awake(1, 3), {"That can't be done now."}},
        {"a senior one",
         "weapons 1",
         awake(1, gAwakeOpType::SENIOR),
         {"-2 Greater Awakening Stone ... -3 Greater Awakening Stone; after 10: You don't have enough of it.",
          "1 Greater Awakening Stone: You don't have enough of it."}},
        {"a weapon that isn't merged", "", awake(1, gAwakeOpType::NORMAL), {"You don't meet the requirements yet."}},
        {"nothing saved", "weapons 1", [&] { weapons.reqSave(1); }, {"That can't be done now."}},
        {"nothing given up", "weapons 1", [&] { weapons.reqCancel(1); }, {"That can't be done now."}},
    });
    const auto secondsForNext = [&] {
        // Builds the action and runs it at once. The frames give the request time to show up in
        // the queue that is read next.
        unlock(1, gUnlockOpType::NORMAL)();
        client->frames(2);
        return Realm::seen().player<Queues>().find(gQueueTypeDef::miraculous_weapon_unlock)->totaltime;
    };
    const auto power = [] { return weaponsPower(Realm::seen(), Realm::seen().uid()); };
    // Waiting grows by 1800 seconds a chip, from 3600 for the first to 3600 + 9 * 1800 = 19800 for
    // the tenth. Open chips alone give no power: the first merged weapon brings 10'000 and the
    // second another 20'000.
    checkFigures({{"seconds for a chip", secondsForNext, {{"", 3600}, {"weapons 0 1", 5400}, {"weapons 0 9", 19800}}},
                  {"power of merged weapons", power, {{"weapons 0 9", 0}, {"weapons 1 9", 10'000}, {"weapons 2", 30'000}}}});
    client->command("cheat weapons 1");
    // Leaves candidates 1 to 3 for the cases below. The last case still finds them after the first
    // has saved them, so a case's changes don't carry over to the next.
    awake(3, gAwakeOpType::SENIOR)();
    client->frames(2);
    check({
        {"all that three awakenings brought",
         "",
         [&] {
             weapons.reqSave(1, {1, 2, 3});
         },
         {"free; after 1: That can't be done now."}},
        {"no choice among them", "", [&] { weapons.reqSave(1); }, {"That can't be done now."}},
        {"a fourth one", "", [&] { weapons.reqSave(1, {4}); }, {"That can't be done now."}},
        {"what they brought given up", "", [&] { weapons.reqCancel(1); }, {"free; after 1: That can't be done now."}},
    });
}
