#pragma once
#include <optional>

#include "state/ctrl.h"

/// The reward for time spent in the game. None waits.
class timeRewardCtrl : public Ctrl {
public:
    struct Data {
        int isReceive = 0;
    };  // 2: it waits to be taken
    std::optional<Data> getTimeRewardData() const { return {}; }
};
