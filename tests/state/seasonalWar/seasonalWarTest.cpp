#include <gtest/gtest.h>

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "app/testClient.h"
#include "base/calendar.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/standings.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/cityLook.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
struct SeasonalWarTest : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    atlantisActivityCtrl& season = VeskDGetCtrl<atlantisActivityCtrl>();
    const Uid player = realm.uid();

    void beWarrior() { client.command("cheat city 120"); }
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    const SeasonScores& scores() const { return realm.read<SeasonScores>(season.getSeason()); }
    int64_t count(ItemId id) const { return countOf(realm, player, id); }
};
}  // namespace

TEST_F(SeasonalWarTest, LeadsThroughThreeRoundsToASettledSeasonAndBeginsAnew) {
    using namespace ATLANTIS_WAR_STATE;
    beWarrior();
    EXPECT_EQ(season.getSeason(), 3);
    const std::vector<WarSeason> past = pastSeasons(realm);
    ASSERT_EQ(past.size(), 2);
    EXPECT_EQ(past.front().activeTime, realm.founded() - 5 * span::week);
    EXPECT_EQ(past.front().finishTime, realm.founded() - 2 * span::week);
    EXPECT_EQ(scores().begins, realm.founded() - span::week);
    EXPECT_EQ(realm.read<CityLook>(lastChampion(realm).best).signatureBox, 1);
    client.command("cheat season battle");
    EXPECT_EQ(season.getNowRound(), 2);
    const auto kids = kingdomsOfRound(realm, homeKingdom);
    EXPECT_EQ(kids.size(), campCount);
    EXPECT_EQ(std::ranges::count(kids, homeKingdom), 1);

    const int honours = scores().honours.at(homeKingdom);
    int64_t tokens = count(gIDDef::PURPLE_AGATE);
    SeasonalBattleResult result = unseenBattle(realm, 3, 2, kids);
    result.players[player] = {.killPlayer = 1'000'000'000};
    result.kingdoms[homeKingdom].killPlayer += 1'000'000'000;
    for (int twice = 0; twice < 2; ++twice)
        EXPECT_EQ(perform([&] { return settleSeasonalBattle(realm, result), gErrDef::Err_None; }), gErrDef::Err_None);
    using namespace gAtlantisRewardType;
    const auto tokensOf = [](int type, int place) { return atlantisActivityRead::awardFor(type, place).front().count; };
    const int64_t earned = tokensOf(Kingdon_Single, 1) + tokensOf(Personal_Single, 1) + tokensOf(Title_Single, gAtlantisTitleType::killer);
    EXPECT_EQ(count(gIDDef::PURPLE_AGATE) - tokens, earned) << "once";
    EXPECT_EQ(season.getKindomRank(), 1);
    EXPECT_EQ(scores().honours.at(homeKingdom), honours + 6);

    realm.of<SeasonScores>(3).honours[homeKingdom] = 100;
    tokens = count(gIDDef::PURPLE_AGATE);
    perform([&] { return foundAlliance(realm, player, "VIC", "Victors"), gErrDef::Err_None; });
    client.command("cheat season finish");
    perform([&] { return removeMember(realm, player), gErrDef::Err_None; });
    EXPECT_EQ(season.getChampionAlliance(homeKingdom), "Victors") << "though he has left it since";
    EXPECT_EQ(count(gIDDef::PURPLE_AGATE) - tokens, tokensOf(Kingdon_Season, 1) + tokensOf(Personal_Season, 1) +
                                                        tokensOf(Title_Season, gAtlantisTitleType::killer) +
                                                        tokensOf(Kingdon_Honor_Season, 1));
    for (int64_t kid = 1; kid <= kingdomCount; ++kid) EXPECT_EQ(scores().settled.at(kid), seasonRounds) << kid;
    EXPECT_EQ(pastSeasons(realm).size(), 3);
    const WarSeason::Place first = pastSeasons(realm).front().rankData.front();
    EXPECT_EQ(first.rank, 1);
    EXPECT_EQ(first.top3UserInfo.front().uid, player);
    EXPECT_EQ(first.top3UserInfo.back().rank, 3);
    client.command("cheat season closed");
    EXPECT_EQ(season.getActivityCurState(), NONE);
    client.command("cheat season prepare");
    EXPECT_EQ(season.getSeason(), 4);
    EXPECT_EQ(season.getNowRound(), 1);
    EXPECT_EQ(season.getKindomRank(), 0);
}

TEST_F(SeasonalWarTest, HasThreeWeeklyRoundsAndAWeekOfRest) {
    using namespace ATLANTIS_WAR_STATE;
    const int64_t founded = realm.founded() - realm.founded() % span::hour;
    const struct {
        int64_t days, hours;
        int season, round, state;
        int64_t battle;  // its day
    } cases[] = {{0, 1, 3, 2, PREPARE, 6},   {4, 0, 3, 2, MATCH, 6},    {5, 0, 3, 2, SETTEAM, 6},   {6, 0, 3, 2, BATTLE, 6},
                 {6, 2, 3, 3, PREPARE, 13},  {11, 0, 3, 3, MATCH, 13},  {12, 0, 3, 3, SETTEAM, 13}, {13, 0, 3, 3, BATTLE, 13},
                 {13, 2, 3, 3, FINISH, 13},  {16, 0, 3, 1, NONE, 0},    {21, 0, 4, 1, PREPARE, 27}, {25, 0, 4, 1, MATCH, 27},
                 {26, 0, 4, 1, SETTEAM, 27}, {27, 0, 4, 1, BATTLE, 27}, {27, 2, 4, 2, PREPARE, 34}};
    int state = PREPARE;
    const auto reach = [&](int64_t time) {
        realm.moveClock(time - realm.now());
        client.frames(2);
    };
    for (const auto& [days, hours, number, round, next, battle] : cases) {
        SCOPED_TRACE(fmt::format("{} days, {} hours", days, hours));
        const int64_t begins = founded + days * span::day + hours * span::hour;
        if (days) reach(begins - 1);
        EXPECT_EQ(season.getActivityCurState(), state);
        reach(begins);
        state = season.getActivityCurState();
        EXPECT_EQ(std::tuple(season.getSeason(), season.getNowRound(), state), std::tuple(number, round, next));
        EXPECT_EQ(season.getBattleBeginTime(), battle ? founded + battle * span::day : 0);
        const int fought = next == FINISH ? seasonRounds : round - 1;
        for (int64_t kid = 1; kid <= kingdomCount && next != NONE; ++kid) EXPECT_EQ(valueIn(scores().settled, kid), fought) << kid;
    }
    EXPECT_TRUE(season.getBattleTimeStr().ends_with(dateText("%H:%M", founded + 110 * span::minute)));
    const WarSeason last = pastSeasons(realm).front();
    EXPECT_EQ(last.finishTime, founded + 13 * span::day + 2 * span::hour);
}

TEST_F(SeasonalWarTest, EachPlaceEarnsWhatItsRowPromises) {
    const auto paid = [](int type, int place) {
        const auto award = atlantisActivityRead::awardFor(type, place);
        return award.empty() ? 0 : award.front().count;
    };
    using namespace gAtlantisRewardType;
    const std::pair<int, int64_t> places[] = {{0, 0},     {1, 3000}, {2, 2200},  {3, 2200}, {4, 1500},
                                              {10, 1500}, {11, 900}, {150, 250}, {151, 0}};
    for (const auto& [place, agates] : places) EXPECT_EQ(paid(Personal_Season, place), agates) << place;
    EXPECT_EQ(paid(Title_Season, gAtlantisTitleType::judger), 1200);
    EXPECT_EQ(paid(Title_Season, 5), 0);
}

TEST_F(SeasonalWarTest, AnyKingdomMayWin) {
    std::set<int64_t> winners;
    for (int season = 4; season < 44; ++season) winners.insert(kingdomsByPlace(unseenBattle(realm, season, 1, {1, 2, 3, 4, 5, 6})).front());
    EXPECT_EQ(winners.size(), 6);
}

TEST_F(SeasonalWarTest, KingdomsEarnWhatTheirLordsDoAndRankingsComeInPages) {
    int64_t ofKingdoms = 0, ofLords = 0;
    for (const auto& [kid, score] : scores().kingdoms) ofKingdoms += score.total();
    for (const auto& [lord, score] : scores().players) ofLords += score.total();
    EXPECT_GT(ofLords, 0);
    EXPECT_EQ(ofKingdoms, ofLords);

    realm.of<SeasonScores>(season.getSeason()).players[player] = {.speedUps = 5};  // who only sped up has no points
    std::vector<Uid> paged;
    SeasonRanking page;
    do {
        page = seasonRankingOf(realm, player, {SeasonRankQuery::List::Players, page.idx + 1, 1});
        EXPECT_LE(page.rankingList.size(), 20u);
        for (const SeasonRank& row : page.rankingList) {
            paged.push_back(row.uid);
            EXPECT_EQ(row.rank, std::ssize(paged));
        }
    } while (page.idx < page.nTotal);
    EXPECT_EQ(paged, rankedPlayers(realm, scores()));
    EXPECT_EQ(page.selfInfo->rank, 0) << "the player hasn't earned any";
    const auto own = seasonRankingOf(realm, player, {SeasonRankQuery::List::Players, 1, 2});
    EXPECT_LT(own.nTotal, page.nTotal);
    for (const SeasonRank& row : own.rankingList) EXPECT_EQ(row.kingdom.kid, homeKingdom);
    EXPECT_TRUE(seasonRankingOf(realm, player, {.index = 1000}).rankingList.empty());
}

TEST_F(SeasonalWarTest, OnlyWhoLeadsTheTeamChangesItAndOnlyInItsTime) {
    using namespace gAtlantisRankType;
    beWarrior();
    const std::vector<Uid> warriors = warriorsOf(realm, homeKingdom);
    const Uid abroad = lordsOf(realm, 2).front();
    const auto plain = std::ranges::find_if(warriors, [&](Uid lord) { return lord != player && memberClassOf(realm, lord) == R2; });
    ASSERT_NE(plain, warriors.end());
    const Uid lord = *plain;
    client.command("cheat season setteam");
    client.command("cheat warClass 1");
    EXPECT_EQ(perform([&] { return nameManager(realm, player, 1, lord); }), gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN);
    EXPECT_EQ(perform([&] { return holdBack(realm, player, lord); }), gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN);
    client.command("cheat warClass manager");
    EXPECT_EQ(perform([&] { return changeKingdomFlag(realm, player, 3); }), gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN) << "the admin alone";
    EXPECT_EQ(perform([&] { return holdBack(realm, player, abroad); }), seasonalErrors::notInTeam);
    EXPECT_EQ(perform([&] { return holdBack(realm, player, adminOf(realm, homeKingdom)); }), seasonalErrors::leadsTeam);
    const int before = memberClassOf(realm, lord);
    EXPECT_EQ(perform([&] { return holdBack(realm, player, lord); }), gErrDef::Err_None);
    EXPECT_EQ(memberClassOf(realm, lord), R0);
    EXPECT_FALSE(mayInWar(realm, lord, WarPrivilege::Enter));
    EXPECT_EQ(perform([&] { return release(realm, player, lord); }), gErrDef::Err_None);
    EXPECT_EQ(memberClassOf(realm, lord), before);

    EXPECT_EQ(perform([&] { return setMemberClass(realm, player, lord, before + 1, before + 1); }),
              gErrDef::Err_ATLANTIS_WAR_MEMBER_CLASS_HAS_CHANGED);
    EXPECT_EQ(perform([&] { return setMemberClass(realm, player, lord, Manager, before); }), gErrDef::Err_ILLEGAL_PARAMS);

    client.command("cheat warClass admin");
    EXPECT_TRUE(season.isManager());
    EXPECT_EQ(perform([&] { return nameManager(realm, player, 7, lord); }), gErrDef::Err_ILLEGAL_PARAMS);
    EXPECT_EQ(perform([&] { return holdBack(realm, player, lord); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return nameManager(realm, player, 2, lord); }), gErrDef::Err_None);
    EXPECT_EQ(memberClassOf(realm, lord), Manager);
    EXPECT_FALSE(realm.read<WarTeam>(homeKingdom).heldBack.contains(lord));
    EXPECT_EQ(perform([&] { return changeKingdomFlag(realm, player, 16); }), gErrDef::Err_ILLEGAL_PARAMS);
    EXPECT_EQ(perform([&] { return changeKingdomFlag(realm, player, 9); }), gErrDef::Err_None);
    EXPECT_EQ(season.getKingdomFlag(), 9);
    client.command("cheat season battle");
    EXPECT_EQ(perform([&] { return changeKingdomFlag(realm, player, 3); }), seasonalErrors::notNow);
    EXPECT_EQ(perform([&] { return holdBack(realm, player, warriors.back()); }), seasonalErrors::notNow);
}

TEST_F(SeasonalWarTest, TheTeamReinforcesEachOtherAcrossAlliancesInItsTime) {
    beWarrior();
    const std::vector<Uid> warriors = warriorsOf(realm, homeKingdom);
    const auto stranger = std::ranges::find_if(warriors, [&](Uid lord) { return !areAllies(realm, lord, player); });
    ASSERT_NE(stranger, warriors.end());
    const auto refusal = [&] {
        return planMarch(realm, player,
                         {.purpose = worldMapDefine::worldMapTipButtonType_shibingYuabzhu, .goal = cityObjectOf(realm, *stranger).id})
            .refusal;
    };
    EXPECT_EQ(refusal(), marchErrors::notAllied);
    client.command("cheat season setteam");
    EXPECT_EQ(refusal(), gErrDef::Err_None);
    int64_t help = 0;
    perform([&] {
        help = launchMarch(realm, {.lord = player,
                                   .purpose = worldMapDefine::worldMapTipButtonType_shibingYuabzhu,
                                   .goal = cityObjectOf(realm, *stranger),
                                   .troops = {{401, 1}}});
        return removeMember(realm, *stranger), gErrDef::Err_None;
    });
    EXPECT_EQ(findMarch(realm, help)->stage, MarchRecord::Stage::Out) << "his alliance was never what they shared";
    client.command("cheat warClass 0");
    EXPECT_EQ(refusal(), marchErrors::notAllied) << "he is held back";
}

TEST_F(SeasonalWarTest, SkillsAreDrawnForItemsAndGoWithTheSeason) {
    const auto draw = [&](int slot) { return perform([&] { return drawSkill(realm, player, slot); }); };
    client.command("give " + std::to_string(ATLANTIS_WAR_SKILL_CAR) + " 3");
    EXPECT_EQ(draw(1), seasonalErrors::castleTooLow);
    beWarrior();
    EXPECT_TRUE(season.getSkillRedStatus());
    EXPECT_EQ(draw(0), gErrDef::Err_ILLEGAL_PARAMS);
    EXPECT_EQ(draw(4), seasonalErrors::slotLocked);
    EXPECT_EQ(draw(1), gErrDef::Err_None);
    const int64_t first = season.getSkillData().skillSlot.at(1).skillId;
    EXPECT_TRUE(season.getSkillData().candidateSkill.empty()) << "an empty slot is filled at once";
    EXPECT_EQ(draw(1), gErrDef::Err_None);
    const int64_t candidate = season.getSkillData().candidateSkill.at(1);
    EXPECT_NE(candidate, first);
    EXPECT_EQ(season.getSkillData().skillSlot.at(1).skillId, first);
    EXPECT_EQ(perform([&] { return acceptSkill(realm, player, 1); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return acceptSkill(realm, player, 1); }), seasonalErrors::noCandidate);
    EXPECT_EQ(season.getSkillData().skillSlot.at(1).skillId, candidate);
    client.command("cheat warDraws 250");
    EXPECT_EQ(draw(2), seasonalErrors::noDrawsLeft);
    EXPECT_FALSE(season.getSkillRedStatus());
    EXPECT_EQ(count(ATLANTIS_WAR_SKILL_CAR), 1) << "a refused draw costs nothing";
    client.command("cheat warDraws 2");
    EXPECT_TRUE(season.getSkillRedStatus());
    EXPECT_EQ(draw(2), gErrDef::Err_None);
    EXPECT_FALSE(season.getSkillRedStatus()) << "that was his last card";
    EXPECT_EQ(draw(3), gErrDef::Err_ITEM_IS_NOT_ENOUGH);

    season.reqBuySkillGift(atlantisActivityRead::getSeasonGift().rechargeID);
    client.wait(0.1f);
    EXPECT_TRUE(season.getSkillData().isPrivilegeLock.value());
    EXPECT_EQ(draw(4), gErrDef::Err_None) << "the gift opens the slot and brings items to draw with";
    client.command("cheat season finish");
    EXPECT_EQ(draw(5), seasonalErrors::notNow);
    client.command("cheat season prepare");
    EXPECT_TRUE(season.getSkillData().skillSlot.empty());
    EXPECT_FALSE(season.getSkillData().isPrivilegeLock.value());
}

TEST_F(SeasonalWarTest, EachRequestIsAnsweredToTheScreenThatAsked) {
    client.command("cheat season setteam");
    client.command("give " + std::to_string(ATLANTIS_WAR_SKILL_CAR) + " 2");
    const engine::OwnerId ears = engine::ownerKey("test");
    int managers = 0, drawn = 0, replaced = 0, wasReset = 0;
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH>(ears, [&](auto& answer) {
        managers += answer.key == SeasonAnswer::reqGetManagerInfoRsp && std::holds_alternative<WarManagers>(answer.rspdata);
        wasReset += answer.key == SeasonAnswer::errResetAnimation;
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_LOTTERY>(ears, [&](auto&) { ++drawn; });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_REPLACE>(ears, [&](auto&) { ++replaced; });
    season.reqEnterBattlefield();
    season.reqSkillLottery(1);
    client.frames(2);
    EXPECT_EQ(std::tuple(wasReset, drawn), std::tuple(1, 0)) << "his castle is too low";
    beWarrior();
    client.command("cheat warClass admin");
    season.reqGetManagerInfo();
    const std::vector<Uid> warriors = warriorsOf(realm, homeKingdom);
    const auto follower = std::ranges::find_if_not(warriors, [&](Uid lord) { return leadsTeam(realm, lord); });
    season.reqModifyManager(1, *follower);
    for (int time = 0; time < 2; ++time) season.reqSkillLottery(1);
    season.reqSkillReplace(1);
    client.frames(2);
    VeskDRemoveMessageByTarget(ears);
    EXPECT_EQ(std::tuple(managers, drawn, replaced), std::tuple(2, 2, 1));
}

TEST_F(SeasonalWarTest, ASkillWorksOnTheBattlefieldAndThenRecovers) {
    beWarrior();
    client.command("cheat warSkill 1 101");
    const auto use = [&] { return perform([&] { return useWarSkill(realm, player, 1); }); };
    EXPECT_EQ(use(), seasonalErrors::notOnBattlefield);
    client.command("cheat mapMode atlantis");
    EXPECT_EQ(use(), gErrDef::Err_None);
    EXPECT_EQ(workingSkills(realm, player).begin()->second, 100);
    for (const auto& [value, skill] : {std::pair(18, 106), {99, 101}})
        EXPECT_EQ(season.getSkillIdByTypeAndValue(ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_ATTACK_BOOST, value), skill);
    EXPECT_EQ(use(), seasonalErrors::recovering);
    client.command("clock " + std::to_string(skillRecovery()));
    EXPECT_TRUE(workingSkills(realm, player).empty());
    EXPECT_EQ(use(), gErrDef::Err_None);
}

TEST_F(SeasonalWarTest, TheBattlefieldTakesWarriorsWhileThereIsABattle) {
    const auto enter = [&] { return season.checkEntry(); };
    EXPECT_EQ(enter(), seasonalErrors::noBattle);
    client.command("cheat season battle");
    EXPECT_EQ(enter(), seasonalErrors::castleTooLow);
    beWarrior();
    client.command("cheat warClass 0");
    EXPECT_EQ(enter(), seasonalErrors::heldBack);
    client.command("cheat warClass 1");
    EXPECT_EQ(enter(), gErrDef::Err_None);
    season.reqEnterBattlefield();
    client.wait(0.1f);
    EXPECT_EQ(enter(), seasonalErrors::inOtherBattle);
    season.reqQuitBattlefield();
    client.wait(0.1f);
    EXPECT_EQ(enter(), seasonalErrors::leftLately);
    client.command("clock " + std::to_string(ATLANTIS_WAR_QUITFILED_CD));
    EXPECT_EQ(enter(), gErrDef::Err_None);
}

TEST_F(SeasonalWarTest, EachKingdomHasAFullTeamInBothEditions) {
    for (int64_t kid = 1; kid <= kingdomCount; ++kid) {
        const std::vector<Uid> warriors = warriorsOf(realm, kid);
        EXPECT_GE(warriors.size(), kid == homeKingdom ? 45 : 25) << kid;
        EXPECT_EQ(adminOf(realm, kid), warriors.front()) << kid;
        std::map<int, int> classes;
        for (const Uid lord : warriors) ++classes[memberClassOf(realm, lord)];
        EXPECT_EQ(classes[gAtlantisRankType::Manager], 5) << kid;
        EXPECT_EQ(classes[gAtlantisRankType::R3], 7) << kid;
        EXPECT_EQ(classes[gAtlantisRankType::R2], std::min<int>(14, int(warriors.size()) - 12)) << kid;
    }
}

TEST_F(SeasonalWarTest, APlayerAmongTheStrongestMayOccupyPlacesThoughAnotherLeads) {
    ASSERT_TRUE(play::leadTo("veteran").ok);
    client.command("cheat kill 8000");
    client.command("cheat season setteam");
    EXPECT_NE(adminOf(realm, homeKingdom), realm.uid());
    EXPECT_TRUE(mayInWar(realm, realm.uid(), WarPrivilege::Occupy));
}

TEST_F(SeasonalWarTest, TheStrongestMayOccupyPlacesUnderAPlayerUnlessHeDecidesOtherwise) {
    ASSERT_TRUE(play::leadTo("veteran").ok);
    client.command("cheat season setteam");
    ASSERT_EQ(adminOf(realm, homeKingdom), realm.uid());
    const Uid second = warriorsOf(realm, homeKingdom)[1];
    EXPECT_TRUE(mayInWar(realm, second, WarPrivilege::Occupy));
    for (const int rank : {gAtlantisRankType::R2, gAtlantisRankType::R1})
        EXPECT_EQ(perform([&] { return setMemberClass(realm, realm.uid(), second, rank, rank + 1); }), gErrDef::Err_None);
    client.command("cheat season closed");
    client.command("cheat season setteam");
    EXPECT_FALSE(mayInWar(realm, second, WarPrivilege::Occupy));
}

TEST_F(SeasonalWarTest, ASimulatedAdminGoesOnRankingHisWarriorsAndHoldsSomeBack) {
    client.command("cheat season setteam");
    const auto classes = [&] { return realm.read<WarTeam>(homeKingdom).classes; };
    const auto before = classes();
    client.command("habits rankWarriors holdBackAbsent");
    client.command("clock 36000");
    EXPECT_NE(classes(), before);
    EXPECT_FALSE(realm.read<WarTeam>(homeKingdom).heldBack.empty());
    for (const auto& [lord, rank] : classes()) EXPECT_TRUE(1 <= rank && rank <= 3) << lord;
}
