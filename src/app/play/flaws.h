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
/// The title of a button is known by its button.
std::string whereIs(const engine::Node& node);

/// Takes one step, to tell what stands from what moves: the place of the latter isn't judged. Whether words stand out from their ground
/// and pictures are seen takes longer than all else, as they are drawn for that: `judgedLooks` are passed over, and the others join them.
std::vector<Flaw> flawsOfScreen(std::set<std::string>& judgedLooks);
}  // namespace play
