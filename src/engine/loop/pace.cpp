#include "engine/loop/pace.h"

namespace engine {
void Pace::drawn(uint64_t step, const FrameReport& frame) {
    drawnAt_ = step;
    if (frame.movedShare >= wholePicture) livelyUntil_ = std::max(livelyUntil_, step + afterMotion);
    if (frame.pixels > 0) restingUntil_ = step + afterChange;
}

bool Pace::due(uint64_t step) const { return step >= drawnAt_ + (step <= livelyUntil_ ? lively : step <= restingUntil_ ? resting : still); }
}  // namespace engine
