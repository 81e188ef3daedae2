#include "state/realm/dice.h"

#include <array>
#include <string>

#include "state/realm/existing.h"

namespace {
/// The same few names begin nearly all dice, so what the letters made of the seed is remembered.
struct StirredName {
    uint64_t seed = 0, state = 0;
    std::string name;
};
}  // namespace

Dice::Dice(uint64_t seed, std::string_view name, int64_t subject, int64_t count) : state_(seed) {
    thread_local std::array<StirredName, 64> known;
    const auto stir = [this](uint64_t number) { state_ = next() ^ number; };
    const size_t place = name.empty() ? 0 : name.size() * 31 + size_t(name.front()) * 7 + size_t(name.back());
    StirredName& stirred = known[place % known.size()];
    if (stirred.seed != seed || stirred.name != name) {
        for (const unsigned char letter : name) stir(letter);
        stirred = {seed, state_, std::string(name)};
    }
    state_ = stirred.state;
    stir(subject);
    stir(count);
}

/// Counts in steps of the golden ratio and scatters the bits of the count.
uint64_t Dice::next() {
    uint64_t bits = state_ += 0x9e3779b97f4a7c15;
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
    return bits ^ bits >> 31;
}

int64_t Dice::roll(int64_t least, int64_t most) {
    if (least == 0 && most == -1) reportMissing("member of an empty list");
    if (most <= least) return least;
    const uint64_t sides = uint64_t(most) - uint64_t(least) + 1;  // 0: every number there is
    return int64_t(uint64_t(least) + (sides ? next() % sides : next()));
}

double Dice::fraction() { return double(next() >> 11) * 0x1p-53; }
