#pragma once
#include <string>
#include <string_view>

// Texts by letters instead of bytes. A letter's first byte says how long it is; nothing else is checked.

/// How many bytes the letter has that begins with that one; 0 behind the end.
size_t SubStringGetByteCount(std::string_view text, size_t byte);
/// How many letters there are.
size_t SubStringGetTotalIndex(std::string_view text);
/// The byte with which a letter begins; the end for one beyond the last.
size_t SubStringGetTrueIndex(std::string_view text, int letter);
/// From one letter to another, both included and counted from 1; negative ones from the end, where -1 is the last.
std::string_view SubStringUTF8(std::string_view text, int from, int to = -1);
/// For what players type: without paragraph separators and piles of marks.
std::string withoutOddSigns(std::string text);
/// The same for chats, where ten or more lines become one.
std::string RemoveStringSpecial(std::string text);
/// What they say, from its first word on; empty when a reader would see nothing of it.
std::string_view withoutLeadingBlanks(std::string_view text);
