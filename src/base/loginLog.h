#pragma once
#include <fmt/format.h>

#include <string>
#include <string_view>

/// What happened on the way into the game, for the report of a login that failed. Also faults of the program, with the way to them.
namespace serviceFunctions {
void addToLog(std::string line);  // puts the time before it
/// A line of the time and all that is given, without anything between. The last 201 are kept.
template <class... Parts>
void print(const Parts&... parts) {
    addToLog((std::string() + ... + fmt::format("{}", parts)));
}
/// "2:", then each line with its number.
std::string getLoginFailType(std::string_view failType);

/// The calls that led here, a line each.
std::string traceback();
/// Reports a fault with the calls that led there, and goes on.
void exception(std::string_view message);
}  // namespace serviceFunctions
