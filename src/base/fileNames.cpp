#include "base/fileNames.h"

#include <algorithm>

static bool isLetterOrDigit(unsigned char c) { return std::isalnum(c) && c < 128; }

std::string_view VeskDStripExtension(std::string_view filename) {
    const size_t dot = filename.rfind('.');
    if (dot == filename.npos || dot == 0) return filename;
    const std::string_view ending = filename.substr(dot + 1);
    return !ending.empty() && std::ranges::all_of(ending, isLetterOrDigit) ? filename.substr(0, dot) : filename;
}

std::optional<std::string_view> VeskDGetFileName(std::string_view filename) {
    const size_t separator = filename.rfind(char(std::filesystem::path::preferred_separator));
    if (separator == filename.npos) return filename;
    const std::string_view name = filename.substr(separator + 1);
    return separator > 0 && !name.empty() && isLetterOrDigit(name.back()) ? std::optional(name) : std::nullopt;
}

std::string getImageFileNameByPlatform(std::string_view name, std::string_view format) {
    static constexpr std::string_view own[] = {"pkm", "pvr.ccz", "png"};
    return std::string(name).append(".").append(format.empty() ? own[int(engine::platform())] : format);
}

std::string_view getASTCFormatOrPlatform(std::string_view otherwise) {
    if (engine::ask("device", "readsAstc") == engine::Value(true)) return "astc";
    if (!otherwise.empty()) return otherwise;
    return engine::platform() == engine::Platform::Android ? "pkm" : "png";
}
