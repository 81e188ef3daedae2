#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineHunt.h"
#include "screens/alliance/hunt/allianceHuntPrey.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "state/alliance/hunt/hunts.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/heroes/heroes.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"

namespace {
constexpr int head = HUNTING_HIT_TYPE::SUPER_ATTACK, body = HUNTING_HIT_TYPE::NORMAL_ATTACK;

struct AllianceHunt : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();

    AllianceHunt() {
        client.command("cheat city 10");
        client.command("cheat alliance OAS 2");
        client.command("cheat huntHerd 1400 1");
    }
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    Uid rival() const {
        for (const HuntRival& other : huntRankingFor(realm, player).rankInfo)
            if (other.uid && other.uid != player) return other.uid;
        return 0;
    }
    ErrCode begin(int times = 1, int64_t hero = 0) {
        return perform([&] { return beginHunt(realm, player, rival(), hero, times); });
    }
    void hit(std::vector<HuntHit> hits) {
        EXPECT_EQ(perform([&] { return hitPrey(realm, player, hits); }), gErrDef::Err_None);
    }
    const HuntBattle& battle() const { return std::as_const(realm).read<HuntBattle>(player); }
    int64_t points() const { return countOf(realm, player, gIDDef::ALLIANCE_HUNTING_POINT); }
};
}  // namespace

TEST(HuntRules, ARivalsAwardCountsOnlyAboveHisScoreAndThePointsHaveALimit) {
    constexpr struct {
        int64_t kills, rate, target, award, score;
    } cases[] = {{800, 1200, 1000, 200, 960}, {900, 1200, 1000, 200, 1280},  {9000, 1200, 1000, 200, 6200},
                 {5300, 1000, 0, 0, 5000},    {1000, 1000, 1000, 300, 1000}, {0, 1000, 0, 100, 0}};
    for (const auto& test : cases)
        EXPECT_EQ((HuntBattle{.rate = test.rate, .target = test.target, .award = test.award, .kills = test.kills}.score()), test.score);
}

TEST(HuntRules, RoadsFillTheFieldOfALowScreenAndStayLowOnAHighOne) {
    const HuntBattleArea low(960), high(1386);
    EXPECT_FLOAT_EQ(low.singleH, 84);
    EXPECT_FLOAT_EQ(low.roadH[3], 488);
    EXPECT_FLOAT_EQ(low.roadH[4], 656);
    EXPECT_NEAR(high.roadH[3], 533.33, 0.01);
    EXPECT_NEAR(high.roadH[4], 746.67, 0.01);
}

TEST_F(AllianceHunt, CountsOnlyPreyThatLivesAndHasCome) {
    ASSERT_EQ(begin(), gErrDef::Err_None);
    const int64_t each = battle().prey.front().preyInfo.killPoint;
    constexpr int nextSecond = 12;  // they come in fifths of a second, in rapid fire twice as fast
    hit({{head, 1, 0}, {head, 1, 0}, {head, nextSecond, 0}, {head, 9999, 0}});
    EXPECT_EQ(battle().kills, each);
    for (int shot = 0; shot < battle().prey[1].preyInfo.hp + 3; ++shot) hit({{body, 2, 0}});  // three hit points
    EXPECT_EQ(battle().kills, 2 * each);
    while (battle().arrows) hit({{body, 0, 0}});
    hit({{head, 3, 0}});
    EXPECT_EQ(battle().kills, 2 * each);
}

TEST_F(AllianceHunt, RapidFireIsFreeAfterFiveHeadshotsAndForAsLongAsItLasts) {
    ASSERT_EQ(begin(), gErrDef::Err_None);
    const auto costOf = [&](int bolts, int isRapid = 1) {
        const int before = battle().arrows;
        for (int i = 0; i < bolts; ++i) hit({{body, 0, isRapid}});
        return before - battle().arrows;
    };
    EXPECT_EQ(costOf(1), 1);
    for (int prey = 1; prey <= 5; ++prey) hit({{head, prey, 0}});
    EXPECT_EQ(costOf(1, 0), 1);
    EXPECT_EQ(costOf(12), 0);
    EXPECT_EQ(costOf(12), 10);
}

TEST_F(AllianceHunt, EachBattleTakesItsChallengesAndAHeroOfItsOwn) {
    const int64_t hero = heroesOf(realm, player).front().id;
    EXPECT_EQ(begin(4), allianceErrors::noHuntLeft);
    EXPECT_EQ(begin(2, hero), gErrDef::Err_None);
    hit({{head, 1, 0}});
    const int64_t score = battle().score();
    EXPECT_EQ(begin(1, hero), allianceErrors::heroCantHunt);
    EXPECT_EQ(points(), 0);
    EXPECT_EQ(begin(), gErrDef::Err_None);  // the one that he left counts, twice
    EXPECT_EQ(points(), 2 * score);
    EXPECT_EQ(begin(), allianceErrors::noHuntLeft);
    client.command("clock 86400");
    EXPECT_EQ(huntsLeft(realm, player), HUNTING_MAX_TIMES);
    EXPECT_GT(points(), 2 * score);  // his rank has been paid
    client.command("expect see text:Hunting Points");
}

TEST_F(AllianceHunt, ABestHuntIsPaidOnEachOfTheSevenMidnightsThatItRanks) {
    client.command("cheat huntScore 5000");
    int nights = 0;
    for (int64_t before = points(); nights < 10; ++nights, before = points()) {
        client.command("clock 86400");
        if (points() == before) break;
    }
    EXPECT_EQ(nights, 7);
}

TEST_F(AllianceHunt, ALateEndOfOneBattleLeavesTheNextAlone) {
    ASSERT_EQ(begin(), gErrDef::Err_None);
    client.command("cheat late 10 reqExit");
    VeskDGetCtrl<allianceHuntCtrl>().reqExit();
    client.command("clock 5");
    ASSERT_EQ(begin(), gErrDef::Err_None);
    client.command("clock 30");
    client.frames(2);
    EXPECT_TRUE(realm.has<HuntBattle>(player));
    VeskDGetCtrl<allianceHuntCtrl>().reqExit();
    client.frames(2);
    EXPECT_FALSE(realm.has<HuntBattle>(player));
}

TEST_F(AllianceHunt, SellsAsMuchAsItsLimitAndHisPointsAllow) {
    const auto buy = [&](int64_t count) { return perform([&] { return buyWithHuntPoints(realm, player, 6, count); }); };
    EXPECT_EQ(buy(1), allianceErrors::tooFewHuntPoints);
    client.command("give 1040 100000");
    EXPECT_EQ(buy(3), allianceErrors::huntGoodSoldOut);
    EXPECT_EQ(buy(0), gErrDef::Err_ILLEGAL_PARAMS);
    EXPECT_EQ(buy(2), gErrDef::Err_None);
    EXPECT_EQ(buy(1), allianceErrors::huntGoodSoldOut);
    client.command("clock 604800");
    EXPECT_EQ(buy(1), gErrDef::Err_None);
}

TEST_F(AllianceHunt, PreyDiesByItsHeadOrByItsLastHitPoint) {
    const auto prey = engine::create<allianceHuntPrey>();
    prey->init({.roadIndex = 1, .preyInfo = {.preyID = 1200, .hp = 2, .killPoint = 60}}, HuntBattleArea::ofScreen());
    prey->setScale(1);
    const auto& cfg = allianceHuntDesRead::getPreyCfg(1200);
    const auto at = [&](const engine::Rect& box, float x, float y) { return prey->position() + engine::Vec2(box.x + x, box.y + y); };
    EXPECT_EQ(prey->hitTest(at(cfg.hitRect[1], cfg.hitRect[1].w, cfg.hitRect[1].h)), ATTACK_TYPE::ATTACK_HEAD);
    EXPECT_EQ(prey->hitTest(at(cfg.hitRect[0], 2, 2)), ATTACK_TYPE::ATTACK_BODY);
    EXPECT_EQ(prey->hitTest(at(cfg.hitRect[0], -9, 0)), ATTACK_TYPE::ATTACK_NONE);
    EXPECT_EQ(prey->hit(ATTACK_TYPE::ATTACK_BODY), 0);
    EXPECT_TRUE(prey->isAlive());
    EXPECT_EQ(prey->hit(ATTACK_TYPE::ATTACK_BODY), 60);
    EXPECT_EQ(prey->hit(ATTACK_TYPE::ATTACK_HEAD), 0);
}

TEST_F(AllianceHunt, TheScreenAndTheRealmCountAlikeAndAnEarlyEndStopsTheBattle) {
    client.open("allianceHuntBattleView", {{"uid", rival()}});
    client.wait(9);
    for (int shot = 0; shot < 4; ++shot) {
        client.command("tap 300 375");
        client.wait(1);
    }
    const std::string shown = client.text("text_op");
    EXPECT_GT(battle().kills, 0);
    EXPECT_TRUE(shown.starts_with(std::to_string(battle().score()) + " ")) << shown;
    const int64_t score = battle().score();
    client.command("clock 600");  // the realm waits no longer
    client.wait(4);
    EXPECT_EQ(points(), score);
    client.tap("allianceHuntPopView/btn_confirm");
    client.wait(1);
    EXPECT_FALSE(client.sees("allianceHuntBattleView"));
}

TEST_F(AllianceHunt, ARefusedChallengeIsToldAndTheWayOutIsOpen) {
    client.command("cheat refuse reqChallenge 51203");
    client.open("allianceHuntBattleView");
    client.wait(1);
    EXPECT_TRUE(client.sees("key:alliance_hunt_text_failed"));
    client.wait(4);
    client.tap("Button_close");
    EXPECT_FALSE(client.sees("allianceHuntBattleView"));
}
