#pragma once
#include "engine/action/action.h"

namespace engine {
/// One started action. Whoever stops it keeps it from running on, also in the middle of a step.
struct RunningAction {
    uint64_t id;
    int tag;
    std::shared_ptr<Action::Step> step;
    bool stopped = false;
};

/// The running actions of one node.
class ActionRunner {
public:
    uint64_t start(const Action& action, int tag);
    void stop(int tag);
    void stopAll();
    void setPaused(bool paused) { paused_ = paused; }
    bool paused() const { return paused_; }
    /// Whether anything is left that moves.
    bool busy() const;
    /// The actions started by its call-backs wait for the next step.
    void advance(Node& node, float dt);

private:
    void sweep();
    std::vector<std::shared_ptr<RunningAction>> running_;
    bool paused_ = false, advancing_ = false;
};
}  // namespace engine
