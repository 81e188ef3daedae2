#pragma once
#include <string>
#include <string_view>

/// Words that may not be said: res/tables/shieldedWords.csv. They count where they stand as words of their own, in whatever capitals or
/// spelling, with the endings that a word takes and the particles that Arabic joins to the next word.
namespace shieldedWordsltCtrl {
bool hasShieldedWord(std::string_view text);
std::string replaceShieldedWords(std::string text);  // a star for each of their letters
inline bool isNameShieldWord(std::string_view name) { return hasShieldedWord(name); }
}  // namespace shieldedWordsltCtrl
