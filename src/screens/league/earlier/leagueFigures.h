#pragma once
#include <string>

#include "base/records/league.h"
#include "base/text/format.h"

/// How the earlier league's screens write what they know of an alliance.
namespace leagueFigures {
/// A share from 0 to 1: 45.6%.
std::string percent(double share);
/// Whoever has no place reads as that text.
std::string place(int rank, std::string_view noneKey = "common_text_827");
/// Its kingdom, by its name if it has one.
std::string homeOf(const LeagueAlliance& alliance);
/// [ABC] Desert Wolves.
template <class Side>
std::string nameOf(const Side& side) {
    return formatPlayerName(side.abbr, side.name);
}
}  // namespace leagueFigures
