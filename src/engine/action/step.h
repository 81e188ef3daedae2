#pragma once
#include "engine/action/runner.h"

namespace engine {
/// Progress bent by a curve and a power.
struct Bend {
    Ease ease = Ease::Linear;
    float rate = 1;
    float operator()(float progress) const { return eased(ease, rate == 1 ? progress : std::pow(progress, rate)); }
};

/// Whom a step moves, and whether it may go on after a call-back.
struct Motion {
    Node& node;
    const ActionRunner& runner;
    const RunningAction& action;
    bool halted() const;
};

struct Action::Step {
    static constexpr double goesOn = -1;
    virtual ~Step() = default;
    /// Moves on by `dt` seconds. Returns what is left of them when it ends, else `goesOn`.
    virtual double advance(const Motion& motion, double dt) = 0;
    virtual void bend(const Bend&) {}
};
}  // namespace engine
