#include "state/league/league.h"

#include <gtest/gtest.h>

#include <set>

#include "app/testClient.h"
#include "base/calendar.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/time/zone.h"
#include "state/alliance/rules/membership.h"
#include "state/alliance/rules/standing.h"
#include "state/battle/fights.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/battlefield.h"
#include "state/league/earlier.h"
#include "state/league/leagueErrors.h"
#include "state/league/leagueTimes.h"
#include "state/league/pinnacle.h"
#include "state/league/playoffs.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/league/standings.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/watchTower.h"
#include "ui/activities/pyramidClientModule.h"

using namespace gPinnacleSeasonAllianceState;

namespace {
struct LeagueTest : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const pyramidWarCtrl& league = VeskDGetCtrl<pyramidWarCtrl>();

    void lead(const char* alliance = "SQR") {
        client.command("cheat city 30");
        client.command("cheat alliance " + std::string(alliance) + " 5");
        client.command("cheat legionRank 2");
    }
    int64_t own() const { return legionOf(realm, realm.uid()); }
    const LegionRecord& legion() const { return realm.read<LegionRecord>(own()); }
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    /// On his battlefield.
    void holdGreatPyramid() {
        const auto pyramid = objectAt(realm, cityPlaceOf(realm, realm.uid()).mapId, {75, 75});
        ASSERT_TRUE(pyramid);
        perform([&] {
            MapObject place = *pyramid;
            place.holder = realm.uid(), place.camp = legion().camp;
            updateObject(realm, place);
            return gErrDef::Err_None;
        });
    }
};
}  // namespace

TEST_F(LeagueTest, BeginsInASignUpAfterThreeRoundsAndTwoSeasons) {
    EXPECT_EQ(league.regularSeasonState(), gRegularSeasonState::APPLY_ING);
    EXPECT_EQ(league.curSeasonType(), gSeasonType::REGULAR_SEASON);
    EXPECT_EQ(allLegions(realm).size(), 130);
    std::set<int64_t> alliances;
    for (const int64_t id : allLegions(realm)) alliances.insert(allianceOfLegion(id));
    EXPECT_EQ(alliances.size(), 110);
    EXPECT_EQ(league.peakSeasonNo(), 2);
    for (const int season : {1, 2}) EXPECT_EQ(realm.read<PinnacleSeason>(season).results.at(5).at(1).size(), 1) << season;
    EXPECT_EQ(league.top4Alliance().size(), 4);
    const auto counts = signUpCounts(realm);
    EXPECT_TRUE(std::ranges::any_of(counts, [](const auto& time) { return time.second == mostLegionsAtATime(); })) << "one time is full";
}

TEST_F(LeagueTest, ItsHoursAreThePlayersOwn) {
    constexpr int saturdayEvening = 6;
    const struct {
        const char *zone, *day, *hours;
    } rows[] = {{"UTC0", "league_day_6", "18:00 - 19:00"},
                {"INDIA-5:30", "league_day_6", "23:30 - 00:30"},
                {"EAST-14", "league_day_7", "08:00 - 09:00"}};
    for (const auto& row : rows) {
        liveIn(row.zone);
        EXPECT_EQ(pyramidWarltCtrl::getWeedTimeStr(saturdayEvening), i18n(row.day) + " " + row.hours) << row.zone;
        const std::string dated = pyramidWarltCtrl::getWeedTimeStrByData({.number = saturdayEvening});
        EXPECT_EQ(dated, dateText("%m-%d", matchHour(realm, saturdayEvening).begins) + " " + row.hours);
        EXPECT_EQ(pyramidWarltCtrl::getWeedTimeStr(saturdayEvening, false), dated);
    }
}

TEST_F(LeagueTest, ARoundLeadsFromSigningUpToASettledBattle) {
    lead();
    client.command("cheat legionSignUp 0");
    EXPECT_EQ(perform([&] { return signUpLegion(realm, realm.uid(), own(), 99); }), gErrDef::Err_ILLEGAL_PARAMS);
    int open = 0;
    for (const auto& [number, count] : signUpCounts(realm)) {
        if (count < mostLegionsAtATime()) open = number;
        else EXPECT_EQ(perform([&] { return signUpLegion(realm, realm.uid(), own(), number); }), leagueErrors::timeFull);
    }
    EXPECT_EQ(perform([&] { return signUpLegion(realm, realm.uid(), own(), open); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return signUpLegion(realm, realm.uid(), own(), open); }), leagueErrors::hasSignedUp);
    const size_t foughtBefore = legion().fought.size();
    client.command("cheat league");
    EXPECT_EQ(league.regularSeasonState(), gRegularSeasonState::WAIT_APPLY_NEXT);
    ASSERT_NE(legion().foe, 0);
    EXPECT_EQ(realm.read<LegionRecord>(legion().foe).foe, own());
    client.command("cheat leagueBattle prepare");
    EXPECT_EQ(legion().state(), gRegularSeasonAllianceState::PREPARE);
    client.command("cheat leagueBattle run");
    EXPECT_EQ(legion().state(), gRegularSeasonAllianceState::RUNNING);
    client.wait(1);  // until he looks, so soon after his login
    const std::string ends = dateText("%H:%M", realm.now() + PYRAMIDWAR_ALLIANCE_BATTLE_TIME);
    EXPECT_TRUE(client.sees("text:" + i18n("pyramid_text_begins", {{"name", legion().title}, {"time", ends}})));
    client.command("cheat legionWins yes");
    client.command("clock 3600");
    EXPECT_EQ(legion().state(), gRegularSeasonAllianceState::FINISH);
    ASSERT_EQ(legion().fought.size(), std::min(foughtBefore + 1, LegionRecord::foughtKept));
    EXPECT_TRUE(legion().fought.back().won);
    EXPECT_TRUE(league.getOwnMark()) << "it keeps its time until the next round";
    EXPECT_FALSE(realm.read<LegionRecord>(legion().fought.back().foe).fought.back().won);
}

TEST_F(LeagueTest, ASeasonCountsOnceForWhoSignsUpForItsRounds) {
    lead();
    constexpr int weeksOfSeason = 25;
    for (const int weeks : {0, 1, weeksOfSeason - 1}) {
        client.command("clock " + std::to_string(weeks * span::week));
        client.command("cheat legionSignUp 6");
        EXPECT_EQ(league.applyRegularSeasonCount(), weeks > 1 ? 2 : 1) << weeks;
    }
}

TEST_F(LeagueTest, NoTwoBattlesShareAMap) {
    client.command("cheat league " + std::to_string(gRegularSeasonState::WAIT_APPLY_NEXT));
    std::map<int64_t, std::set<int64_t>> fighters;
    for (const int64_t id : allLegions(realm))
        if (const LegionRecord& one = realm.read<LegionRecord>(id); one.foe) fighters[one.mapId].insert({id, one.foe});
    EXPECT_GT(fighters.size(), 50);
    for (const auto& [map, legions] : fighters) {
        EXPECT_EQ(legions.size(), 2) << map;
        EXPECT_EQ(kingdomClassOf(map), gKingdomClassType::pyramid);
    }
    std::map<int, std::pair<int, int>> times;  // how many legions chose each, and are left without an opponent
    for (const int64_t id : allLegions(realm)) {
        auto& [chosen, alone] = times[realm.read<LegionRecord>(id).number];
        ++chosen, alone += !realm.read<LegionRecord>(id).foe;
    }
    for (const auto& [number, legions] : times)
        if (number) EXPECT_EQ(legions.second, legions.first % 2) << number;
}

TEST(League, LegionsOfOneAllianceMeetOnlyWhereNobodyElseIsLeft) {
    const std::pair<std::vector<int64_t>, std::vector<int64_t>> cases[] = {{{11, 12, 21, 31}, {11, 21, 12, 31}},
                                                                           {{21, 31, 11, 12}, {12, 31, 11, 21}},
                                                                           {{11, 12, 13, 21}, {11, 12, 13, 21}},
                                                                           {{11, 12, 21}, {11, 21, 12}}};
    for (auto [pairs, apart] : cases) {
        partKin(pairs);
        EXPECT_EQ(pairs, apart);
    }
}

TEST_F(LeagueTest, ASimulatedLeaderTakesPlayersIntoALegionAndSignsItUp) {
    client.command("cheat city 30");
    client.command("cheat alliance IRN 1");
    client.command("cheat legions 0");
    client.command("clock " + std::to_string(span::day));
    ASSERT_NE(own(), 0);
    client.command("clock " + std::to_string(7 * span::day));
    EXPECT_GT(legion().members.size(), 1);
    EXPECT_NE(legion().number, 0);
}

TEST_F(LeagueTest, TheWeakestLeavesAFullLegionForAPlayer) {
    client.command("cheat city 30");
    client.command("cheat alliance IRN 1");
    client.command("cheat legions 1");
    const int64_t first = legionIdAt(allianceIdOf(realm, realm.uid()), 1);
    perform([&] {
        auto& members = realm.of<LegionRecord>(first).members;
        members.erase(realm.uid());
        for (const Uid lord : lordsOf(realm, 2))
            if (members.size() < PYRAMID_LEGION_MAX_MEMBER) members.insert(lord);
        return gErrDef::Err_None;
    });
    client.command("clock " + std::to_string(2 * span::day));
    EXPECT_EQ(own(), first);
    EXPECT_EQ(legion().members.size(), PYRAMID_LEGION_MAX_MEMBER);
}

TEST_F(LeagueTest, APinnacleSeasonLeadsFromSigningUpToTheChampion) {
    using namespace gPinnacleSeasonState;
    lead();
    client.command("cheat league " + std::to_string(gPinnacleSeasonState::APPLY_ING_A));
    ASSERT_EQ(league.curSeasonType(), gSeasonType::PINNACLE_SEASON);
    client.command("cheat legionQualifies");
    ASSERT_EQ(perform([&] { return enterPinnacle(realm, realm.uid(), own()); }), gErrDef::Err_None);
    client.command("cheat league " + std::to_string(GROUP_LIST_WILL_SHOW));
    client.command("clock " + std::to_string(*league.getLeftTime(GROUP_LIST_WILL_SHOW)));
    ASSERT_EQ(league.pinnacleSeasonState(), WAIT_AREA_SELECT) << "its countdown promises the lists";
    EXPECT_EQ(realm.read<PinnacleSeason>(3).entrants.size(), pinnacleEntrants);
    EXPECT_EQ(std::ranges::count(allLegions(realm), gSeasonType::PINNACLE_SEASON,
                                 [&](int64_t id) { return realm.read<LegionRecord>(id).season; }),
              64);
    ASSERT_EQ(legion().state(), PINNACLE_WAIT_GROUP_AREA);
    EXPECT_EQ(perform([&] { return drawArea(realm, realm.uid(), own()); }), gErrDef::Err_None);
    EXPECT_NE(legion().area, 0);
    // Seven victories: three in its area, four in the bracket.
    std::set<int> states, matches;
    for (int step = 0; step < 200 && league.pinnacleSeasonState() != gPinnacleSeasonState::FINISH; ++step) {
        states.insert(league.pinnacleSeasonState());
        matches.insert(league.curMatchType());
        client.command("cheat legionWins yes");
        if (legion().state() == WAIT_COMPETITION_LOT) {
            EXPECT_EQ(perform([&] { return drawBracketPlace(realm, realm.uid(), own()); }), gErrDef::Err_None);
        }
        client.command("cheat league");
    }
    EXPECT_EQ(pinnaclePlaceOf(realm.read<PinnacleSeason>(3), own()), 1);
    EXPECT_EQ(league.pblPoint(), 3 * 4 + 4 * 4);
    EXPECT_EQ(legion().season, gSeasonType::REGULAR_SEASON) << "the next round is open to it";
    EXPECT_EQ(countOf(realm, realm.uid(), 300605), 10) << "the best prize is the champion's";
    for (const int state : {WAIT_AREA_SELECT, WAIT_MATCH_A, WAIT_MATCH_B, gPinnacleSeasonState::WAIT_APPLY_NEXT, WAIT_LOT, CHAMPION_LOT,
                            SYSTEM_LOT, WAIT_MATCH_COMPETITION, WAIT_APPLY_COMPETITION})
        EXPECT_TRUE(states.contains(state)) << state;
    EXPECT_EQ(matches.size(), 3);
    for (int area = 1; area <= 8; ++area) {
        const auto finalists = realm.read<PinnacleSeason>(3).finalists;
        EXPECT_EQ(std::ranges::count(finalists, area, [&](int64_t id) { return realm.read<LegionRecord>(id).area; }), 2) << area;
    }
}

TEST_F(LeagueTest, WhoStaysOutOfAPinnacleSeasonKeepsHisTimeInTheWeeklyRound) {
    lead();
    client.command("cheat league " + std::to_string(gPinnacleSeasonState::APPLY_ING_A));
    client.command("cheat league " + std::to_string(gRegularSeasonState::APPLY_ING));
    ASSERT_EQ(league.pinnacleSeasonState(), gPinnacleSeasonState::APPLY_ING_A);
    ASSERT_EQ(perform([&] { return signUpLegion(realm, realm.uid(), own(), 2); }), gErrDef::Err_None);
    client.command("cheat league " + std::to_string(gPinnacleSeasonState::GROUP_LIST_WILL_SHOW));
    EXPECT_EQ(legion().season, gSeasonType::REGULAR_SEASON);
    EXPECT_EQ(legion().number, 2);
}

TEST_F(LeagueTest, CaptainsChooseTheTimesOfALeaderWhoFightsInThePinnacleSeason) {
    lead();
    const int64_t second = legionIdAt(allianceIdOf(realm, realm.uid()), 2);
    client.command("cheat league " + std::to_string(gPinnacleSeasonState::APPLY_ING_A));
    perform([&] {
        if (!realm.has<LegionRecord>(second)) addLegion(realm, allianceOfLegion(second), "Second");
        realm.of<LegionRecord>(second).members = {lordsOf(realm, 2).front()};
        return enterPinnacle(realm, realm.uid(), own());
    });
    client.command("cheat league " + std::to_string(gRegularSeasonState::APPLY_ING));
    ASSERT_TRUE(maySignUp(realm, second));
    EXPECT_FALSE(choosesTime(realm, realm.uid(), second)) << "no screen leads him there";
    client.command("clock " + std::to_string(span::day));
    EXPECT_NE(realm.read<LegionRecord>(second).number, 0);
}

TEST_F(LeagueTest, WhoseOpponentInTheBracketIsGoneGoesOn) {
    using namespace gPinnacleSeasonState;
    client.command("cheat league " + std::to_string(WAIT_MATCH_COMPETITION));
    const int number = league.peakSeasonNo();
    client.command("cheat league " + std::to_string(WAIT_APPLY_COMPETITION));
    const auto second = realm.read<PinnacleSeason>(number).results.at(2).at(1);
    perform([&] {
        realm.drop<LegionRecord>(second.at(1).legionId);
        return gErrDef::Err_None;
    });
    client.command("cheat league " + std::to_string(WAIT_MATCH_COMPETITION));
    EXPECT_EQ(realm.read<PinnacleSeason>(number).results.at(3).at(1).at(1).legionId, second.at(2).legionId);
    client.command("cheat league " + std::to_string(gPinnacleSeasonState::FINISH));
    EXPECT_EQ(realm.read<PinnacleSeason>(number).results.at(5).at(1).size(), 1) << "there is a champion";
}

TEST_F(LeagueTest, PlayoffsHaveFiveRoundsAndAMatchForTheThirdPlace) {
    lead();
    client.command("cheat playoffs");
    EXPECT_NE(league.findPostSeasonKnockoutGroup(allianceIdOf(realm, realm.uid())), "");
    client.command("cheat playoffs");
    EXPECT_EQ(league.postSeasonAllianceState(), NOT_APPLY);
    EXPECT_EQ(perform([&] { return signUpForPlayoffs(realm, realm.uid(), {1, 1, 2}); }), gErrDef::Err_ILLEGAL_PARAMS);
    EXPECT_EQ(perform([&] { return signUpForPlayoffs(realm, realm.uid(), {1, 3, 2}); }), gErrDef::Err_None);
    EXPECT_EQ(league.postSeasonAllianceState(), APPLY_ED);
    client.command("clock " + std::to_string(6 * span::week));
    EXPECT_EQ(league.pinnacleRound(), 5);
    EXPECT_EQ(realm.read<Playoffs>(3).places.size(), 4);
    EXPECT_GE(countOf(realm, realm.uid(), 300605), 3) << "paid for a place among 32";
    EXPECT_TRUE(describeAlliance(realm, realm.read<Playoffs>(3).places.front())->isInBestAllianceTime());
}

TEST_F(LeagueTest, AWinnersLeaderGivesAwayAsManyGiftsAsHeHas) {
    lead();
    const int64_t aid = allianceIdOf(realm, realm.uid());
    perform([&] {
        Playoffs& last = realm.of<Playoffs>(playoffsNo(realm));
        last.places = {0, aid}, last.finished = realm.now();
        return gErrDef::Err_None;
    });
    const std::vector<Uid> members = membersOf(realm, aid);
    const int gifts = allianceWarltCtrl::getAlliancewarAllianceRewardSendMax(2);
    ASSERT_GT(std::ssize(members), gifts + 1);
    const std::tuple<int, int, ErrCode> steps[] = {
        {0, gifts - 1, gErrDef::Err_None},        {0, 1, gErrDef::Err_ILLEGAL_PARAMS},  // he has his
        {gifts - 1, 2, leagueErrors::noGiftLeft}, {gifts - 1, 1, gErrDef::Err_None},
        {gifts, 2, leagueErrors::noGiftLeft},     {gifts, 1, leagueErrors::noGiftLeft}};
    for (const auto& [from, count, answer] : steps)
        EXPECT_EQ(perform([&] {
                      return giveGifts(realm, realm.uid(), {members.begin() + from, members.begin() + from + count});
                  }),
                  answer)
            << count << " from " << from;
}

TEST_F(LeagueTest, PlayoffsComeEachSeasonAndLeaveThePinnacleSeasonAlone) {
    client.command("clock " + std::to_string(span::week - span::day / 2));
    EXPECT_EQ(league.playoffsState(), gPinnacleSeasonState::WAIT_OPEN);
    EXPECT_EQ(league.pinnacleSeasonState(), gPinnacleSeasonState::NOT_OPEN);
    EXPECT_EQ(league.curSeasonType(), gSeasonType::REGULAR_SEASON);
    client.command("clock " + std::to_string(7 * span::week));
    EXPECT_EQ(league.playoffsState(), 0);
    EXPECT_EQ(finishedPlayoffs(realm), 3);
}

TEST_F(LeagueTest, APlayoffMatchLeavesTheLegionItsPlaceInTheRound) {
    lead();
    client.command("cheat legionSignUp 6");
    for (int phase = 0; phase < 3; ++phase) client.command("cheat playoffs");
    const int64_t begins = league.getBattleTime(allianceIdOf(realm, realm.uid()));
    ASSERT_GT(begins, realm.now());
    client.command("clock " + std::to_string(begins - realm.now() + 60));
    EXPECT_EQ(legion().season, gSeasonType::PINNACLE_SEASON);
    client.command("clock " + std::to_string(PYRAMIDWAR_ALLIANCE_BATTLE_TIME));
    EXPECT_EQ(legion().season, gSeasonType::REGULAR_SEASON);
    EXPECT_EQ(legion().number, 6);
    ASSERT_NE(pinnacleGroupOf(legion()), 0) << "of the last pinnacle season";
    EXPECT_EQ(legion().fought.back().group, 0);
    EXPECT_EQ(legion().regularState, gRegularSeasonAllianceState::APPLY_ED);
    client.command("clock " + std::to_string(matchHour(realm, 6).begins - realm.now() + 60));
    EXPECT_EQ(legion().regularState, gRegularSeasonAllianceState::RUNNING);
}

TEST_F(LeagueTest, PlayoffMatchesAreOnTheDaysThatWereNamed) {
    const auto isNamed = [&](int64_t begins) {
        return std::ranges::any_of(
            leagueTimes(), [&](const LeagueTime& time) { return (begins - matchHour(realm, time.number).begins) % span::week == 0; });
    };
    client.command("cheat playoffs");
    for (int round = 1; round <= 2; ++round) {
        while (playoffPairs(realm, round).empty() || !league.getBattleTime(playoffPairs(realm, round).front()[0]))
            client.command("clock 21600");
        for (const auto& [one, other] : playoffPairs(realm, round)) EXPECT_TRUE(isNamed(league.getBattleTime(one)));
    }
}

TEST_F(LeagueTest, BothSidesOfAPlayoffMatchHaveATimeThatTheyNamedAndNoWeeklyBattleThen) {
    for (int phase = 0; phase < 3; ++phase) client.command("cheat playoffs");
    const Playoffs now = realm.read<Playoffs>(league.playoffsState() ? playoffsNo(realm) : 0);
    EXPECT_EQ(now.entrants.size(), 32);
    for (const auto& [one, other] : playoffPairs(realm, 1)) {
        int most = 0, chosen = 0;
        for (const LeagueTime& time : leagueTimes()) {
            const auto fightsThen = [&](int64_t aid) { return realm.read<LegionRecord>(legionIdAt(aid, 1)).number == time.number; };
            if (fightsThen(one) || fightsThen(other)) continue;
            const auto named = std::ranges::count(now.wishes.at(one), time.number) + std::ranges::count(now.wishes.at(other), time.number);
            most = std::max(most, int(named));
            if ((league.getBattleTime(one) - matchHour(realm, time.number).begins) % span::week == 0) chosen = int(named);
        }
        EXPECT_EQ(chosen, most);

        const std::string group = league.findPostSeasonKnockoutGroup(one);
        EXPECT_EQ(league.findPostSeasonKnockoutGroup(other), group);
        const auto matches = league.getPostSeasonKnockoutMatchInfo(group);
        const auto found = std::ranges::find(matches, one, [](const auto& match) { return match[0].aid; });
        ASSERT_NE(found, matches.end());
        EXPECT_EQ(found->back().aid, other);
        EXPECT_EQ(found->back().kid, findAlliance(realm, other)->kid);
    }
    std::set<std::string> groups;
    for (const int64_t aid : now.entrants) groups.insert(league.findPostSeasonKnockoutGroup(aid));
    EXPECT_EQ(groups, (std::set<std::string>{"A", "B", "C", "D"}));
}

TEST_F(LeagueTest, PlayoffsEndBeforeAPinnacleSeasonIsAnnounced) {
    client.command("cheat playoffs");
    client.command("cheat league " + std::to_string(gPinnacleSeasonState::APPLY_ING_A));
    EXPECT_EQ(league.pinnacleSeasonState(), gPinnacleSeasonState::APPLY_ING_A);
    EXPECT_EQ(league.playoffsState(), 0);
}

TEST_F(LeagueTest, WinnersOfThePlayoffsAreKnownAsSoonAsTheirMatchIsOver) {
    for (int phase = 0; phase < 3; ++phase) client.command("cheat playoffs");
    const auto winners = [&] { return realm.read<Playoffs>(3).promoted; };
    while (winners().empty()) client.command("clock 3600");
    EXPECT_EQ(league.pinnacleRound(), 1);
    EXPECT_LT(winners().front().size(), 16) << "others fight later";
    for (const auto& [one, other] : playoffPairs(realm, 1)) {
        EXPECT_EQ(league.getPostSeasonAidIsKnockout(one), league.getIsPromote(1, other));
        EXPECT_EQ(league.getPostSeasonAidIsKnockout(other), league.getIsPromote(1, one));
    }
    for (int phase = 0; phase < 3; ++phase) client.command("cheat playoffs");
    EXPECT_EQ(league.pinnacleRound(), 3);
    for (const int64_t aid : realm.read<Playoffs>(3).entrants)
        EXPECT_EQ(league.getPostSeasonAidIsKnockout(aid), !league.getIsPromote(1, aid) || !league.getIsPromote(2, aid)) << aid;
}

TEST_F(LeagueTest, AChampionThatWasDissolvedKeepsItsPlaceOnTheHonourBoard) {
    const auto best = league.top4Alliance();
    EXPECT_EQ(best.at(1).aid, realm.read<Playoffs>(finishedPlayoffs(realm)).places.front());
    perform([&] {
        dismissAlliance(realm, best.at(1).aid);
        return gErrDef::Err_None;
    });
    EXPECT_EQ(league.top4Alliance().at(1).name, best.at(1).name);
    EXPECT_EQ(league.top4Alliance().at(2).aid, best.at(2).aid);
}

TEST_F(LeagueTest, APlayerFightsForPlacesAndIsPaidWhenHeIsHome) {
    lead("IRN");
    client.command("cheat legionSignUp 2");
    EXPECT_EQ(perform([&] { return enterLeagueBattle(realm, realm.uid()); }), leagueErrors::noBattle);
    client.command("cheat leagueBattle run");
    ASSERT_EQ(perform([&] { return enterLeagueBattle(realm, realm.uid()); }), gErrDef::Err_None);
    const int64_t mapId = cityPlaceOf(realm, realm.uid()).mapId;
    EXPECT_EQ(kingdomClassOf(mapId), gKingdomClassType::pyramid);
    client.command("cheat activity 8001001 open");
    EXPECT_TRUE(mapCtrl().getWatchTowerQueue().getRomanWatchTowerQueue().empty()) << "the souls stay away from the battlefield";
    client.command("cheat activity 8001001 close");
    holdGreatPyramid();
    client.command("clock 1800");
    const auto points = fieldPointsOf(realm, legionFightingOn(realm, mapId));
    const auto own = std::ranges::find(points, realm.uid(), &FieldPoints::uid);
    ASSERT_NE(own, points.end());
    EXPECT_NEAR(double(own->points), 600, 20);
    const int64_t before = ownCount(gIDDef::PYRAMID_REGULAR_SCORE);
    client.command("clock 1800");
    const auto result = league.getWarResult();
    ASSERT_TRUE(result);
    EXPECT_EQ(result->points, 1200) << "for each of its minutes";
    EXPECT_EQ(cityPlaceOf(realm, realm.uid()).mapId, homeKingdom);
    EXPECT_FALSE(result->rewards.empty());
    EXPECT_EQ(ownCount(gIDDef::PYRAMID_REGULAR_SCORE) - before, 300);
    EXPECT_FALSE(objectAt(realm, mapId, {75, 75}));
}

TEST_F(LeagueTest, APlayerIsPaidForWhomHeBeatsAndForWhomHeLoses) {
    lead("IRN");
    client.command("cheat legionSignUp 2");
    client.command("cheat leagueBattle run");
    ASSERT_EQ(perform([&] { return enterLeagueBattle(realm, realm.uid()); }), gErrDef::Err_None);
    battle::Outcome own;
    perform([&] {
        own = fight(realm, {"city"},
                    {.attackers = {{.owner = realm.uid(), .troops = {{401, 30'000}}}},
                     .defenders = {{.owner = 1, .troops = {{401, 20'000}}}}})
                  .attackers.front();
        return gErrDef::Err_None;
    });
    const int64_t lost = battle::countOf(own.dead), before = ownCount(gIDDef::PYRAMID_REGULAR_SCORE);
    ASSERT_GT(own.killed, 10'000);
    ASSERT_GT(lost, 2000);
    client.command("clock 3600");
    ASSERT_TRUE(league.getWarResult());
    EXPECT_EQ(league.getWarResult()->points, own.killed / 100);
    EXPECT_EQ(ownCount(gIDDef::PYRAMID_REGULAR_SCORE) - before, own.killed / 1000 * 10 + lost / 1000 * 5);
}

TEST_F(LeagueTest, WhoLeavesABattleAndHisAllianceKeepsHisPointsForHisLegionAndHimself) {
    lead("IRN");
    client.command("cheat legionSignUp 2");
    client.command("cheat leagueBattle run");
    ASSERT_EQ(perform([&] { return enterLeagueBattle(realm, realm.uid()); }), gErrDef::Err_None);
    holdGreatPyramid();
    client.command("clock 1800");
    const int64_t legion = own(), score = legionScoreOf(realm, legion);
    ASSERT_EQ(perform([&] { return leaveLeagueBattle(realm, realm.uid()); }), gErrDef::Err_None);
    client.command("cheat rank 4");
    ASSERT_EQ(perform([&] { return quitAlliance(realm, realm.uid()); }), gErrDef::Err_None);
    EXPECT_EQ(legionScoreOf(realm, legion), score);
    client.command("clock 1800");
    const auto result = league.getWarResult();
    ASSERT_TRUE(result);
    EXPECT_NEAR(double(result->points), 600, 20);
    EXPECT_FALSE(result->rewards.empty());
}

TEST_F(LeagueTest, WhoJoinsOrLeavesALegionInABattleChangesNothingThere) {
    lead("IRN");
    client.command("cheat legionSignUp 2");
    std::vector<Uid> fighters(legion().members.begin(), legion().members.end());
    std::ranges::sort(fighters, std::greater(), [&](Uid lord) { return std::pair(isSimulated(lord), castleLevelOf(realm, lord)); });
    ASSERT_EQ(perform([&] { return removeFromLegion(realm, own(), fighters[0]); }), gErrDef::Err_None);
    client.command("cheat leagueBattle run");
    client.command("clock 1800");
    const int64_t score = legionScoreOf(realm, own());
    ASSERT_EQ(perform([&] { return admitToLegion(realm, own(), fighters[0]); }), gErrDef::Err_None);
    EXPECT_EQ(legionScoreOf(realm, own()), score) << "he has done nothing yet";
    for (const Uid leaver : {fighters[1], fighters[2], fighters[3]}) perform([&] { return removeMember(realm, leaver), 0; });
    EXPECT_EQ(legionScoreOf(realm, own()), score) << "what they have done stays";
}

TEST_F(LeagueTest, WhoWatchesAMatchOfTheBracketSeesPlacesAndFighters) {
    client.command("cheat league " + std::to_string(gPinnacleSeasonState::WAIT_MATCH_COMPETITION));
    const auto isFought = [&](int64_t id) { return realm.read<LegionRecord>(id).pinnacleState == RUNNING; };
    const auto finalists = realm.read<PinnacleSeason>(league.peakSeasonNo()).finalists;
    for (int hour = 0; hour < 24 * 7 && std::ranges::none_of(finalists, isFought); ++hour) client.command("clock 3600");
    const auto legion = std::ranges::find_if(finalists, isFought);
    ASSERT_NE(legion, finalists.end());
    VeskDGetCtrl<pyramidWarCtrl>().getWatchList();
    client.frames(2);
    const int64_t map = realm.read<LegionRecord>(*legion).mapId;
    EXPECT_FALSE(savedObjectsIn(realm, map, MapTerrain(map).tiles()).empty());
    client.command("clock 7200");
    EXPECT_TRUE(savedObjectsIn(realm, map, MapTerrain(map).tiles()).empty()) << "it is over";
}

TEST_F(LeagueTest, AnAllianceSignsUpWithoutALegionOrWithAnEmptyOne) {
    lead();
    for (const bool isFounded : {false, true}) {
        client.command("cheat legions 0");
        if (isFounded) perform([&] { return foundLegion(realm, realm.uid(), "Dune Riders"); });
        EXPECT_EQ(perform([&] { return signUpAlliance(realm, realm.uid(), 2); }), gErrDef::Err_None);
        EXPECT_FALSE(realm.read<LegionRecord>(legionIdAt(allianceIdOf(realm, realm.uid()), 1)).members.empty());
        EXPECT_EQ(perform([&] { return signUpAlliance(realm, realm.uid(), 2); }), leagueErrors::hasSignedUp);
    }
}

TEST_F(LeagueTest, ALegionsNameIsAsLongAsALordsAtMost) {
    EXPECT_EQ(checkLegionName(realm, "Riders of Dunes"), gErrDef::Err_None);
    EXPECT_EQ(checkLegionName(realm, "Riders of a Dune"), gErrDef::Err_ALLIANCE_CREATE_INPUT_LENS);
}

TEST_F(LeagueTest, ALegionIsAsStrongAsItsMembersAreNow) {
    lead();
    const auto ranked = [this] {
        int64_t power = 0;
        perform([&] {
            power = legionPowerRanking(realm, realm.uid()).ranking;
            return gErrDef::Err_None;
        });
        return power;
    };
    const int64_t before = describeLegion(realm, own()).battleFighting;
    EXPECT_EQ(ranked(), before);
    const int64_t ownBefore = powerOf(realm, realm.uid());
    client.command("cheat army");
    const int64_t more = powerOf(realm, realm.uid()) - ownBefore;
    ASSERT_GT(more, 0);
    EXPECT_EQ(describeLegion(realm, own()).battleFighting, before + more);
    EXPECT_EQ(ranked(), before + more) << "the ranking agrees at once, not half an hour later";
}

TEST_F(LeagueTest, TheEarlierScreensKnowTheOpponentAsSoonAsTheOthersDo) {
    lead();
    client.command("cheat legionSignUp 0");
    ASSERT_EQ(perform([&] { return signUpAlliance(realm, realm.uid(), 2); }), gErrDef::Err_None);
    EXPECT_EQ(pyramidClientModule::getShowState().state, 4);
    client.command("clock 172800");
    ASSERT_NE(league.getLegionInfoList().front().regularSeasonAllianceState, gRegularSeasonAllianceState::NOT_MATCH);
    EXPECT_EQ(pyramidClientModule::getShowState().state, 7);
    EXPECT_EQ(realm.now() + *pyramidClientModule::getShowState().seconds, matchHour(realm, 2).begins);
}

TEST_F(LeagueTest, TheEarlierScreensCountDownToASignUpThatComes) {
    lead();
    client.command("cheat legionSignUp 0");
    const auto shown = [] { return pyramidClientModule::getShowState(); };
    EXPECT_EQ(shown().state, 3);
    client.command("cheat league");
    EXPECT_EQ(shown().state, 5);
    EXPECT_TRUE(shown().seconds);
    while (leagueRound(realm) < REGULAR_SEASON_MIN_ROUND || league.regularSeasonState() == gRegularSeasonState::APPLY_ING)
        client.command("cheat league");
    EXPECT_EQ(shown().state, 5);
    EXPECT_FALSE(shown().seconds) << "this was the last round";
    client.command("cheat league 4");
    EXPECT_EQ(shown().state, 10);
    client.command("cheat league 2");
    EXPECT_EQ(shown().state, 3);
    EXPECT_GT(league.regularEndTime(), realm.now()) << "of the rounds beside the pinnacle season";
}

TEST_F(LeagueTest, LegionsOfAllKingdomsAreRankedByTheirPower) {
    lead();
    perform([&] {
        const auto page = [&](int first, int count) { return legionWorldRanking(realm, realm.uid(), first, count); };
        const auto all = page(1, 1000), third = page(3, 2);
        EXPECT_TRUE(std::ranges::is_sorted(all.data, std::greater{}, &LegionRank::ranking));
        EXPECT_FALSE(all.hasMore);
        EXPECT_EQ(third.data.size(), 2);
        EXPECT_EQ(third.data.front().rank, 3);
        EXPECT_EQ(third.data.front().legionName, all.data.at(2).legionName);
        EXPECT_TRUE(third.hasMore);
        EXPECT_FALSE(page(int(all.data.size()) - 1, 2).hasMore);
        EXPECT_EQ(all.data.at(size_t(all.league) - 1).legionName, legion().title);
        EXPECT_EQ(legionWorldPlaceOf(realm, realm.uid(), own()), all.league);
        return gErrDef::Err_None;
    });
}

TEST_F(LeagueTest, AnOpponentIsShownWithItsRank) {
    lead();
    client.command("cheat legionSignUp 2");
    client.command("cheat league");
    std::optional<LeagueAlliance> opponent;
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK>(engine::ownerKey("test"),
                                                               [&](const auto& answer) { opponent = answer.alliance; });
    VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetMatchAllianceInfoReq();
    client.frames(2);
    ASSERT_TRUE(opponent);
    const auto order = leagueAlliances(realm);
    EXPECT_EQ(order.at(size_t(opponent->rank) - 1), opponent->aid);
    EXPECT_EQ(std::set(order.begin(), order.end()).size(), order.size());
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST(LeagueRankings, BeginAndEndWhereTheyWereAsked) {
    TestClient client;
    std::vector<int> ranks;
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_RANKINFOBACK>(engine::ownerKey("test"), [&](const auto& answer) {
        ranks.clear();
        for (const LeagueAlliance& alliance : answer.info.rankData) {
            ranks.push_back(alliance.rank);
            EXPECT_EQ(leagueAlliances(Realm::running()).at(size_t(alliance.rank) - 1), alliance.aid);
        }
    });
    const std::tuple<int, int, std::vector<int>> cases[] = {{1, 3, {1, 2, 3}}, {4, 5, {4, 5}}, {6, 6, {6}}, {0, 1, {1}}, {3, 2, {}}};
    for (const auto& [first, last, shown] : cases) {
        VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetRankReq(gRegularSeasonRankReqType::RANGE, {.startrank = first, .endrank = last});
        client.frames(2);
        EXPECT_EQ(ranks, shown) << first;
    }
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}
