/*
 * Keeps a table from names to console actions, which the constructor of CheatAction fills and
 * named() searches.
 */
#include "screens/developer/cheatAction.h"

#include <map>

// Created at the first call, so that static CheatAction objects in other files can register before
// this file's own statics are set up. The keys are views, so the names must outlive the table, as
// literals do.
static std::map<std::string_view, CheatAction::Run>& actions() {
    static std::map<std::string_view, CheatAction::Run> actions;
    return actions;
}

// A name registered twice keeps the later action.
CheatAction::CheatAction(std::string_view handle, Run run) { actions().insert_or_assign(handle, std::move(run)); }
const CheatAction::Run* CheatAction::named(std::string_view handle) {
    const auto found = actions().find(handle);
    return found == actions().end() ? nullptr : &found->second;
}
