#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <cstdlib>
#include <vector>

#include "life.h"

// Lives of sixty days, side by side, and what they have shown against what a life should be like.

namespace {
struct Figure {
    const char* what;
    double Life::*value;
    double bound;
    bool isLeast = false;  // else the most
    bool holds(const Life& life) const {
        const double shown = life.*value;
        return std::isnan(shown) || (isLeast ? shown >= bound : shown <= bound);
    }
};
constexpr Figure figures[] = {
    {"attacks in a newcomer's first three days", &Life::firstAttacks, 0},
    {"longest peace while his wounded lie, days", &Life::longestPeace, 10},
    {"dead, of the soldiers alive in the end, %", &Life::dead, 40},
    {"harvested, of what the fields could yield, %", &Life::harvested, 70, true},
    {"longest time without a level, research or star, days", &Life::longestStill, 10},
    {"longest time without a task of his chapters, days", &Life::longestIdle, 7},
    {"days 3 to 20 without a task of his chapters", &Life::idleDays, 3},
    {"days 1 to 20 that bring nothing new", &Life::dullDays, 0},
    {"strongholds of his alliance, on average", &Life::strongholds, 5},
    {"honour left", &Life::honour, 5000},
    {"lords who still grow, %", &Life::growing, 70, true},
    {"kinds of change in what is his without a text", &Life::untold, 0},
};

/// Lives in a process of its own; the end of the pipe from which it will come.
int begin(std::string_view start, int days, uint64_t seed, bool heals) {
    int ends[2];
    if (pipe(ends) != 0) std::exit(2);
    if (fork() == 0) {
        const Life life = live(start, days, seed, heals);
        std::exit(write(ends[1], &life, sizeof life) == sizeof life ? 0 : 2);
    }
    close(ends[1]);
    return ends[0];
}

Life await(int pipe) {
    Life life{};
    if (read(pipe, &life, sizeof life) != sizeof life) life = {};  // its process has failed, and said why
    return life;
}

std::string shown(double figure) { return std::isnan(figure) ? "" : fmt::format("{}", std::round(10 * figure) / 10); }

/// False when a bound is broken: those figures are marked.
bool show(const std::vector<std::string_view>& starts, const std::vector<Life>& lives) {
    bool allHold = true;
    fmt::print("{:67}", "");
    for (const std::string_view start : starts) fmt::print("{:>10}", start);
    for (const Figure& figure : figures) {
        fmt::print("\n{:54}{} {:<5}", figure.what, figure.isLeast ? "at least" : " at most", figure.bound);
        for (const Life& life : lives) {
            fmt::print("{:>9}{}", shown(life.*figure.value), figure.holds(life) ? ' ' : '!');
            allHold = allHold && figure.holds(life);
        }
    }
    fmt::print("\n");
    return allHold;
}
}  // namespace

int main(int count, char** arguments) {
    std::vector<std::string_view> starts{followerStart, "newcomer", "member", "castle60", "veteran"};
    int days = 60;
    uint64_t seed = 1;
    for (const char* argument : std::vector(arguments + 1, arguments + count)) {
        const std::string_view text = argument;
        const char* value = argument + text.find('=') + 1;
        if (text.starts_with("--start=")) starts = {value};
        else if (text.starts_with("--days=")) days = std::max(1, std::atoi(value));
        else if (text.starts_with("--seed=")) seed = std::strtoull(value, nullptr, 10);
        else return fmt::print(stderr, "Unknown option {}. Usage: bench/run --life [--start=NAME] [--days=N] [--seed=N]\n", text), 2;
    }
    constexpr uint64_t followers = 3;  // lives of twenty days are short: each has a seed of its own
    if (starts.front() == followerStart) starts.insert(starts.begin(), followers - 1, followerStart);
    struct Pipes {
        int usual, withoutHealing;
    };
    std::vector<Pipes> pipes;
    for (const std::string_view start : starts) {
        const uint64_t own = start == followerStart ? seed + pipes.size() : seed;
        pipes.push_back({begin(start, days, own, true), begin(start, days, own, false)});
    }
    std::vector<Life> lives;
    for (const auto& [usual, withoutHealing] : pipes) {
        lives.push_back(await(usual));
        lives.back().longestPeace = await(withoutHealing).longestPeace;
    }
    bool hasFailed = false;
    for (int status; wait(&status) > 0;) hasFailed = hasFailed || status;
    return hasFailed ? 2 : show(starts, lives) ? 0 : 1;
}
