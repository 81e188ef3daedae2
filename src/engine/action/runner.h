#pragma once
#include "engine/action/action.h"

namespace engine {
class Node;

/// The running actions of one node.
class ActionRunner {
public:
    ActionRunner();
    ~ActionRunner();
    uint64_t start(Node& node, Action action, int tag);
    void stop(int tag);
    void stopAll();
    void setPaused(bool paused) { paused_ = paused; }
    bool busy() const;
    /// False when none is left.
    bool advance(Node& node, float dt);

private:
    struct Running;
    std::vector<std::shared_ptr<Running>> running_;
    bool paused_ = false;
};
}  // namespace engine
