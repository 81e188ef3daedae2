#pragma once
#include <string>
#include <string_view>

/// What a player may mean, by the words that he uses (res/tables/heardWords.csv): "greeting", "thanks", "question". Empty for anything
/// else.
std::string topicOf(std::string_view words);
/// "ar" or "en", whichever letters it has; else the running one.
std::string_view languageOfWords(std::string_view words);
