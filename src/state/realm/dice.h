#pragma once
#include <cstdint>
#include <iterator>
#include <string_view>
#include <utility>

/// Chance that can be played again: the same seed, name and numbers give the same throws on every machine.
class Dice {
public:
    explicit Dice(uint64_t seed, std::string_view name = {}, int64_t subject = 0, int64_t count = 0);

    uint64_t next();
    int64_t roll(int64_t least, int64_t most);  // both may come
    double fraction();                          // from 0 to below 1
    bool chance(double probability) { return fraction() < probability; }
    /// One of a list that is not empty.
    template <class List>
    const auto& pick(const List& list) {
        return *std::next(std::begin(list), roll(0, std::ssize(list) - 1));
    }
    template <class List>
    void shuffle(List& list) {
        for (auto last = std::ssize(list) - 1; last > 0; --last) std::swap(list[last], list[roll(0, last)]);
    }

private:
    uint64_t state_;
};
