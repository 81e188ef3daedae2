#pragma once
#include "engine/phone/phone.h"

namespace engine {
using Service = std::function<std::optional<Value>(std::string_view method, const Value& arguments)>;
/// What the desktop answers in place of a phone.
std::map<std::string, Service, std::less<>> desktopServices();
}  // namespace engine
