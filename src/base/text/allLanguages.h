#pragma once
#include <map>
#include <string>
#include <string_view>

/// One text in every language that has it, by the language's code: {"ar", "القواعد"}, {"en", "Rules"}. Without any it is no key.
/// Each call reads all files, so it is for developers.
std::map<std::string, std::string> textInAllLanguages(std::string_view key);
