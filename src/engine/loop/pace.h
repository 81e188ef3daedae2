#pragma once
#include "engine/render/target.h"

namespace engine {
/// Decides after which steps the scene is drawn. What the player moves gets every step, and so does a picture that moves as a whole.
/// A scene that only lives by itself gets fewer, and one that stands still is just looked at now and then.
class Pace {
public:
    /// The player touches, turns or types something in this step.
    void handled(uint64_t step);
    void drawn(uint64_t step, const FrameReport& frame);
    uint64_t nextFrame() const;  // the step after which it is due
    bool isLively(uint64_t step) const { return step <= livelyUntil_; }

private:
    uint64_t drawnAt_ = 0, changedAt_ = 0, livelyUntil_ = 0;
};
}  // namespace engine
