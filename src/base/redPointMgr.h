#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace gRedPointStyle {
inline constexpr int redWithOutNum = 1, redWithNum = 2, blueWithOutNum = 3, blueWithNum = 4;
}

/// Counts for badges by name. What a badge shows is its own count and those of its children, not of theirs.
namespace redPointMgr {
/// Sets the name's own count. A second parent counts it too.
void add(std::string_view name, int64_t count, std::string_view parent = {});
int64_t count(std::string_view name);
/// Forgets the name and all below it that has no children of its own.
void wipe(std::string_view name);

/// For developers: what a badge of that style would show.
std::string makeIconByStyle(int style, int64_t count);
void pop(std::string_view name, int style);  // into the log
}  // namespace redPointMgr
