#include "state/alliance/mobilization/mobilization.h"

#include <algorithm>

#include "base/calendar.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/settings.h"
#include "state/activities/timetable.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/alliance/mobilization/records.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/items/possessions.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"
#include "state/worldMap/marches/errand.h"

using namespace mobilization;
using namespace gMobilizationActivityStatus;
using namespace gMobilizationAliStatus;
using namespace gMobilizationTaskStatus;
using mobilizationltCtrl::getTaskInfo;

namespace {
constexpr const char* prizesSource = "common_text_prizesOfMobilization";

// --- Tasks

ErrCode checkTakingPart(const Realm& realm, Uid lord) {
    if (mobilizationPhase(realm).status != ACTIVITY_OPEN) return allianceErrors::notMobilizing;
    return mobilizationStandingOf(realm, lord) == STATUS_NORMAL ? gErrDef::Err_None : allianceErrors::notMobilized;
}

const LordEvent taskRunsOut("mobilizationTaskEnds", [](Realm& realm, Uid lord, int64_t) {
    if (recordOf(realm, lord).task.status != TASK_STATUS_DOING) return;
    changeRecord(realm, lord).task.status = TASK_STATUS_TIME_OUT;
    tellInPassing(realm, lord, "alliance_mobilize_text_late",
                  {{"names", keptText(i18n, mobilizationltCtrl::getTaskName(recordOf(realm, lord).task.type), {})}});
    realm.postTo(lord, MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
});

/// Its subject is the alliance and the place on its board.
const Event taskIsReplaced("mobilizationTaskComes", [](Realm& realm, int64_t subject) {
    const int64_t aid = subject / boardSize;
    if (!findAlliance(realm, aid)) return;
    Board& board = changeBoard(realm, aid);
    existing(board.places, subject % boardSize) = {realm.dice().pick(mobilizationltCtrl::taskTypes(true))};
    tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(realm, aid);
});

/// A place on the board that holds a task now, of that type if one is given.
bool isTaskThere(const Realm& realm, const Board& board, int index, int64_t type) {
    if (index < 1 || index > std::ssize(board.places)) return false;
    const Board::Place& place = board.places[size_t(index) - 1];
    return place.newOneAt <= realm.now() && (!type || type == place.type);
}

void advance(HeldTask& task, const DoneDeed& done) {
    const auto& type = getTaskInfo(task.type);
    if (task.status != TASK_STATUS_DOING || !type.counts(done)) return;
    task.count = std::min(type.target, task.count + done.count);
    if (task.count == type.target) task.status = TASK_STATUS_COMPLETE;
}
bool counts(const HeldTask& task, const DoneDeed& done) { return task.status == TASK_STATUS_DOING && getTaskInfo(task.type).counts(done); }

const DeedListener workForTheAlliance([](Realm& realm, const DoneDeed& done) {
    if (!realm.hasAccount(done.lord) || checkTakingPart(realm, done.lord)) return;
    const Mobilized record = recordOf(realm, done.lord);
    const bool advancesOwn = std::ranges::any_of(record.ownList, [&](const HeldTask& task) { return counts(task, done); });
    const bool advancesShared = counts(record.task, done);
    if (!advancesOwn && !advancesShared) return;
    Mobilized& changed = changeRecord(realm, done.lord);
    for (HeldTask& task : changed.ownList) advance(task, done);
    advance(changed.task, done);
    if (advancesOwn) tellOwnList(realm, done.lord);
    if (!advancesShared) return;
    realm.postTo(done.lord, MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
    tellBadges(realm, done.lord);
});

/// Whoever didn't hand it in himself is told what it has brought.
void earn(Realm& realm, Uid lord, int64_t type, bool handsInHimself = true) {
    const auto& task = getTaskInfo(type);
    Mobilized& record = changeRecord(realm, lord);
    record.score += task.point;
    ++(task.isShared() ? record.handedIn : record.claimed);
    changeBoard(realm, record.aid).score += task.point;
    const std::vector<ItemStack> reward = mobilizationRewardOf(realm, lord, type);
    if (!handsInHimself) awardPrizes(realm, lord, prizesSource, reward);
    else if (!isSimulated(lord)) gainShown(realm, lord, reward);
    tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_SCORE>(realm, record.aid);
}

/// A member takes a task, or hands his in; now and then an officer deletes one.
const Habit mobilizing("mobilizationTask", {.who = Circle::Allies, .every = 45min}, [](Realm& realm, Uid lord) {
    if (checkTakingPart(realm, lord)) return;
    if (recordOf(realm, lord).task.status == TASK_STATUS_DOING) {
        HeldTask& task = changeRecord(realm, lord).task;
        task.status = TASK_STATUS_COMPLETE;
        completeMobilizationTask(realm, lord, task.type);
    } else if (const int index = int(realm.roll(1, boardSize)); !realm.dice().chance(0.1) || deleteMobilizationTask(realm, lord, index)) {
        acceptMobilizationTask(realm, lord, index);
    }
});

// --- Its phases

void drawAlliances(Realm& realm) {
    std::vector<int64_t> alliances;
    for (int64_t kid = 1; kid <= kingdomCount; ++kid)
        for (const int64_t aid : alliancesOf(realm, kid))
            if (takesPartInMobilization(realm, aid)) alliances.push_back(aid);
    realm.kingdom<Season>().alliances = std::move(alliances);
}
/// A damaged save may have lost which mobilization runs, and that of an earlier release doesn't know who takes part.
const AtLogin recallSeason("mobilization", [](Realm& realm) {
    if (seasonOf(realm).number && seasonOf(realm).alliances.empty()) realm.kingdom<Season>().lateUntil = realm.now();
    if (const timetable::Standing now = timetable::standingOf(realm, activity); !seasonOf(realm).number && now.openCount) {
        const timetable::Running phase = now.phase(1);
        Season& season = realm.kingdom<Season>();
        season.number = now.openCount - (phase.kind == ACTIVITY_PREPAREING);
        season.counted = phase.kind == ACTIVITY_CALCULATE ? phase.begins : 0;
        season.opened = season.counted ? season.counted - open : phase.begins;
    }
    if (seasonOf(realm).number && seasonOf(realm).alliances.empty()) drawAlliances(realm);
});

void openSeason(Realm& realm, const timetable::Standing& now) {
    Season& season = realm.kingdom<Season>();
    season.number = now.openCount;
    season.opened = now.phase(1).begins;
    season.counted = season.lateUntil = 0;
    drawAlliances(realm);
    const bool beganEarlier = season.opened < realm.now();  // the realm was founded into it
    if (beganEarlier) return;
    for (const Uid lord : realm.players()) changeRecord(realm, lord);
    realm.afterSaving([] { VeskDConfigSet(Config::alliance_mobilization, false); });  // he hasn't looked at this one
}

ErrCode checkStageChoices(const Realm& realm, Uid lord, const StageChoices& choices) {
    const Mobilized record = recordOf(realm, lord);
    const Board board = boardOf(realm, record.aid);
    const int reached = mobilizationltCtrl::getActivitStage(mobilizationPointsOf(realm, record.aid), board.level);
    if (!reached) return allianceErrors::noStageReached;
    const auto stages = mobilizationltCtrl::stageChoices(board.level);
    for (int stage = 1; stage <= reached; ++stage) {
        const auto chosen = choices.find(stage);
        if (chosen == choices.end()) return allianceErrors::stageNotChosen;
        if (!std::ranges::count(stages[size_t(stage) - 1], chosen->second, &StageChoice::index)) return gErrDef::Err_ILLEGAL_PARAMS;
    }
    return gErrDef::Err_None;
}

bool mayHaveStageRewards(const Realm& realm, Uid lord) { return !whyNoStageRewards(realm, lord) && !recordOf(realm, lord).isAwardTaken; }

/// Takes what he chose of every reached stage, else the first.
std::vector<ItemStack> takeStageRewards(Realm& realm, Uid lord) {
    Mobilized& record = changeRecord(realm, lord);
    const int level = boardOf(realm, record.aid).level;
    const auto stages = mobilizationltCtrl::stageChoices(level);
    const int reached = mobilizationltCtrl::getActivitStage(mobilizationPointsOf(realm, record.aid), level);
    record.isAwardTaken = true;
    std::vector<ItemStack> rewards;
    for (int stage = 1; stage <= reached; ++stage) {
        const auto& choices = stages[size_t(stage) - 1];
        const auto* chosen = findIn(choices, record.choices[stage], &StageChoice::index);
        if (!choices.empty()) rewards.push_back((chosen ? *chosen : choices.front()).reward);
    }
    return rewards;
}

/// What is done by then counts, also for who didn't come to hand it in.
void handInWhatIsDone(Realm& realm) {
    const auto isDone = [](const HeldTask& task) { return task.status == TASK_STATUS_COMPLETE; };
    for (const Uid lord : realm.players()) {
        if (mobilizationStandingOf(realm, lord) != STATUS_NORMAL) continue;
        const Mobilized record = recordOf(realm, lord);
        if (isDone(record.task)) {
            changeRecord(realm, lord).task = {.status = TASK_STATUS_TASK_NIL};
            earn(realm, lord, record.task.type, false);
            writeLine(realm, record.aid, lord, gMobilizationOperateType::OPERATE_COMMIT, record.task.type);
        }
        if (std::ranges::none_of(record.ownList, isDone)) continue;
        std::erase_if(changeRecord(realm, lord).ownList, isDone);
        for (const HeldTask& task : record.ownList)
            if (isDone(task)) earn(realm, lord, task.type, false);
    }
}

void closeSeason(Realm& realm, bool isPast) {
    if (!seasonOf(realm).number) return;
    for (const Uid lord : realm.players()) {
        const int64_t aid = recordOf(realm, lord).aid;
        if (!takesPartInMobilization(realm, aid)) continue;
        const auto group = rankedGroupOf(realm, aid);
        const int place = placeIn(group, aid);
        Board& board = changeBoard(realm, aid);
        board.nextLevel = levelAfter(board.level, place);
        realm.of<AllianceStanding>(group.front().first).mobiBestUntil = realm.now() + span::fortnight;
        if (mobilizationStandingOf(realm, lord) != STATUS_NORMAL) continue;
        std::vector<ItemStack> rewards;
        if (hasHelpedToMobilize(realm, lord)) rewards = mobilizationltCtrl::rewardOfPlace(board.level, place);
        if (mayHaveStageRewards(realm, lord)) addGoods(rewards, takeStageRewards(realm, lord));
        awardPrizes(realm, lord, prizesSource, rewards);
        if (!isPast) tellInPassing(realm, lord, "alliance_mobilize_text_over", {{"rank", place}});
    }
}

void followPhases(Realm& realm, const timetable::Standing& now) {
    const int64_t ends = now.phase(now.isOpen()).ends;
    const bool isPast = ends && ends <= realm.present();
    if (now.began(ACTIVITY_OPEN, 1)) openSeason(realm, now);
    if (now.began(ACTIVITY_CALCULATE, 1)) {
        realm.kingdom<Season>().counted = realm.now();
        handInWhatIsDone(realm);
        for (const Uid lord : realm.players())
            if (hasStageRewardsToClaim(realm, lord))
                tellInPassing(realm, lord, "alliance_mobilize_text_choose", {{"time", dateText("%m-%d %H:%M", ends)}}, 1, ends);
        if (!isPast) realm.post(MESSAGE_ALLIANCE_TASK_ENTER_CALCULATE{});
    }
    if (now.began(gActivityState::CLOSE)) {
        closeSeason(realm, isPast);
        if (!isPast) realm.post(MESSAGE_ALLIANCE_TASK_ACTIVITY_CLOSE{});
    }
    if (isPast) return;
    realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
    tellBadges(realm, realm.uid());
}

/// The kingdom is founded on the third day of one.
const timetable::Schedule fortnights({.id = activity,
                                      .every = span::fortnight,
                                      .first = -(preparing + 2 * span::day + 9 * span::hour),
                                      .fromFounding = true,
                                      .phases = {{.kind = gActivityState::OPEN,
                                                  .inner = {{.kind = ACTIVITY_PREPAREING, .lasts = preparing},
                                                            {.kind = ACTIVITY_OPEN, .lasts = open},
                                                            {.kind = ACTIVITY_CALCULATE, .lasts = counting}}}},
                                      .changed = followPhases});

/// What a member did stays with the alliance that he leaves.
const MembershipListener pointsStay([](Realm& realm, const MembershipListener::Change& change) {
    if (change.joined || !isSimulated(change.lord) || !seasonOf(realm).number || !findAlliance(realm, change.aid)) return;
    if (wasInTime(realm, change.since)) changeBoard(realm, change.aid).leftAt[change.lord] = realm.now();
});

const MembershipListener changeOfStanding([](Realm& realm, const MembershipListener::Change& change) {
    if (!seasonOf(realm).number) return;
    const int64_t decisive = seasonOf(realm).leastMembers - !change.joined;  // the alliance takes part from now on, or no longer
    if (std::ssize(membersOf(realm, change.aid)) == decisive) tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_STATE>(realm, change.aid);
    if (!realm.hasAccount(change.lord)) return;
    if (change.joined) changeRecord(realm, change.lord);  // whoever came late begins with his first alliance
    realm.postTo(change.lord, MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
});
const DeedListener castleIsLargeEnough(gDeed::BUILD, [](Realm& realm, const DoneDeed& done) {
    if (done.about != BUILDID::CASTLE || castleLevelOf(realm, done.lord) != MOBILIZATION_CASTLE_NEED) return;
    realm.postTo(done.lord, MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
    tellBadges(realm, done.lord);
});
}  // namespace

// --- Doing

ErrCode whyNotAcceptMobilizationTask(const Realm& realm, Uid lord, int index, int64_t tasktypeid) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    const Mobilized record = recordOf(realm, lord);
    if (tasksPlannedFor(realm, lord) + record.accepted >= tasksEach + record.bought) return allianceErrors::noTaskLeft;
    if (record.task.status == TASK_STATUS_DOING || record.task.status == TASK_STATUS_COMPLETE) return allianceErrors::holdsTask;
    const Board board = boardOf(realm, record.aid);
    if (!isTaskThere(realm, board, index, tasktypeid)) return allianceErrors::taskIsGone;
    return getTaskInfo(board.places[size_t(index) - 1].type).isLeftFor(realm, lord) ? gErrDef::Err_None : allianceErrors::nothingLeft;
}

ErrCode acceptMobilizationTask(Realm& realm, Uid lord, int index, int64_t tasktypeid) {
    if (const ErrCode err = whyNotAcceptMobilizationTask(realm, lord, index, tasktypeid)) return err;
    const int64_t aid = recordOf(realm, lord).aid, type = boardOf(realm, aid).places[size_t(index) - 1].type;
    const int64_t lasts = secondsFor(realm, type), ends = realm.now() + lasts;
    Mobilized& changed = changeRecord(realm, lord);
    changed.task = {.type = type, .ends = ends, .lasts = lasts};
    ++changed.accepted;
    if (!isSimulated(lord)) taskRunsOut.at(realm, ends, lord);
    changeBoard(realm, aid).places[size_t(index) - 1] = {realm.dice().pick(mobilizationltCtrl::taskTypes(true))};
    writeLine(realm, aid, lord, gMobilizationOperateType::OPERATE_ACCEPT, type);
    tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(realm, aid);
    return gErrDef::Err_None;
}

ErrCode giveUpMobilizationTask(Realm& realm, Uid lord, int64_t tasktypeid) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    const HeldTask task = recordOf(realm, lord).task;
    if (task.type != tasktypeid || (task.status != TASK_STATUS_DOING && task.status != TASK_STATUS_TIME_OUT))
        return allianceErrors::taskIsGone;
    Mobilized& record = changeRecord(realm, lord);
    record.task = {.status = TASK_STATUS_TASK_NIL};
    taskRunsOut.cancel(realm, lord);
    writeLine(realm, record.aid, lord, gMobilizationOperateType::OPERATE_ABORT, tasktypeid);
    realm.postTo(lord, MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
    return gErrDef::Err_None;
}

ErrCode completeMobilizationTask(Realm& realm, Uid lord, int64_t tasktypeid) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    const Mobilized record = recordOf(realm, lord);
    const auto isDone = [=](const HeldTask& task) { return task.type == tasktypeid && task.status == TASK_STATUS_COMPLETE; };
    if (isDone(record.task)) {
        changeRecord(realm, lord).task = {.status = TASK_STATUS_TASK_NIL};
        taskRunsOut.cancel(realm, lord);
        earn(realm, lord, tasktypeid);
        writeLine(realm, record.aid, lord, gMobilizationOperateType::OPERATE_COMMIT, tasktypeid);
        realm.postTo(lord, MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
        tellBadges(realm, lord);
        return gErrDef::Err_None;
    }
    if (std::ranges::none_of(record.ownList, isDone)) {
        const bool isHeld = record.task.type == tasktypeid || findIn(record.ownList, tasktypeid, &HeldTask::type);
        return isHeld ? allianceErrors::taskNotDone : gErrDef::ERR_AWARD_HAVE_GET;
    }
    std::erase_if(changeRecord(realm, lord).ownList, isDone);
    earn(realm, lord, tasktypeid);
    tellBadges(realm, lord);
    return gErrDef::Err_None;
}

ErrCode deleteMobilizationTask(Realm& realm, Uid lord, int index, int64_t tasktypeid) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::ALLIANCE_MOLIBITION_QUEST)) return err;
    const int64_t aid = allianceIdOf(realm, lord);
    const Board board = boardOf(realm, aid);
    if (!isTaskThere(realm, board, index, tasktypeid)) return allianceErrors::taskIsGone;
    const int64_t newOneAt = realm.now() + seasonOf(realm).newTaskAfter, type = board.places[size_t(index) - 1].type;
    changeBoard(realm, aid).places[size_t(index) - 1].newOneAt = newOneAt;
    taskIsReplaced.at(realm, newOneAt, aid * boardSize + index - 1);
    writeLine(realm, aid, lord, gMobilizationOperateType::OPERATE_DELETE, type);
    tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(realm, aid);
    return gErrDef::Err_None;
}

ErrCode buyMobilizationTask(Realm& realm, Uid lord) {
    constexpr int mostBought = 1;
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    if (recordOf(realm, lord).bought >= mostBought) return allianceErrors::noTaskLeft;
    if (countOf(realm, lord, gIDDef::GOLD) < MOBILIZATION_BUY_COST) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {{gIDDef::GOLD, MOBILIZATION_BUY_COST}});
    Mobilized& record = changeRecord(realm, lord);
    ++record.bought;
    writeLine(realm, record.aid, lord, gMobilizationOperateType::OPERATE_BUYTIMES, mobilizationltCtrl::taskTypes(true).front());
    return gErrDef::Err_None;
}

ErrCode resetPersonalTasks(Realm& realm, Uid lord) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    const Mobilized record = recordOf(realm, lord);
    const int64_t gold = mobilizationltCtrl::getResetGold(boardOf(realm, record.aid).level, record.resets + 1);
    if (countOf(realm, lord, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {{gIDDef::GOLD, gold}});
    Mobilized& changed = changeRecord(realm, lord);
    ++changed.resets;
    changed.ownList = dealOwnList(realm, lord, changed.season, changed.resets, record.ownList);
    tellOwnList(realm, lord, true);
    return gErrDef::Err_None;
}

bool hasHelpedToMobilize(const Realm& realm, Uid lord) {
    const Mobilized record = recordOf(realm, lord);
    return record.handedIn + record.claimed > 0;
}

ErrCode whyNoStageRewards(const Realm& realm, Uid lord) {
    const int standing = mobilizationStandingOf(realm, lord);
    const bool isTooSmall = standing == STATUS_NOT_CASTLE_NOTENOUGH || castleLevelOf(realm, lord) < CASTLE_LV15_LIMITED;
    if (isTooSmall) return gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED;
    if (standing != STATUS_NORMAL) return allianceErrors::notMobilized;
    return hasHelpedToMobilize(realm, lord) ? gErrDef::Err_None : allianceErrors::hasNotHelped;
}

bool hasStageRewardsToClaim(const Realm& realm, Uid lord) {
    if (mobilizationPhase(realm).status != ACTIVITY_CALCULATE || !mayHaveStageRewards(realm, lord)) return false;
    const int64_t aid = recordOf(realm, lord).aid;
    return mobilizationltCtrl::getActivitStage(mobilizationPointsOf(realm, aid), boardOf(realm, aid).level) > 0;
}

bool mayChooseStageRewards(const Realm& realm, Uid lord) {
    return mobilizationPhase(realm).status == ACTIVITY_CALCULATE && mobilizationStandingOf(realm, lord) == STATUS_NORMAL &&
           hasHelpedToMobilize(realm, lord) && !recordOf(realm, lord).isAwardTaken;
}

ErrCode chooseStageRewards(Realm& realm, Uid lord, const StageChoices& choices) {
    if (!mayChooseStageRewards(realm, lord)) return allianceErrors::notCounting;
    Mobilized& record = changeRecord(realm, lord);
    const auto stages = mobilizationltCtrl::stageChoices(boardOf(realm, record.aid).level);
    for (const auto& [stage, index] : choices)
        if (stage >= 1 && stage <= std::ssize(stages) && std::ranges::count(stages[size_t(stage) - 1], index, &StageChoice::index))
            record.choices[stage] = index;
    return gErrDef::Err_None;
}

ErrCode claimStageRewards(Realm& realm, Uid lord, const StageChoices& choices) {
    if (mobilizationPhase(realm).status != ACTIVITY_CALCULATE) return allianceErrors::notCounting;
    if (const ErrCode err = whyNoStageRewards(realm, lord)) return err;
    if (recordOf(realm, lord).isAwardTaken) return gErrDef::ERR_AWARD_HAVE_GET;
    if (const ErrCode err = checkStageChoices(realm, lord, choices)) return err;
    changeRecord(realm, lord).choices = choices;
    gainShown(realm, lord, takeStageRewards(realm, lord));
    tellBadges(realm, lord);
    return gErrDef::Err_None;
}
