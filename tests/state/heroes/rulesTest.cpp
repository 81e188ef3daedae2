/*
 * Lists the figures and actions of heroes as tables that the RuleBook fixture works through. A
 * figure has a label, a function that reads it, and pairs of commands and the number expected
 * after them; commands are parted by semicolons. An action has what to give first, what to do, and
 * the words that tell its outcome. The readings are functions, not values, because they must look
 * at the realm after the commands have run.
 */
#include <cmath>

#include "base/constants/buffDef.h"
#include "base/records/heroes.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroes.h"
#include "state/heroes/heroltCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/kingdom/effects.h"
#include "state/ruleBook.h"

TEST_F(RuleBook, OfHeroes) {
    constexpr int64_t tariq = 1702, late = 1716;
    // Asks for the realm and the uid at each call, and turns sizes and other numbers into int64_t,
    // so that one kind of table takes them all.
    const auto lord = [](auto tell) { return [=] { return int64_t(tell(Realm::seen(), Realm::seen().uid())); }; };
    const auto hero = [](int64_t id, int Hero::*figure) {
        return [=] {
            const auto known = heroOf(Realm::seen(), Realm::seen().uid(), id);
            // A hero whom the lord doesn't have counts as 0, which is what the rows before his
            // arrival expect.
            return known ? *known.*figure : 0;
        };
    };
    // Rows stand in pairs around a threshold where they can: 2591000 seconds are just short of 30
    // days and the hero is still missing, at 2592000 he has level 1.
    checkFigures({
        {"a hero's level", hero(tariq, &Hero::level), {{"city 9", 0}, {"city 10", 4}, {"city 15", 16}, {"city 130", 60}}},
        {"his quality",
         hero(tariq, &Hero::quality),
         {{"city 15", 2}, {"city 16", 2}, {"hero 1702 11", 1}, {"hero 1702 12", 2}, {"hero 1702 47", 4}, {"city 130", 5}}},
        {"his power", lord([](auto& realm, Uid uid) { return heroOf(realm, uid, tariq)->power; }), {{"city 15", 7200}}},
        {"soldiers whom another leads, more of them in his best dress",
         [] { return heroltCtrl::capacityOf(withLevels(Realm::seen(), Realm::seen().uid(), {{.heroID = 1710}})); },
         {{"hero 1710 47", 5170}, {"hero 1710 48", 7280}}},
        {"a hunt's points by him, per mille",
         [] { return std::llround(1000 * VeskDGetCtrl<heroCtrl>().getHeroHuntingRate(tariq)); },
         {{"city 9", 1000}, {"city 15", 1080}}},
        {"the level of one who is called",
         hero(late, &Hero::level),
         {{"give 750216 1", 0}, {"give 750216 1; clock 2591000", 0}, {"give 750216 1; clock 2592000", 1}}},
        {"heroes in a march",
         lord(heroSlotsOf),
         {{"", 1}, {"city 11", 1}, {"city 12", 2}, {"city 16", 3}, {"city 22", 4}, {"city 29", 4}, {"city 30", 5}}},
        {"attack by a sword, which is better in a higher castle",
         [] { return int64_t(effectOf(Realm::seen(), Realm::seen().uid(), gBuffEffect::TROOP_ATTACK_BOOST, gBuffSource::EQUIPMENT)); },
         {{"city 11", 0}, {"city 12", 10}, {"city 31", 10}, {"city 32", 20}, {"city 12; ADD_EQUIPMENT 6000101 6", 60}, {"city 130", 60}}},
        {"lieutenants", lord([](auto& realm, Uid uid) { return lieutenantsOf(realm, uid).size(); }), {{"city 15", 0}, {"city 16", 1}}},
        {"artifacts", lord([](auto& realm, Uid uid) { return artifactsOf(realm, uid).size(); }), {{"city 15", 0}, {"city 16", 1}}},
        {"artifacts with one that an item brings",
         [&] {
             // Given as part of the reading. Castle 15 has no artifact of its own, as the row
             // above shows, so the 1 is this one.
             client->realm().give(20001, 1);
             return std::ssize(artifactsOf(Realm::seen(), Realm::seen().uid()));
         },
         {{"city 15", 1}}},
    });
    auto& bag = VeskDGetCtrl<backpackCtrl>();
    // Sixty fragments would do for two calls at 30 each, so the second is refused because of the
    // first and not for want of fragments. The last line of each shows one fewer than needed: 29,
    // or no seal at all.
    check({
        {"a hero who is called",
         "give 750101 60",
         [&] { bag.mergeItemAsPossible(750201); },
         {"-30 Antar Fragment, +1 Antar's Call; after 1: This hero already serves you, or you have the hero's call.",
          "29 Antar Fragment: You don't have enough of it."}},
        {"an artifact",
         "give 829301 2",
         [&] { bag.reqUseItem(829301, 1); },
         {"+1 Sun Spear, -1 Seal of the Sun Spear; after 1: You already have this artifact.",
          "0 Seal of the Sun Spear: You don't have enough of it."}},
    });
}
