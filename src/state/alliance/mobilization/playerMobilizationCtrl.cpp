#include "state/alliance/mobilization/playerMobilizationCtrl.h"

#include <algorithm>

#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/activities/activityShowCtrl.h"
#include "state/alliance/mobilization/mobilization.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/descriptions/msgNotice.h"
#include "state/kingdom/alliances.h"

using namespace gMobilizationActivityStatus;

static constexpr size_t logPage = 20, groupPage = 10;

static int64_t ownAlliance(const Realm& realm) { return allianceIdOf(realm, realm.uid()); }

/// The screens wait for the answer, whatever it is.
template <class Answer>
static ErrCode answered(Realm& realm, ErrCode err, Answer answer) {
    realm.post(answer);
    return err;
}

MobilizationPhase playerMobilizationCtrl::getActivityStatus() const { return mobilizationPhase(realm()); }

playerMobilizationCtrl::ShowTime playerMobilizationCtrl::getShowTime() const {
    const MobilizationPhase phase = getActivityStatus();
    const int64_t ends = phase.status == ACTIVITY_PREPAREING ? phase.preparetime : phase.calculatetime;
    return {ends != 0, phase.status, std::max<int64_t>(0, ends - realm().now())};
}

int playerMobilizationCtrl::getUserMobiAliStatus() const { return mobilizationStandingOf(realm(), realm().uid()); }
int playerMobilizationCtrl::getCurAliStatus() const {
    return takesPartInMobilization(realm(), ownAlliance(realm())) ? gMobiCurAliStatus::CUR_ALI_ACTIVE : gMobiCurAliStatus::CUR_ALI_INVALID;
}

int playerMobilizationCtrl::isHaveActived() const {
    if (hasStageRewardsToClaim(realm(), realm().uid())) return 1;
    const bool takesPart = getActivityStatus().status == ACTIVITY_OPEN && getUserMobiAliStatus() == gMobilizationAliStatus::STATUS_NORMAL;
    if (!takesPart) return 0;
    const auto waiting = std::ranges::count(getMissionset(), gMobilizationTaskStatus::TASK_STATUS_COMPLETE, &MobilizationTask::taskstatus);
    return int(waiting) + hasTaskToHandIn() + !VeskDConfigGet(Config::alliance_mobilization).value_or(false);
}
bool playerMobilizationCtrl::hasTaskToHandIn() const {
    return getPersonalMissionData().curmission.taskstatus == gMobilizationTaskStatus::TASK_STATUS_COMPLETE;
}
static const RewardsWaiting tasksToClaim(gActivityTimeActivityID::ALLIANCE_MOBILIZATION_ACTIVITY,
                                         [] { return VeskDGetCtrl<playerMobilizationCtrl>().isHaveActived(); });

PersonalMission playerMobilizationCtrl::getPersonalMissionData() const { return mobilizationMissionOf(realm(), realm().uid()); }
std::string playerMobilizationCtrl::getFirstAlliance() const {
    const PersonalMission mission = getPersonalMissionData();
    return formatPlayerName(mission.abbr, mission.name);
}
AllianceMobilization playerMobilizationCtrl::getAllianceMobiInfo() const { return allianceMobilizationOf(realm(), ownAlliance(realm())); }
int playerMobilizationCtrl::getAllianceMatchlev() const { return matchLevelOf(realm(), ownAlliance(realm())); }
int64_t playerMobilizationCtrl::getAllianceScore() const { return mobilizationPointsOf(realm(), ownAlliance(realm())); }
int64_t playerMobilizationCtrl::getPersonScore() const { return mobilizationScoreOf(realm(), realm().uid()); }
int playerMobilizationCtrl::getPersonResetTimes() const { return mobilizationResetsOf(realm(), realm().uid()); }
std::string playerMobilizationCtrl::whyNoStageRewards() const {
    const ErrCode err = ::whyNoStageRewards(realm(), realm().uid());
    if (err == gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED) return i18n("legendaryking_text_22", {{"lv", CASTLE_LV15_LIMITED}});
    return err ? i18n(msgNotice::getTipCode(err)) : "";
}
bool playerMobilizationCtrl::mayChooseStageRewards() const { return ::mayChooseStageRewards(realm(), realm().uid()); }
std::vector<MobilizationTask> playerMobilizationCtrl::getMissionset() const { return personalTasksOf(realm(), realm().uid()); }
std::vector<ItemStack> playerMobilizationCtrl::getTaskReward(int64_t tasktypeid) const {
    return mobilizationRewardOf(realm(), realm().uid(), tasktypeid);
}
StageChoices playerMobilizationCtrl::getSelectInfo() const { return stageChoicesOf(realm(), realm().uid()); }

bool playerMobilizationCtrl::canGiveUp(int64_t tasktypeid) const {
    using namespace gMobilizationTaskStatus;
    const MobilizationTask task = getPersonalMissionData().curmission;
    return task.tasktypeid == tasktypeid && (task.taskstatus == TASK_STATUS_DOING || task.taskstatus == TASK_STATUS_TIME_OUT);
}

int64_t playerMobilizationCtrl::getUrgentTraining(ItemId armyId, double seconds) const {
    const MobilizationPhase phase = getActivityStatus();
    if (phase.status != ACTIVITY_OPEN || getUserMobiAliStatus() != gMobilizationAliStatus::STATUS_NORMAL) return 0;
    std::vector<MobilizationTask> tasks = getMissionset();
    tasks.push_back(getPersonalMissionData().curmission);
    int64_t most = 0;
    for (const MobilizationTask& task : tasks) {
        const bool isWanted = task.taskstatus == gMobilizationTaskStatus::TASK_STATUS_DOING &&
                              mobilizationltCtrl::getTaskInfo(task.tasktypeid).counts({.deed = gDeed::TRAIN, .about = armyId});
        const int64_t ends = task.endtime ? task.endtime : phase.calculatetime;
        if (isWanted && double(ends - realm().now()) < seconds) most = std::max(most, task.conditionnum - task.curnum);
    }
    return most;
}

ErrCode playerMobilizationCtrl::whyNotAccept(int index, int64_t tasktypeid) const {
    return whyNotAcceptMobilizationTask(realm(), realm().uid(), index, tasktypeid);
}
void playerMobilizationCtrl::reqMissionAccept(int index, int64_t tasktypeid) {
    request("reqMissionAccept", {index, tasktypeid}, [=](Realm& realm) {
        const ErrCode err = acceptMobilizationTask(realm, realm.uid(), index, tasktypeid);
        return answered(realm, err, MESSAGE_ALLIANCE_TASK_ACCEPT_BACK{err, index});
    });
}
void playerMobilizationCtrl::reqMissionAbort(int64_t tasktypeid) {
    request("reqMissionAbort", {tasktypeid}, [=](Realm& realm) {
        return answered(realm, giveUpMobilizationTask(realm, realm.uid(), tasktypeid), MESSAGE_ALLIANCE_TASK_ABORT_BACK{});
    });
}
void playerMobilizationCtrl::reqMissionComplete(int64_t tasktypeid) {
    request("reqMissionComplete", {tasktypeid}, [=](Realm& realm) {
        return answered(realm, completeMobilizationTask(realm, realm.uid(), tasktypeid), MESSAGE_ALLIANCE_TASK_COMMIT_BACK{});
    });
}
void playerMobilizationCtrl::reqMissionDelete(int index, int64_t tasktypeid) {
    request("reqMissionDelete", {index, tasktypeid}, [=](Realm& realm) {
        return answered(realm, deleteMobilizationTask(realm, realm.uid(), index, tasktypeid), MESSAGE_ALLIANCE_TASK_DELETE_BACK{});
    });
}
void playerMobilizationCtrl::reqAddTimes() {
    request("reqAddTimes", {}, [](Realm& realm) {
        const ErrCode err = buyMobilizationTask(realm, realm.uid());
        return answered(realm, err, MESSAGE_ALLIANCE_TASK_ADD_TIME_BACK{err});
    });
}
void playerMobilizationCtrl::reqRefresh() {
    request("reqRefreshMobilization", {}, [](Realm& realm) { return resetPersonalTasks(realm, realm.uid()); });
}
void playerMobilizationCtrl::reqGetStageAward(const StageChoices& choices) {
    request("reqGetStageAward", {}, [=](Realm& realm) {
        const ErrCode err = claimStageRewards(realm, realm.uid(), choices);
        return answered(realm, err, MESSAGE_ALLIANCE_TASK_GET_AWARD_BACK{err});
    });
}
void playerMobilizationCtrl::selectInfo(const StageChoices& choices) {
    request("selectInfo", {}, [=](Realm& realm) { return chooseStageRewards(realm, realm.uid(), choices); });
}

void playerMobilizationCtrl::reqRankInfo() {
    request("reqRankInfo", {}, [](Realm& realm) {
        realm.afterSaving([ranking = mobilizedMembers(realm, realm.uid())]() mutable {
            VeskDGetCtrl<playerMobilizationCtrl>().members_ = std::move(ranking);
        });
        return answered(realm, gErrDef::Err_None, MESSAGE_ALLIANCE_TASK_USER_INFO_BACK{});
    });
}

void playerMobilizationCtrl::reqGroupRankInfo(int first) {
    request("reqGroupRankInfo", {first}, [first](Realm& realm) -> ErrCode {
        if (first < 1) return gErrDef::Err_ILLEGAL_PARAMS;
        auto group = mobilizationGroup(realm, ownAlliance(realm));
        const size_t held = size_t(first) - 1, all = group.rankdata.size();
        group.rankdata.resize(std::min(all, held + groupPage));
        realm.afterSaving([group = std::move(group)]() mutable { VeskDGetCtrl<playerMobilizationCtrl>().group_ = std::move(group); });
        return answered(realm, gErrDef::Err_None, MESSAGE_ALLIANCE_TASK_RANK_INFO_BACK{held < all});
    });
}

std::vector<MobilizationLogEntry> playerMobilizationCtrl::getOperateLog() const {
    const int64_t aid = ownAlliance(realm());
    auto log = mobilizationLogOf(realm(), aid);
    if (logOf_ != aid || olderLines_ > log.size()) {
        logOf_ = aid;
        olderLines_ = log.size() - std::min(log.size(), logPage);
    }
    log.resize(log.size() - olderLines_);
    return log;
}

void playerMobilizationCtrl::reqOperateLog(int count) {
    // Not counted from the newest: lines that came meanwhile would take the place of older ones.
    request("reqOperateLog", {count}, [older = olderLines_](Realm& realm) {
        if (!older) return answered(realm, gErrDef::Err_None, MESSAGE_ALLIANCE_NOMORE_TASK_LOG{});
        realm.afterSaving([rest = older - std::min(older, logPage)] { VeskDGetCtrl<playerMobilizationCtrl>().olderLines_ = rest; });
        return answered(realm, gErrDef::Err_None, MESSAGE_ALLIANCE_UPDATE_TASK_LOG{});
    });
}
