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

/// What takes long to paint or compose is made once and kept in the player's folder, under the fingerprint of all that it depends on.
using Work = std::function<std::vector<uint8_t>()>;
void keepWork(bool keep);  // at first nothing is kept
// Safe on any thread.
std::vector<uint8_t> keptWork(const Fingerprint& about, size_t bytes, const Work& make);
/// Makes only what is not kept yet, for later.
void prepareWork(const Fingerprint& about, size_t bytes, const Work& make);
/// The file, as for readFile(), in which those bytes lie as they are, to be read bit by bit; empty where nothing can be kept.
std::string keptFile(const Fingerprint& about, size_t bytes, const Work& make);
/// Removes what was not used for a month, and of more than 100 MB the longest unused; all, where the disk is nearly full. Other files stay.
void dropOutdatedWork(const std::string& folder);
}  // namespace engine
