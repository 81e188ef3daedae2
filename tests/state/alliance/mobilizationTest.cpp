#include <gtest/gtest.h>

#include <set>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "state/alliance/mobilization/mobilization.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/alliance/mobilization/records.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/deeds.h"
#include "ui/guide/mildGuideManager.h"

using namespace gMobilizationTaskStatus;
using namespace gMobilizationAliStatus;
using namespace gMobilizationActivityStatus;

namespace {
struct Mobilization : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();

    Mobilization() { client.command("cheat city 16"); }
    void join(const char* alliance = "OAS 2") { client.command("cheat alliance " + std::string(alliance)); }
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    ErrCode accept(int index) {
        return perform([&] { return acceptMobilizationTask(realm, player, index); });
    }
    ErrCode complete(int64_t type) {
        return perform([&] { return completeMobilizationTask(realm, player, type); });
    }
    void doTask() {
        client.command("cheat mobilizationTask 121 5");
        ASSERT_EQ(complete(121), gErrDef::Err_None);
    }
    void does(Deed deed, int64_t about, int64_t count) {
        perform([&] { return countDeed(realm, player, deed, about, count), gErrDef::Err_None; });
    }
    void hasGold(int64_t gold) {
        perform([&] {
            spend(realm, player, {{gIDDef::GOLD, countOf(realm, player, gIDDef::GOLD)}});
            gain(realm, player, {{gIDDef::GOLD, gold}});
            return gErrDef::Err_None;
        });
    }
    MobilizationTask task() const { return mobilizationMissionOf(realm, player).curmission; }
    int64_t aid() const { return allianceIdOf(realm, player); }
    int64_t points() const { return mobilizationPointsOf(realm, aid()); }
};
}  // namespace

TEST(MobilizationTables, FiveRiseAndWhoComesAfterTheTenthFalls) {
    constexpr int level = 2;
    for (const auto& [place, next] : {std::pair{1, 3}, {5, 3}, {6, 2}, {10, 2}, {11, 1}})
        EXPECT_EQ(mobilization::levelAfter(level, place), next) << place;
}

TEST(MobilizationTables, StagesFollowTheirPoints) {
    using namespace mobilizationltCtrl;
    const auto stages = getStagesAwardByLv(2);
    ASSERT_EQ(stages.size(), 8);
    const int64_t first = stages[0].needscore, second = stages[1].needscore, last = stages[7].needscore;
    const struct {
        int64_t score;
        int reached, running;
        int64_t gained, span;
        bool isLast;
    } cases[] = {{0, 0, 1, 0, first, false},
                 {first - 1, 0, 1, first - 1, first, false},
                 {first, 1, 2, 0, second - first, false},
                 {last, 8, 8, last - stages[6].needscore, last - stages[6].needscore, true},
                 {last * 2, 8, 8, last - stages[6].needscore, last - stages[6].needscore, true}};
    for (const auto& test : cases) {
        EXPECT_EQ(getActivitStage(test.score, 2), test.reached);
        EXPECT_EQ(getCurrentStageMax(test.score, 2).stage, test.running);
        EXPECT_EQ(getCurrentStageMax(test.score, 2).isLast, test.isLast);
        EXPECT_EQ(getCurrentStagePercent(test.score, 2).gained, test.gained);
        EXPECT_EQ(getCurrentStagePercent(test.score, 2).span, test.span);
    }
}

TEST(MobilizationTables, EachPlaceOfTheGroupHasItsReward) {
    const auto places = mobilizationltCtrl::getAllianceRankAwardByLv(2);
    ASSERT_EQ(places.size(), 15);
    for (const auto& [rank, reward] : places) EXPECT_EQ(mobilizationltCtrl::rewardOfPlace(2, rank), reward) << rank;
}

TEST_F(Mobilization, AWayLeadsToWhereEachTaskIsDone) {
    for (const bool shared : {false, true})
        for (const int64_t type : mobilizationltCtrl::taskTypes(shared))
            EXPECT_TRUE(mildGuideManager::starMildByNewPlayerStringParam(mobilizationltCtrl::getGuideId(type))) << "task " << type;
}

TEST_F(Mobilization, WhoTakesPartDependsOnAllianceAndCastle) {
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_NOT_JOIN_WHEN_START);
    join();
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_NORMAL);  // he is newer than the mobilization
    client.command("cheat city 9");
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_NOT_CASTLE_NOTENOUGH);
    join("LEO 2");
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_NOT_ORIGIN_ALLIANCE);
    EXPECT_EQ(accept(1), allianceErrors::notMobilized);
    perform([&] { return removeMember(realm, player), gErrDef::Err_None; });
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_NOT_ORIGIN_ALLIANCE_AND_NO_ALI);
    client.command("cheat CREATE_MOBILIZATION_ACTIVITY");
    join();
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_NOT_JOIN_WHEN_START);
}

TEST_F(Mobilization, TheOpenBoardFollowsTheGrowingCastle) {
    client.command("cheat city 9");
    join();
    client.open("allianceTaskView");
    EXPECT_EQ(client.command("expect see key:common_text_3587"), "");
    client.command("cheat city 10");
    does(gDeed::BUILD, BUILDID::CASTLE, 1);
    client.frames(3);
    EXPECT_EQ(client.command("expect see ScrollView_events/row:1/btn"), "");
}

TEST_F(Mobilization, HisFirstAllianceIsNamedEvenWhenItIsGone) {
    join();
    perform([&] { return dismissAlliance(realm, aid()), gErrDef::Err_None; });
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_NOT_ORIGIN_ALLIANCE_AND_NO_ALI);
    EXPECT_EQ(mobilizationMissionOf(realm, player).abbr, "OAS");
}

TEST_F(Mobilization, ATaskFromTheBoardCountsWhatHeDoesUntilItsTimeIsUp) {
    constexpr int64_t building = 206;
    join();
    client.command("cheat mobilizationTask 206");
    ASSERT_EQ(accept(1), gErrDef::Err_None);
    EXPECT_EQ(accept(2), allianceErrors::holdsTask);
    EXPECT_EQ(complete(building), allianceErrors::taskNotDone);
    does(gDeed::TRAIN, 401, 100);
    EXPECT_EQ(task().curnum, 0);
    does(gDeed::BUILD, 201, 2);
    EXPECT_EQ(task().curnum, 2);
    does(gDeed::BUILD, 101, 20);
    EXPECT_EQ(task().taskstatus, TASK_STATUS_COMPLETE);
    const int64_t before = points();
    ASSERT_EQ(complete(building), gErrDef::Err_None);
    EXPECT_EQ(points(), before + mobilizationltCtrl::getTaskInfo(building).point);
    EXPECT_EQ(complete(building), gErrDef::ERR_AWARD_HAVE_GET);

    client.command("cheat mobilizationTask 206");
    ASSERT_EQ(accept(1), gErrDef::Err_None);
    client.command("clock 43201");
    EXPECT_EQ(task().taskstatus, TASK_STATUS_TIME_OUT);
    does(gDeed::BUILD, 101, 20);
    EXPECT_EQ(complete(building), allianceErrors::taskNotDone);
    EXPECT_EQ(accept(2), gErrDef::Err_None);  // in its place
    EXPECT_EQ(mobilizationMissionOf(realm, player).tasksLeft(), 7);
}

TEST_F(Mobilization, ATaskThatIsTakenLateLastsToTheEndAndNoLonger) {
    join();
    constexpr int64_t lastHour = 3600;
    client.command("clock " + std::to_string(mobilizationPhase(realm).calculatetime - realm.now() - lastHour));
    client.command("cheat mobilizationTask 206");
    ASSERT_EQ(accept(1), gErrDef::Err_None);
    EXPECT_NEAR(double(task().lasttime), lastHour, 5);
    EXPECT_NEAR(double(task().endtime - realm.now()), double(task().lasttime), 5);  // its bar begins empty
}

TEST_F(Mobilization, TasksRunOutAndOneMoreIsSold) {
    join();
    for (int i = 0; i < 10; ++i) {
        ASSERT_EQ(accept(1), gErrDef::Err_None);
        const int64_t type = task().tasktypeid;
        EXPECT_EQ(perform([&] { return giveUpMobilizationTask(realm, player, type); }), gErrDef::Err_None);
    }
    EXPECT_EQ(accept(1), allianceErrors::noTaskLeft);
    const auto buy = [&] { return perform([&] { return buyMobilizationTask(realm, player); }); };
    hasGold(499);
    EXPECT_EQ(buy(), gErrDef::Err_GOLD_NOT_REACH);
    hasGold(1000);
    EXPECT_EQ(buy(), gErrDef::Err_None);
    EXPECT_EQ(buy(), allianceErrors::noTaskLeft);
    EXPECT_EQ(countOf(realm, player, gIDDef::GOLD), 500);
    EXPECT_EQ(accept(1), gErrDef::Err_None);
}

TEST_F(Mobilization, GoesOnWhereADamagedSaveHasLostIt) {
    const auto lose = [&] {
        perform([&] { return realm.kingdom<mobilization::Season>() = {}, 0; });
        for (const char* command : {"logout", "login"}) client.command(command);
    };
    const auto told = [&] {
        std::vector<std::pair<int64_t, int64_t>> group;
        for (const auto& rival : mobilizationGroup(realm, aid()).rankdata) group.emplace_back(rival.aid, rival.score);
        return std::pair(mobilizationScoreOf(realm, player), std::move(group));
    };
    join();
    doTask();
    for (const char* phase : {"open", "counting"}) {
        const auto before = told();
        ASSERT_EQ(before.second.size(), 15);
        lose();
        EXPECT_EQ(told(), before) << phase;
        const auto ends = mobilizationPhase(realm);
        client.command("clock " + std::to_string((ends.calculatetime ? ends.calculatetime : ends.closetime) - realm.now() + 1));
    }
    lose();
    client.command("cheat CREATE_MOBILIZATION_ACTIVITY");
    EXPECT_EQ(mobilizationScoreOf(realm, player), 0) << "the next one begins anew";
    EXPECT_EQ(accept(1), gErrDef::Err_None);
}

TEST_F(Mobilization, OnlyTheTaskThatHeSawIsAcceptedOrDeleted) {
    join("OAS 4");
    client.command("cheat mobilizationTask 206");
    EXPECT_EQ(perform([&] { return acceptMobilizationTask(realm, player, 1, 221); }), allianceErrors::taskIsGone);
    EXPECT_EQ(perform([&] { return deleteMobilizationTask(realm, player, 1, 221); }), allianceErrors::taskIsGone);
    EXPECT_EQ(perform([&] { return acceptMobilizationTask(realm, player, 1, 206); }), gErrDef::Err_None);
}

TEST_F(Mobilization, OfficersDeleteTasksWhichAreReplacedAfterHalfAnHour) {
    join("OAS 3");
    const auto remove = [&] { return perform([&] { return deleteMobilizationTask(realm, player, 3); }); };
    EXPECT_EQ(remove(), gErrDef::ERR_NO_PERMISSION);
    join("OAS 4");
    constexpr int64_t unlikeOthers = 106;  // no board gets such a one by itself
    const auto third = [&] { return allianceMobilizationOf(realm, aid()).MissionData[2]; };
    const auto mark = [&] { perform([&] { return mobilization::changeBoard(realm, aid()).places[2].type = unlikeOthers, 0; }); };
    mark();
    EXPECT_EQ(remove(), gErrDef::Err_None);
    EXPECT_EQ(mobilizationLogOf(realm, aid()).front().tasktypeid, unlikeOthers);
    EXPECT_EQ(remove(), allianceErrors::taskIsGone);
    EXPECT_EQ(accept(3), allianceErrors::taskIsGone);
    EXPECT_EQ(third().deltime, realm.now());
    client.command("clock 1801");
    EXPECT_EQ(third().deltime, 0);
    EXPECT_NE(third().tasktypeid, unlikeOthers);
    mark();
    EXPECT_EQ(accept(3), gErrDef::Err_None);
    EXPECT_EQ(task().tasktypeid, unlikeOthers);
    EXPECT_NE(third().tasktypeid, unlikeOthers) << "another one follows";

    const PermissionChanges taken{{gAPermission::ALLIANCE_MOLIBITION_QUEST, {{gAllianceRank::R4, false}}}};
    perform([&] { return modifyPermissions(realm, findAlliance(realm, aid())->leader(), taken); });
    EXPECT_EQ(remove(), gErrDef::ERR_NO_PERMISSION) << "by the leader's will";
}

TEST_F(Mobilization, HisOwnListIsClaimedAndDrawnAnewForGold) {
    join();
    client.command("cheat mobilizationTask 106");
    does(gDeed::BUILD, 101, 2);
    EXPECT_EQ(personalTasksOf(realm, player).front().taskstatus, TASK_STATUS_COMPLETE);
    const size_t before = personalTasksOf(realm, player).size();
    EXPECT_EQ(complete(106), gErrDef::Err_None);
    EXPECT_EQ(personalTasksOf(realm, player).size(), before - 1);
    EXPECT_EQ(mobilizationScoreOf(realm, player), mobilizationltCtrl::getTaskInfo(106).point);
    const auto reset = [&] { return perform([&] { return resetPersonalTasks(realm, player); }); };
    hasGold(209);
    const std::vector<MobilizationTask> old = personalTasksOf(realm, player);
    EXPECT_EQ(reset(), gErrDef::Err_None);  // 30, then 60, then 120
    for (const MobilizationTask& task : personalTasksOf(realm, player))
        EXPECT_FALSE(findIn(old, task.tasktypeid, &MobilizationTask::tasktypeid));
    EXPECT_EQ(reset(), gErrDef::Err_None);
    EXPECT_EQ(reset(), gErrDef::Err_GOLD_NOT_REACH);
}

TEST_F(Mobilization, NothingIsAskedOfHimThatHeHasFinished) {
    join();
    for (const char* cheat : {"cheat city 130 60", "cheat college"}) client.command(cheat);
    hasGold(1'000'000);
    for (int reset = 0; reset < 10; ++reset) {
        ASSERT_EQ(perform([&] { return resetPersonalTasks(realm, player); }), gErrDef::Err_None);
        for (const MobilizationTask& task : personalTasksOf(realm, player)) {
            const std::string& deed = mobilizationltCtrl::getTaskInfo(task.tasktypeid).deed;
            EXPECT_TRUE(deed != gDeed::RESEARCH.name && deed != gDeed::BUILD.name);
        }
    }
    client.command("cheat mobilizationTask 206");  // upgrades, on the board for all
    EXPECT_EQ(accept(1), allianceErrors::nothingLeft);
}

TEST_F(Mobilization, StageRewardsAreChosenWhilePointsAreCountedAndElsePaidAtTheClose) {
    join();
    doTask();
    client.command("cheat mobilizationScore 4000");  // stage 1 of class 2
    const auto claim = [&](StageChoices choices) { return perform([&] { return claimStageRewards(realm, player, choices); }); };
    EXPECT_EQ(claim({{1, 2}}), allianceErrors::notCounting);
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    EXPECT_EQ(mobilizationPhase(realm).status, ACTIVITY_CALCULATE);
    EXPECT_EQ(accept(1), allianceErrors::notMobilizing);
    EXPECT_EQ(claim({}), allianceErrors::stageNotChosen);
    EXPECT_EQ(claim({{1, 9}}), gErrDef::Err_ILLEGAL_PARAMS);
    const ItemStack second = mobilizationltCtrl::stageChoices(2)[0][1].reward;
    const int64_t before = countOf(realm, player, second.id);
    EXPECT_EQ(perform([&] { return chooseStageRewards(realm, player, {{1, 2}}); }), gErrDef::Err_None);
    const int place = allianceMobilizationOf(realm, aid()).grouprank;
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    EXPECT_EQ(countOf(realm, player, second.id), before + second.count);
    EXPECT_EQ(claim({{1, 2}}), allianceErrors::notCounting);
    EXPECT_GT(place, 10);  // of 15
    client.command("cheat CREATE_MOBILIZATION_ACTIVITY");
    EXPECT_EQ(matchLevelOf(realm, aid()), 1);
}

TEST_F(Mobilization, WhoLeavesAtTheLastMomentTakesNothingFromTheOthers) {
    join();
    doTask();
    client.command("cheat mobilizationScore 4000");
    client.command("cheat members 24");
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_ALLIANCE_UNORGANIZED) << "no further task";
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    const ItemStack first = mobilizationltCtrl::stageChoices(2)[0][0].reward;
    const int64_t before = countOf(realm, player, first.id);
    EXPECT_EQ(perform([&] { return claimStageRewards(realm, player, {{1, 1}}); }), gErrDef::Err_None);
    EXPECT_EQ(countOf(realm, player, first.id), before + first.count);
    client.command("cheat CREATE_MOBILIZATION_ACTIVITY");
    EXPECT_EQ(mobilizationStandingOf(realm, player), STATUS_ALLIANCE_UNORGANIZED) << "in the next one";
}

/// Castles rise at midnight, but not into a mobilization that has begun, and least of all into one that is over.
TEST_F(Mobilization, AMembersCastleThatGrowsBringsNoWorkOfThePast) {
    const auto points = [&] {
        std::vector<int64_t> points;
        for (const int64_t alliance : realm.kingdom<mobilization::Season>().alliances)
            points.push_back(mobilizationPointsOf(realm, alliance));
        return points;
    };
    client.command("clock " + std::to_string(mobilizationPhase(realm).calculatetime - realm.now() + 1));
    const auto counted = points();
    client.command("clock " + std::to_string(mobilizationPhase(realm).closetime - realm.now() - 1));
    EXPECT_EQ(points(), counted);
}

TEST_F(Mobilization, AChoiceIsKeptOnlyWhereItCanStillCount) {
    join();
    const auto claim = [&] { perform([&] { return claimStageRewards(realm, player, StageChoices{{1, 1}}); }); };
    const struct {
        std::string_view what;
        std::function<void()> before;
        StageChoices choices, kept;
    } cases[] = {
        {"by who has done nothing", [&] { client.command("cheat CHANGE_MOBILIZATION_STATE"); }, {{1, 2}}, {}},
        {"before points are counted", [&] { client.command("cheat CREATE_MOBILIZATION_ACTIVITY"), doTask(); }, {{1, 2}}, {}},
        {"in time",
         [&] {
             client.command("cheat mobilizationScore 4000");
             client.command("cheat CHANGE_MOBILIZATION_STATE");
         },
         {{1, 2}},
         {{1, 2}}},
        {"of what isn't offered", [] {}, {{0, 1}, {1, 9}, {9, 1}}, {{1, 2}}},
        {"of the last stage too", [] {}, {{1, 1}, {8, 2}}, {{1, 1}, {8, 2}}},
        {"after the claim", claim, {{1, 2}}, {{1, 1}}},
    };
    for (const auto& [what, before, choices, kept] : cases) {
        before();
        perform([&] { return chooseStageRewards(realm, player, choices); });
        EXPECT_EQ(mobilization::recordOf(realm, player).choices, kept) << what;
    }
}

TEST_F(Mobilization, WhatIsDoneWhenTheTasksEndCountsWithoutBeingHandedIn) {
    join();
    client.command("cheat mobilizationTask 206");
    ASSERT_EQ(accept(1), gErrDef::Err_None);
    const int64_t type = task().tasktypeid, before = mobilizationScoreOf(realm, player);
    does(gDeed::BUILD, 101, 20);
    ASSERT_EQ(task().taskstatus, TASK_STATUS_COMPLETE);
    int64_t earned = mobilizationltCtrl::getTaskInfo(type).point;
    for (const MobilizationTask& own : personalTasksOf(realm, player))
        if (own.taskstatus == TASK_STATUS_COMPLETE) earned += own.point;
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    EXPECT_EQ(mobilizationScoreOf(realm, player), before + earned);
    EXPECT_EQ(task().taskstatus, TASK_STATUS_TASK_NIL);
}

TEST_F(Mobilization, ASmallCastlesChoiceCountsIfItGrowsInTime) {
    client.command("cheat city 12");
    join();
    doTask();
    client.command("cheat mobilizationScore 4000");
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    ASSERT_EQ(perform([&] { return chooseStageRewards(realm, player, {{1, 2}}); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return claimStageRewards(realm, player, {{1, 2}}); }), gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED);
    client.command("cheat city 15");
    const ItemStack second = mobilizationltCtrl::stageChoices(2)[0][1].reward;
    const int64_t before = countOf(realm, player, second.id);
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    EXPECT_EQ(countOf(realm, player, second.id), before + second.count);
}

TEST_F(Mobilization, WhoHasDoneNoTaskHasNoShareInWhatTheAllianceWins) {
    join();
    client.command("cheat mobilizationScore 900000");
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    const int64_t gold = countOf(realm, player, gIDDef::GOLD);
    EXPECT_EQ(perform([&] { return claimStageRewards(realm, player, {{1, 1}}); }), allianceErrors::hasNotHelped);
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    EXPECT_EQ(countOf(realm, player, gIDDef::GOLD), gold);
}

TEST_F(Mobilization, TheBestOfTheGroupFliesItsFlag) {
    join();
    doTask();
    client.command("cheat mobilizationScore 900000");
    EXPECT_EQ(allianceMobilizationOf(realm, aid()).grouprank, 1);
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    const auto choices = StageChoices{{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}, {6, 1}, {7, 1}, {8, 1}};
    for (const int score : {0, 900000}) {
        client.command("cheat mobilizationScore " + std::to_string(score));
        EXPECT_EQ(hasStageRewardsToClaim(realm, player), score > 0);
    }
    EXPECT_EQ(perform([&] { return claimStageRewards(realm, player, choices); }), gErrDef::Err_None);
    EXPECT_FALSE(hasStageRewardsToClaim(realm, player));
    EXPECT_EQ(perform([&] { return claimStageRewards(realm, player, choices); }), gErrDef::ERR_AWARD_HAVE_GET);
    client.command("cheat CHANGE_MOBILIZATION_STATE");
    EXPECT_TRUE(describeAlliance(realm, aid())->isMobiBestAlliance());
}

TEST_F(Mobilization, MembersTakeTasksFromTheBoardBeforeHisEyes) {
    join();
    const size_t entries = mobilizationLogOf(realm, aid()).size();
    const int64_t before = points();
    client.command("habits mobilizationTask");
    client.command("clock 7200");
    EXPECT_GT(mobilizationLogOf(realm, aid()).size(), entries);
    EXPECT_GT(points(), before);
    client.command("clock 172800");
    for (const auto& member : mobilizedMembers(realm, player).rankdata) EXPECT_LE(member.receivenum, 10);
}

TEST_F(Mobilization, WhatMembersDoStaysWithTheAllianceForWhichTheyBeganIt) {
    join();
    const int64_t own = aid(), other = allianceNamed(realm, "LEO")->aid;
    const auto bestOf = [&](int64_t alliance) {
        return std::ranges::max(membersOf(realm, alliance), {}, [&](Uid lord) { return mobilizationScoreOf(realm, lord); });
    };
    const Uid best = bestOf(own), stranger = bestOf(other);
    const auto told = [&] {
        std::vector<std::pair<int64_t, std::string>> log;
        for (const auto& entry : mobilizationLogOf(realm, own)) log.emplace_back(entry.time, entry.name);
        return std::tuple(points(), mobilizationPointsOf(realm, other), std::move(log));
    };
    const auto before = told();
    const struct {
        std::string_view what;
        Uid lord;
        int64_t to;
    } moves[] = {{"he leaves", best, 0}, {"he comes back", best, own}, {"another one comes", stranger, own}, {"and leaves", stranger, 0}};
    for (const auto& [what, lord, to] : moves) {
        perform([&] { return to ? addMember(realm, to, lord) : removeMember(realm, lord), 0; });
        EXPECT_EQ(told(), before) << what;
        if (lord != stranger || !to) continue;
        const auto list = mobilizedMembers(realm, player).rankdata;
        EXPECT_EQ(std::ranges::find(list, lord, [](const auto& row) { return row.uInfo.uid; })->score, 0);
        EXPECT_EQ(perform([&] { return acceptMobilizationTask(realm, lord, 1); }), allianceErrors::notMobilized);
    }
}

TEST_F(Mobilization, ItsRivalsStayWhoeverComesOrGoesAnywhere) {
    join();
    const auto rivals = [&] {
        std::set<int64_t> aids;
        for (const auto& rival : mobilizationGroup(realm, aid()).rankdata) aids.insert(rival.aid);
        return aids;
    };
    const auto before = rivals();
    // An earlier save doesn't know them yet.
    perform([&] { return realm.kingdom<mobilization::Season>().alliances.clear(), 0; });
    for (const char* command : {"logout", "login"}) client.command(command);
    EXPECT_EQ(rivals(), before);

    for (const char* command : {"cheat alliance WLF", "cheat members 26", "cheat alliance OAS"}) client.command(command);
    EXPECT_EQ(rivals(), before) << "one more has enough members";
    const int64_t gone = *std::ranges::find_if(before, [&](int64_t rival) { return rival != aid(); });
    perform([&] { return dismissAlliance(realm, gone), 0; });
    auto left = before;
    left.erase(gone);
    EXPECT_EQ(rivals(), left) << "nobody takes the place of a dissolved one";
}

TEST_F(Mobilization, RankingsAndLogHaveContentFromTheStart) {
    join();
    const auto members = mobilizedMembers(realm, player);
    EXPECT_GT(members.rankdata.front().score, 1000);
    EXPECT_EQ(members.rankdata[size_t(members.currank) - 1].uInfo.uid, player);
    const auto group = mobilizationGroup(realm, aid());
    EXPECT_EQ(group.rankdata.size(), 15);
    for (int place = 1; const auto& member : members.rankdata) {
        EXPECT_EQ(member.rank, member.score ? place++ : 0);
        EXPECT_EQ(member.alliancerank, membershipOf(realm, member.uInfo.uid).rank);
    }
    for (int place = 1; const auto& rival : group.rankdata) EXPECT_EQ(rival.rank, place++);
    for (int place = 1; const auto& onBoard : allianceMobilizationOf(realm, aid()).MissionData) EXPECT_EQ(onBoard.index, place++);
    EXPECT_EQ(group.rankdata[size_t(group.currank) - 1].aid, aid());
    EXPECT_EQ(allianceMobilizationOf(realm, aid()).score, points());
    const auto log = mobilizationLogOf(realm, aid());
    EXPECT_GT(log.size(), 50);
    EXPECT_TRUE(std::ranges::is_sorted(log, std::greater(), &MobilizationLogEntry::time));
    EXPECT_LE(log.front().time, realm.now());
    EXPECT_TRUE(std::ranges::none_of(log, &std::string::empty, &MobilizationLogEntry::name));

    auto& read = VeskDGetCtrl<playerMobilizationCtrl>();
    for (const size_t page : {1, 2}) {
        EXPECT_EQ(read.getOperateLog().size(), page * 20);
        read.reqOperateLog(int(page * 20));
        read.reqGroupRankInfo(int(page) * 10 - 9);
        client.frames(2);
        EXPECT_EQ(read.getGroupRankInfo().rankdata.size(), page == 1 ? 10 : 15);
    }
    client.command("cheat rank 5");
    client.command("cheat members 24");
    EXPECT_TRUE(mobilizationGroup(realm, aid()).rankdata.empty()) << "it takes no part";
}
