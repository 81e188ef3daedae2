#pragma once
#include <string>
#include <string_view>
#include <vector>

/// What a player may mean, by the words that he uses (res/tables/heardWords.csv), the likeliest first: "greeting", "thanks", "question".
std::vector<std::string> topicsOf(std::string_view words);
/// "ar" or "en", of which it has more letters; else the running one.
std::string_view languageOfWords(std::string_view words);
