#pragma once
#include "state/activities/activityAnswers.h"

/// What the remains war forbids. None is fought.
namespace remainsWarUtil {
/// His city stands where that war's newcomers are safe: nobody fights from there.
inline bool isForbitWarByInBorn() { return activityAnswers::holds("remainsWarUtil.isForbitWarByInBorn"); }
}  // namespace remainsWarUtil
