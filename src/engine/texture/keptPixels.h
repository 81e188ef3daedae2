#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {
/// Changes with all that was mixed in.
class Fingerprint {
public:
    /// Whole words of four bytes.
    void mix(const void* from, size_t bytes);
    std::string text() const;

private:
    uint64_t hash_ = 14695981039346656037u;
};

/// What took long to paint once is kept in the player's folder, under the fingerprint of all that it depends on. Safe on any thread.
std::vector<uint8_t> keptPixels(const Fingerprint& about, size_t bytes, const std::function<std::vector<uint8_t>()>& paint);
/// Paints only what is not kept yet, for later.
void keepPixels(const Fingerprint& about, size_t bytes, const std::function<std::vector<uint8_t>()>& paint);
/// The file, as for readFile(), in which those bytes lie as they are, to be read bit by bit; empty where they are not kept, or packed.
std::string keptFile(const Fingerprint& about, size_t bytes);
/// Removes what was not used for a month, and of more than 100 MB the longest unused; all, where the disk is nearly full. Other files stay.
void dropOutdatedPixels(const std::string& folder);
}  // namespace engine
