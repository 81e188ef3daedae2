/*
 * Tests how timetable schedules turn the realm's clock into phases, and how controllers and
 * activityAnswers report them. A few schedules with ids of their own are built at file scope, and
 * the tests reach them by id alone. The usual path is to move the clock or send a cheat, let the
 * client run, then compare the standing with times worked out by hand. The war schedule also
 * writes each battle that begins into a shared list, which has to be emptied before a test counts
 * on it.
 */
#include "state/activities/timetable.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/romeActivityDef.h"
#include "state/activities/activityAnswers.h"
#include "state/activities/activityShowCtrl.h"
#include "state/activities/activityTimeRead.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "state/activities/romeActivityCtrl.h"
#include "state/realm/savedRealm.h"
#include "state/research/offerCtrls.h"

using namespace gActivityState;

namespace {
constexpr int64_t season = 9'900'001, weekend = 9'900'002, always = 9'900'003, unlisted = 9'900'004, fair = 9'900'005;
enum { ROUND = 1, MATCH, BATTLE, MARCH, SIEGE };

/// Each battle that began: its season, its round, and when.
std::vector<std::tuple<int, int, int64_t>> battles;

// The two inner hours fill only the start of the day: for the other 22 hours the standing ends at
// BATTLE with nothing inside it.
const timetable::Phase battleDay{.kind = BATTLE, .lasts = span::day, .inner = {{MARCH, span::hour}, {SIEGE, span::hour}}};
// A season takes 28 days: PREPARE on the first, then OPEN for three rounds of 7 days, up to day
// 22, then CLOSE. OPEN and ROUND give no length, so theirs is the sum of what they hold. Two
// earlier seasons make the one at the founding number 3.
const timetable::Schedule war(
    {.id = season,
     .every = 4 * span::week,
     .fromFounding = true,
     .earlierSeasons = 2,
     .phases = {{PREPARE, span::day}, {.kind = OPEN, .inner = {{.kind = ROUND, .times = 3, .inner = {{MATCH, 6 * span::day}, battleDay}}}}},
     .changed = [](Realm& realm, const timetable::Standing& now) {
         // Depth 2 is where BATTLE stands under OPEN and ROUND, and depth 1 gives the round.
         // Asking what began keeps the later change from MARCH to SIEGE from being entered as
         // another battle.
         if (now.began(BATTLE, 2)) battles.emplace_back(now.season, now.phase(1).round, realm.now());
     }});
// Without fromFounding the days count from the turn of the calendar week, so it opens when five of
// them have passed.
const timetable::Schedule market({.id = weekend, .every = span::week, .first = 5 * span::day, .phases = {{OPEN, 2 * span::day}}});
// No phases means open without end, and so no time info to show.
const timetable::Schedule store({.id = always});
// Its two OPEN phases differ by index alone, 0 and 2, with the pause at 1.
const timetable::Schedule twoDaysWithOneBetween(
    {.id = fair, .every = span::week, .fromFounding = true, .phases = {{OPEN, span::day}, {CLOSE, span::day}, {OPEN, span::day}}});

// Members are initialised in the order written, so the client exists before the running realm and
// the controller are looked up.
struct Timetable : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const activityShowCtrl& shown = VeskDGetCtrl<activityShowCtrl>();

    // The list outlives each test. This body runs after the members are set up, so battles entered
    // during that are dropped as well.
    Timetable() { battles.clear(); }
    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }
    // Takes a time since the founding, not a distance from now, so it lands on the same moment
    // wherever the clock stood before.
    void goTo(int64_t sinceFounding) { pass(realm.founded() + sinceFounding - realm.now()); }
    void cheat(const std::string& name, int64_t id, const std::string& rest = "") {
        client.command("cheat " + name + " " + std::to_string(id) + " " + rest);
    }
    // Lists the kinds from the outermost phase to the innermost.
    std::vector<int> kinds() const {
        std::vector<int> all;
        for (const auto& phase : timetable::standingOf(realm, season).phases) all.push_back(phase.kind);
        return all;
    }
};
}  // namespace

TEST_F(Timetable, GoesThroughPhasesWithinPhases) {
    // Most times here are the exact second of a change, at which the new phase must already stand.
    // One week is a day of PREPARE and six of MATCH, so the first BATTLE begins there.
    const std::pair<int64_t, std::vector<int>> cases[] = {{span::hour, {PREPARE}},
                                                          {span::day, {OPEN, ROUND, MATCH}},
                                                          {span::week, {OPEN, ROUND, BATTLE, MARCH}},
                                                          {span::week + span::hour, {OPEN, ROUND, BATTLE, SIEGE}},
                                                          {span::week + 2 * span::hour, {OPEN, ROUND, BATTLE}},
                                                          {3 * span::week + span::day, {CLOSE}},
                                                          {4 * span::week, {PREPARE}}};
    for (const auto& [time, expected] : cases) {
        goTo(time);
        EXPECT_EQ(kinds(), expected) << time;
    }
    EXPECT_EQ(timetable::standingOf(realm, season).season, 4);
    // Season 4 is still in PREPARE, so just the two earlier seasons and the third count as opened.
    EXPECT_EQ(shown.getOpenCount(season), 3);
}

TEST_F(Timetable, TellsTheClientTimesAndStages) {
    // OPEN runs from day 1 to day 22, so 13 of its 21 days remain. Day 9 lies in the second round,
    // which is stage 1 because stages count from zero.
    goTo(9 * span::day);
    EXPECT_EQ(shown.getTimeInfoByID(season)->remainTime, 13 * span::day);
    EXPECT_EQ(shown.getTimeInfoByID(season)->totaltime, 3 * span::week);
    EXPECT_EQ(shown.getActivityData(season).doStage, 1);
    EXPECT_EQ(shown.getActivityData(season).stagetimes, std::vector<int64_t>(3, span::week));
    EXPECT_TRUE(shown.isActivityOpen(always));
    EXPECT_FALSE(shown.getTimeInfoByID(always));
    EXPECT_EQ(shown.getStateByID(unlisted), CLOSE);
}

TEST_F(Timetable, AWeeklyRowKeepsToItsWeekdays) {
    pass(nextTurn(Period::Week, realm.now()) - realm.now());
    // The day is checked before the clock moves on. Two weeks show that days 5 and 6 open again in
    // the second.
    for (int day = 0; day < 14; ++day, pass(span::day)) EXPECT_EQ(shown.isActivityOpen(weekend), day % 7 >= 5) << day;
}

TEST_F(Timetable, AClockThatJumpsByYearsOrIsSetBackLosesAndDoublesNothing) {
    constexpr int seasons = 39;
    int heard = 0;
    const engine::Ref<engine::Node> ear = engine::create<engine::Node>();
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(ear.get(), [&](auto& message) { heard += message.eventID == season; });
    // Crosses 39 seasons, 156 weeks, in one step. Going back 60 days and forward again afterwards
    // must not begin any battle twice.
    goTo(seasons * 4 * span::week);
    pass(-60 * span::day);
    goTo(seasons * 4 * span::week + 1);
    // Stops the test if the count is wrong, since the loop below indexes the list up to this size.
    ASSERT_EQ(std::ssize(battles), 3 * seasons);
    // For i = 4 this expects season 4, round 2, six weeks after the founding: four weeks for the
    // season before, and two to that round's battle. The recorded time is the battle's own start,
    // not the end of the jump.
    for (int i = 0; i < 3 * seasons; ++i)
        EXPECT_EQ(battles[i], std::tuple(3 + i / 3, 1 + i % 3, realm.founded() + (i / 3 * 4 + i % 3 + 1) * span::week));
    // However many phases the jump crosses, the season's refresh is heard once.
    EXPECT_EQ(heard, 1);
}

using SavedTimetable = SavedRealm;
TEST_F(SavedTimetable, GoesOnAfterARestartWhereItStood) {
    // This fixture is not Timetable, so the shared list has to be emptied by hand.
    battles.clear();
    // One second into the first battle, where depth 3 is MARCH and its end is the start of SIEGE.
    realm.moveClock(span::week + 1);
    realm.step();
    perform([&] { timetable::bringTo(realm, unlisted, OPEN, span::day); });
    const int64_t siegeFrom = timetable::standingOf(realm, season).phase(3).ends;

    reopen();
    realm.step();
    EXPECT_EQ(battles.size(), 1u) << "the running battle doesn't begin again";
    EXPECT_EQ(timetable::standingOf(realm, season).phase(3).ends, siegeFrom);
    EXPECT_TRUE(timetable::standingOf(realm, unlisted).isOpen());

    realm.logout();
    realm.moveClock(4 * span::week);
    realm.step();
    reopen();
    realm.step();
    // The clock now stands just past week 5. To the battle of week 1 come those of weeks 2 and 3,
    // and the first of season 4 in week 5.
    EXPECT_EQ(battles.size(), 4u);
    EXPECT_EQ(battles.back(), std::tuple(4, 1, realm.founded() + 5 * span::week));
    EXPECT_FALSE(timetable::standingOf(realm, unlisted).isOpen());
}

TEST_F(Timetable, CheatsStepARowThroughItsOwnPhases) {
    cheat("activity", season, "open");
    cheat("phase", season);
    EXPECT_EQ(kinds(), (std::vector<int>{OPEN, ROUND, BATTLE, MARCH}));
    // Shortens the innermost phase, here MARCH, so 30 seconds later SIEGE follows.
    cheat("phaseLeft", season, "30");
    pass(30);
    EXPECT_EQ(kinds().back(), SIEGE);
    cheat("activity", season, "close");
    // One battle began through the phase cheat; closing goes through the two rounds left, so their
    // battles begin too.
    EXPECT_EQ(battles.size(), 3u);
}

TEST_F(Timetable, APhaseThatOutlastsThePauseAfterItIsFollowedByTheNext) {
    for (const auto& [week, late] : {std::pair<int64_t, int64_t>{1, 0}, {2, span::hour}}) {
        SCOPED_TRACE(late);
        // The first OPEN is stretched over the whole pause: in week 1 to exactly the start of the
        // second OPEN, in week 2 to an hour past it. Either way index 2 must follow, not the pause
        // at index 1.
        const int64_t fairBegins = week * span::week, nextBegins = fairBegins + 2 * span::day + late;
        goTo(fairBegins);
        cheat("phaseLeft", fair, std::to_string(nextBegins - fairBegins));
        goTo(nextBegins + 1);
        EXPECT_EQ(timetable::standingOf(realm, fair).phase().index, 2);
        goTo(fairBegins + span::week);
        EXPECT_EQ(timetable::standingOf(realm, fair).phase().index, 0) << "the calendar has it again";
    }
}

TEST_F(Timetable, ACheatRunsAnyActivityOnce) {
    cheat("activity", unlisted, "prepare 100 stage=200 stage=300 classtype=2");
    EXPECT_EQ(shown.getStateByID(unlisted), PREPARE);
    // 100 seconds of preparing and 200 of the first stage leave us 50 into the second, stage 1.
    // Another 250 reach 600, the end of the whole run.
    pass(350);
    EXPECT_EQ(shown.getShowDataByID(unlisted)->doStage, 1);
    EXPECT_EQ(shown.getParamByID(unlisted).classtype, 2);
    EXPECT_EQ(shown.getParamByID(unlisted).multiple, 2);
    pass(250);
    EXPECT_FALSE(shown.getShowDataByID(unlisted));
    EXPECT_EQ(shown.getOpenCount(unlisted), 1);

    // A row with a schedule goes back to it when the cheat's time is up.
    cheat("activity", always, "close 60");
    EXPECT_FALSE(shown.isActivityOpen(always));
    pass(60);
    EXPECT_TRUE(shown.isActivityOpen(always));

    for (const char* wrong : {"ajar", "open 0", "open stage=-5", "open round=x"})
        EXPECT_ANY_THROW(cheat("activity", unlisted, wrong)) << wrong;
    // The run of this activity is over, so there is no phase to shorten.
    EXPECT_ANY_THROW(cheat("phaseLeft", unlisted, "10"));
}

TEST_F(Timetable, AnOfferIsOpenOnlyToTheCastlesThatItSuits) {
    constexpr int64_t tutor = gActivityTimeActivityID::WISE_TUTOR_ACTIVITY;
    const auto& offer = VeskDGetCtrl<wiseTutorCtrl>();
    // The offer shows from castle 5 to castle 30, checked on both sides of each limit, but at 30
    // it no longer helps.
    for (const auto& [castle, isShown, helps] : {std::tuple{4, false, false}, {5, true, true}, {30, true, false}, {31, false, false}}) {
        client.command("cheat city " + std::to_string(castle));
        EXPECT_EQ(shown.isActivityOpen(tutor), isShown) << castle;
        EXPECT_EQ(offer.isBuffEffect(), helps) << castle;
        // A castle that isn't shown the offer may have no state or time info, and the next line
        // reads through both.
        if (!isShown) continue;
        EXPECT_EQ(offer.getStateInfo()->remaining, shown.getTimeInfoByID(tutor)->remainTime);
    }
    for (const auto& row : activityTimeRead::rows()) EXPECT_NE(activityTimeRead::getActivityDesByID(row.id), "") << row.id;
}

TEST_F(Timetable, QuestionsAreAnsweredByTheActivityThatTheyFollow) {
    // Starting at the turn of a day makes the stages of 86400 seconds end at turns of the day too.
    pass(nextTurn(Period::Day, realm.now()) - realm.now());
    const int64_t begins = realm.now();
    client.command("cheat city 12");
    const std::pair<const char*, int64_t> cases[] = {{"activityCtrl.queryQueue", 42 * span::hour},
                                                     {"activityCtrl.curStage", 2},
                                                     {"activityCtrl.totalStage", 3},
                                                     {"nebulaKingCtrl.getStageTime", begins + 2 * span::day},
                                                     {"newKingTrailRead.getTotalStageTime", 3 * span::day},
                                                     {"unchartedCtrl.endTime", begins + 3 * span::day},
                                                     {"chiselStoneCtrl.getCurDay", 2},
                                                     {"newFeedbackWeekCtrl.getNextResetTime", begins + 2 * span::day},
                                                     {"weeklySpecialCtrl.getSpecialTodayRemainTime", 18 * span::hour},
                                                     {"newActivityCtrl.highestCastleLv", 13}};
    for (const int64_t id : {8001000, 9001747, 9001193, 9001822, 9001359, 9001294, 9001520, 9001619})
        cheat("activity", id, "open stage=86400 stage=86400 stage=86400");
    // Now it is 6 hours into the second of three stages: 42 hours remain in all and 18 in this
    // stage, which ends two days after begins.
    pass(30 * span::hour);
    for (const auto& [question, answer] : cases) EXPECT_EQ(activityAnswers::of(question), answer) << question;
    EXPECT_EQ(shown.getGiftBagsInfo(9001747), begins + 2 * span::day);
    // At 54 hours the third stage runs, with none after it.
    pass(span::day);
    EXPECT_EQ(shown.getGiftBagsInfo(9001747), std::nullopt) << "after the last stage comes no gift";
    cheat("activity", 8001000, "close");
    EXPECT_EQ(activityAnswers::of("activityCtrl.activityState"), 1);
    cheat("activity", 9001747, "open 3600");
    EXPECT_EQ(activityAnswers::of("nebulaKingCtrl.getStageTime"), realm.now() + 3600) << "without stages it is one";
}

TEST_F(Timetable, TheCentreListsWhatHasEverBeenOpenAndHowManyRewardsWait) {
    constexpr int64_t festival = 9000073, ofNewKingdoms = 8001023;
    const auto isListed = [&](int64_t id) { return std::ranges::count(shown.getActivityIDAry(), id) > 0; };
    EXPECT_FALSE(isListed(festival));
    cheat("activity", festival, "prepare 60");
    EXPECT_TRUE(isListed(festival));
    cheat("activity", festival, "open 60");
    // The festival's minute is over, yet it stays listed.
    pass(60);
    EXPECT_TRUE(isListed(festival));
    cheat("activity", 8001000, "open 60");
    EXPECT_FALSE(isListed(8001000)) << "a contest has its own place";
    EXPECT_EQ(shown.getActivityGroup(ofNewKingdoms), (std::set<int64_t>{9001763, 9001819}));
    EXPECT_TRUE(shown.getActivityGroup(0).empty());
    for (const int count : {2, 0}) {
        cheat("redPoint", festival, std::to_string(count));
        EXPECT_EQ(shown.getReceiveStatusAndNum(festival).count, count);
        EXPECT_EQ(shown.getReceiveStatusAndNum(festival).any, count > 0);
    }
    EXPECT_EQ(activityTimeRead::getActivityNameByID(9001795, 2), "activity_name_9001795_2");
    EXPECT_NE(activityTimeRead::getActivityNameByID(9001795, 1), "activity_name_9001795_2");
}

TEST_F(Timetable, TheTreasureAndTheRomansComeAtTheirHours) {
    const auto& treasure = VeskDGetCtrl<ancientTreasureCtrl>();
    const struct {
        int64_t days, hours;
        bool isHidden, areBoxesOpen;
    } cases[] = {{9, 0, true, false}, {9, 1, true, true}, {11, 0, false, false}, {23, 0, true, false}};
    // Each case is checked a second before its time, against the state of the case before, and
    // then at it. That pins every change to the exact second.
    bool wasHidden = false, wereOpen = false;
    for (const auto& [days, hours, isHidden, areBoxesOpen] : cases) {
        SCOPED_TRACE(days * 24 + hours);
        const int64_t time = days * span::day + hours * span::hour;
        goTo(time - 1);
        EXPECT_EQ(std::pair(treasure.getPlace().has_value(), treasure.isTreasureStageOpen()), std::pair(wasHidden, wereOpen));
        goTo(time);
        EXPECT_EQ(std::pair(treasure.getPlace().has_value(), treasure.isTreasureStageOpen()), std::pair(isHidden, areBoxesOpen));
        wasHidden = isHidden, wereOpen = areBoxesOpen;
    }
    const auto& romans = VeskDGetCtrl<romeActivityCtrl>();
    client.command("cheat alliance OAS");
    // Stops one second short of 18:00 on the sixth day of the week, so the next second must open
    // the activity.
    pass(nextTurn(Period::Week, realm.now()) - realm.now() + 5 * span::day + 18 * span::hour - 1);
    EXPECT_EQ(romans.getActivityState(), gRomeActivityState::CLOSE);
    EXPECT_EQ(romans.getState(), gAllianceRomeActivityState::NOT_OPEN);
    pass(1);
    EXPECT_EQ(romans.getActivityState(), gRomeActivityState::OPEN);
    EXPECT_EQ(romans.getState(), gAllianceRomeActivityState::RUNNING);
    // Sixteen waves of 4 minutes make 64 minutes in all, while the attack key asks for the next
    // wave alone. After 60 minutes the sixteenth is running and none follows.
    EXPECT_EQ(romans.queryQueue(), realm.now() + 16 * 4 * span::minute);
    EXPECT_EQ(romans.queryQueue(ROME_ACTIVITY_ATTACK_KEY), realm.now() + 4 * span::minute);
    pass(15 * 4 * span::minute);
    EXPECT_EQ(romans.getTimes(), 16);
    EXPECT_EQ(romans.queryQueue(ROME_ACTIVITY_ATTACK_KEY), std::nullopt) << "no other wave comes";
}
