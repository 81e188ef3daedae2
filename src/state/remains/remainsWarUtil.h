#pragma once
#include "state/activities/activityAnswers.h"

/// What the remains war forbids. The player only watches it.
namespace remainsWarUtil {
/// His city stands where that war's newcomers are safe: nobody fights from there.
inline bool isForbitWarByInBorn() { return activityAnswers::holds("remainsWarUtil.isForbitWarByInBorn"); }
/// The watched battle is the one without grades and monsters.
bool checkIsInRemainsXianXia();
}  // namespace remainsWarUtil
