#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

// Sounds by their place in the list of sounds (soundDataList.h): a group, and a number or name in it.

/// The common click. With `guard` it stays silent when the same sound was heard less than so many seconds ago, here and below.
std::optional<int> VeskDPlaySound(std::optional<float> guard = {});
/// What the list has there, else the common click. Gives an id, -1 while effects are muted.
std::optional<int> VeskDPlaySound(std::string_view group, int64_t index, std::optional<float> guard = {});
/// The same by its name in the list.
std::optional<int> VeskDPlaySound(std::string_view group, std::string_view index, std::optional<float> guard = {});
void VeskDPlayStopEffect(int soundId);  // ends a sound by its id

/// Ends the music before. What the list lacks is the music's own name: VeskDPlayMusic("", "worldMap", true).
void VeskDPlayMusic(std::string_view group, std::string_view index, bool isLoop = false);
void VeskDPlayStopMusic();  // silence, until the next music
