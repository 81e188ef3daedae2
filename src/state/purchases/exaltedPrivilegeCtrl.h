#pragma once
#include <algorithm>
#include <optional>

#include "state/purchases/exclusiveVipRead.h"
#include "state/purchases/orders.h"

/// Privileges of those who spend much. Each dollar is a point.
class exaltedPrivilegeCtrl : public Ctrl {
public:
    int64_t getTotalScores() const { return player<Spending>().dollars(); }
    std::optional<int64_t> checkPrivilege(int kind) const {  // how much of it the player has
        const auto granted = exclusiveVipRead::getPrivilegeList(getTotalScores());
        return std::ranges::count(granted, kind) ? std::optional<int64_t>(1) : std::nullopt;
    }
    std::vector<int> getWelfareInfo() const { return {}; }  // presents that wait, gExaltedPrivilegeWelfareReward: no holiday gives any
};
