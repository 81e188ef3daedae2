#include "engine/texture/keptPixels.h"

#include <unistd.h>
#include <zlib.h>

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <mutex>

#include "engine/store/files.h"
#include "engine/texture/texture.h"

namespace engine {
static std::atomic<bool> keepsPictures = false;
void keepPictures(bool keep) { keepsPictures = keep; }

void Fingerprint::mix(const void* from, size_t bytes) {
    for (size_t i = 0; i + 4 <= bytes; i += 4) {
        uint32_t word;
        std::memcpy(&word, static_cast<const char*>(from) + i, 4);
        hash_ = (hash_ ^ word) * 1099511628211u;
    }
}

std::string Fingerprint::text() const {
    char text[17];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash_));
    return text;
}

namespace fs = std::filesystem;
constexpr auto unusedFor = std::chrono::days(30);
constexpr uintmax_t mostKept = 100 << 20;

/// The last room on the disk is the kingdom's.
static bool mayKeepIn(const std::string& folder) {
    std::error_code unknown;
    const fs::space_info space = fs::space(folder, unknown);
    return !unknown && space.available > mostKept && access(folder.c_str(), W_OK) == 0;
}

/// The folder may be the player's, with pictures of his own in it.
static bool isFingerprint(std::string_view name) {
    return name.size() == Fingerprint().text().size() && name.find_first_not_of("0123456789abcdef") == std::string_view::npos;
}

/// Art changes, and so do screens: what nobody shows any more goes, the longest unused first.
void dropOutdatedPixels(const std::string& folder) {
    struct Kept {
        fs::file_time_type usedAt;
        uintmax_t bytes;
        fs::path path;
    };
    std::vector<Kept> all;
    std::error_code gone;  // another client may be at it too
    for (const auto& entry : fs::directory_iterator(folder, gone))
        if (isFingerprint(entry.path().filename().native()) && entry.symlink_status(gone).type() == fs::file_type::regular)
            all.push_back({entry.last_write_time(gone), entry.file_size(gone), entry.path()});
    std::ranges::sort(all, std::greater(), &Kept::usedAt);
    const auto now = fs::file_time_type::clock::now();
    uintmax_t sum = mayKeepIn(folder) ? 0 : mostKept;
    for (const Kept& kept : all)
        if ((sum += kept.bytes) > mostKept || now - kept.usedAt > unusedFor) fs::remove(kept.path, gone);
}

/// Its time of writing says when it was last used.
static void markUsed(const std::string& path) {
    std::error_code gone;
    const auto now = fs::file_time_type::clock::now();
    if (now - fs::last_write_time(path, gone) > std::chrono::days(1)) fs::last_write_time(path, now, gone);
}

static std::string fileOf(const Fingerprint& about) { return "pictures/" + about.text(); }

/// What packing would hardly make smaller, such as music, is kept as it is: that is read in half the time.
static bool unpack(const std::string& kept, size_t bytes, std::vector<uint8_t>& into) {
    if (kept.size() == bytes) {
        into.assign(kept.begin(), kept.end());
        return true;
    }
    into.resize(bytes);
    uLongf size = bytes;
    return uncompress(into.data(), &size, reinterpret_cast<const Bytef*>(kept.data()), kept.size()) == Z_OK && size == bytes;
}

std::vector<uint8_t> keptPixels(const Fingerprint& about, size_t bytes, const std::function<std::vector<uint8_t>()>& paint) {
    if (!keepsPictures) return paint();
    static std::once_flag dropped;
    std::call_once(dropped, [] { dropOutdatedPixels(playerFolder() + "/pictures"); });
    const std::string file = fileOf(about);
    std::vector<uint8_t> pixels;
    if (const auto kept = readFile(file); kept && unpack(*kept, bytes, pixels)) {
        markUsed(findFile(file));
        return pixels;
    }
    pixels = paint();
    if (!mayKeepIn(playerFolder())) return pixels;
    std::string packed(compressBound(pixels.size()), 0);
    uLongf size = packed.size();
    if (compress2(reinterpret_cast<Bytef*>(packed.data()), &size, pixels.data(), pixels.size(), 1) != Z_OK) return pixels;
    if (size > pixels.size() / 4 * 3) packed.assign(pixels.begin(), pixels.end());
    else packed.resize(size);
    writeFile(file, packed);
    return pixels;
}

std::string keptFile(const Fingerprint& about, size_t bytes) {
    const std::string file = fileOf(about), path = findFile(file);
    std::error_code gone;
    if (path.empty()) return {};
    if (fs::file_size(path, gone) == bytes) {
        markUsed(path);
        return file;
    }
    std::vector<uint8_t> packed;
    if (const auto kept = readFile(file); kept && !unpack(*kept, bytes, packed)) removeFiles(file);  // cut short: it is made anew
    return {};
}

void keepPixels(const Fingerprint& about, size_t bytes, const std::function<std::vector<uint8_t>()>& paint) {
    if (keepsPictures && findFile(fileOf(about)).empty() && mayKeepIn(playerFolder())) keptPixels(about, bytes, paint);
}
}  // namespace engine
