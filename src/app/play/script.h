#pragma once
#include "app/play.h"

namespace play {
// The two starts that need no script in res/realm/starts/.
constexpr std::string_view freshStart = "fresh";        // a new city, at once
constexpr std::string_view newcomerStart = "newcomer";  // through login, opening battle and tutorial

/// Commands, one a line. Those at the top say how the client has to start.
struct Script {
    struct Line {
        int number;
        std::string text;
        bool isHead = false;  // `phone` or `start`: done before the first command
    };
    Script() = default;
    Script(std::string file, std::string_view text);

    /// Each answer is a line on the standard output. The first error ends it, and the error stream shows what was on the screen.
    bool play() const;

    std::string file;
    std::string phone, start;  // empty where it doesn't say
    std::vector<Line> lines;
};

/// Plays each line of the standard input as it comes in, until it ends or says `quit`. Each answer is a line; an error ends nothing.
void playAsTold();

std::vector<std::string> startNames();
}  // namespace play
