#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/calendar.h"
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "state/city/buffCtrl.h"
#include "state/city/buffs.h"
#include "state/items/backpackCtrl.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
constexpr ItemId fifth = 501101, half = 501103;  // more attack, each for four hours

struct Boosts : testing::Test {
    void use(ItemId item) {
        client.realm().give(item, 1);
        VeskDGetCtrl<backpackCtrl>().reqUseItem(item, 1);
        client.frames(2);
    }
    int after(int64_t seconds) {
        client.realm()->moveClock(seconds);
        client.frames(2);
        return ownEffect(gBuffEffect::TROOP_ATTACK_BOOST) - without;
    }
    TestClient client;
    int without = ownEffect(gBuffEffect::TROOP_ATTACK_BOOST);
};
}  // namespace

TEST_F(Boosts, OfOneKindTakeTurnsTheStrongestFirst) {
    for (const auto& order : {std::vector{fifth, half, fifth}, std::vector{half, fifth, fifth}}) {
        for (const ItemId item : order) use(item);
        EXPECT_EQ(after(0), 500);
        EXPECT_EQ(after(4 * span::hour - 60), 500);
        EXPECT_EQ(after(120), 200);
        EXPECT_EQ(after(8 * span::hour - 180), 200);
        EXPECT_EQ(after(180), 0);
    }
    for (const ItemId item : {half, half}) use(item);
    EXPECT_EQ(VeskDGetCtrl<buffCtrl>().queryCityBuff(gBuffEffect::TROOP_ATTACK_BOOST)->time, 8 * span::hour);
}

TEST_F(Boosts, OfEventsRunBesideThoseOfTheCityAndAreNotListedWithThem) {
    const buffCtrl& boosts = VeskDGetCtrl<buffCtrl>();
    for (const ItemId item : eventBuffItems) {
        const int64_t effect = buffltCtrl::getEffectOfItem(item);
        EXPECT_FALSE(std::ranges::count(boosts.getBuffItemArray(effect), item)) << item;
        use(item);
        EXPECT_TRUE(boosts.queryHalloweenBuff(effect)) << item;
        EXPECT_FALSE(boosts.queryCityBuff(effect)) << item;
    }
}

TEST_F(Boosts, TheirTurnsGoOnDuringAnAbsenceAndEndWithTheirKind) {
    for (const ItemId item : {fifth, half}) use(item);
    EXPECT_EQ(after(7 * span::hour), 200);
    EXPECT_EQ(after(2 * span::hour), 0);
    for (const ItemId item : {fifth, half}) use(item);
    client.realm()->perform("end", [](Realm& realm) { return endBuffs(realm, gBuffEffect::TROOP_ATTACK_BOOST), gErrDef::Err_None; });
    EXPECT_EQ(after(5 * span::hour), 0);
}

TEST_F(Boosts, AShieldSaysFourHoursBeforeItsEndWhenItEnds) {
    client.command("cheat city 16");
    client.command("cheat shield me 28800");
    after(4 * span::hour - 1);
    EXPECT_FALSE(client.sees("key:map_text_shieldFades"));
    after(1);
    client.wait(1);  // until he looks, so soon after his login
    EXPECT_TRUE(client.sees("text:Your peace shield ends at " + dateText("%H:%M", shieldEndOf(Realm::seen(), Realm::seen().uid())) + "."));
}
