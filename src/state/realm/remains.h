#pragma once
#include <set>

#include "state/realm/save.h"

/// The rows of a damaged save, read from the bytes of its pages alone: each page that is left gives its own, whatever became of the others.
struct Remains {
    using Row = std::pair<std::string, int64_t>;  // part and owner
    std::map<Row, std::string> parts;
    std::set<Row> lost;  // parts of which only the index still knows
    std::map<std::string, Uid> accounts;
    std::map<DueEvent, Due> agenda;
    struct Kingdom {
        int64_t seed = 0, founded = 0, time = 0;
    };
    std::optional<Kingdom> kingdom;

    /// Takes what the others lack from an older state, which is added after the newer one.
    void add(std::string_view pages);
    bool isEmpty() const { return parts.empty() && !kingdom; }
    bool isWhole() const { return kingdom && !accounts.empty() && lost.empty(); }
    /// As long as this lives.
    Save::Changes changes() const;
};
