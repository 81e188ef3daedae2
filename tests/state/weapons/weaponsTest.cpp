/*
 * Tests the rules for weapon chips, merging, awakening and power, mostly by performing them
 * directly on the running realm and reading the result through the client's view. An awakening
 * leaves candidates beside the weapon's values, and these change only when chosen candidates are
 * saved. The tests follow that path from cost to candidates to preview to saved values, and on to
 * the effects and power that come of it. Some check what the player sees, such as the tilting
 * screen, and the last ones call plain functions without a client.
 */
#include "state/weapons/weapons.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "engine/input/touch.h"
#include "screens/weapons/awakeningOffer.h"
#include "state/city/cityCtrl.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/weapons/miraculousWeaponCtrl.h"

namespace {
class MiraculousWeapons : public testing::Test {
protected:
    template <class Rule, class... Arguments>
    ErrCode ask(Rule rule, Arguments... arguments) {
        // Runs the rule for the lord himself inside perform and hands back the rule's error code,
        // so a test can compare refusals directly.
        return Realm::running().perform("test", [&](Realm& realm) { return rule(realm, realm.uid(), arguments...); });
    }
    static const OwnWeapon& first() { return Realm::seen().player<Weapons>()[1]; }
    static WakeTerms terms(int kind) { return wakeTermsOf(Realm::seen(), Realm::seen().uid(), 1, kind); }
    TestClient client;
};
}  // namespace

TEST_F(MiraculousWeapons, ChipsOpenInOrderOneAtATimeAndWaitForTheWeaponBefore) {
    client.command("cheat city 60");
    client.command("cheat weapons 0 9");
    client.realm().give(gIDDef::GOLD, 100'000);
    EXPECT_EQ(ask(mergeWeapon, 1), gErrDef::Err_PRECOND_NOT_REACH);
    // Nine chips are open, so the tenth is offered, and the merge above is refused for want of it.
    EXPECT_EQ(VeskDGetCtrl<miraculousWeaponCtrl>().hasAnyChipsBeUnlock().value().chipIndex, 10);
    EXPECT_EQ(ask(unlockWeaponChip, 1, 10, gUnlockOpType::NORMAL), gErrDef::Err_None);
    // Gold doesn't open a chip whose timed opening is already running.
    EXPECT_EQ(ask(unlockWeaponChip, 1, 10, gUnlockOpType::GOLD), gErrDef::Err_PRECOND_NOT_REACH);
    // A day is more than the 19800 seconds that the tenth chip takes.
    client.command("clock 86400");
    // All ten chips of the first weapon are open by now, but the second weapon has to wait until
    // the first is merged.
    EXPECT_EQ(ask(unlockWeaponChip, 2, 1, gUnlockOpType::GOLD), gErrDef::Err_PRECOND_NOT_REACH);
    EXPECT_EQ(ask(mergeWeapon, 1), gErrDef::Err_None);
    EXPECT_EQ(ask(unlockWeaponChip, 2, 2, gUnlockOpType::GOLD), gErrDef::Err_PRECOND_NOT_REACH);
    EXPECT_EQ(ask(unlockWeaponChip, 2, 1, gUnlockOpType::GOLD), gErrDef::Err_None);
}

TEST_F(MiraculousWeapons, ASeniorBatchCostsItsFirstPriceAndItsSavedChangesAddUp) {
    client.command("cheat weapons 1");
    // Exactly five awakenings at the first price of 2. If the price rose within the batch, these
    // stones wouldn't do; the next one does cost more.
    client.realm().give(seniorStoneID, 10);
    const int64_t power = powerOf(Realm::seen(), Realm::seen().uid());
    const int attack = ownEffect(gBuffEffect::TROOP_ATTACK_BOOST);
    ASSERT_EQ(ask(awakenWeapon, 1, 5, gAwakeOpType::SENIOR), gErrDef::Err_None);
    EXPECT_EQ(client.realm().count(seniorStoneID), 0);
    EXPECT_GT(terms(gAwakeOpType::SENIOR).each.value, 2);
    // A candidate holds the value an attribute would have, not the change. The sum equals the gain
    // here because the freshly merged weapon starts at 0.
    const int64_t gained = first().candidates.at(2)[0] + first().candidates.at(4)[0];

    auto& shown = VeskDGetCtrl<miraculousWeaponCtrl>();
    EXPECT_TRUE(shown.getSortRemakeBuff(1).front().isCmd);
    for (const int key : {2, 4}) shown.changeSelectedStatus(1, key, true);
    // The preview must agree with what saving the same two candidates gives further down.
    const WeaponValues promised = shown.getRemakeValuePreShow(1);
    EXPECT_EQ(promised[0], gained);

    EXPECT_EQ(ask(saveAwakening, 1, std::set<int>{}), gErrDef::Err_ILLEGAL_PARAMS);
    // One unknown key refuses the whole choice. Candidate 2 isn't saved on the way, so the next
    // line can still save it together with 4.
    EXPECT_EQ(ask(saveAwakening, 1, std::set{2, 6}), gErrDef::Err_ILLEGAL_PARAMS);
    EXPECT_EQ(ask(saveAwakening, 1, std::set{2, 4}), gErrDef::Err_None);
    EXPECT_GT(gained, 0);
    EXPECT_EQ(first().values, promised);
    EXPECT_EQ(ownEffect(gBuffEffect::TROOP_ATTACK_BOOST), attack + gained);
    EXPECT_GT(powerOf(Realm::seen(), Realm::seen().uid()), power);
    // Saving uses up all candidates of the batch, those that weren't chosen as well.
    EXPECT_EQ(ask(saveAwakening, 1, std::set{2}), gErrDef::Err_ILLEGAL_PARAMS);
}

TEST_F(MiraculousWeapons, APerfectOneTakesNoStones) {
    client.command("cheat weapons 1");
    client.realm().give(seniorStoneID, 10);
    // Writes each attribute's maximum straight into the state. The refusal then comes before any
    // payment, and also for the normal kind, which still has free awakenings.
    for (size_t i = 0; i < weaponAttributes; ++i)
        client.realm()->player<Weapons>().begun[1].values[i] = miraculousWeaponltCtrl::getWeaponInfo(1)->attributes[i].second;
    for (const int kind : {gAwakeOpType::NORMAL, gAwakeOpType::SENIOR}) EXPECT_EQ(ask(awakenWeapon, 1, 1, kind), weaponErrors::perfect);
    EXPECT_EQ(client.realm().count(seniorStoneID), 10);
}

TEST_F(MiraculousWeapons, FreeAwakeningsRunOutAndComeBackWithTheDay) {
    client.command("cheat weapons 1");
    EXPECT_EQ(ask(awakenWeapon, 1, 5, gAwakeOpType::NORMAL), gErrDef::Err_None);
    // Two of the seven free ones are left, and a batch of three can't be part free and part paid.
    // Once none is left, the refusal is for the missing stones instead.
    EXPECT_EQ(ask(awakenWeapon, 1, 3, gAwakeOpType::NORMAL), gErrDef::Err_ILLEGAL_PARAMS);
    EXPECT_EQ(ask(awakenWeapon, 1, 2, gAwakeOpType::NORMAL), gErrDef::Err_None);
    EXPECT_EQ(ask(awakenWeapon, 1, 1, gAwakeOpType::NORMAL), gErrDef::Err_ITEM_IS_NOT_ENOUGH);
    client.command("clock 86400");
    EXPECT_EQ(terms(gAwakeOpType::NORMAL).freeLeft, 7);
    // The batch of two has replaced the five candidates before it, and the new day leaves them in
    // place.
    EXPECT_EQ(first().candidates.size(), 2u);
}

TEST_F(MiraculousWeapons, AnAwakeningMovesAnAttributeByATenthOfItsMaximumAtMost) {
    client.command("cheat weapons 1");
    for (const ItemId stone : {awakeStoneID, seniorStoneID}) client.realm().give(stone, 1'000'000);
    // The reference lets the loop reset the values and read the candidates without looking the
    // weapon up again.
    OwnWeapon& weapon = client.realm()->player<Weapons>().begun[1];  // whose first attribute ends at 60
    const struct {
        // A tenth of 60 is 6, the highest change in all three rows. Senior awakenings don't lower
        // the value, while normal ones may, and by more when it is higher: down to -5 from 20 and
        // -8 from 50.
        int kind;
        int64_t from, lowest, highest;
    } cases[] = {{gAwakeOpType::SENIOR, 20, 1, 6}, {gAwakeOpType::NORMAL, 20, -5, 6}, {gAwakeOpType::NORMAL, 50, -8, 6}};
    for (const auto& [kind, from, lowest, highest] : cases) {
        std::set<int64_t> changes;
        weapon.values.assign(weaponAttributes, from);
        // Nothing is saved, so all 300 awakenings start from the same value. That many are needed
        // because both ends of the range have to turn up by chance.
        for (int time = 0; time < 300; ++time) {
            ASSERT_EQ(ask(awakenWeapon, 1, 1, kind), gErrDef::Err_None);
            changes.insert(weapon.candidates.begin()->second[0] - from);
        }
        EXPECT_EQ(*changes.begin(), lowest) << kind << " from " << from;
        EXPECT_EQ(*changes.rbegin(), highest) << kind << " from " << from;
    }
}

TEST_F(MiraculousWeapons, ABonusToTheOutputReachesTheFieldsWhenItIsWon) {
    const auto grownInAnHour = [this] {
        // Looks the farm up anew at both readings, since the clock moves between them.
        const auto food = [] {
            return VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::FARM, VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::FARM).iid)->curres;
        };
        const double before = food();
        client.command("clock 3600");
        return food() - before;
    };
    client.command("cheat city 30");
    const double plain = grownInAnHour();
    ask([](Realm& realm, Uid lord) -> ErrCode {
        // Raises the power that the output bonus depends on and touches nothing of the city, so
        // the farm has to pick up the bonus by itself.
        realm.of<Weapons>(lord).highestPower = 500'000;
        return gErrDef::Err_None;
    });
    EXPECT_GT(grownInAnHour(), plain * 1.02);
}

TEST_F(MiraculousWeapons, TheWeaponFollowsTheTiltOnlyWhileItsScreenIsOpen) {
    engine::input::tilt({0, 0, 0});  // the phone lies as the test before has left it
    client.open("godEquipmentView");
    client.wait(1);
    // The reference keeps the node alive after its screen has closed, so its position can still be
    // read at the end.
    const engine::Ref<engine::Node> pages = play::find("PageView_chips");
    const float level = pages->position().x;
    engine::input::tilt({0.4f, 0, 0});
    client.wait(1);
    const float tilted = pages->position().x;
    // A tilt of 0.4 moves the pages by 400 * 0.0225 * 1.1 = 9.9.
    EXPECT_NEAR(tilted - level, 400 * 0.0225f * 1.1f, 0.1f);
    client.command("back");
    client.wait(1);
    // Laying the phone flat again would move the pages back if they still listened.
    engine::input::tilt({0, 0, 0});
    client.wait(1);
    EXPECT_EQ(pages->position().x, tilted);
}

TEST(MiraculousWeaponRules, SavedChangesStayBetweenNothingAndTheMaximum) {
    const OwnWeapon weapon{.values = {58, 3, 20, 20}, .candidates = {{1, {60, 1, 23, 20}}, {2, {60, 0, 18, 20}}}};
    // The changes of both candidates add up: 58 + 2 + 2 is held at 60, 3 - 2 - 3 at 0, and 20 + 3
    // - 2 gives 21.
    EXPECT_EQ(valuesAfter(1, weapon, {1, 2}), (WeaponValues{60, 0, 21, 20}));
}

// The second weapon brings 20'000 by itself, and its 1 + 2 + 3 + 4 = 10 points add 120 each.
TEST(MiraculousWeaponRules, EachPointOfItsAttributesCountsAsPower) { EXPECT_EQ(weaponPowerWith(2, {1, 2, 3, 4}), 20'000 + 120 * 10); }

TEST(MiraculousWeaponRules, ABatchIsAsLargeAsFreeAwakeningsOrStonesAllow) {
    // Free awakenings come first, five at most. Otherwise stones at 2 each decide: 9 pay for 4, as
    // a fifth would need 10. With 3 stones the offer still names 2 for 4, more than he holds.
    const struct { int free, stones, count, price; } cases[] = {{1, 0, 1, 0}, {7, 0, 5, 0}, {0, 3, 2, 4}, {0, 9, 4, 8}, {0, 30, 5, 10}};
    for (const auto& [free, stones, count, price] : cases) {
        const AwakeningOffer offer = offerAwakening(gAwakeOpType::NORMAL, true, {free, {awakeStoneID, 2}}, stones);
        EXPECT_EQ(offer.count, count) << free << " free, " << stones << " stones";
        EXPECT_EQ(offer.price, price) << free << " free, " << stones << " stones";
    }
}
