#pragma once
#include <cmath>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <span>

/// Formulas of the game's configuration, by their ids. An unknown one is worth 0.
using Formula = std::function<double(std::span<const double> arguments)>;
void setFormula(int64_t id, Formula formula);
double calcFormula(int64_t id, std::initializer_list<double> arguments = {});
inline int64_t calcFormulaI(int64_t id, std::initializer_list<double> arguments = {}) {
    return int64_t(std::floor(calcFormula(id, arguments)));
}
