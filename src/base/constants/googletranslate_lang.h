#pragma once
#include <string_view>

/// Whether the service that translates chat knows the language; it spells its codes in its own way ("zh-CN", "iw").
bool gTranslateLanguage(std::string_view code);
