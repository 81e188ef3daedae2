#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Files that stand for those of res/, as a developer's machine sends them: 64 digits, then an archive made by `tar --format=ustar`.
/// The digits are the archive's HMAC-SHA256 with the key that only the developers' machines and their testers have.
struct ReplacementPackage {
    struct File {
        std::string path;  // "res/tables/..."
        std::string_view bytes;
    };
    std::vector<File> files;  // as long as the bytes that were read
    std::string fault;        // why the whole package is refused
};
ReplacementPackage readReplacementPackage(std::string_view bytes, std::string_view key);
