#pragma once
#include <optional>

#include "base/records/ids.h"
#include "state/ctrl.h"

/// The ship's cargo: it counts down in the queue time_reward and then waits to be claimed. MESSAGE_UPDATE_LOGIN_REWARD tells of both.
class timeRewardCtrl : public Ctrl {
public:
    static constexpr int counting = 1, waiting = 2;
    struct Data {
        int isReceive = counting;
        ItemId itemID = 0;
        int64_t num = 0;
    };
    std::optional<Data> getTimeRewardData() const;  // none before the login
    void receiveReward();                           // the next countdown begins
};
