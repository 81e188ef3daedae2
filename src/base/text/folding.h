#pragma once
#include <string>
#include <string_view>

/// A letter as it counts where texts are compared: small, and one for those that writers take for each other, as أ and ا, ة and ه. 0 for
/// marks and strokes that only adorn the letter before them.
char32_t foldedLetter(char32_t letter);
/// A text of such letters: names are searched and compared in this form, and so is what players say.
std::string foldedText(std::string_view text);
