#pragma once

/// The remains war. None is fought.
namespace remainsWarUtil {
inline bool isForbitWarByInBorn() { return false; }  // his city stands where that war's newcomers are safe
}  // namespace remainsWarUtil
