#pragma once
#include "engine/object/value.h"

namespace engine {
/// A JSON file; nothing when it is missing or faulty, which the log then tells with line and column.
std::optional<Value> readRecord(const std::string& path);
}  // namespace engine
