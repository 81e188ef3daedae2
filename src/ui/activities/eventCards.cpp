// Cards of contests and events that go by their own controller, or choose their own countdown.
#include "base/calendar.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/monsterpalaceDef.h"
#include "base/constants/newKingRisesDef.h"
#include "base/constants/romeActivityDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "state/activities/activityAnswers.h"
#include "state/activities/activityTimeRead.h"
#include "state/activities/romeActivityCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/commonCheck.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/activities/cardMakers.h"
#include "ui/playerFacts.h"

namespace clientEventMgr {
namespace {
/// The timetable's state and its usual line, never in stages; nothing while it is closed.
Card unstagedCard(int64_t eid, std::optional<int64_t> seconds) {
    const int state = stateOf(eid);
    return state == gActivityState::CLOSE ? std::nullopt : countingCard(infoOf(eid), state, seconds, showTime(judgeIsOnShow(state)));
}

const CardBuilder strongestLord(ids::STRONGEST_LORD, [](int64_t eid) -> Card {
    const int state = int(activityAnswers::number("activityCtrl.activityState"));
    CardSource source = infoOf(eid);
    if (state == gActivityState::PREPARE || state == gActivityState::CLOSE)
        return countingCard(source, state, activityAnswers::of("activityCtrl.queryQueue"), showTime(beginsIn));
    if (state != gActivityState::OPEN) return {};
    const std::string section = i18n("activity_text_section_" + std::to_string(activityAnswers::number("activityCtrl.curActivityID")));
    source.des = i18n("common_text_628", {{"cur", activityAnswers::number("activityCtrl.curStage")},
                                          {"max", activityAnswers::number("activityCtrl.totalStage")},
                                          {"name", section}});
    return cardOf(source, state, showMsg(*source.des));
});

const CardBuilder romanSouls(ids::ROME_ACTIVITY, [](int64_t eid) {
    const auto& romans = VeskDGetCtrl<romeActivityCtrl>();
    const bool isOpen = romans.getActivityState() == gRomeActivityState::OPEN;
    const auto turn = romans.queryQueue();
    return countingCard(infoOf(eid), isOpen ? gActivityState::OPEN : gActivityState::CLOSE,
                        turn ? std::optional(*turn - serverTime()) : std::nullopt, showTime(isOpen ? endsIn : beginsIn));
});

/// It runs for ever, wherever it can be played.
const CardBuilder heroTrial(ids::HERO_TRIAL, [](int64_t eid) -> Card {
    return hasOwnScreen(eid) ? Card(cardOf(infoOf(eid), gActivityState::OPEN)) : std::nullopt;
});

const CardBuilder invitation(ids::GAME_SETTINGINV_ITEFRIEND, [](int64_t eid) -> Card {
    if (!judgeIsOpen(eid) || activityAnswers::holds("commonCheck.CLOSE_SETTING_INVITE", commonCheck::isOn("CLOSE_SETTING_INVITE")))
        return {};
    return countingCard(infoOf(eid), gActivityState::OPEN, timeLeftOf(eid), {});
});

const CardBuilder mobilization(ids::ALLIANCE_MOBILIZATION_ACTIVITY, [](int64_t eid) -> Card {
    const auto [isShown, phase, seconds] = VeskDGetCtrl<playerMobilizationCtrl>().getShowTime();
    if (!judgeIsOpen(eid) || !isShown) return {};
    const int state = phase == gMobilizationActivityStatus::ACTIVITY_PREPAREING ? gActivityState::PREPARE : gActivityState::OPEN;
    return countingCard(infoOf(eid), state, seconds, showTime(judgeIsOnShow(state)));
});

const CardBuilder monsterPalace(ids::MONSTERPALACE_ACTIVITY, [](int64_t eid) -> Card {
    const int64_t elite = activityAnswers::number("monsterpalaceCtrl.getEliteChallengeStatus");
    if (!activityAnswers::of("monsterpalaceCtrl.getActivityStatus")) return {};
    if (elite != MONSTERPALACE_ELITE_STATUS_OPEN && elite != MONSTERPALACE_ELITE_STATUS_CLOSE) return {};
    return countingCard(infoOf(eid), stateOf(eid), activityAnswers::of("monsterpalaceCtrl.getEliteQueuetimer"),
                        showTime(elite == MONSTERPALACE_ELITE_STATUS_OPEN ? "common_text_3264" : "common_text_3265"));
});

const CardBuilder surprisedDrop(ids::SURPRISED_DROP, [](int64_t eid) {
    return shown().isSurprisedDropOpenOrPrepare() ? unstagedCard(eid, shown().getSurprisedDropTime()) : std::nullopt;
});
const CardBuilder crazyDrop(ids::CRAZY_DROP, [](int64_t eid) {
    return shown().isCrazyDropOpenOrPrepare() ? unstagedCard(eid, shown().getCrazyDropTime()) : std::nullopt;
});

const CardBuilder newKingRises({ids::NEW_KING_RISES_ACTIVITY, ids::NEW_KING_RISES_ACTIVITY_NORMAL}, [](int64_t eid) -> Card {
    if (!judgeIsOpen(eid)) return {};
    const int64_t status = activityAnswers::number("newKingRisesCtrl.getActivityStatus");
    if (status == gKingRisesActivityStatus::CALCULATE)
        return countingCard(infoOf(eid), gActivityState::OPEN, activityAnswers::of("newKingRisesCtrl.getCloseQueue"),
                            showTime("common_text_3721"));
    if (status != gKingRisesActivityStatus::OPEN) return {};
    return countingCard(infoOf(eid), gActivityState::OPEN, activityAnswers::of("newKingRisesCtrl.getRewardQueue"), showTime(endsIn));
});

/// It counts to the end of the trial's stages, and from then on to its own.
const CardBuilder newKingTrial(ids::NEWKING_TRAIL, [](int64_t eid) -> Card {
    const auto time = shown().getTimeInfoByID(eid);
    if (!time) return {};
    const int64_t stagesLeft = time->remainTime - (time->totaltime - activityAnswers::number("newKingTrailRead.getTotalStageTime"));
    return unstagedCard(eid, stagesLeft > 0 ? stagesLeft : time->remainTime);
});

const CardBuilder warTreasure(ids::WAR_TREASURE_ACTIVITY, [](int64_t eid) {
    return VeskDGetCastleLv() >= CASTLE_LV10_LIMITED ? unstagedCard(eid, timeLeftOf(eid)) : std::nullopt;
});

const CardBuilder kingOfGlory(ids::KING_OF_GLORY_ACTIVITY, [](int64_t eid) -> Card {
    if (VeskDGetCastleLv() < CASTLE_LV6_LIMITED || !isOpenOrPrepare(stateOf(eid))) return {};
    return countingCard(infoOf(eid), stateOf(eid), timeLeftOf(eid), showTime(judgeIsOnShow(stateOf(eid))));
});

/// It is under way while one can bid. The days of its sale are no stages.
const CardBuilder auction(ids::NEW_SALESROOM_ACTIVITY, [](int64_t eid) -> Card {
    if (!judgeIsOpen(eid)) return unstagedCard(eid, timeLeftOf(eid));
    const auto [time, status] = VeskDGetCtrl<salesRoomAgCtrl>().getTimeAndStatus(eid);
    const bool canBid = status == gSalesRoomStatus::WILL_END_STATUS;
    return countingCard(infoOf(eid), canBid ? gActivityState::OPEN : gActivityState::PREPARE, time - serverTime(),
                        showTime(canBid ? endsIn : beginsIn));
});

const CardBuilder thoroughPlan(ids::PLAN_THOROUGH_ACTIVITY, [](int64_t eid) -> Card {
    if (activityAnswers::number("planThoroughCtrl.getActivityStatus") != gKingRisesActivityStatus::OPEN) return {};
    return countingCard(infoOf(eid), stateOf(eid), activityAnswers::of("planThoroughCtrl.getCloseTime"), showTime(endsIn));
});

const CardBuilder chiselStone(ids::CHISEL_STONE_ACTIVITY, [](int64_t eid) {
    constexpr int64_t daysOfTasks = 7, day = 86400;
    if (!judgeIsOpen(eid)) return addNormalEvent_new(eid);
    const int64_t daysToCome = daysOfTasks - activityAnswers::number("chiselStoneCtrl.getCurDay");
    if (daysToCome < 0) return countingCard(infoOf(eid), gActivityState::OPEN, timeLeftOf(eid), showTime("common_text_4415"));
    return countingCard(infoOf(eid), gActivityState::OPEN, serviceFunctions::getTodayRemainTime() + daysToCome * day,
                        showTime("digging_task_01"));
});

const CardBuilder snowman(ids::SNOWMAN_CELEBRATION_ACTIVITY, [](int64_t eid) {
    return activityAnswers::number("snowmanCelebrationCtrl.getSkin") == 1 ? addNormalEvent_new(eid) : unstagedCard(eid, timeLeftOf(eid));
});

// --- Without a countdown

const CardBuilder greatChallenge(ids::GREAT_CHALLENGE, [](int64_t eid) {
    return isGreatChallengeOpen() ? Card(cardOf(infoOf(eid), gActivityState::OPEN)) : std::nullopt;
});

Card statelessIf(bool shows, int64_t eid) { return shows ? Card(cardOf(infoOf(eid), std::nullopt)) : std::nullopt; }
const CardBuilder castleReward(ids::CASTLE_REWARD_ACTIVITY, [](int64_t eid) { return statelessIf(isOpenOrPrepare(stateOf(eid)), eid); });
const CardBuilder castleRising(ids::CASTLE_UP_LEVEL_ACTIVITY, [](int64_t eid) { return statelessIf(judgeIsOpen(eid), eid); });
const CardBuilder recruitment(ids::RECRUITMENT_MATERIALS,
                              [](int64_t eid) { return statelessIf(activityAnswers::holds("noviceGiftCtrl.getIsEnd"), eid); });

const CardBuilder trainingPower(ids::TRAIN_POWER_ACTIVITY, [](int64_t eid) -> Card {
    if (!judgeIsOpen(eid)) return {};
    VeskDSendMessage(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{eid});
    return cardOf(infoOf(eid), gActivityState::OPEN);
});

const CardBuilder hunts({ids::DEADLY_HUNTING_ACTIVITY, ids::BLACK_GHOST_ACTIVITY}, [](int64_t eid) -> Card {
    if (!judgeIsOpen(eid)) return {};
    const int classtype = shown().getParamByID(eid).classtype;
    CardSource source = infoOf(eid, classtype);
    source.des = activityTimeRead::getActivityDesByID(eid, classtype);
    return cardOf(source, gActivityState::OPEN);
});
}  // namespace
}  // namespace clientEventMgr
