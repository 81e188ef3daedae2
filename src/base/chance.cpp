/*
 * Draws random numbers, places and orders from one shared generator, and measures progress along
 * steps. As all draws advance the same generator, a seed fixes the results only for the same calls
 * in the same order. The progress functions use no chance.
 */
#include "base/chance.h"

#include <algorithm>
#include <numeric>

#include "base/calendar.h"

std::mt19937_64& randomSource() {
    static std::mt19937_64 source{static_cast<uint64_t>(serviceFunctions::systemTime())};
    return source;
}

namespace serviceFunctions {

static uint64_t seedOfNow() {
    std::string digits = std::to_string(systemTime());
    // The fastest changing digits come first, so that neighbouring seconds give seeds far apart:
    // 1700000123 becomes 321000.
    std::ranges::reverse(digits);
    return std::stoull(digits.substr(0, 6));
}
void setRandomSeed(std::optional<uint64_t> seed) { randomSource().seed(seed ? *seed : seedOfNow()); }

std::optional<size_t> randomItem(std::span<const double> weights) {
    const double sum = std::accumulate(weights.begin(), weights.end(), 0.0);
    if (sum <= 0) return {};
    double drawn = std::uniform_real_distribution(0.0, sum)(randomSource());
    // With weights 1 and 3, a draw of 2.5 passes the first, leaves 1.5 and stops at place 1. The
    // loop can't go beyond the last place, even if rounding leaves a rest.
    size_t place = 0;
    while (place + 1 < weights.size() && drawn >= weights[place]) drawn -= weights[place++];
    return place;
}

}  // namespace serviceFunctions

std::vector<int64_t> VeskDGetRandNum(int count, int64_t min, int64_t max) {
    // `min` must not be above `max`; a negative count gives an empty list.
    std::uniform_int_distribution draw(min, max);
    std::vector<int64_t> numbers(std::max(count, 0));
    std::ranges::generate(numbers, [&] { return draw(randomSource()); });
    return numbers;
}

std::vector<double> VeskDGetRandNum(int count, double below) {
    std::uniform_real_distribution draw(0.0, below);
    std::vector<double> numbers(std::max(count, 0));
    std::ranges::generate(numbers, [&] { return draw(randomSource()); });
    return numbers;
}

std::vector<int> VeskDGetRandList(int n) {
    std::vector<int> numbers(std::max(n, 0));
    std::iota(numbers.begin(), numbers.end(), 1);
    std::ranges::shuffle(numbers, randomSource());
    return numbers;
}

/// Steps that were passed, with the share of the way to the next. Between the first and the last step only.
static double stepsPassed(double score, std::span<const double> steps) {
    // The first step above the score. Callers have handled scores outside the steps, so there is a
    // step on both sides and the divisor is above 0. For steps 10, 20, 40 a score of 30 gives 1 +
    // 10 / 20 = 1.5.
    const size_t next = std::ranges::upper_bound(steps, score) - steps.begin();
    return next - 1 + (score - steps[next - 1]) / (steps[next] - steps[next - 1]);
}

int VeskDGetStagePercent(double score, std::span<const double> steps) {
    if (steps.empty() || score <= steps.front()) return 0;
    if (score >= steps.back()) return 100;
    // 1.5 of 2 stretches is 75; fractions are cut off.
    return static_cast<int>(stepsPassed(score, steps) * 100 / (steps.size() - 1));
}

double VeskDGetStagePercentNew(double score, std::span<const double> steps) {
    if (steps.empty() || score <= 0) return 0;
    if (score >= steps.back()) return 100;
    // Three steps make five halves of 20 each: with 10, 20, 40 a score of 5 gives 10, and 30 gives
    // 20 + 40 * 1.5 = 80.
    const double half = 100.0 / (2 * steps.size() - 1);
    return score <= steps.front() ? score / steps.front() * half : half + 2 * half * stepsPassed(score, steps);
}
