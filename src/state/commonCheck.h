#pragma once
#include <optional>
#include <string_view>

/// The feature switches of res/tables/switches.csv.
namespace commonCheck {
std::optional<bool> setting(std::string_view feature);  // none: unset, so another rule decides
inline bool isOn(std::string_view feature) { return setting(feature).value_or(false); }
}  // namespace commonCheck
