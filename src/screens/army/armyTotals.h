#pragma once
#include <string>

/// The army in figures, as its screens write them: with thousands, "12/40", "12.3/h".
namespace armyTotals {
std::string troops();  // all of them, wherever they are
std::string upkeep();  // food an hour
std::string wounded();
std::string marches();
std::string traps();
}  // namespace armyTotals
