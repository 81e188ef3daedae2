#pragma once
#include <vector>

#include "app/records/itemStack.h"

/// All that seasons and battles have earned the player and he hasn't been shown yet; it lies in his bag. Again at each login.
struct MESSAGE_PRIZES_EARNED { std::vector<ItemStack> rewards; };
