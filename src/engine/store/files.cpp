/*
 * Finds, reads and writes files by relative paths, and turns bytes into a few text forms and back.
 * Reading tries several roots in turn through findFile(), while writing, listing and removing go
 * through inPlayerFolder(), which refuses paths that lead out of the player's folder. Failures
 * come back as an empty result or false, not as exceptions from the file queries, which are given
 * an error_code. The player's folder and the layers are shared by the whole program; until
 * setPlayerFolder() has named a folder, nothing can be written.
 */
#include "engine/store/files.h"

#include <openssl/evp.h>

#include <atomic>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <mutex>

#include "engine/dev/log.h"
#include "engine/store/settings.h"

namespace fs = std::filesystem;

namespace engine {
namespace {
std::atomic<const std::string*> player = new std::string;  // old ones stay: another thread may still read them, also when the process ends
// Oldest first. No lock guards the list, so addLayer() must not run while another thread reads
// files.
std::vector<std::string>& layers = *new std::vector<std::string>;
constexpr std::string_view unfinished = ".unfinished";  // ending of a file while it is written

/// The folder `res` beside the program or above it.
const fs::path& resources() {
    static const fs::path& found = *new fs::path([] {
        std::error_code none;
        // Climbs from the program's own folder: for /opt/game/bin/run it tries /opt/game/bin/res,
        // then /opt/game/res. The root is its own parent, which ends the loop; the result is then
        // /res, whether or not it exists.
        fs::path folder = fs::read_symlink("/proc/self/exe", none).parent_path();
        while (!fs::is_directory(folder / "res", none) && folder != folder.parent_path()) folder = folder.parent_path();
        return folder / "res";
    }());
    return found;
}

/// The place of `path` in the player's folder; nothing for one that would leave it.
std::optional<fs::path> inPlayerFolder(std::string_view path) {
    // Resolving the dots first shows where a path really leads: "a/../b" is "b" and passes,
    // "a/../../b" is "../b" and is refused.
    const fs::path relative = fs::path(path).lexically_normal();
    if (playerFolder().empty() || relative.is_absolute() || relative.empty() || *relative.begin() == "..") {
        log(LogLevel::Warning, "files", "refused, not in the player's folder: " + std::string(path));
        return {};
    }
    return fs::path(playerFolder()) / relative;
}
}  // namespace

const std::string& resourceFolder() { return resources().native(); }

std::string findFile(std::string_view path) {
    const fs::path relative = fs::path(path).lexically_normal();
    // The same test as for writing, but without a warning: such a path is simply not found.
    if (relative.is_absolute() || relative.empty() || *relative.begin() == "..") return {};
    std::error_code none;
    // Backwards, so that the newest layer wins.
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer)
        if (fs::is_regular_file(*layer / relative, none)) return *layer / relative;
    // Without a player's folder the joined path would be just `relative`, looked up wherever the
    // program was started.
    if (const fs::path own = playerFolder(); !own.empty() && fs::is_regular_file(own / relative, none)) return own / relative;
    if (fs::is_regular_file(resources() / relative, none)) return resources() / relative;
    return {};
}

std::optional<std::string> readFile(std::string_view path) {
    const std::string found = findFile(path);
    if (found.empty()) return {};
    // Opened at the end, so that tellg() gives the size. An empty file gives an empty string,
    // which differs from nothing at all.
    std::ifstream in(found, std::ios::binary | std::ios::ate);
    if (!in) return {};
    std::string bytes(size_t(in.tellg()), '\0');
    in.seekg(0);
    if (!in.read(bytes.data(), std::streamsize(bytes.size()))) return {};
    return bytes;
}

std::vector<std::string> resourceFiles(std::string_view folder, std::string_view ending) {
    // A set, so that a file found in both a layer and res/ is named once, and the names come out
    // sorted.
    std::set<std::string> found;
    std::vector<fs::path> roots(layers.begin(), layers.end());
    roots.push_back(resources());
    for (const fs::path& root : roots) {
        // A root without this folder gives an iterator that is already at its end, so it is passed
        // over silently.
        std::error_code none;
        for (fs::recursive_directory_iterator it(root / folder, none), end; it != end; it.increment(none))
            if (it->is_regular_file(none) && it->path().native().ends_with(ending)) found.insert(it->path().lexically_relative(root));
    }
    return {found.begin(), found.end()};
}

bool writeFile(std::string_view path, std::string_view bytes) {
    const auto target = inPlayerFolder(path);
    if (!target) return false;
    std::error_code failed;
    fs::create_directories(target->parent_path(), failed);
    static std::mutex& oneByOne = *new std::mutex;  // two threads may write the same file
    const std::lock_guard lock(oneByOne);
    // Beside the target, because a rename works only within one file system and there replaces the
    // old file in one step. The name is the same for each write to a target, hence the lock.
    const fs::path fresh = target->native() + std::string(unfinished);
    {
        std::ofstream out(fresh, std::ios::binary | std::ios::trunc);
        out.write(bytes.data(), std::streamsize(bytes.size()));
        // Closed before the check, since the last bytes may only now reach the disk and fail.
        out.close();
        if (!out) failed = std::make_error_code(std::errc::io_error);
    }
    if (!failed) fs::rename(fresh, *target, failed);  // a write that was cut short leaves the old file as it was
    if (!failed) return true;
    log(LogLevel::Error, "files", "not written: " + target->native());
    fs::remove(fresh, failed);
    return false;
}

// Gives bare names, of folders too, without the path that was asked for. Files still being written
// are left out. The sorting is needed because a folder lists its entries in no set order.
std::vector<std::string> listFiles(std::string_view folder) {
    std::vector<std::string> names;
    const auto target = inPlayerFolder(folder);
    std::error_code none;
    if (target)
        for (const auto& entry : fs::directory_iterator(*target, none))
            if (!entry.path().native().ends_with(unfinished)) names.push_back(entry.path().filename());
    std::sort(names.begin(), names.end());
    return names;
}

bool removeFiles(std::string_view path) {
    const auto target = inPlayerFolder(path);
    std::error_code failed;
    // "a/.." comes down to ".", the player's folder itself, which must not go. False also means
    // that nothing was there. remove_all() reports an error as the greatest number, so `failed`
    // has to be asked as well.
    return target && *target != fs::path(playerFolder()) / "." && fs::remove_all(*target, failed) > 0 && !failed;
}

void setPlayerFolder(std::string folder) {
    // Comes first, while playerFolder() still gives the old folder.
    closeSettings();
    // Made absolute, so that a later change of the working directory does not move it. An empty
    // name stays empty, which inPlayerFolder() takes as having no folder.
    player = new std::string(folder.empty() ? folder : fs::absolute(folder).lexically_normal().string());
}
const std::string& playerFolder() { return *player; }
void addLayer(std::string folder) {
    // Absolute before the comparison, so that "mods" and its full path count as the same layer.
    folder = fs::absolute(folder);
    std::erase(layers, folder);  // again: it is the newest now
    layers.push_back(std::move(folder));
}

std::string md5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr);
    static constexpr char hex[] = "0123456789abcdef";
    std::string text;
    // Two digits for each byte, the upper half first: 0x3f becomes "3f", and the 16 bytes give 32
    // characters.
    for (unsigned i = 0; i < length; ++i) text += {hex[digest[i] >> 4], hex[digest[i] & 15]};
    return text;
}

std::string fromBase64(std::string_view text) {
    std::string bytes(3 * (text.size() / 4) + 3, '\0');
    // The decoder counts three bytes for each four characters, padding included. "TQ==" gives 3,
    // and taking off 2 for the signs at the end leaves the single "M". Text it can't decode gives
    // an empty result.
    int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(text.data()),
                                 int(text.size()));
    if (length < 0) return {};
    if (text.ends_with("==")) length -= 2;
    else if (text.ends_with("=")) length -= 1;
    bytes.resize(size_t(length));
    return bytes;
}

std::string urlEncode(std::string_view text) {
    static constexpr char hex[] = "0123456789ABCDEF";
    std::string encoded;
    for (const unsigned char c : text) {
        // Works byte by byte, so a letter of two bytes becomes two codes: "é" in UTF-8 is
        // "%C3%A9". The test for 128 keeps isalnum() from accepting more letters in some locales.
        if ((c < 128 && std::isalnum(c)) || c == '-' || c == '_' || c == '.' || c == '~') encoded += char(c);
        else encoded += {'%', hex[c >> 4], hex[c & 15]};
    }
    return encoded;
}

std::string urlDecode(std::string_view text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        const char* at = text.data() + i;
        unsigned char code = 0;
        // A code needs two hexadecimal digits after the sign, and from_chars() must have used
        // both. "%41" becomes "A", while "%4" at the end and "%4x" stay as they are. A plus sign
        // stays a plus.
        const bool isCode = *at == '%' && i + 2 < text.size() && std::from_chars(at + 1, at + 3, code, 16).ptr == at + 3;
        decoded += isCode ? char(code) : *at;
        if (isCode) i += 2;
    }
    return decoded;
}
}  // namespace engine
