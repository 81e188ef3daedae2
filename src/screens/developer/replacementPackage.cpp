/*
 * Turns downloaded bytes into a list of files or a reason for refusal, never both. The signature
 * is checked over the whole archive before any header is read; then the archive is walked block by
 * block, and one unfit entry refuses everything. The contents handed back are views into the
 * caller's bytes, which must outlive them.
 */
#include "screens/developer/replacementPackage.h"

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/hmac.h>

#include <charconv>
#include <filesystem>

namespace {
// SHA-256 gives 32 bytes, written as 64 hex digits; tar lays everything out in blocks of 512
// bytes.
constexpr size_t digits = 64, block = 512;

bool isSigned(std::string_view signature, std::string_view archive, std::string_view key) {
    unsigned char code[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    HMAC(EVP_sha256(), key.data(), int(key.size()), reinterpret_cast<const unsigned char*>(archive.data()), archive.size(), code, &length);
    std::string expected;
    // Lower-case digits, so a signature in capitals doesn't match.
    for (unsigned i = 0; i < length; ++i) expected += fmt::format("{:02x}", code[i]);
    // The sizes are compared first because CRYPTO_memcmp reads the same number of bytes from both.
    // Its time doesn't depend on where they differ.
    return signature.size() == expected.size() && CRYPTO_memcmp(signature.data(), expected.data(), expected.size()) == 0;
}

/// A field of an archive's header ends with its size or a zero.
std::string_view field(std::string_view header, size_t at, size_t size) {
    const std::string_view whole = header.substr(at, size);
    // A value that fills its field has no zero; find then gives npos and the whole field is kept.
    return whole.substr(0, whole.find('\0'));
}

/// Below res/, and written as plainly as can be.
bool isReplaceable(const std::string& path) {
    // A step "." or ".." makes a path differ from its normal form: "res/../x" becomes "x" and is
    // turned down, though it starts with res/.
    return path.starts_with("res/") && !path.ends_with('/') && std::filesystem::path(path).lexically_normal() == path;
}

ReplacementPackage refused(std::string why) { return {{}, std::move(why)}; }

ReplacementPackage readArchive(std::string_view archive) {
    ReplacementPackage package;
    for (size_t at = 0; at + block <= archive.size();) {
        const std::string_view header = archive.substr(at, block);
        if (header.find_first_not_of('\0') == std::string_view::npos)  // the end
            return package.files.empty() ? refused("更新包是空的") : package;
        const std::string_view folder = field(header, 345, 155), size = field(header, 124, 12);
        // The ustar format splits a long path in two, with the front part in a field of its own.
        const std::string path = folder.empty() ? std::string(field(header, 0, 100)) : fmt::format("{}/{}", folder, field(header, 0, 100));
        const char kind = header[156];
        size_t length = 0;
        // Sizes are octal digits: "00000001750" is 1000. An empty or unreadable field is refused
        // too.
        if (field(header, 257, 6) != "ustar" || std::from_chars(size.data(), size.data() + size.size(), length, 8).ec != std::errc())
            return refused("不是ustar格式的更新包");
        at += block;
        // Subtracting can't overflow, whereas at + length could with a huge size. The break leads
        // to the refusal at the end.
        if (length > archive.size() - at) break;
        // Folders are accepted but not listed. Their closing slash is cut off for the check, so
        // "res/tables/" is tested as "res/tables"; "res/" needs its own case, since "res" alone
        // would fail.
        const bool isFolder =
            kind == '5' && length == 0 && (path == "res/" || isReplaceable(path.substr(0, path.find_last_not_of('/') + 1)));
        if (!isFolder && (kind != '0' || !isReplaceable(path))) return refused(fmt::format("更新包只能包含res/里的文件：{}", path));
        if (!isFolder) package.files.push_back({path, archive.substr(at, length)});
        // Contents are padded to whole blocks: 1000 bytes take up 1024, and an empty file takes
        // none.
        at += (length + block - 1) / block * block;
    }
    // Reached when the bytes run out before a block of zeros has marked the end.
    return refused("更新包不完整");
}
}  // namespace

ReplacementPackage readReplacementPackage(std::string_view bytes, std::string_view key) {
    // Anyone can compute a signature made with an empty key, so nothing is read without one.
    if (key.empty()) return refused("没有设置 GAME_PACKAGE_KEY");
    // Cut at the signature's actual size: with fewer than 64 bytes the archive is empty, where
    // substr(64) would throw.
    const std::string_view signature = bytes.substr(0, digits), archive = bytes.substr(signature.size());
    if (!isSigned(signature, archive, key)) return refused("更新包的签名不对");
    return readArchive(archive);
}
