#pragma once
#include "engine/scene/node.h"

/// What a careful tester would complain of on the screen that is on top.
namespace play {
struct Flaw {
    std::string kind;    // cut, shrunk, offscreen, overlap, faint, key, parameter, covered, missing, waiting
    std::string where;   // one word, the same in every language: mostly the node's name
    std::string detail;  // for whoever mends it
    auto operator<=>(const Flaw&) const = default;
};
std::string describe(const Flaw& flaw);

/// Where the texts and buttons of the screen on top stand.
using Stance = std::vector<std::pair<const engine::Node*, engine::Vec4>>;

/// Asked once in every step, it tells when the screen on top has come to rest; after a second at the latest.
class RestWatch {
public:
    bool hasComeToRest();

private:
    Stance stance_;
    float opacities_ = 0;  // their sum: what fades doesn't rest either
    int steps_ = 0, stillSteps_ = 0;
};

/// Takes one step, to tell what stands from what moves: the place of the latter isn't judged. Whether words stand out from their ground
/// takes longer than all else, as it is drawn for that: those that look like `judgedWords` are passed over, and the others join them.
std::vector<Flaw> flawsOfScreen(std::set<std::string>& judgedWords);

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
