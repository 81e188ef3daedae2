#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

/// The cue that a group of sounds gives for an index: a name, such as ("buildopsound", "OpCollect201"), or a number, such as
/// ("uicontrol", 1) or a building's id. Empty: silence is meant. None: not listed, and the common click is played instead.
std::optional<std::string_view> gSoundDataList(std::string_view group, std::string_view index);
std::optional<std::string_view> gSoundDataList(std::string_view group, int64_t index);

/// Cues loaded ahead, as they are played at once when a building or button is tapped.
std::vector<std::string_view> gSoundPreload();
