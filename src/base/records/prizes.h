#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"

/// Regular ones come often, as with the turn of a day, and don't interrupt who plays.
enum class PrizeKind { Rare, Regular };

/// All that such seasons or battles have earned the player and he hasn't been shown yet; it lies in his bag. Again at each login.
struct MESSAGE_PRIZES_EARNED {
    std::string source;  // the key of the text that says for what
    std::vector<ItemStack> rewards;
    PrizeKind kind = PrizeKind::Rare;
};
