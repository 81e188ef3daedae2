#pragma once
#include <set>

#include "state/realm/save.h"

/// The rows that SQL still reads in damaged saves.
struct Salvage {
    using Row = std::pair<std::string, int64_t>;  // part and owner
    std::map<Row, std::string> parts;
    std::set<Row> lost;  // parts of which only the names are left
    std::map<std::string, Uid> accounts;
    std::map<DueEvent, Due> agenda;
    struct Kingdom {
        int64_t seed = 0, founded = 0, time = 0;
    };
    std::optional<Kingdom> kingdom;
    // What a newer file told whole, an older one has nothing to add to.
    bool areNamesKnown = false, isAgendaKnown = false, areAccountsKnown = false;

    /// Takes from this file what can't be read of those before it. False when it doesn't give all of its rows.
    bool add(const std::string& file, Database::Access how = Database::Access::Read);
    /// Where a changed bit gives a row another name than its index does, the one that the file had before its log is right.
    void forgetMisnamed(const std::string& file);
    bool isEmpty() const { return parts.empty() && !kingdom; }
    /// As long as this lives.
    Save::Changes changes() const;
};
