/*
 * Looks up activities by id and reshapes what the timetable and the table rows say into the forms
 * that callers want. Most state questions start from an activity's standing; the show data drops
 * closed activities, and the time info and the fund's page build on that. The one thing held here
 * is a registry of reward counters, filled by RewardsWaiting objects and read when a count is
 * asked for.
 */
#include "state/activities/activityShowCtrl.h"

#include "state/activities/activityAnswers.h"
#include "state/activities/activityTimeRead.h"
#include "state/activities/timetable.h"
#include "state/purchases/growupFundCtrl.h"
#include "state/worldMap/mapTables.h"

namespace {
timetable::Standing standing(int64_t id) { return timetable::standingOf(Realm::running(), id, Realm::running().uid()); }

// Made on first use, so that RewardsWaiting objects in other source files can register during
// static initialization, in whatever order that runs.
std::map<int64_t, std::function<int()>>& rewardCounts() {
    static std::map<int64_t, std::function<int()>> all;
    return all;
}

// Only the function is registered; the controller is fetched when somebody asks for the count.
const RewardsWaiting fundPayments(gActivityTimeActivityID::GROWUPFUND,
                                  [] { return VeskDGetCtrl<growupFundCtrl>().getReceiveStatusAndNum().count; });
}  // namespace

// One counter for each activity: a second registration under the same id replaces the first.
RewardsWaiting::RewardsWaiting(int64_t activity, std::function<int()> count) { rewardCounts()[activity] = std::move(count); }

int activityShowCtrl::getStateByID(int64_t id) const { return standing(id).state(); }
bool activityShowCtrl::isActivityOpen(int64_t id) const { return timetable::isOpen(realm(), id, realm().uid()); }
int activityShowCtrl::getOpenCount(int64_t id) const { return standing(id).openCount; }

// None for a closed activity and for one without an end. The remaining time stops at 0, while the
// total is the full length of the present state.
std::optional<activityShowCtrl::TimeInfo> activityShowCtrl::getTimeInfoByID(int64_t id) const {
    const auto activity = getShowDataByID(id);
    if (!activity || !activity->endtime) return {};
    return TimeInfo{std::max<int64_t>(0, activity->remaining()), activity->totaltime};
}

// Also fills the record for a closed activity; getShowDataByID() is the one that filters. With an
// end of 0 the total stays 0 instead of turning negative. Without an inner phase doStage is the
// number of stages, one past the last index: with three stages, 0 to 2 name a stage and 3 means
// none. Missing parameters become 0, except round and multiple, which keep the defaults of
// Activity.
Activity activityShowCtrl::getActivityData(int64_t id) const {
    const timetable::Standing now = standing(id);
    const timetable::Running state = now.phase();
    const auto parameter = [&](const std::string& name, int otherwise = 0) { return int(now.parameter(name, otherwise)); };
    return {.id = id,
            .state = now.state(),
            .begintime = state.begins,
            .endtime = state.ends,
            .totaltime = state.ends ? state.ends - state.begins : 0,
            .doStage = now.phases.size() > 1 ? now.phase(1).index : int(now.stages.size()),
            .stagetimes = now.stages,
            .classtype = parameter("classtype"),
            .curState = parameter("curState"),
            .phase = parameter("phase"),
            .round = parameter("round", Activity{}.round),
            .multiple = parameter("multiple", Activity{}.multiple),
            .limitMinLevel = parameter("limitMinLevel"),
            .castleLv = parameter("castleLv")};
}

std::optional<Activity> activityShowCtrl::getShowDataByID(int64_t id) const {
    Activity activity = getActivityData(id);
    return activity.state == gActivityState::CLOSE ? std::nullopt : std::optional(std::move(activity));
}

// A closed festival stays listed once its open count is above 0; one that has never opened is
// listed as soon as its state is no longer closed.
std::vector<int64_t> activityShowCtrl::getActivityIDAry() const {
    std::vector<int64_t> ids;
    for (const auto& row : activityTimeRead::rows())
        if (isFestival(row.id) && (getOpenCount(row.id) > 0 || getShowDataByID(row.id))) ids.push_back(row.id);
    return ids;
}

std::map<int64_t, activityShowCtrl::Order> activityShowCtrl::getActivityOrder() const {
    std::map<int64_t, Order> order;
    for (const auto& row : activityTimeRead::rows())
        if (!row.classtype) order[row.id] = {row.beginorde, row.prepareorder};
    return order;
}

// Both an unknown id and a classify of 0 fall into class 1.
int activityShowCtrl::getActivityClassifyByID(int64_t id) const {
    const activityTimeRead::Row* row = activityTimeRead::find(id);
    return row && row->classify ? row->classify : 1;
}

// Group 0 stands for no group, so asking for it gives an empty set and not all the ungrouped rows.
std::set<int64_t> activityShowCtrl::getActivityGroup(int64_t groupId) const {
    std::set<int64_t> members;
    for (const auto& row : activityTimeRead::rows())
        if (groupId && row.group == groupId) members.insert(row.id);
    return members;
}

activityShowCtrl::Waiting activityShowCtrl::getReceiveStatusAndNum(int64_t id) const {
    const auto counter = rewardCounts().find(id);
    // The cheat's count wins, then the registered counter, then 0. The counter runs even when it
    // is overridden, as the argument of value_or() is evaluated first.
    const int count = int(activityAnswers::redPointOf(id).value_or(counter == rewardCounts().end() ? 0 : counter->second()));
    return {count > 0, count};
}

// A buyer sees the page until everything is received, whatever the timetable says; others see it
// only while the offer has a running time.
bool activityShowCtrl::isShowGropupFundPage() const {
    const auto& fund = VeskDGetCtrl<growupFundCtrl>();
    return fund.isAlreadyBuy() ? !fund.getAllReceive() : isShowGropupFundTime();
}

bool activityShowCtrl::isShowGropupFundTime() const {
    return !VeskDGetCtrl<growupFundCtrl>().isAlreadyBuy() && getTimeInfoByID(gActivityTimeActivityID::GROWUPFUND);
}

std::optional<std::vector<ItemStack>> activityShowCtrl::getRechargeGoldForReward() const {
    constexpr int64_t id = gActivityTimeActivityID::RECHARGE_GOLD_FOR_REWARD;
    if (getStateByID(id) == gActivityState::CLOSE) return {};
    return activityTimeRead::rowOf(id).rewards;
}

// Gives the end of the present stage only if another follows: of three stages, indexes 0 and 1
// have an answer, and index 2 gives none.
std::optional<int64_t> activityShowCtrl::getGiftBagsInfo(int64_t id) const {
    const timetable::Standing now = standing(id);
    const timetable::Running stage = now.phase(1);
    return stage.ends && stage.index + 1 < std::ssize(now.stages) ? std::optional(stage.ends) : std::nullopt;
}

// An unknown boss gives 0, the same as a row that holds 0.
int activityShowCtrl::getBossMaxAttackNum(int bossType) const {
    const MapMonster* boss = findBoss(bossType);
    return boss ? boss->attacksPerDay : 0;
}
int activityShowCtrl::getBossMaxKillNum(int bossType) const {
    const MapMonster* boss = findBoss(bossType);
    return boss ? boss->killsPerDay : 0;
}
