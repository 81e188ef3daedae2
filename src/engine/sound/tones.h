#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
constexpr int soundRate = 48000;

/// How a sound without a file is made: an instrument and its notes as steps of the scale ("0 2 4"; chosen by the name when empty).
struct Tone {
    std::string instrument = "pluck", notes;
    float seconds = 0.3f, loudness = 0.5f;
    bool loop = false;
};

/// Stereo samples, the same for the same name. Those of a loop join at their ends.
std::vector<int16_t> makeTone(const Tone& tone, std::string_view name);
/// Where nobody listens: tones are then silence of the same length, which costs nothing to make, and there is no music. Before the first
/// one.
void skipTones();
bool areTonesSkipped();
/// A sound file of half the rate: music is long, and has few high notes.
std::vector<int16_t> toFile(const std::vector<int16_t>& samples);
/// A tone as such a file, for readFile(). It takes as long to make as hundreds of pictures, so it is kept as they are; empty where it can't
/// be.
std::string keptMusic(const Tone& tone, std::string_view name);
}  // namespace engine
