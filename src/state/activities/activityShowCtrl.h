#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "base/constants/activityDef.h"
#include "base/records/activities.h"
#include "state/ctrl.h"

/// The timetable (timetable.h) as the player sees it. MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH tells every change.
class activityShowCtrl : public Ctrl {
public:
    int getStateByID(int64_t id) const;  // gActivityState
    bool isActivityOpen(int64_t id) const;
    int getOpenCount(int64_t id) const;

    /// The time of the state that it is in; none when it is closed or never ends.
    struct TimeInfo {
        int64_t remainTime = 0, totaltime = 0;
    };
    std::optional<TimeInfo> getTimeInfoByID(int64_t id) const;
    /// Times, stages and parameters. Without stages `stagetimes` is empty; past the last one `doStage` is their number.
    Activity getActivityData(int64_t id) const;
    Activity getParamByID(int64_t id) const { return getActivityData(id); }
    std::optional<Activity> getShowDataByID(int64_t id) const;  // none when it is closed

    // --- For the activity centre

    /// The festivals that run, or have run.
    std::vector<int64_t> getActivityIDAry() const;
    struct Order {
        int beginorde = 0, prepareorder = 0;
    };
    std::map<int64_t, Order> getActivityOrder() const;
    int getActivityClassifyByID(int64_t id) const;
    std::set<int64_t> getActivityGroup(int64_t groupId) const;
    struct Waiting {
        bool any = false;
        int count = 0;
    };
    Waiting getReceiveStatusAndNum(int64_t id) const;  // rewards that he can claim: what its RewardsWaiting says

    // --- Single activities

    bool isCrazyDropOpenOrPrepare() const { return isAnnounced(getCrazyDropState()); }
    int getCrazyDropState() const { return getStateByID(gActivityCenterUIEnum::CRAZY_DROP); }
    int64_t getCrazyDropTime() const { return timeLeft(gActivityCenterUIEnum::CRAZY_DROP); }
    bool isSurprisedDropOpenOrPrepare() const { return isAnnounced(getSurprisedDropState()); }
    int getSurprisedDropState() const { return getStateByID(gActivityTimeActivityID::SURPRISED_DROP); }
    int64_t getSurprisedDropTime() const { return timeLeft(gActivityTimeActivityID::SURPRISED_DROP); }
    /// The growth fund has a page while it is on sale, with a countdown, and then as long as it still has something to pay.
    bool isShowGropupFundPage() const;
    bool isShowGropupFundTime() const;
    std::optional<std::vector<ItemStack>> getRechargeGoldForReward() const;  // none when it is closed
    /// Server time of the next gift, which comes with each stage; none without a further one.
    std::optional<int64_t> getGiftBagsInfo(int64_t id) const;
    /// Rewards a day for attacking, and for slaying, a boss of that kind.
    int getBossMaxAttackNum(int bossType) const;
    int getBossMaxKillNum(int bossType) const;
    int getnewRechargecminCastleLv() const { return getParamByID(gActivityTimeActivityID::NEW_RECHARGE_GOLD_FOR_REWARD).limitMinLevel; }

private:
    static bool isAnnounced(int state) { return state == gActivityState::OPEN || state == gActivityState::PREPARE; }
    int64_t timeLeft(int64_t id) const { return getTimeInfoByID(id).value_or(TimeInfo{}).remainTime; }
};

/// How many rewards of its activity a feature has for the player to claim. It posts MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH itself.
struct RewardsWaiting {
    RewardsWaiting(int64_t activity, std::function<int()> count);
};
