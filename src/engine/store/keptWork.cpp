#include "engine/store/keptWork.h"

#include <unistd.h>
#include <zlib.h>

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <mutex>

#include "engine/store/files.h"

namespace engine {
static std::atomic<bool> keeps = false;
void keepWork(bool keep) { keeps = keep; }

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
void dropOutdatedWork(const std::string& folder) {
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

/// What packing would hardly make smaller is kept as it is: that is read in half the time.
static bool unpack(const std::string& kept, size_t bytes, std::vector<uint8_t>& into) {
    if (kept.size() == bytes) {
        into.assign(kept.begin(), kept.end());
        return true;
    }
    into.resize(bytes);
    uLongf size = bytes;
    return uncompress(into.data(), &size, reinterpret_cast<const Bytef*>(kept.data()), kept.size()) == Z_OK && size == bytes;
}

std::vector<uint8_t> keptWork(const Fingerprint& about, size_t bytes, const Work& make) {
    if (!keeps) return make();
    static std::once_flag dropped;
    std::call_once(dropped, [] { dropOutdatedWork(playerFolder() + "/pictures"); });
    const std::string file = fileOf(about);
    std::vector<uint8_t> work;
    if (const auto kept = readFile(file); kept && unpack(*kept, bytes, work)) {
        markUsed(findFile(file));
        return work;
    }
    work = make();
    if (!mayKeepIn(playerFolder())) return work;
    std::string packed(compressBound(work.size()), 0);
    uLongf size = packed.size();
    if (compress2(reinterpret_cast<Bytef*>(packed.data()), &size, work.data(), work.size(), 1) != Z_OK) return work;
    if (size > work.size() / 4 * 3) packed.assign(work.begin(), work.end());
    else packed.resize(size);
    writeFile(file, packed);
    return work;
}

void prepareWork(const Fingerprint& about, size_t bytes, const Work& make) {
    if (keeps && findFile(fileOf(about)).empty() && mayKeepIn(playerFolder())) keptWork(about, bytes, make);
}

std::string keptFile(const Fingerprint& about, size_t bytes, const Work& make) {
    if (!keeps) return {};
    const std::string file = fileOf(about), path = findFile(file);
    std::error_code gone;
    if (!path.empty() && fs::file_size(path, gone) == bytes) {
        markUsed(path);
        return file;
    }
    if (!mayKeepIn(playerFolder())) return {};
    const std::vector<uint8_t> work = make();
    return writeFile(file, {reinterpret_cast<const char*>(work.data()), work.size()}) ? file : "";
}
}  // namespace engine
