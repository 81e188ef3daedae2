/*
 * Drives a realm through a test client and checks how heroes are gained, equipped, sent out and
 * set to defend. Cheats and controller requests change the state, and the tests then read it back
 * through the controllers or ask the rule functions with the realm and a lord's uid. Requests to
 * controllers need frames before their result shows, whereas cheats are checked at once. Where a
 * march is involved, the order matters: the same line-up passes before it and is refused after it.
 */
#include "state/heroes/heroes.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/constants/heroDef.h"
#include "base/text/i18n.h"
#include "engine/animation/skeleton.h"
#include "engine/texture/art.h"
#include "engine/texture/texture.h"
#include "state/army/armyCtrl.h"
#include "state/heroes/equipmentCtrl.h"
#include "state/heroes/godArmsCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroJailCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "state/heroes/meteorMagicCtrl.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/marches/stages.h"

namespace {
// Five ids of heroes, then an artifact and a piece of equipment. Layla appears below only as a
// lieutenant.
constexpr int64_t antar = 1710, aliBaba = 1718, hasan = 1720, layla = 1501, shield = 20002, sword = 6000101;

struct Heroes : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    const heroCtrl& own = VeskDGetCtrl<heroCtrl>();

    // Launches directly, without asking checkMarchLineUp here. The comma drops what launchMarch
    // returns, and the step reports 0.
    void march(const HeroList& heroes) {
        realm.perform("march", [&](Realm&) { return launchMarch(realm, {.lord = me, .heroes = heroes}), ErrCode{0}; });
    }
};
}  // namespace

TEST_F(Heroes, ComeAndGrowAsTheCastleRises) {
    EXPECT_TRUE(own.getHeroList().empty());
    client.command("cheat city 8");
    EXPECT_EQ(own.getHeroInfoByID(aliBaba)->level, 3) << "two levels by the Hall of Heroes";
    EXPECT_FALSE(own.getHeroInfoByID(antar));
    EXPECT_EQ(own.getNoHaveHerosListByRule().size(), 24 - own.getHeroList().size());
    // Capacity of the hero alone, without a lieutenant, at the level and quality that he has at
    // the moment of the call.
    const auto leads = [&](int64_t hero) {
        const Hero known = own.getHeroInfoByID(hero).value();
        return heroltCtrl::capacityOf({{.heroID = hero, .level = known.level, .quality = known.quality}});
    };
    const int64_t led = leads(aliBaba);
    client.command("cheat city 130");
    EXPECT_EQ(own.getHeroList().size(), 24u);
    EXPECT_TRUE(own.getNoHaveHerosListByRule().empty());
    // He was at level 3 before, so a third of that figure is the share of one level, and the
    // highest level leads gHeroMaxLevel such shares.
    EXPECT_EQ(leads(aliBaba), led / 3 * int(gHeroMaxLevel));
    EXPECT_EQ(heroltCtrl::skillsOf({{.heroID = aliBaba, .lieutenantID = layla}})[gBuffEffect::SOLDIER_LOAD_BOOST], 100);
    for (const auto& [hero, dress] : heroltCtrl::getAllHeroAndDressID()) EXPECT_TRUE(hasText(heroltCtrl::getHeroName(hero))) << hero;
}

TEST_F(Heroes, HaveAPortraitAndAWholeFigureInEveryDress) {
    for (const auto& [hero, dress] : heroltCtrl::getAllHeroAndDressID()) {
        EXPECT_TRUE(engine::hasFrame(heroltCtrl::getHeroIcon(hero))) << hero;
        // The portrait goes by the hero, the figure by the dress: its number names the costume,
        // and the recipe of every limb must be found.
        const std::string figure = "hero_" + std::to_string(dress);
        for (const auto& [limb, recipe] : engine::findCostume(figure).recipes) EXPECT_TRUE(engine::findRecipe(recipe)) << recipe;
    }
}

TEST_F(Heroes, FragmentsSummonOneEarlier) {
    const auto fragments = *heroltCtrl::judgeUpgradeItem(antar);
    EXPECT_EQ(heroltCtrl::getHeroIDByItemID(fragments.item), antar);
    // The castle hasn't been raised here, so it is the token alone that brings him.
    client.realm().give(heroltCtrl::getHeroInfo(antar)->token, 1);
    EXPECT_TRUE(own.getHeroInfoByID(antar));
}

TEST_F(Heroes, ALineUpIsCheckedAndNobodyMarchesTwice) {
    client.command("cheat city 16");
    // Castle 16 allows three heroes, one lieutenant and one artifact, so this line-up fits.
    const HeroList good = {{antar, layla}, {aliBaba}};
    EXPECT_EQ(checkMarchLineUp(realm, me, good, {shield}), gErrDef::Err_None);
    // In turn: a hero twice, one who hasn't come yet, a lieutenant under two heroes, a lieutenant
    // who is refused, and four heroes where three are allowed.
    for (const HeroList& bad : std::vector<HeroList>{
             {{antar}, {antar}}, {{1716}}, {{antar, layla}, {aliBaba, layla}}, {{antar, 1506}}, {{antar}, {aliBaba}, {hasan}, {1721}}})
        EXPECT_NE(checkLineUp(realm, me, bad), gErrDef::Err_None) << bad.size() << " from " << bad.front().heroID;
    EXPECT_NE(checkLineUp(realm, me, {}, {20006}), gErrDef::Err_None);
    // The level in the request is replaced by the hero's own, so 99 becomes 6.
    EXPECT_EQ(withLevels(realm, me, {{.heroID = antar, .level = 99}}).front().level, 6);

    march(good);
    // checkMarchLineUp refuses anybody who is away, be it a hero or a lieutenant. checkLineUp
    // leaves marches out of account, so the same line-up still passes there, and bestHeroesOf
    // picks from those at home.
    EXPECT_NE(checkMarchLineUp(realm, me, {{antar}}), gErrDef::Err_None);
    EXPECT_NE(checkMarchLineUp(realm, me, {{hasan, layla}}), gErrDef::Err_None);
    EXPECT_EQ(checkLineUp(realm, me, good), gErrDef::Err_None);
    EXPECT_EQ(checkMarchLineUp(realm, me, bestHeroesOf(realm, me)), gErrDef::Err_None);
}

TEST_F(Heroes, OnlyHisOwnStandOnTheWall) {
    client.command("cheat city 16");
    auto& army = VeskDGetCtrl<armyCtrl>();
    army.setDefendCompileInfo(1, {}, {{antar}});
    // Refused because of the double hero, so the line-up with Antar stays and is the one that gets
    // activated.
    army.setDefendCompileInfo(1, {}, {{aliBaba}, {aliBaba}});
    army.activeDefendCompile(1);
    client.frames(2);
    ASSERT_EQ(defendersOf(realm, me).heroList.size(), 1u);
    EXPECT_EQ(defendersOf(realm, me).heroList.front().heroID, antar);
    // One of the three places at castle 16 is taken. With three heroes below, none is empty.
    EXPECT_TRUE(own.isDefendEmptySite());
    const std::vector<int64_t> free = own.getHeroInCastleNotDefend();
    EXPECT_EQ(std::ranges::count(free, antar), 0);
    EXPECT_EQ(std::ranges::count(free, aliBaba), 1);

    army.setDefendCompileInfo(1, {}, {{antar, layla}, {aliBaba}, {hasan}});
    client.frames(2);
    EXPECT_FALSE(own.isDefendEmptySite());
    EXPECT_EQ(defendersOf(realm, me).heroList.front().lieutenantID, layla);
    // Takes one defender and another's lieutenant. Two defenders remain, and Antar stands without
    // a lieutenant, which is shown as 0.
    march({{aliBaba, layla}});
    EXPECT_EQ(std::ranges::count(own.getHeroInCastleNotDefend(), aliBaba), 0);
    ASSERT_EQ(defendersOf(realm, me).heroList.size(), 2u) << "who marches doesn't defend";
    EXPECT_EQ(defendersOf(realm, me).heroList.front().lieutenantID, 0) << "nor does his lieutenant";
}

TEST_F(Heroes, TheirScreensTellWhenSomethingIsDueAndWhatIsHeld) {
    client.command("cheat city 16");
    const auto& arms = VeskDGetCtrl<godArmsCtrl>();
    EXPECT_TRUE(arms.isWeaponUnlock(shield));
    EXPECT_FALSE(arms.isWeaponUnlock(shield + 1));
    EXPECT_EQ(godArmsCtrl::unlockedBy(829301), 20001);
    for (const ItemId other : {300801, 770101}) EXPECT_EQ(godArmsCtrl::unlockedBy(other), std::nullopt) << "no artifact";
    EXPECT_EQ(heroltCtrl::getUpgradeActiveTime(1716), realm.founded() + 30 * span::day);
    client.command("cheat prisoners 2");
    client.command("clock 3600");
    // Prisoners are held for a day: one hour has passed and 23 remain. After 82800 seconds more
    // the day is over and there is no time left to tell.
    EXPECT_EQ(VeskDGetCtrl<heroJailCtrl>().isAnyCanExecute(), 23 * span::hour);
    client.command("clock 82800");
    EXPECT_EQ(VeskDGetCtrl<heroJailCtrl>().isAnyCanExecute(), std::nullopt);
    // The third level begins at exactly 700, so 699 still belongs to the second.
    EXPECT_EQ(VeskDGetCtrl<meteorMagicCtrl>().calcExpShow(699).level, 2);
    EXPECT_EQ(VeskDGetCtrl<meteorMagicCtrl>().calcExpShow(700).level, 3);
}

TEST_F(Heroes, OthersDefendThemselvesWithTheirBest) {
    const Uid lord = lordsOfSize(realm, 30, 1).front();
    // This lord has set up nothing, and still every place that he has is filled.
    EXPECT_EQ(std::ssize(defendersOf(realm, lord).heroList), heroSlotsOf(realm, lord));
}

TEST_F(Heroes, AForgedPieceCountsOnceItIsTaken) {
    auto& equipment = VeskDGetCtrl<equipmentCtrl>();
    client.command("cheat forged 6000101 3");
    EXPECT_EQ(ownEffect(gBuffEffect::TROOP_ATTACK_BOOST), 0);
    // Taking the piece is what makes it count: the boost is 0 before, and 30 once the frames have
    // run, 10 for each of its three levels.
    EXPECT_EQ(equipment.getEquipment(), (EquipmentPiece{sword, 3}));
    client.frames(2);
    EXPECT_FALSE(equipment.canGetEquipment());
    EXPECT_EQ(effectOf(realm, me, gBuffEffect::TROOP_ATTACK_BOOST, gBuffSource::EQUIPMENT), 30);
    EXPECT_EQ(effectOf(realm, me, gBuffEffect::TROOP_ATTACK_BOOST, gBuffSource::VIP), 0);
}
