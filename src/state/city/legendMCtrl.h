#pragma once
#include <vector>

#include "state/ctrl.h"

/// The monument: what the kingdom has achieved. No reward waits there.
class legendMCtrl : public Ctrl {
public:
    bool getHasBuildReward() const { return false; }
    /// A boost for everybody, from an achievement.
    struct Achievement {
        int64_t buffID = 0;
        int64_t finishTime = 0, totalTime = 0;  // server time; s
        bool isPass = false;                    // it is over
    };
    std::vector<Achievement> isHaveKingdomAchieveData() const;
};
class mileStoneCtrl : public Ctrl {
public:
    bool isHaveGift() const { return false; }
};
