#pragma once
#include <string_view>

/// Words that may not stand in a name: res/tables/shieldedWords.csv.
namespace shieldedWordsltCtrl {
bool hasShieldedWord(std::string_view text);  // capitals don't matter
}
