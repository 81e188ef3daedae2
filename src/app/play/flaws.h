#pragma once
#include "engine/scene/node.h"

/// What a careful tester would complain of on the screen that is on top.
namespace play {
struct Flaw {
    std::string kind;    // as in tests/play/README.md
    std::string where;   // one word, the same in every language: mostly the node's name
    std::string detail;  // for whoever mends it
    auto operator<=>(const Flaw&) const = default;
};
std::string describe(const Flaw& flaw);

/// Takes one step, to tell what stands from what moves: the place of the latter isn't judged. Whether words stand out from their ground
/// and pictures are seen takes longer than all else, as they are drawn for that: `judgedLooks` are passed over, and the others join them.
std::vector<Flaw> flawsOfScreen(std::set<std::string>& judgedLooks);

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
