#pragma once
#include "base/records/mobilization.h"
#include "base/settings.h"
#include "state/ctrl.h"

namespace Config {
inline constexpr Setting<bool> alliance_mobilization{"Game:alliance:mobilization~bool", engine::Scope::Player};
}  // namespace Config

/// The player in his alliance's mobilization. Every answer finds the state already changed; what changes board or own task is followed by
/// MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS, what changes the alliance's points by MESSAGE_ALLIANCE_TASK_UPDATE_SCORE.
class playerMobilizationCtrl : public Ctrl {
public:
    MobilizationPhase getActivityStatus() const;
    struct ShowTime {
        bool isShown = false;
        int phase = 0;  // gMobilizationActivityStatus: until the opening, else until the points are counted
        int64_t seconds = 0;
    };
    ShowTime getShowTime() const;
    int getUserMobiAliStatus() const;  // gMobilizationAliStatus
    int getCurAliStatus() const;       // gMobiCurAliStatus, of his present alliance
    bool hasTaskToHandIn() const;      // of the board, done
    int isHaveActived() const;         // rewards that wait for him, and one for a mobilization that he hasn't looked at

    PersonalMission getPersonalMissionData() const;
    bool canGiveUp(int64_t tasktypeid) const;  // his own task is that one, and not done
    /// How many of a troop or trap his tasks still lack that end within `seconds`; 0 if they leave more time, or ask for others.
    int64_t getUrgentTraining(ItemId armyId, double seconds) const;
    std::string getFirstAlliance() const;  // with which he began, behind its tag
    AllianceMobilization getAllianceMobiInfo() const;
    int getAllianceMatchlev() const;
    int64_t getAllianceScore() const;
    int64_t getPersonScore() const;
    std::string whyNoStageRewards() const;  // in his words; empty if he shares what the whole alliance wins
    bool mayChooseStageRewards() const;
    int getPersonResetTimes() const;
    std::vector<MobilizationTask> getMissionset() const;             // his own list
    std::vector<ItemStack> getTaskReward(int64_t tasktypeid) const;  // beside its points
    StageChoices getSelectInfo() const;
    int64_t getBuyCost() const { return MOBILIZATION_BUY_COST; }

    // Takes from the board's place `index` only the task that he saw there; by now it may hold another.
    ErrCode whyNotAccept(int index, int64_t tasktypeid) const;
    void reqMissionAccept(int index, int64_t tasktypeid);  // MESSAGE_ALLIANCE_TASK_ACCEPT_BACK
    void reqMissionDelete(int index, int64_t tasktypeid);  // MESSAGE_ALLIANCE_TASK_DELETE_BACK

    void reqMissionAbort(int64_t tasktypeid);            // MESSAGE_ALLIANCE_TASK_ABORT_BACK
    void reqMissionComplete(int64_t tasktypeid);         // MESSAGE_ALLIANCE_TASK_COMMIT_BACK; also claims one of his own list
    void reqAddTimes();                                  // MESSAGE_ALLIANCE_TASK_ADD_TIME_BACK
    void reqRefresh();                                   // draws his own list anew: MESSAGE_ALLIANCE_TASK_REFRESH
    void reqGetStageAward(const StageChoices& choices);  // MESSAGE_ALLIANCE_TASK_GET_AWARD_BACK
    void selectInfo(const StageChoices& choices);        // keeps them, without an answer

    // Rankings and the log hold what has come so far.

    void reqRankInfo();  // MESSAGE_ALLIANCE_TASK_USER_INFO_BACK
    const MobilizationRanking<MobilizationMemberRank>& getAllianceRankInfo() const { return members_; }
    /// MESSAGE_ALLIANCE_TASK_RANK_INFO_BACK: a page of his group from that place on; the first one begins anew.
    void reqGroupRankInfo(int first = 1);
    const MobilizationRanking<MobilizationAllianceRank>& getGroupRankInfo() const { return group_; }
    /// The newest first.
    std::vector<MobilizationLogEntry> getOperateLog() const;
    /// The page behind the `count` that are held: MESSAGE_ALLIANCE_UPDATE_TASK_LOG, or MESSAGE_ALLIANCE_NOMORE_TASK_LOG.
    void reqOperateLog(int count);

private:
    MobilizationRanking<MobilizationMemberRank> members_;
    MobilizationRanking<MobilizationAllianceRank> group_;
    mutable int64_t logOf_ = 0;      // whose log it is
    mutable size_t olderLines_ = 0;  // that have not come yet
};
