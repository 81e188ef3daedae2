#pragma once
#include "engine/object/object.h"

namespace engine {
/// As it is written in the code, namespaces included.
const std::string& className(const Object& object);
}  // namespace engine
