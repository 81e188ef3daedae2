#pragma once
#include "engine/object/value.h"
#include "engine/scene/node.h"

namespace engine {
using NewScreen = std::function<Ref<Node>(const Value& record)>;
void registerScreen(std::string name, NewScreen make, std::function<bool(std::string_view ask, const Value& record)> answer = {});
/// The registered screen, else a plain titled panel that lists the record and can be closed.
Ref<Node> showScreen(std::string_view name, const Value& record = {});
/// Asks a screen that need not be open; an unregistered one says no.
bool question(std::string_view name, std::string_view ask, const Value& record);
}  // namespace engine
