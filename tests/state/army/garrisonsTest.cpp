#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "base/constants/heroDef.h"
#include "base/constants/wholeDefine.h"
#include "state/army/garrisons.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/militaryFortressRead.h"
#include "state/battle/fights.h"
#include "state/heroes/heroCtrl.h"
#include "state/kingdom/lords.h"

using namespace gMilitaryCampType;

namespace {
struct Garrisons : testing::Test {
    static constexpr int64_t footman = 1704, otherFootman = 1718, rider = 1705;
    TestClient client;
    Realm& realm = Realm::running();
    const Uid me = realm.uid();

    Garrisons() {
        client.command("cheat city 130 60");
        client.frames(2);
    }
    ErrCode place(const FortressPlace& place) {
        return realm.perform("test", [&](Realm& realm) { return placeHero(realm, realm.uid(), place); });
    }
    static militaryFortressCtrl& fortress() { return VeskDGetCtrl<militaryFortressCtrl>(); }
    static int stateOf(int64_t hero) { return VeskDGetCtrl<heroCtrl>().getHeroInfoByID(hero)->state; }
};
}  // namespace

TEST_F(Garrisons, AHeroServesInOnePlaceOfHisClass) {
    const struct {
        FortressPlace place;
        bool isTaken;
    } cases[] = {
        {{1, ORDER_CAMP, 1, footman}, true},  {{2, ORDER_CAMP, 1, footman}, false}, {{1, ORDER_CAMP, 7, footman}, false},
        {{1, ORDER_CAMP, 0, footman}, false}, {{2, CHARGE_CAMP, 5, rider}, true},   {{1, CHARGE_CAMP, 1, 999}, false},
        {{1, CHARGE_CAMP, 2, footman}, true},
    };
    for (const auto& [where, isTaken] : cases) EXPECT_EQ(place(where) == gErrDef::Err_None, isTaken) << &where - &cases[0].place;
    EXPECT_TRUE(fortress().getHeroList(1, ORDER_CAMP).empty());
    EXPECT_EQ(fortress().getHeroList(1, CHARGE_CAMP), (std::map<int, int64_t>{{2, footman}}));
    EXPECT_EQ(stateOf(footman), gHeroState::HERO_STATE_GARRISON);
    EXPECT_EQ(place({1, CHARGE_CAMP, 2, otherFootman}), gErrDef::Err_None);
    EXPECT_EQ(stateOf(footman), gHeroState::HERO_STATE_NORMAL);
}

TEST_F(Garrisons, ABetterHeroIsMarkedAsSuch) {
    const FortressPlace first{1, ORDER_CAMP, 2, footman}, other{1, ORDER_CAMP, 2, otherFootman};
    const auto better = fortress().getBuffByHeroPos(first, otherFootman), worse = fortress().getBuffByHeroPos(other, footman);
    ASSERT_EQ(better.size(), 1);
    EXPECT_EQ(better.front().isUp, true);
    EXPECT_EQ(better.front().attrID, 1) << "of the second place";
    EXPECT_EQ(worse.front().isUp, false);
    EXPECT_FALSE(fortress().getBuffByHeroPos(first, footman).front().isUp);
    EXPECT_TRUE(fortress().getBuffByHeroPos({1, ORDER_CAMP, 2, 0}).empty());
}

TEST_F(Garrisons, OnlySumsOfSeveralMembersAreLimited) {
    const int64_t capped = 1, free = 2, limit = militaryFortressRead::getBuffLimit(capped);
    ASSERT_GT(limit, 0);
    ASSERT_EQ(militaryFortressRead::getBuffLimit(free), 0);
    EXPECT_EQ(membersBuffs({{1, {{capped, 5}}}, {2, {{capped, limit + 9}}}}, 1), (FortressBuffs{{capped, limit + 9}}));
    EXPECT_EQ(membersBuffs({{1, {}}, {2, {{capped, limit - 1}, {free, limit}}}, {3, {{capped, 2}, {free, limit}}}}, 1),
              (FortressBuffs{{capped, limit}, {free, 2 * limit}}));
}

TEST_F(Garrisons, StrengthenARallyAndNothingElse) {
    ASSERT_EQ(place({1, ORDER_CAMP, 2, footman}), gErrDef::Err_None);
    const auto killedIn = [&](bool isRally) {
        int64_t killed = 0;
        realm.perform("test", [&](Realm& realm) {
            battle::Battle battle{.attackers = {musterForce(realm, realm.uid(), {{401, 1000}})}, .withoutLosses = true};
            battle.defenders = {{.troops = {{401, 3000}}}};
            killed = fight(realm, {"test", 0, isRally}, battle).attackers.front().killed;
            return 1;  // so that both have the same dice
        });
        return killed;
    };
    EXPECT_GT(killedIn(true), killedIn(false));
}
