#pragma once

/// What marches on their way mean for a goal.
namespace gQueueTargetStatusType {
inline constexpr int free = 0, attacking = 1, massing = 2, helping = 3;
}
