#include "app/records/heroes.h"
#include "state/heroes/heroes.h"
#include "state/heroes/heroltCtrl.h"
#include "state/ruleBook.h"

TEST_F(RuleBook, OfHeroes) {
    constexpr int64_t tariq = 1702, late = 1716;
    const auto lord = [](auto tell) { return [=] { return int64_t(tell(Realm::seen(), Realm::seen().uid())); }; };
    const auto hero = [](int64_t id, int Hero::*figure) {
        return [=] {
            const auto known = heroOf(Realm::seen(), Realm::seen().uid(), id);
            return known ? *known.*figure : 0;
        };
    };
    checkFigures({
        {"a hero's level", hero(tariq, &Hero::level), {{"city 9", 0}, {"city 10", 4}, {"city 15", 16}, {"city 130", 60}}},
        {"his quality", hero(tariq, &Hero::quality), {{"city 15", 2}, {"city 16", 2}, {"city 130", 5}}},
        {"his power", lord([](auto& realm, Uid uid) { return heroOf(realm, uid, tariq)->power; }), {{"city 15", 7200}}},
        {"a hunt's points by him, per mille",
         lord([](auto& realm, Uid uid) { return huntingRateOf(realm, uid, tariq); }),
         {{"city 9", 1000}, {"city 15", 1080}}},
        {"the level of one who is called",
         hero(late, &Hero::level),
         {{"give 750216 1", 0}, {"give 750216 1; clock 2591000", 0}, {"give 750216 1; clock 2592000", 1}}},
        {"heroes in a march", lord(heroSlotsOf), {{"", 1}, {"city 11", 1}, {"city 12", 2}, {"city 30", 5}}},
        {"lieutenants", lord([](auto& realm, Uid uid) { return lieutenantsOf(realm, uid).size(); }), {{"city 15", 0}, {"city 16", 1}}},
        {"artifacts", lord([](auto& realm, Uid uid) { return artifactsOf(realm, uid).size(); }), {{"city 15", 0}, {"city 16", 1}}},
        {"artifacts with one that an item brings",
         [&] {
             client->realm().give(20001, 1);
             return std::ssize(artifactsOf(Realm::seen(), Realm::seen().uid()));
         },
         {{"city 15", 1}}},
    });
}
