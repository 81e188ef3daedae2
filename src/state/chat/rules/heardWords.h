#pragma once
#include <string>
#include <string_view>
#include <vector>

/// What a player may mean (res/tables/heardWords.csv): first what most of his words speak of, then kinds of questions, last courtesies.
std::vector<std::string> topicsOf(std::string_view words);
/// The first of these, if it is more than a courtesy ("pls"), a mere question ("how?") or an opening ("anyone here?"); else empty.
std::string subjectOf(std::string_view words);
/// He wants to die, or thinks that nobody would miss him.
bool isDespair(std::string_view words);
/// He names something new: it isn't about what was said before, as "And when?" and "He is here" are, or if he was asked, his answer.
bool hasOwnSubject(std::string_view words, bool wasAsked);
/// He speaks to somebody of that name. One that is a word of the talk, too, as «علي», says nothing.
bool isCalled(std::string_view words, const std::string& name);
/// "@Sami", whoever that is, but not "@all".
bool callsSomebody(std::string_view words);
/// "ar" or "en", of which it has more letters; else the running one.
std::string_view languageOfWords(std::string_view words);
