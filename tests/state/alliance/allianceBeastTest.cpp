#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/edition.h"
#include "base/constants/gameIDDef.h"
#include "base/records/allianceEvents.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/beast/beasts.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/science/donors.h"
#include "state/alliance/science/sciences.h"
#include "state/alliance/territory/buildings.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gAlliancePetState;

namespace {
struct AllianceBeast : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();
    int64_t aid = 0;

    AllianceBeast() {
        client.command("cheat city 16");
        client.command("cheat army");
        client.command("cheat alliance OAS 5");
        client.command("give 1001 100000");
        client.command("give 1002 10000000");
        aid = allianceIdOf(realm, player);
    }
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    const Beast& beast() const { return std::as_const(realm).read<Beast>(aid); }
    ErrCode summon(int64_t type, bool forGold) {
        return perform([&] { return summonBeast(realm, player, type, forGold); });
    }
    ErrCode donate(int tier = gAScienceDonateType::Senior) {
        return perform([&] { return donateToBeast(realm, player, tier); });
    }
    int64_t gold() const { return countOf(realm, player, gIDDef::GOLD); }
    /// A member's rally reaches the altar.
    void strike(Uid leader) {
        int64_t march = 0;
        const int64_t altar = landBuildingOf(realm, aid, gAllianceBuilding::ALTAR)->id;
        ASSERT_EQ(perform([&] {
                      return sendBestTroops(realm, leader, {.purpose = worldMapDefine::worldMapTipButtonType_jijie, .goal = altar}, 1,
                                            &march);
                  }),
                  gErrDef::Err_None);
        for (int stage = 0; stage < 2; ++stage) perform([&] { return finishStage(realm, march), gErrDef::Err_None; });
    }
};
}  // namespace

TEST_F(AllianceBeast, AReductionCostsThePriceThatWasAgreedToOrNothing) {
    const auto cut = [&](int64_t price) { return perform([&] { return cutBeastWait(realm, player, price); }); };
    client.command("cheat beast call 1 86400");
    const int64_t before = gold();
    EXPECT_EQ(cut(20), gErrDef::Err_None);
    EXPECT_EQ(cut(20), beastErrors::cutPriceChanged);  // an ally was faster
    EXPECT_EQ(gold(), before - 20);
    EXPECT_EQ(beast().left(realm.now()), 86400 - 1800);
    for (int64_t step = 2; step <= alliancePetRead::getReductionCount(); ++step)
        EXPECT_EQ(cut(alliancePetRead::getReduction(step)->Cost), gErrDef::Err_None) << step;
    EXPECT_EQ(cut(800), beastErrors::cutsUsedUp);
    client.command("cheat beast call 1 0");
    EXPECT_EQ(cut(20), beastErrors::cutsUsedUp) << "the wait is over";
    client.command("cheat beast donate");
    EXPECT_EQ(cut(20), beastErrors::isHere);
}

TEST_F(AllianceBeast, ComesForFreeToTheLearnedAndForGoldToOthers) {
    const int64_t science = totalScienceLevelOf(realm, aid);
    ASSERT_GE(science, alliancePetRead::getCallFreeCond(1));
    ASSERT_LT(science, alliancePetRead::getCallFreeCond(5));
    client.command("cheat beast call 1 60");
    EXPECT_EQ(summon(1, false), beastErrors::waits);
    client.command("clock 60");
    EXPECT_EQ(summon(5, false), gErrDef::Err_ILLEGAL_PARAMS);
    EXPECT_EQ(summon(77, true), gErrDef::Err_ILLEGAL_PARAMS);
    const int64_t before = gold();
    EXPECT_EQ(summon(5, true), gErrDef::Err_None);
    EXPECT_EQ(gold(), before - alliancePetRead::getCallGoldCond(5));
    EXPECT_EQ(summon(1, false), beastErrors::isHere);
    client.command("clock 259200");  // nobody has tried it: it leaves
    EXPECT_EQ(beast().state, CALL);
    EXPECT_EQ(beast().left(realm.now()), beastWait);
    client.command("clock 86400");
    client.command("cheat allianceBuilding 8 destroy");
    EXPECT_EQ(summon(1, false), beastErrors::noAltar);
    perform([&] {
        beginBuilding(realm, aid, gAllianceBuilding::ALTAR, homeKingdom, {300, 300});
        return gErrDef::Err_None;
    });
    EXPECT_EQ(summon(1, false), beastErrors::noAltar) << "it is a building site";
}

TEST_F(AllianceBeast, GrowsWithDonationsUntilItIsFullAndTheDonorMustWait) {
    client.command("cheat beast donate 1");
    client.command("cheat donor 0 1");
    const int64_t honour = countOf(realm, player, gIDDef::ALLIANCE_HONOR);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(donate(), gErrDef::Err_None);
    EXPECT_EQ(beast().level, 2);  // 3 x 180, and 400 are needed
    EXPECT_EQ(beast().points, 140);
    EXPECT_GE(countOf(realm, player, gIDDef::ALLIANCE_HONOR), honour + 3 * 240);
    client.command("cheat donor 14400 1");
    EXPECT_EQ(donate(), allianceErrors::donatedEnough);
    client.command("cheat donor 0 1");
    client.command("cheat beast donate 10");
    EXPECT_EQ(donate(), beastErrors::full);
}

TEST_F(AllianceBeast, KeepsItsWoundsRewardsAllWhoStruckItAndThenBlessesTheAlliance) {
    const std::vector<Uid> members = membersOf(realm, aid);
    const auto callerWith = [&](bool isPermitted) {
        return *std::ranges::find_if(members, [&](Uid lord) {
            return lord != player && awayFor(realm, lord) < span::day &&
                   hasPermission(realm, lord, gAPermission::LAUNCH_WAR) == isPermitted;
        });
    };
    const Uid ally = callerWith(true);
    const int least = alliancePetRead::getMinTrailLevel(1);
    for (const auto& [level, answer] : {std::pair{least - 1, beastErrors::tooYoung}, {least, ErrCode{0}}, {10, ErrCode{0}}}) {
        client.command("cheat beast donate " + std::to_string(level));
        EXPECT_EQ(perform([&] { return beginBeastTrial(realm, player); }), answer) << level;
    }
    const int64_t altar = landBuildingOf(realm, aid, gAllianceBuilding::ALTAR)->id;
    EXPECT_EQ(planMarch(realm, callerWith(false), {.purpose = worldMapDefine::worldMapTipButtonType_jijie, .goal = altar}).refusal,
              marchErrors::mayOnlyJoin);
    strike(player);
    const int64_t lost = beast().lost;
    EXPECT_GT(lost, 0);
    EXPECT_LT(beastLifeOf(beast()), 100);
    EXPECT_GT(beastLifeOf(beast()), 0);
    EXPECT_EQ(effectOf(realm, player, gBuffEffect::TROOP_ATTACK_BOOST, gBuffSource::ABEAST_BLESSING), 0);

    const ItemStack reward = alliancePetRead::getRewardStacks(1, 10).front();
    const int64_t before = countOf(realm, player, reward.id);
    for (int rally = 0; rally < 60 && beast().state == TRIAL; ++rally) {
        client.command("cheat beastLife 1");
        strike(ally);
        client.command("cheat finishMarches");
    }
    EXPECT_EQ(beast().state, BLESS);
    EXPECT_EQ(countOf(realm, player, reward.id), before + reward.count);
    EXPECT_EQ(effectOf(realm, ally, gBuffEffect::TROOP_ATTACK_BOOST, gBuffSource::ABEAST_BLESSING), 100);
    client.command("clock 86400");
    EXPECT_EQ(effectOf(realm, player, gBuffEffect::TROOP_ATTACK_BOOST, gBuffSource::ABEAST_BLESSING), 0);
    EXPECT_EQ(beast().state, CALL);
}

TEST_F(AllianceBeast, LateNewsOfDonationsLeavesTheTrialOnTheScreen) {
    client.command("cheat beast trial 7");
    client.open("alliancePetMainView");
    client.wait(1);
    ASSERT_TRUE(client.sees("Button_call"));
    VeskDSendMessage(MESSAGE_ALLIACNE_PET_DONATE_SUCCESS{});
    VeskDSendMessage(MESSAGE_ALLIACNE_PET_UPDATE_INFO{.lvChange = true, .pointChange = true});
    EXPECT_TRUE(client.sees("Button_call"));
    EXPECT_FALSE(client.sees("Text_curPoint"));
    client.command("cheat beast call");  // it has left
    client.wait(1);
    EXPECT_FALSE(client.sees("alliancePetMainView"));
}

TEST_F(AllianceBeast, RewardsCanBeBrowsedFromItsLevelToTheHighestTrial) {
    const auto level = [&] { return client.text("alliancePetRewardPopView/Text_lv"); };
    client.command("cheat beast donate 7");
    client.open("alliancePetRewardPopView");
    client.wait(1);
    const std::string own = level();
    client.tap("Button_pre");
    EXPECT_TRUE(level().find("10") != std::string::npos) << level();
    client.tap("Button_next");
    EXPECT_EQ(level(), own);
}

TEST(AllianceBeasts, RewardsAreListedAsTheirScreenReadsThemInBothEditions) {
    const auto& rewards = alliancePetRead::getRewardStacks(1, 10);
    const std::vector<int64_t> listed = alliancePetRead::getRewards(1, 10);
    const size_t fields = byEdition(2, 3);
    ASSERT_EQ(listed.size(), rewards.size() * fields);
    for (size_t i = 0; i < rewards.size(); ++i) EXPECT_EQ(listed[i * fields], rewards[i].id);
}

TEST_F(AllianceBeast, IsShownOnceItsPageIsThereEvenIfAnAllyFeedsItBefore) {
    client.command("cheat beast donate 2");
    client.command("cheat late 2 reqPetInfo");
    client.open("alliancePetMainView");
    perform([&] { return donateToBeast(realm, membersOf(realm, aid).front(), gAScienceDonateType::Junior); });
    client.wait(0.5f);
    EXPECT_FALSE(client.sees("Text_curPoint"));
    client.wait(3);
    EXPECT_TRUE(client.sees("Text_curPoint"));
}
