/*
 * Holds the formulas in one table by id; setting an id again replaces its formula.
 */
#include "base/calcFormula.h"

static std::unordered_map<int64_t, Formula>& formulas() {
    static std::unordered_map<int64_t, Formula> formulas;  // some are set before main()
    return formulas;
}

void setFormula(int64_t id, Formula formula) { formulas().insert_or_assign(id, std::move(formula)); }
double calcFormula(int64_t id, std::initializer_list<double> arguments) {
    const auto formula = formulas().find(id);
    // The span only borrows the caller's list, so a formula must not keep it after the call.
    return formula == formulas().end() ? 0 : formula->second(std::span(arguments.begin(), arguments.size()));
}
