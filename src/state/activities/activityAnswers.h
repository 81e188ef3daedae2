#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

/// What the activities that are cards only answer the cards, the routing and the login pop-ups: res/tables/activityAnswers.csv.
/// A row follows the state and the clock of one activity; the cheat `answer` overrides it. Who builds such an activity asks his own
/// controller instead, and takes its rows out.
namespace activityAnswers {
/// None for an empty cell: no record, no queue. A row of empty cells only lets the cheat override what a controller says.
std::optional<int64_t> of(std::string_view question);
inline int64_t number(std::string_view question) { return of(question).value_or(0); }
inline bool holds(std::string_view question, bool otherwise = false) { return of(question).value_or(otherwise) != 0; }

/// What the cheat `redPoint` has set.
std::optional<int64_t> redPointOf(int64_t activity);
}  // namespace activityAnswers
