#pragma once
#include "base/records/activities.h"
#include "state/ctrl.h"

/// The tasks of the day, the boxes that their points open and the chests that they unlock. All begins anew at midnight.
/// Boxes and chests count from 1. Every change is followed by MESSAGE_UI_DAILYAWARD_REFRESH_VIEW or one of its parts.
class everydayTaskCtrl : public Ctrl {
public:
    int64_t calCurPoint() const;
    int64_t getLeftTime() const;  // s

    std::vector<int64_t> getCurTaskIDS() const;  // also of those that the castle is too low for
    int64_t getIndexById(int64_t id) const;
    EverydayTask getEventInfoByTaskID(int64_t id) const;
    bool isTaskCompleted(int type) const;
    /// Finishes the task with passes; with the shop's good, the missing ones are paid in gold.
    void sendUseFastPassMsg(int type, std::optional<int64_t> shopItemID = {});

    std::vector<int64_t> getGoalArray() const;
    std::vector<ItemStack> getNormalRewardByIndex(int index) const;
    bool isReceiveNormalReward(int index) const;
    bool isBoxWaiting() const;             // he has earned one and not opened it
    void sendReceiveNormalMsg(int index);  // MESSAGE_SERVER_DAILYAWARD_REVEIVE_NORMAL

    std::vector<int64_t> getChestGoalArray() const;
    ChestOffer getChestRewardByIndex(int index) const;
    bool isReceiveChestReward(int index) const;
    void sendRefreshMsg(int index);  // MESSAGE_SERVER_DAILYAWARD_REFRESH_TREASURE, unless it is refused
    /// Buys what the player has seen there: MESSAGE_SERVER_DAILYAWARD_GET_TREASURE.
    void sendReceiveChestMsg(int index, const ChestOffer& seen);
};
