#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>
#include <random>
#include <span>
#include <vector>

// Chance, and shares of a way.

/// Where all chance comes from. A test sets its seed and knows what follows.
std::mt19937_64& randomSource();
namespace serviceFunctions {
void setRandomSeed(std::optional<uint64_t> seed = {});  // by default the last six digits of the server's time, backwards
/// A place in the list, from 0, each as likely as its weight; nothing when no weight is above 0.
std::optional<size_t> randomItem(std::span<const double> weights);
}  // namespace serviceFunctions
/// As serviceFunctions::randomItem().
inline std::optional<size_t> VeskDRandomItem(std::span<const double> weights) { return serviceFunctions::randomItem(weights); }

/// So many numbers between the two, both included.
std::vector<int64_t> VeskDGetRandNum(int count, int64_t min, int64_t max);
/// So many numbers below one, which need not be whole.
std::vector<double> VeskDGetRandNum(int count, double below);
/// The numbers from 1 to n in any order.
std::vector<int> VeskDGetRandList(int n);

/// So many of the list, in the order in which they were drawn; all of them, as they stand, when there are no more.
template <class T>
std::vector<T> randomset(std::vector<T> list, size_t num = 1) {
    if (num >= list.size()) return list;
    std::ranges::shuffle(list, randomSource());
    list.resize(num);
    return list;
}

/// How far a score has come along ascending steps, in per cent: the way from step to step is equally long each time.
int VeskDGetStagePercent(double score, std::span<const double> steps);
/// The same, but the way begins half a step before the first.
double VeskDGetStagePercentNew(double score, std::span<const double> steps);
