/*
 * Picks the folder of the voices: "ar" has its own, anything else gets the English one.
 */
#include "base/constants/criwareAdxDef.h"

std::string_view gCriwareAdxDef::LanguagePath(std::string_view language) { return language == "ar" ? "ar/" : "en/"; }
