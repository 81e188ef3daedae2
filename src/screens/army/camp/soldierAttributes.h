#pragma once
#include "base/records/ids.h"
#include "ui/baseView.h"

/// How a soldier's figures are written: 1,187.7.
std::string amountText(double amount);

/// Attack, defence and health of a soldier; attack, range and power of a trap. Each has a bar, measured against the best of its building,
/// and what the player's bonuses add.
class soldierAttributes : public baseView {
public:
    explicit soldierAttributes(engine::Body body = "soldierAttributes");
    enum class Look {
        Runs,    // the bars run to their new length
        Stands,  // they are there at once
    };
    void initData(ItemId armyid, Look look = Look::Runs);
};
