#pragma once
#include <cstdint>
#include <utility>
#include <vector>

// The table of VIP levels, and what the player's gives him while it is active.

struct VipProgress {
    int level = 0;
    double fraction = 0;
};  // of the way to the next
VipProgress vipProgress(int64_t points);
inline int vipLevelFor(int64_t points) { return vipProgress(points).level; }
int64_t pointsOfVipLevel(int level);  // where it begins
int64_t pointsToNextVipLevel();       // that the player lacks
int64_t vipLeft();                    // s for which the player's is active
int64_t vipFreeTime();                // s added to what the builders finish free

/// What a level gives while VIP is active.
struct VipGains {
    std::vector<std::pair<int64_t, int64_t>> effects;  // gBuffEffect: value
    int64_t freeTime = 0;                              // s
};
VipGains gainsOfVipLevel(int level);  // none above the highest
