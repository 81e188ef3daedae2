#pragma once
#include "base/text/i18n.h"

// In a text, "{count:# day|# days}" is the form that goes with the count. Arabic has forms for 1, 2, 3 to 10, 11 to 99, and hundreds.

/// As i18n() with its forms chosen, but its braces not yet filled.
std::string i18nPattern(std::string_view key, const std::vector<TextParameter>& parameters);
