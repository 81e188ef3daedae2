#pragma once
#include "engine/render/target.h"

namespace engine {
/// Decides after which steps the scene is drawn. What the player moves gets every step, and so does a picture that moves as a whole.
/// A scene that only lives by itself gets fewer, and one that stands still is just looked at now and then.
class Pace {
public:
    static constexpr uint64_t lively = 1, resting = 3, still = 6;  // steps from one frame to the next

    /// The player touches, turns or types something in this step.
    void handled(uint64_t step) { livelyUntil_ = std::max(livelyUntil_, step + afterHand); }
    void drawn(uint64_t step, const FrameReport& frame);
    bool due(uint64_t step) const;

private:
    static constexpr uint64_t afterHand = 60, afterMotion = 12, afterChange = 12;  // steps for which each of them counts
    static constexpr float wholePicture = 0.5f;                                   // share of the screen
    uint64_t drawnAt_ = 0, livelyUntil_ = 0, restingUntil_ = 0;
};
}  // namespace engine
