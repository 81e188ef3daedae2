#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/text/format.h"

/// A named value for the braces of a text: i18n("common_text_17", {{"count", 5}}) fills "{count}". An amount is written 1,234; what only
/// tells things apart (an id, a coordinate, a year) comes as a text: std::to_string(kid).
struct TextParameter {
    std::string_view name;
    std::string value;
    TextParameter(std::string_view name, std::string value) : name(name), value(std::move(value)) {}
    TextParameter(std::string_view name, std::string_view value) : name(name), value(value) {}
    TextParameter(std::string_view name, const char* value) : name(name), value(value) {}
    TextParameter(std::string_view name, std::integral auto amount) : name(name), value(formatnumberthousands(amount)) {}
};

/// The text in the running language. What is no key comes back unchanged: a finished text may pass through again.
std::string i18n(std::string_view key, const std::vector<TextParameter>& parameters = {});
bool hasText(std::string_view key);
/// Reads the texts again: their files changed. With a language they are those of that one, whichever the screens are in.
void reloadTexts(std::string_view language = {});
