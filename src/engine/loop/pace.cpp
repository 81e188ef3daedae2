#include "engine/loop/pace.h"

namespace engine {
namespace {
constexpr uint64_t afterHand = 60, afterMotion = 12;  // steps that are all drawn then
constexpr float wholePicture = 0.5f;                  // share of the screen

/// The longer nothing has changed, the more steps lie between two frames.
struct Gait {
    uint64_t unchangedFor, steps;
};
constexpr Gait gaits[] = {{120, 12}, {12, 6}, {0, 3}};
}  // namespace

void Pace::handled(uint64_t step) { livelyUntil_ = std::max(livelyUntil_, step + afterHand); }

void Pace::drawn(uint64_t step, const FrameReport& frame) {
    drawnAt_ = step;
    if (frame.pixels > 0) changedAt_ = step;
    if (frame.movedShare >= wholePicture) livelyUntil_ = std::max(livelyUntil_, step + afterMotion);
}

uint64_t Pace::nextFrame() const {
    if (drawnAt_ <= livelyUntil_) return drawnAt_ + 1;
    return drawnAt_ + std::ranges::find_if(gaits, [&](const Gait& gait) { return drawnAt_ - changedAt_ >= gait.unchangedFor; })->steps;
}
}  // namespace engine
