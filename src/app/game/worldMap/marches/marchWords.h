#pragma once
#include <string>

#include "state/worldmap/marches/marchRecord.h"

/// How screens speak of marches.
namespace marchWords {
/// Countdowns are shown anew so often, so that all on the screen turn together.
inline constexpr float tickSeconds = 0.1f;

/// "Wheat Field, Lv. 3 (X:12 Y:34)".
std::string goalOf(const MapObject& goal);
std::string lordOf(const MarchRecord& march);
/// "Gathering".
std::string doingOf(const MarchRecord& march);
/// Its countdown; of one that stays, how long it has been there.
std::string timeOf(const MarchRecord& march);
/// How much of its stage has passed, from 0 to 100.
float percentOf(const MarchRecord& march);
/// "3,992 dead, 200 wounded".
std::string lossesOf(const Losses& losses);
std::string reportOf(const MESSAGE_WORLD_MAP_MARCH_REPORT& report);
/// A line for each, the latest first; of many the latest three.
std::string raidsOf(const std::vector<CityRaid>& raids);
}  // namespace marchWords
