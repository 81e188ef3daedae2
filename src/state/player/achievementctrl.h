#pragma once
#include <string>
#include <vector>

#include "state/ctrl.h"

/// What the player has achieved: how far his castle, his level and his power are.
class achievementctrl : public Ctrl {
public:
    struct Achievement {
        int64_t id = 0, cur = 0, total = 0;
    };
    std::vector<Achievement> getAchievementData() const;
};

namespace achiProductRead {
/// Under which names the phone's own board knows an achievement; it lists only those that are reached.
std::vector<std::string> getForwardListID(int64_t id, bool isReached);
}  // namespace achiProductRead
