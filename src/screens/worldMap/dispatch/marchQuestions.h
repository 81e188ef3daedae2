#pragma once
#include <string>
#include <vector>

#include "state/worldMap/marches/marches.h"

struct Prospect;

/// What the player is asked before his soldiers leave, by whatever way he came to send them: what they would lose, or do in vain.
namespace marchQuestions {
/// In the order in which he is asked. What he `given` order says he has been asked before is left out.
std::vector<std::string> before(const DispatchOrder& given, const MarchOrder& order, const MarchPlan& plan);

/// Why a fight with such a boss would bring him less than usual today; empty: it doesn't.
std::string lostReward(int64_t objType, int64_t bossType);
/// That they will be late, after so many seconds on their way; null when they won't.
const char* lateness(const MarchOrder& order, const MarchPlan& plan, const Prospect& prospect, int64_t seconds);
}  // namespace marchQuestions
