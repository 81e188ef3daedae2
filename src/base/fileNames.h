#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/phone/phone.h"

// Names of files, as this machine writes them.

constexpr bool VeskDGetIsWindows() { return std::filesystem::path::preferred_separator == '\\'; }  // where paths have backslashes
/// Without its last ending; one that is only an ending stays.
std::string_view VeskDStripExtension(std::string_view filename);
/// The last part of a path; nothing when that is no file's name.
std::optional<std::string_view> VeskDGetFileName(std::string_view filename);

/// The ending that pictures have where the client runs: in `format`, else in the platform's own.
std::string getImageFileNameByPlatform(std::string_view name, std::string_view format = {});
/// The format in which to ask for pictures: "astc" where the graphics hardware reads it, else `otherwise`, else "pkm" or "png".
std::string_view getASTCFormatOrPlatform(std::string_view otherwise = {});
