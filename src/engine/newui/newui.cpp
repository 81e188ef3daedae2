#include "engine/newui/newui.h"

namespace engine {
void registerScreen(std::string, NewScreen, std::function<bool(std::string_view, const Value&)>) {}
Ref<Node> showScreen(std::string_view, const Value&) { return nullptr; }
bool question(std::string_view, std::string_view, const Value&) { return false; }
}  // namespace engine
