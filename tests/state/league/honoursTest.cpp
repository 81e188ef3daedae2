#include "state/league/honours.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "app/testClient.h"
#include "base/constants/pyramidWarDef.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/leagueErrors.h"
#include "state/league/pinnacle.h"
#include "state/league/pyramidWarCtrl.h"

namespace {
/// The player is captain of the legion that won the second season.
struct HonoursTest : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();
    int64_t own = 0;

    void SetUp() override {
        client.command("cheat city 30");
        client.command("cheat alliance SQR 3");
        client.command("cheat legionRank 1");
        client.command("cheat legionChampion");
        own = legionOf(realm, player);
    }
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
};
}  // namespace

TEST_F(HonoursTest, ALegionAndAStarSpeakOnceASeason) {
    const auto sixteen = gloryOf(realm, gGloryRankTypeDef::ADVANCE_16_LEGION, 2);
    ASSERT_EQ(sixteen.size(), 16);
    EXPECT_EQ(sixteen.front().legionId, own);
    EXPECT_TRUE(gloryOf(realm, gGloryRankTypeDef::ADVANCE_16_LEGION, 3).empty()) << "it isn't over";

    EXPECT_EQ(perform([&] { return declareForLegion(realm, player, sixteen[1].legionId, 2, "Mine now"); }), gErrDef::ERR_NO_PERMISSION);
    EXPECT_NE(perform([&] { return declareForLegion(realm, player, own, 2, ""); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return declareForLegion(realm, player, own, 2, "We won"); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return declareForLegion(realm, player, own, 2, "Again"); }), leagueErrors::declared);
    EXPECT_EQ(perform([&] { return declareAsStar(realm, player, 1, "I wasn't there"); }), gErrDef::ERR_NO_PERMISSION);
    EXPECT_EQ(perform([&] { return declareAsStar(realm, player, 2, "Thanks"); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return declareAsStar(realm, player, 2, "Again"); }), leagueErrors::declared);
}

TEST_F(HonoursTest, ALeaderIsntForestalledByHisCaptain) {
    client.command("cheat legionRank 2");
    perform([&] {
        auto& legion = realm.of<LegionRecord>(own);
        legion.captain = *std::ranges::find_if(legion.members, [&](Uid member) { return member != player; });
        realm.of<PinnacleSeason>(2).entrants.assign(20, own);  // a captain may keep silent, but not so often
        letVictorsSpeak(realm, 2);
        return gErrDef::Err_None;
    });
    EXPECT_FALSE(realm.read<SeasonHonours>(2).legions.contains(own));
}

TEST_F(HonoursTest, AStarIsPraisedOnceADay) {
    const auto stars = starsOf(realm, 2);
    const auto other = std::ranges::find_if(stars, [&](const GloryPlayer& star) { return star.uid != player; });
    const auto praise = [&](Uid star) { return perform([&] { return praiseStar(realm, player, star, 2); }); };
    EXPECT_NE(praise(player), gErrDef::Err_None);
    EXPECT_EQ(praise(other->uid), gErrDef::Err_None);
    EXPECT_EQ(praise(other->uid), leagueErrors::praised);
    client.command("clock " + std::to_string(span::day));
    EXPECT_EQ(praise(other->uid), gErrDef::Err_None);
    const auto after = starsOf(realm, 2);
    EXPECT_EQ(std::ranges::find(after, other->uid, &GloryPlayer::uid)->praiseNum, other->praiseNum + 2);
}

TEST_F(HonoursTest, AlliesPraiseAPlayerWhoIsAStar) {
    const auto praise = [&] {
        const auto stars = starsOf(realm, 2);
        return std::ranges::find(stars, player, &GloryPlayer::uid)->praiseNum;
    };
    ASSERT_EQ(praise(), 0);
    client.command("habits praiseStar");
    client.command("clock 7200");
    EXPECT_GT(praise(), 0);
}

TEST_F(HonoursTest, TheHallKeepsALegionAsItWas) {
    const GloryLegion before = gloryOf(realm, gGloryRankTypeDef::ADVANCE_16_LEGION, 2).front();
    const size_t stars = starsOf(realm, 2).size();
    perform([&] {
        LegionRecord& legion = realm.of<LegionRecord>(own);
        legion.title = "Another name";
        legion.members.erase(player);
        sumUpLegion(realm, own);
        changeAlliance(realm, allianceOfLegion(own)).flag = before.flag + 1;
        return gErrDef::Err_None;
    });
    const GloryLegion after = gloryOf(realm, gGloryRankTypeDef::ADVANCE_16_LEGION, 2).front();
    EXPECT_EQ(after.legionName, before.legionName);
    EXPECT_EQ(after.flag, before.flag);
    EXPECT_EQ(after.power, before.power);
    EXPECT_EQ(starsOf(realm, 2).size(), stars);
    EXPECT_EQ(std::ranges::count(gloryMembersOf(realm, own, 2), player, &PlayerCard::uid), 1);
}

TEST_F(HonoursTest, TheHallRanksLegionsByWhatTheyDid) {
    using namespace gGloryRankTypeDef;
    const auto sixteen = gloryOf(realm, ADVANCE_16_LEGION, 2), strongest = gloryOf(realm, POWER_TOP_4_LEGION, 2),
               darkHorses = gloryOf(realm, DARK_HORSE_RANK, 2), newcomers = gloryOf(realm, NEWBIE_LEGION, 2);
    for (size_t i = 0; i < sixteen.size(); ++i) {
        const GloryLegion& legion = sixteen[i];
        EXPECT_EQ(legion.pinnacleRank, int(i) + 1);
        EXPECT_EQ(realm.read<PinnacleSeason>(2).entrants.at(size_t(legion.joinRank) - 1), legion.legionId);
        ASSERT_EQ(legion.top3Member.size(), 3);
        EXPECT_EQ(legion.top3Member.back().rank, 3);
    }
    EXPECT_EQ(strongest.size(), 4);
    EXPECT_TRUE(std::ranges::is_sorted(strongest, std::greater{}, &GloryLegion::power));

    const auto gained = [](const GloryLegion& legion) { return legion.joinRank - legion.pinnacleRank; };
    ASSERT_FALSE(darkHorses.empty());
    EXPECT_TRUE(std::ranges::is_sorted(darkHorses, std::greater{}, gained));
    EXPECT_EQ(std::ssize(darkHorses),
              std::min<ptrdiff_t>(10, std::ranges::count_if(sixteen, [&](auto& legion) { return gained(legion) > 0; })));

    const auto earlier = realm.read<PinnacleSeason>(1).entrants;
    EXPECT_EQ(newcomers.size(), 10);
    EXPECT_TRUE(std::ranges::is_sorted(newcomers, {}, [](const GloryLegion& legion) { return (legion.pinnacleRank + 99) % 100; }));
    for (const GloryLegion& legion : newcomers) EXPECT_FALSE(std::ranges::count(earlier, legion.legionId));
}

TEST_F(HonoursTest, EachSeasonHasNewcomers) {
    for (const int season : {1, 2}) EXPECT_FALSE(gloryOf(realm, gGloryRankTypeDef::NEWBIE_LEGION, season).empty()) << season;
}

TEST_F(HonoursTest, PlayoffsLeaveTheLastSeasonInTheHall) {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    EXPECT_EQ(league.peakSeasonNo(), 2);
    client.command("cheat playoffs");
    EXPECT_EQ(league.peakSeasonNo(), seasonsInHall(realm));
}
