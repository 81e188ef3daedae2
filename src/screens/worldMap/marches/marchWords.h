#pragma once
#include <string>

#include "state/worldMap/marches/marchRecord.h"

struct MarchNews;

/// How screens speak of marches.
namespace marchWords {
/// Countdowns are shown anew so often, so that all on the screen turn together.
inline constexpr float tickSeconds = 0.1f;

/// "Wheat Field, Lv. 3 (X:12 Y:34)".
std::string goalOf(const MapObject& goal);
std::string goalOf(const MarchRecord& march);
std::string lordOf(const MarchRecord& march);
/// "Gathering", by a worldMapTipButtonType_...
std::string workOf(int purpose);
std::string doingOf(const MarchRecord& march);
/// Its countdown, and that of the building on which it works; of one that stays, how long it has been there.
std::string timeOf(const MarchRecord& march);
/// How much of its stage has passed, from 0 to 100.
float percentOf(const MarchRecord& march);
/// "3,992 dead, 200 wounded".
std::string lossesOf(const Losses& losses);
std::string newsOf(MarchNews news);
/// A line for each of the two that weigh most, and what the others cost.
std::string raidsOf(std::vector<CityRaid> raids);
}  // namespace marchWords
