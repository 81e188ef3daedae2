#pragma once
#include <string>
#include <string_view>

// Texts by letters instead of bytes. A letter's first byte says how long it is; nothing else is checked.

size_t SubStringGetTotalIndex(std::string_view text);
/// From one letter to another, both included and counted from 1; negative ones from the end, where -1 is the last.
std::string_view SubStringUTF8(std::string_view text, int from, int to = -1);
/// For what players type: without paragraph separators, and with ten or more lines in one line.
std::string RemoveStringSpecial(std::string text);
