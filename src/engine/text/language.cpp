/*
 * Keeps one language code for the whole program; only exactly "ar" and "fa" read leftwards.
 */
#include "engine/text/language.h"

namespace engine {
namespace {
std::string current = "ar";
}
void setLanguage(std::string code) { current = std::move(code); }
const std::string& language() { return current; }
bool readsRightToLeft() { return current == "ar" || current == "fa"; }
}  // namespace engine
