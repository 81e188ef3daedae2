#pragma once
#include <span>
#include <string>
#include <string_view>

/// Why a preset can't be called so.
enum class PresetNameFault { None, TooLong, TooShort, Bracket, Illegal };

inline constexpr int longestPresetName = 5;  // in characters
/// Letters, Latin or Arabic, and digits; none that another preset has, nor its own present one.
PresetNameFault judgePresetName(std::string_view name, std::span<const std::string> taken);
