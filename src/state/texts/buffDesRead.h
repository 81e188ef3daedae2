#pragma once
#include <cstdint>
#include <optional>
#include <string>

/// Effects (gBuffEffect) in words.
namespace buffDesRead {
std::optional<std::string> getTitleBase(int64_t effect);  // none for one without a name
/// A value in per mille, as "+2.5%".
std::string getTitleValueWithValue(int64_t effect, int64_t value);
}  // namespace buffDesRead
