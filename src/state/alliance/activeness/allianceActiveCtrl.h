#pragma once
#include "base/records/allianceEvents.h"
#include "state/alliance/activeness/activeness.h"
#include "state/ctrl.h"

/// The player in his alliance's activeness. Whatever changes, MESSAGE_ALLIANCE_ACTIVE_TASK_UPDATE says so.
class allianceActiveCtrl : public Ctrl {
public:
    int getActiveLevel() const;
    int64_t getActivePoint() const;
    int64_t getActiveTodayPoint() const;
    /// Seconds until a new member may take part; 0: he may.
    int64_t getJoinAllianceTime() const;
    bool isOfficer() const;  // who publishes tasks

    std::vector<ActiveTask> getCurPublishList() const;
    std::vector<ActiveTask> getCurShowList() const;  // what officers may publish
    int getCurPublishNum() const;
    int getMyTodayAcceptNum() const;
    BoxesOfDay getBoxesToday() const;
    int getTaskAcceptCount(int index) const;
    bool isHaveDoingTask() const;
    int64_t getCurTaskProgress(int index) const;
    int getRefreshCount() const;  // his, of today
    int getCanReceiveTaskNum() const;

    void publishTask(int index);
    ErrCode whyNotAccept(int index) const;
    void acceptTask(int index);
    void receiveReward(int index);
    void refreshTask(int index);  // for gold

    // MESSAGE_ALLIANCE_ACTIVE_RANK_UPDATE
    void getRank(int rIndex);        // allianceActiveltCtrl::alliances
    void getMemberRank(int rIndex);  // allianceActiveltCtrl::members
};
