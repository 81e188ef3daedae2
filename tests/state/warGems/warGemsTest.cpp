/*
 * Checks the war gems through warGemCtrl on a running client, and the tables behind them. The
 * tests let some frames pass after a request before they read its effect. One panel is active and
 * really holds its gems. The others are plans that merely name gems, which stay in the bag or in
 * the active panel until reqActivePanel moves them. The last tests ask the tables and the bag's
 * filter directly, without requests to the realm.
 */
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/warGemDef.h"
#include "base/records/heroes.h"
#include "state/city/buildLogic.h"
#include "state/items/possessions.h"
#include "state/kingdom/effects.h"
#include "state/warGems/warGemCtrl.h"
#include "state/warGems/wargemResRead.h"
#include "state/warGems/warGems.h"
#include "state/worldMap/marches/limits.h"

namespace {
constexpr ItemId ruby = 12000100, topaz = 12000300, sapphire = 12000500;  // families: red, yellow, blue
constexpr int redHole = 2, blueHole = 1, yellowHole = 3;                  // on the lowest level, the last can change

struct WarGemRules : testing::Test {
    WarGemRules() {
        client.command("cheat lord 70");
        client.frames(2);
        // Empties the bag of gems and sets the Mithril to exactly a million, so that the tests can
        // compare whole counts instead of differences.
        for (const auto& [gem, count] : gems().getGemBagList({})) client.realm().give(gem, -count);
        client.realm().give(gIDDef::MITHRIL, 1'000'000 - client.realm().count(gIDDef::MITHRIL));
    }
    static warGemCtrl& gems() { return VeskDGetCtrl<warGemCtrl>(); }
    // Mounts on level 0 and lets two frames pass for the answer. It doesn't report a refusal; a
    // test has to look for that itself.
    void inlay(int64_t panel, int idx, ItemId gem) {
        gems().reqMountInPanel(panel, gem, 0, idx);
        client.frames(2);
    }
    int64_t mithril() { return client.realm().count(gIDDef::MITHRIL); }
    /// Wherever they are.
    static int64_t owned(ItemId gem) {
        // Plans are left out, because their gems are also in the bag or in the active panel and
        // would count twice.
        int64_t count = gems().getItemCount(gem);
        for (const auto& [hole, inlaid] : gems().getGemPanel(gems().getActPanelId())) count += inlaid == gem;
        return count;
    }
    TestClient client;
};
}  // namespace

TEST_F(WarGemRules, APlanUsesEachGemOnceAndLosesNoneWhenItIsActivated) {
    client.realm().give(ruby + 1, 1);
    client.realm().give(sapphire + 2, 2);
    inlay(1, redHole, ruby + 1);
    inlay(2, redHole, ruby + 1);  // planned with the gem of the active panel
    inlay(2, blueHole, sapphire + 2);
    EXPECT_EQ(gems().getGemID(2, 0, redHole), ruby + 1);
    // The plan takes one of the two sapphires and the only ruby, so a single sapphire is left to
    // choose from.
    EXPECT_EQ(gems().getGemBagList(2), (std::vector<ItemStack>{{sapphire + 2, 1}}));
    inlay(1, blueHole, sapphire + 2);
    EXPECT_TRUE(gems().getActivePanelCost(2).empty()) << "all gems stay where they are";
    gems().reqDismountFromPanel(2, 0, redHole);  // free in a plan
    client.frames(2);
    EXPECT_EQ(mithril(), 1'000'000);
    // The ruby of level 1 would now have to leave its hole, which costs 500. The sapphire is in
    // both panels and stays for nothing.
    EXPECT_EQ(gems().getActivePanelCost(2), (std::map<ItemId, int64_t>{{gIDDef::MITHRIL, -500}}));
    gems().reqActivePanel(2);
    client.frames(2);
    EXPECT_EQ(gems().getActPanelId(), 2);
    EXPECT_EQ(mithril(), 999'500);
    EXPECT_EQ(gems().getItemCount(ruby + 1), 1);
    EXPECT_EQ(owned(ruby + 1), 1);
    EXPECT_EQ(owned(sapphire + 2), 2);
}

TEST_F(WarGemRules, AGemThatWasMergedAwayLeavesItsPlannedHoleEmpty) {
    client.realm().give(ruby + 1, 2);
    inlay(2, redHole, ruby + 1);
    EXPECT_TRUE(gems().canGemComposite(ruby + 1, false));
    // The request names the gem that results, while canGemComposite is asked about the gem that is
    // used up.
    gems().reqMergeInBag(ruby + 2);
    client.frames(2);
    EXPECT_FALSE(gems().canGemComposite(ruby + 2, false));
    EXPECT_TRUE(gems().canGemComposite(ruby + 2, true)) << "with the one in the hole";
    EXPECT_EQ(gems().getGemID(2, 0, redHole), ruby + 1) << "the plan remembers it";
    EXPECT_TRUE(gems().getInActGemPanelAfterAct(2).empty());
    gems().reqActivePanel(2);
    client.frames(2);
    EXPECT_EQ(gems().getGemID(2, 0, redHole), 0);
    // Both rubies went into the merger, so filling the planned hole would make a gem out of
    // nothing.
    EXPECT_EQ(owned(ruby + 1), 0);
    EXPECT_EQ(owned(ruby + 2), 1);
}

TEST_F(WarGemRules, EachRefusalIsAnAnswerThatChangesNothing) {
    client.realm().give(ruby + 1, 1);
    client.realm().give(ruby + 10, 1);
    client.realm().give(topaz + 1, 1);
    inlay(1, redHole, ruby + 1);
    std::vector<ErrCode> answers;
    const auto target = engine::ownerKey("test");
    // Subscribed after the first ruby is in, so that its success isn't among the answers.
    VeskDAddMessage<MESSAGE_UI_WARGEM_MOUNT_RSP, MESSAGE_UI_WARGEM_MERGE_RSP>(target, [&](auto& answer) { answers.push_back(answer.err); });
    inlay(1, redHole, ruby + 10);                // full
    inlay(1, blueHole, topaz + 1);               // another colour
    inlay(1, yellowHole, topaz + 2);             // he has none
    inlay(9, yellowHole, topaz + 1);             // no such panel
    gems().reqMountInPanel(1, topaz + 1, 5, 1);  // locked
    gems().reqMergeInBag(topaz + 2);             // too few
    gems().reqMergeInBag(ruby + 11);             // no such gem
    gems().reqMergeInPanel(0, redHole);          // no second one
    client.frames(3);
    // The handler writes into the local vector, so it has to go before the test ends.
    VeskDRemoveMessageByTarget(target);
    // One answer for each request, five about mounting and three about merging: none may be
    // dropped silently or answered twice.
    EXPECT_EQ(answers.size(), 8u);
    EXPECT_EQ(std::ranges::count(answers, gErrDef::Err_None), 0);
    EXPECT_EQ(gems().getGemPanel(1).size(), 1u);
    EXPECT_EQ(gems().getItemCount(topaz + 1), 1);
}

TEST_F(WarGemRules, GemsAndEnchantmentsCountInTheRules) {
    client.command("cheat city 130 60");
    client.frames(2);
    // Asks for the share of war gems alone, so that other sources can't change the figures.
    const auto effect = [&](int64_t id) { return effectOf(Realm::seen(), client.realm()->uid(), id, gBuffSource::WAR_GEM); };
    client.realm().give(ruby + 10, 1);
    client.realm().give(topaz + 10, 1);
    inlay(1, redHole, ruby + 10);
    inlay(1, yellowHole, topaz + 10);
    EXPECT_EQ(effect(gBuffEffect::TROOP_ATTACK_BOOST), 130);
    EXPECT_DOUBLE_EQ(buildLogic::getResOutputHourAddPercent(BUILDID::FARM).wargem_count, 0.52);
    // Measured with the gems in but before any enchantment, so the difference below is due to the
    // enchantment.
    const int64_t marches = marchCapacityOf(Realm::seen(), client.realm()->uid(), {}, {});
    client.command("cheat gemStones 60 100000");
    // The enchantment is drawn, so the loop repeats until the wanted one comes. At one in four, 60
    // misses in a row happen about three times in a hundred million.
    for (int tries = 0; tries < 60 && !effect(gBuffEffect::MARCH_TROOP_TOTAL_BOOST); ++tries) {  // one in four of the yellow ones
        // Here the hole comes before the level; the requests for mounting and for colours take the
        // level first.
        gems().reqEnchantedAdd(yellowHole, 0, 1);
        client.frames(2);
    }
    const int64_t more = effect(gBuffEffect::MARCH_TROOP_TOTAL_BOOST);
    EXPECT_GT(more, 0);
    EXPECT_EQ(marchCapacityOf(Realm::seen(), client.realm()->uid(), {}, {}), marches + more);
    // Ten steps lead from level 1 to 11. Each adds a tenth of the first value, so it doubles, as
    // 40 + 10 * 4 = 80.
    gems().reqEnchantedStrength(yellowHole, 0, 1, 10);
    client.frames(2);
    EXPECT_EQ(effect(gBuffEffect::MARCH_TROOP_TOTAL_BOOST), more * 2);
    gems().reqDismountFromPanel(1, 0, yellowHole);
    client.frames(2);
    EXPECT_EQ(effect(gBuffEffect::MARCH_TROOP_TOTAL_BOOST), 0) << "without a gem it rests";
}

TEST_F(WarGemRules, AHoleOfAnotherColourGivesItsGemBack) {
    client.command("cheat city 130 60");
    client.frames(2);
    client.realm().give(gIDDef::GOLD, 1000);
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    client.realm().give(topaz + 3, 2);
    inlay(1, yellowHole, topaz + 3);
    // The second topaz is planned for the same hole of panel 2. The panels share a hole's colour,
    // so one change has to empty it in both.
    inlay(2, yellowHole, topaz + 3);
    gems().reqChangeHoleColor(0, yellowHole, gWarGemColor::BLUE);  // not possible here
    gems().reqChangeHoleColor(0, yellowHole, gWarGemColor::RED);
    client.frames(2);
    EXPECT_EQ(gems().getGemHoleColor(0, yellowHole), gWarGemColor::RED);
    // Paid once, as the refused change to blue costs nothing.
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold - holeColourPrice);
    EXPECT_EQ(gems().getItemCount(topaz + 3), 2);
    EXPECT_TRUE(gems().getGemPanel(1).empty() && gems().getGemPanel(2).empty());
}

TEST(WarGemTables, EssenceAndStarsLimitHowFarAnEnchantmentGrows) {
    TestClient client;
    const auto steps = [](int level, int64_t essence, int stars) { return warGemltCtrl::affordableSteps(level, essence, stars).size(); };
    const auto& cost = warGemltCtrl::strengthSteps();
    const int64_t two = cost[0].expend + cost[1].expend;
    // Steps are bought whole: one essence short of two steps pays for just one.
    EXPECT_EQ(steps(1, two - 1, 80), 1u);
    EXPECT_EQ(steps(1, two, 80), 2u);
    EXPECT_EQ(steps(1, 1'000'000, 1), 3u) << "the next one takes more stars";
    EXPECT_EQ(steps(20, 1'000'000, 80), 0u) << "it can't grow any more";
    // From level 1 to 20, the highest, there are 19 steps.
    EXPECT_EQ(steps(1, 1'000'000, 80), 19u);
}

TEST(WarGemTables, TellWhatGemsAndEnchantmentsGive) {
    TestClient client;
    EXPECT_EQ(wargemResRead::getGemType(warGemltCtrl::stoneOf(gWarGemColor::BLUE)), gWarGemColor::BLUE);
    EXPECT_EQ(wargemResRead::getAttrValueByID(ruby + 1).value, 5);
    EXPECT_EQ(wargemResRead::getAttrValueByID(ruby + 10).value, 130);
    const int64_t attack = 5;
    // It starts at 40 and grows by 4 a level, so level 20 gives 40 + 19 * 4 = 116.
    for (const auto& [level, value] : {std::pair{1, 40}, {2, 44}, {20, 116}})
        EXPECT_EQ(warGemltCtrl::enchantedValue(attack, 2, level).value, value);
    EXPECT_EQ(warGemltCtrl::enchantedValue(attack, 1, 1).value, 20);
    EXPECT_EQ(warGemltCtrl::enchantedValue(attack, 3, 1).value, 80);
    // The second argument chooses the unit: with 1 the amount is in thousandths, so 116 reads
    // 11.6%, and with 2 it is a plain number.
    EXPECT_EQ(wargemResRead::enchantedAmount(116, 1), "+11.6%");
    EXPECT_EQ(wargemResRead::enchantedAmount(1160, 2), "+1,160");
    EXPECT_EQ(warGemltCtrl::unlockedEnchantment(3), 4);
    EXPECT_EQ(warGemltCtrl::unlockedEnchantment(4), 5);
}

TEST(WarGemTables, TheBagShowsWhatWasTicked) {
    TestClient client;
    auto& gems = VeskDGetCtrl<warGemCtrl>();
    const int last = int(wargemResRead::getGemBgFiler().size());
    // Ticks the first and the last entry, which lets rubies and the red stone through but no
    // topazes.
    gems.setGemFilerData({1, last});
    EXPECT_TRUE(gems.isGemFiler(ruby + 3));
    EXPECT_FALSE(gems.isGemFiler(topaz + 3));
    EXPECT_TRUE(gems.isGemFiler(warGemltCtrl::stoneOf(gWarGemColor::RED)));
}

TEST(WarGemTables, AnEnchantmentCountsFromItsSlotsGemLevelOn) {
    const GemEnchantment enchantment{warGemltCtrl::enchantmentsOf(gWarGemColor::RED).front()};
    for (int slot = 1; slot <= warGemltCtrl::enchantedSlots; ++slot) {
        // The lowest gem with which the slot counts; gem - 1, one level less, must not be enough.
        const ItemId gem = ruby + warGemltCtrl::slotGemLevel(slot);
        EXPECT_TRUE(enchantmentCounts(enchantment, slot, gem, gWarGemColor::RED)) << slot;
        EXPECT_FALSE(enchantmentCounts(enchantment, slot, gem - 1, gWarGemColor::RED)) << slot;
    }
}
