#pragma once
#include <string>
#include <string_view>

namespace engine {
void setLanguage(std::string code);  // "ar", "en", ...
const std::string& language();
bool readsRightToLeft();  // the language does: Arabic, Persian
}  // namespace engine
