#pragma once
#include <set>

#include "state/ctrl.h"

/// Bought once, it pays gold at every fifth castle level.
struct GrowthFund {
    static constexpr std::string_view name = "growthFund";
    bool isBought = false;
    std::set<int> received;  // castle levels
    KEPT(isBought, received)
};

class growupFundCtrl : public Ctrl {
public:
    bool isAlreadyBuy() const { return player<GrowthFund>().isBought; }
    bool getAllReceive() const;
    struct Waiting {
        bool any = false;
        int count = 0;
    };
    Waiting getReceiveStatusAndNum() const;  // payments that he may take now
};
