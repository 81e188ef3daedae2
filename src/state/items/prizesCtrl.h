#pragma once
#include "app/records/itemStack.h"
#include "state/ctrl.h"

/// What seasons and battles earned the player, until he has seen it: MESSAGE_PRIZES_EARNED.
class prizesCtrl : public Ctrl {
public:
    std::vector<ItemStack> getUntoldPrizes() const;
    void prizesShown();
};

/// They are his at once, and shown to him when he is idle in his city.
void awardPrizes(Realm& realm, Uid player, const std::vector<ItemStack>& goods);
