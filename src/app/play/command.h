#pragma once
#include "app/play.h"

namespace play {
/// What follows a command's name.
class Words {
public:
    explicit Words(std::string_view line);
    std::string word();              // empty when there is none
    std::optional<double> number();  // what is no number stays
    std::optional<engine::Vec2> point();
    std::string rest();
    bool isEmpty() const { return left_.empty(); }

private:
    std::string_view left_;
};

/// A command of the scripts. It registers itself, from any source:
///     const Command waiting("wait", "SECONDS", [](Words& words) { ... });
struct Command {
    using Run = Answer (*)(Words& words);
    /// The name of an expectation is "expect" and one more word. What it `takes` begins with "[" when it does without.
    Command(std::string_view name, std::string_view takes, Run run);
};
/// One that the console refuses.
struct ScriptCommand : Command {
    ScriptCommand(std::string_view name, std::string_view takes, Run run);
};

/// Where a command may write the file of that name; nothing when nowhere.
std::optional<std::string> placeToWrite(const std::string& file);

inline Answer error(std::string text) { return {false, std::move(text)}; }
/// command() then says how it is used.
inline Answer misused() { return {false, ""}; }
}  // namespace play
