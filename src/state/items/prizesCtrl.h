#pragma once
#include "base/records/prizes.h"
#include "state/ctrl.h"

/// What seasons and battles earned the player, until he has seen it: MESSAGE_PRIZES_EARNED.
class prizesCtrl : public Ctrl {
public:
    std::vector<ItemStack> getUntoldPrizes(const std::string& source) const;
    void prizesShown(const std::string& source);
};

/// They are his at once, and shown to him when he is idle in his city, with the text whose key is `source`. While he
/// plays, he sees regular ones fly into his bag instead.
void awardPrizes(Realm& realm, Uid player, const std::string& source, const std::vector<ItemStack>& goods,
                 PrizeKind kind = PrizeKind::Rare);
