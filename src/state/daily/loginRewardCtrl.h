#pragma once
#include "base/records/activities.h"
#include "state/ctrl.h"
#include "state/daily/dailyLoginRead.h"

/// One card a day, which multiplies the day's reward. The cycle waits for a day that was missed.
class loginRewardCtrl : public Ctrl {
public:
    static constexpr int cardCount = 5;      // their locations count from 1
    static constexpr int guideStep = 11001;  // explains the first flip

    bool getCanReceive() const;  // today's card is still to flip
    int getCurDay() const;
    std::vector<LoginCard> getCardList() const;
    std::optional<int> getTodayIndex() const;                   // the location of the card that was flipped today
    std::optional<int> getRecord(int day) const;                // the multiplier won on that day of this cycle
    ItemStack getReward(const dailyLoginRead::Day& day) const;  // before it is multiplied
    int getRewardType() const;                                  // 0 in the player's first cycle
    void receiveReward(int location);                           // MESSAGE_DAILYLOGIN_RECEIVEREWARD_SUCCESS

    bool isFinishGuide() const;
    void finishiGuide();

    // The nebula hall's gifts of the day: none waits.
    bool getIsCanReceiveNebulaReward1() const { return false; }
    bool getIsCanReceiveNebulaReward2() const { return false; }
};
