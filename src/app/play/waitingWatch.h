#pragma once
#include "app/play/flaws.h"

namespace play {
/// Sees whether the waiting indicators end. Those that only their time-out would end are flaws, unless a script kept the answer back.
class WaitingWatch {
public:
    void notice();  // those that stand now
    bool isWaiting() const;
    std::vector<Flaw> overdue();  // each one once

private:
    std::vector<std::pair<engine::WeakRef<engine::Node>, uint64_t>> since_;  // steps
};
}  // namespace play
