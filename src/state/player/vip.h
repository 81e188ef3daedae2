#pragma once
#include <cstdint>

// The table of VIP levels, and what the player's gives him while it is active.

struct VipProgress {
    int level = 0;
    double fraction = 0;
};  // of the way to the next
VipProgress vipProgress(int64_t points);
inline int vipLevelFor(int64_t points) { return vipProgress(points).level; }
int64_t pointsOfVipLevel(int level);  // where it begins
int64_t vipFreeTime();                // s added to what the builders finish free
