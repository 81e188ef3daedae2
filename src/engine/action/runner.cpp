#include "engine/action/runner.h"

#include "engine/action/step.h"
#include "engine/scene/node.h"

namespace engine {
bool Motion::halted() const { return action.stopped || runner.paused() || !node.inScene(); }

uint64_t ActionRunner::start(const Action& action, int tag) {
    static uint64_t last = 0;
    running_.push_back(std::make_shared<RunningAction>(RunningAction{++last, tag, action.start()}));
    return last;
}

void ActionRunner::stop(int tag) {
    for (const auto& action : running_) action->stopped |= action->tag == tag;
    sweep();
}

void ActionRunner::stopAll() {
    for (const auto& action : running_) action->stopped = true;
    sweep();
}

void ActionRunner::sweep() {
    if (!advancing_) std::erase_if(running_, [](const auto& action) { return action->stopped; });
}

bool ActionRunner::busy() const {
    return !paused_ && std::any_of(running_.begin(), running_.end(), [](const auto& action) { return !action->stopped; });
}

void ActionRunner::advance(Node& node, float dt) {
    if (advancing_) return;
    advancing_ = true;
    for (size_t i = 0, count = running_.size(); i < count; ++i) {
        const auto action = running_[i];  // a call-back may start others and so move the list
        const Motion motion{node, *this, *action};
        if (motion.halted()) continue;
        if (action->step->advance(motion, dt) >= 0) action->stopped = true;
    }
    advancing_ = false;
    sweep();
}
}  // namespace engine
