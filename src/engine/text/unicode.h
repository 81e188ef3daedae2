#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {
bool isUtf8(std::string_view text);
std::u32string toUtf32(std::string_view utf8);  // of valid text
std::string toUtf8(std::u32string_view text);
/// The end of the letter that begins at `from`, with its marks, joined pictures and all else that a reader takes for one character.
size_t letterEnd(std::u32string_view text, size_t from);
/// Whether a line may end before text[i].
bool mayBreakBefore(std::u32string_view text, size_t i);
bool isBlank(char32_t c);
/// Whether a reader sees anything of it: blanks, marks without a letter and signs for the computer leave an empty line.
bool hasInk(std::u32string_view text);
/// Without those marks on a letter that would pile up into the lines beside it.
std::u32string withFewMarks(std::u32string_view text);
/// What is written in that language, for a text that goes as its first letter does (TextStyle::byPlayer): where a name in the other
/// direction's letters comes first, a mark in front keeps the line's direction.
std::string beginningIn(std::string_view language, std::string text);
/// Arabic and Persian keyboards write digits of their own: 0 to 9 for each.
std::optional<char32_t> latinDigit(char32_t c);
/// With these in place of all others.
std::string withLatinDigits(std::string_view utf8);
}  // namespace engine
