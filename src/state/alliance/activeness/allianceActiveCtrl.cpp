#include "state/alliance/activeness/allianceActiveCtrl.h"

#include <ranges>

#include "base/lists.h"
#include "state/alliance/activeness/activePoints.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"

namespace {
using allianceActiveltCtrl::Task;

const ActiveMember::Today& ownDay(const Realm& realm) { return realm.player<ActiveMember>().today.at(realm.now()); }
int64_t ownAlliance(const Realm& realm) { return allianceIdOf(realm, realm.uid()); }

ActiveTask describe(const Realm& realm, int index, const Task& task) {
    return {.index = index,
            .des = task.des(),
            .aim = task.aim,
            .guideId = task.guideId,
            .task = {.quality = task.quality, .acceptLimit = task.acceptLimit, .reward = activeRewardOf(realm, realm.uid(), task)}};
}

int statusOf(const Realm& realm, int index) {
    enum { Finished, Open, UnderWay, RewardReady };
    const auto& accepted = ownDay(realm).accepted;
    const auto work = accepted.find(index);
    if (work == accepted.end()) return Open;
    return work->second.isClaimed ? Finished : work->second.isDone() ? RewardReady : UnderWay;
}
}  // namespace

int allianceActiveCtrl::getActiveLevel() const { return activeLevelOf(realm(), ownAlliance(realm())); }
int64_t allianceActiveCtrl::getActivePoint() const { return activePointsOf(realm(), ownAlliance(realm()), Period::Ever); }
int64_t allianceActiveCtrl::getActiveTodayPoint() const { return activePointsOf(realm(), ownAlliance(realm()), Period::Day); }
int64_t allianceActiveCtrl::getJoinAllianceTime() const { return activeCoolingOf(realm(), realm().uid()); }
bool allianceActiveCtrl::isOfficer() const { return publishesActiveTasks(realm(), realm().uid()); }

/// What he can do something about stands first. A new task comes last of those, and moves none from under his finger.
std::vector<ActiveTask> allianceActiveCtrl::getCurPublishList() const {
    std::vector<ActiveTask> published;
    if (!ownAlliance(realm())) return published;
    for (const auto& each : activeBoardOf(realm(), ownAlliance(realm())).published) {
        ActiveTask task = describe(realm(), each.index, allianceActiveltCtrl::task(each.task));
        task.status = statusOf(realm(), each.index);
        task.name = cardOf(realm(), each.publisher).nickName;
        task.publishTime = each.time;
        published.push_back(std::move(task));
    }
    std::ranges::sort(published, {}, [](const ActiveTask& task) { return std::tuple(-task.status, task.publishTime, task.index); });
    return published;
}

std::vector<ActiveTask> allianceActiveCtrl::getCurShowList() const {
    std::vector<ActiveTask> offers;
    if (ownAlliance(realm()))
        for (const auto& offer : activeBoardOf(realm(), ownAlliance(realm())).offers)
            offers.push_back(describe(realm(), offer.index, allianceActiveltCtrl::task(offer.task)));
    return offers;
}

int allianceActiveCtrl::getCurPublishNum() const {
    return ownAlliance(realm()) ? int(activeBoardOf(realm(), ownAlliance(realm())).published.size()) : 0;
}
int allianceActiveCtrl::getMyTodayAcceptNum() const { return ownDay(realm()).taken; }
BoxesOfDay allianceActiveCtrl::getBoxesToday() const { return activeBoxesOf(realm(), realm().uid()); }
int allianceActiveCtrl::getTaskAcceptCount(int index) const {
    const auto published = activeBoardOf(realm(), ownAlliance(realm())).published;
    const auto* task = findIn(published, index, &ActiveBoard::Published::index);
    return task ? membersWhoAccepted(realm(), ownAlliance(realm()), *task) : 0;
}
bool allianceActiveCtrl::isHaveDoingTask() const {
    return std::ranges::any_of(ownDay(realm()).accepted | std::views::values, [](const auto& work) { return !work.isDone(); });
}
int64_t allianceActiveCtrl::getCurTaskProgress(int index) const {
    const auto& accepted = ownDay(realm()).accepted;
    return valueIn(accepted, index).done;
}
int allianceActiveCtrl::getRefreshCount() const { return ownDay(realm()).refreshes; }
int allianceActiveCtrl::getCanReceiveTaskNum() const {
    return int(std::ranges::count_if(ownDay(realm()).accepted | std::views::values,
                                     [](const auto& work) { return work.isDone() && !work.isClaimed; }));
}

void allianceActiveCtrl::publishTask(int index) {
    request("publishActiveTask", {index}, [=](Realm& realm) { return publishActiveTask(realm, realm.uid(), index); });
}
ErrCode allianceActiveCtrl::whyNotAccept(int index) const { return whyNotAcceptActiveTask(realm(), realm().uid(), index); }
void allianceActiveCtrl::acceptTask(int index) {
    request("acceptActiveTask", {index}, [=](Realm& realm) { return acceptActiveTask(realm, realm.uid(), index); });
}
void allianceActiveCtrl::receiveReward(int index) {
    request("claimActiveTask", {index}, [=](Realm& realm) { return claimActiveTask(realm, realm.uid(), index); });
}
void allianceActiveCtrl::refreshTask(int index) {
    request("refreshActiveTask", {index}, [=](Realm& realm) { return refreshActiveTask(realm, realm.uid(), index); });
}

void allianceActiveCtrl::getRank(int rIndex) {
    request("getActiveRank", {rIndex}, [=](Realm& realm) -> ErrCode {
        const Period period = rIndex == allianceActiveltCtrl::alliances::week ? Period::Week : Period::Ever;
        realm.post(MESSAGE_ALLIANCE_ACTIVE_RANK_UPDATE{true, rIndex, rankActiveAlliances(realm, realm.uid(), period)});
        return gErrDef::Err_None;
    });
}
void allianceActiveCtrl::getMemberRank(int rIndex) {
    request("getActiveMemberRank", {rIndex}, [=](Realm& realm) -> ErrCode {
        using namespace allianceActiveltCtrl::members;
        if (!ownAlliance(realm)) return allianceErrors::notMember;
        const Period period = rIndex == day ? Period::Day : rIndex == week ? Period::Week : Period::Ever;
        realm.post(MESSAGE_ALLIANCE_ACTIVE_RANK_UPDATE{false, rIndex, rankActiveMembers(realm, realm.uid(), period)});
        return gErrDef::Err_None;
    });
}
